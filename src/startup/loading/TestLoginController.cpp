/*
 * Sends the account and password to the test account server, hands the token from its answer to
 * OnlineManager and shows the servers. A refused sign-in shows a tip and leaves the panel open for
 * another try.
 */
#include "startup/loading/TestLoginController.h"

#include "engine/ui/Phrases.h"
#include "program/GameConstants.h"
#include "session/service/OnlineManager.h"
#include "startup/loading/SignInPanel.h"
#include "ui/framework/tips/TipsUIController.h"

namespace Client::UI::Loading {

void TestLoginController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<TestLoginController> commands{{"login", &TestLoginController::CheckAccount}};
    commands.Run(*this, command, args);
}

void TestLoginController::CheckAccount(std::string account, std::string password) {
    HTTP::RestGetAsync(
        [self = Engine::Ref(this)](const HTTP::RestResponse& reply) {
            // The panel may be gone when the reply comes, and OnReply dereferences Data without a
            // test.
            if (self && reply.Data) self->OnReply(reply);
        },
        "http://" + GameConstants::TestAccounts + "/account/login.php",
        {{"api", "login"}, {"account", account}, {"password", password}}, std::nullopt, "POST");
}

void TestLoginController::OnReply(const HTTP::RestResponse& reply) {
    const std::string error = JsonText(*reply.Data, "errorCode");
    const std::string token = JsonText(*reply.Data, "loginToken");
    // Success needs both "None" and a token. Another error code is itself the key of the phrase to
    // show; an empty code, or "None" without a token, gives the general one.
    if (error != "None" || token.empty()) {
        TipsUIController::ShowTips(
            Engine::Phrases::Get(error.empty() || error == "None" ? "L116-LoginFailedTips" : error));
        return;
    }
    GetObject()->SetActive(false);
    OnlineManager::ShareManager().SetAccountChannelData(
        MakePtr<OnlineManager::Account>(OnlineManager::Account{"CVTEST", "", ""}), nullptr,
        Json{{"token", token}});
    ShowServers(*GetObject());
}

} // namespace Client::UI::Loading
