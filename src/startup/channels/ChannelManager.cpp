/*
 * Passes sign-in, sharing and exit on to the current channel. Without a channel these calls do
 * nothing and the channel's id is empty, so callers needn't check first. Manifest values come from
 * the device and need no channel.
 */
#include "startup/channels/ChannelManager.h"

#include "engine/device/Device.h"
#include "engine/scene/Object.h"

using namespace Engine;

namespace Client {

Ref<ChannelManager> ChannelManager::instance;

void ChannelManager::OnCreate() {
    // A scene loaded again may bring a second manager; its whole object is destroyed and the first
    // stays in charge.
    if (instance) {
        GetObject()->Destroy();
        return;
    }
    instance = this;
    GetObject()->KeepAcrossScenes();
}

void ChannelManager::CreateChannelObject() {}

void ChannelManager::ShowLoginConOrLogin(const Ref<Object>& root) {
    if (channel) channel->ShowLoginPanel(root);
}

void ChannelManager::Login() {
    if (channel) channel->Login();
}

void ChannelManager::Logout() {
    if (channel) channel->LogoutAccount();
}

void ChannelManager::Exit() {
    if (channel) channel->Exit();
}

void ChannelManager::ShowShare(std::int32_t shareType) {
    if (channel) channel->showShare(shareType);
}

void ChannelManager::SetInfo(const std::string& tag) {
    if (channel) channel->SetInfo(tag);
}

std::string ChannelManager::GetChannelId() const { return channel ? channel->GetChannelCode() : ""; }

std::string ChannelManager::GetAndroidMetaData(const std::string& key) {
    return Device::Current().ManifestValue(key);
}

} // namespace Client
