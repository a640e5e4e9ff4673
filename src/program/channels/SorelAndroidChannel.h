/*
 * Declares the channel that turns the publisher kit's login events into a finished or restarted
 * sign-in.
 */
#pragma once

#include <memory>
#include <string>

#include "program/channels/ChannelBase.h"
#include "program/channels/SorelSdk.h"

namespace Client::SDK {

// Players sign in through the publisher's account kit.
class SorelAndroidChannel : public ChannelBase {
public:
    void Init() override;
    void ShowLoginPanel(const Engine::Ref<Engine::Object>& root) override;
    void LogoutAccount() override;
    std::string GetChannelCode() override { return "SorelAndroid"; }

protected:
    void OnCreate() override;

private:
    void OnLoginSuccess(const std::string& userJson);
    void OnLoginFailed(const std::string& code, const std::string& message);

    // Empty until Init; ShowLoginPanel and LogoutAccount use it without a check.
    std::shared_ptr<Sorel::SDK::SorelGlobal> sorel;
    // Carries the two handlers added in Init and is reused for each login, so they aren't added
    // again.
    std::shared_ptr<Sorel::SDK::SorelLoginCallback> loginCallback;
};

} // namespace Client::SDK
