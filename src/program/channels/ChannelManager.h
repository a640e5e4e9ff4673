#pragma once

#include <cstdint>
#include <string>

#include "engine/core/Ref.h"
#include "engine/scene/Component.h"
#include "program/channels/ChannelBase.h"

namespace Client {

// Holds the one channel of this build and passes on to it what depends on the publisher. Stays for the whole
// run. Until there is a channel, calls do nothing, and the channel's id is empty.
class ChannelManager : public Engine::Component {
public:
    // None before the first scene has made one.
    static Engine::Ref<ChannelManager> Instance() { return instance; }

    // Creates the channel that GameConstants::ChannelFlag names, unless it is there already.
    void CreateChannelObject();

    void ShowLoginConOrLogin(const Engine::Ref<Engine::Object>& root);
    void Login();
    void Logout();
    void Exit();
    void ShowShare(std::int32_t shareType); // a ShareSdkTool::ShareType
    // Reports what the player has done: "enterServer", "createRole" or "levelUp".
    void SetInfo(const std::string& tag);
    std::string GetChannelId() const;

    // What the program's package says about the key; empty when it says nothing.
    static std::string GetAndroidMetaData(const std::string& key);

protected:
    void OnCreate() override;

private:
    static Engine::Ref<ChannelManager> instance;
    Engine::Ref<SDK::ChannelBase> channel;
};

} // namespace Client
