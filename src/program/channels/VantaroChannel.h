#pragma once

#include <cstdint>
#include <string>

#include "program/channels/ChannelBase.h"

namespace Client::SDK {

// What the builds of the publishing firm have in common: its token proves who the player is, and its
// protection of minors tells how old he is.
class VantaroChannel : public ChannelBase {
public:
    void showShare(std::int32_t shareType) override;

protected:
    // False for a token that can't be read.
    bool TakeToken(const std::string& token);
    // Tells a minor that he can't play, or can't any longer today. His only way on is OnClickSure.
    void ShowAgeTips(const std::string& state);
    virtual void OnClickSure() {}
};

class VantaroAndroidChannel : public VantaroChannel {
public:
    void Init() override;
    void Login() override;
    void Exit() override;
    void LogoutAccount() override;
    void SetInfo(const std::string& tag) override;
    void ShowLoginPanel(const Engine::Ref<Engine::Object>& root) override;
    std::string GetChannelCode() override;

    // The kit calls these by the names of object and method.
    void onLoginFinish(const std::string& result);       // 2 starts over, 1 succeeded, 0 failed
    void ExitCallback(const std::string& result);        // 0: the client has to ask the player
    void onUserGuardListener(const std::string& report); // "...:state:age"
    void onShareFinish(const std::string& result);       // 0 failed

    struct ShareInfo {
        std::string title, titleUrl, text, imagePath, url, comment, site, siteUrl;
    };
    void Share(const ShareInfo& info); // with content that is ready to be shared
    void RegisterStatistics();

protected:
    void OnCreate() override;
    void OnClickSure() override { LogoutAccount(); }

private:
    Engine::Ref<Engine::Object> loginContent;
};

class VantaroIosChannel : public VantaroChannel {
public:
    std::string GetChannelCode() override { return "91991JA82871342623"; }

    // What the kit's bridge calls.
    void GetTokenCallback(const std::string& token, const std::string& startAgain, const std::string& age,
                          const std::string& canContinue, const std::string& reason);
    void nonAgeUserDelegate(const std::string& error, const std::string& code, const std::string& message);
    void LogoutCallback(const std::string& token, const std::string& type);
    void GetAccountID(const std::string& account);
    void PauseCallback(const std::string& state);
    void ResumeCallback(const std::string& state);
    void GetHideCallback(const std::string& state);
    void GetResultCallback(const std::string& code, const std::string& message);
    void BindStateCallback(const std::string& state, const std::string& message);
    void CloseBackCallback(const std::string& state);
    void SetCustomInfo() {}
};

} // namespace Client::SDK
