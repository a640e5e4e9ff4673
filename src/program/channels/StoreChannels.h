#pragma once

#include <string>

#include "foundation/util/Json.h"
#include "program/channels/ChannelBase.h"

namespace Client::SDK {

// The builds of the phones' own stores. Both begin with one panel that has one button.
class StoreChannel : public ChannelBase {
public:
    void ShowLoginPanel(const Engine::Ref<Engine::Object>& root) override;

private:
    Engine::Ref<Engine::Object> loginPanel;
};

// This store has no sign-in yet: the button only hides the panel.
class GooglePlayAndroidChannel : public StoreChannel {
public:
    std::string GetChannelCode() override { return "GoogleAndroid"; }

protected:
    void OnCreate() override;
};

// Asks the phone's game service who plays. A player who has declined once plays by the identity of the device
// from then on.
class IOSOverseaChannel : public StoreChannel {
public:
    void Login() override;
    std::string GetChannelCode() override { return "GameCenter"; }

    void Authenticate();
    // The platform calls this once it has verified the player.
    void VerificationCallBack(const std::string& json);
    void UDIDLogin();

protected:
    void OnCreate() override;

private:
    Json authentication = Json::object(); // a secret
};

} // namespace Client::SDK
