#pragma once

#include <string>

#include "foundation/net/HTTP.h"
#include "startup/loading/TestLoginPresenter.h"
#include "ui/framework/PanelController.h"

namespace Client::UI::Loading {

// Signs in with an account and its password, which the service of test accounts checks.
class TestLoginController : public PanelController<TestLoginPresenter> {
public:
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void CheckAccount(std::string account, std::string password);
    void OnReply(const HTTP::RestResponse& reply);
};

} // namespace Client::UI::Loading
