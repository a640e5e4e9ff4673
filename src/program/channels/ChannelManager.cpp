/*
 * Creates the channel for this build and forwards calls to it. CreateChannelObject has to come
 * first, as it fills the channel that the forwarding methods test before they pass a call on.
 * GetAndroidMetaData stands apart: it asks the device and needs no channel.
 */
#include "program/channels/ChannelManager.h"

#include "engine/device/Device.h"
#include "engine/scene/KeepFirst.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "program/GameConstants.h"
#include "program/channels/DevelopmentChannels.h"
#include "program/channels/SorelAndroidChannel.h"
#include "program/channels/StoreChannels.h"
#include "program/channels/VantaroChannel.h"

using namespace Engine;

namespace Client {

Ref<ChannelManager> ChannelManager::instance;

void ChannelManager::OnCreate() { KeepFirst(instance, *this); }

void ChannelManager::CreateChannelObject() {
    // A second call keeps the existing channel, so Init isn't run again and no second object
    // appears.
    if (channel) return;
    const Ref<Object> object = GetWorld().Create();
    // There is no default, so a value that no case names leaves channel empty, and the forwarding
    // methods then do nothing. A new flag needs its case here.
    switch (GameConstants::ChannelFlag) {
    case ChannelTypeFlag::Test: channel = object->Add<SDK::TESTChannel>(); break;
    case ChannelTypeFlag::Editor: channel = object->Add<SDK::EDITORChannel>(); break;
    case ChannelTypeFlag::UDID: channel = object->Add<SDK::UDIDChannel>(); break;
    case ChannelTypeFlag::VantaroAndroid: channel = object->Add<SDK::VantaroAndroidChannel>(); break;
    case ChannelTypeFlag::VantaroIos: channel = object->Add<SDK::VantaroIosChannel>(); break;
    case ChannelTypeFlag::GooglePlayAndroid: channel = object->Add<SDK::GooglePlayAndroidChannel>(); break;
    case ChannelTypeFlag::IOSOversea: channel = object->Add<SDK::IOSOverseaChannel>(); break;
    case ChannelTypeFlag::SorelAndroid: channel = object->Add<SDK::SorelAndroidChannel>(); break;
    }
    // Init comes after channel is set, so code that it runs can already reach the channel through
    // the manager.
    if (channel) channel->Init();
}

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
