/*
 * Maps the "login" command to Login, which hides the panel, stores the given name as the account
 * and goes on to the servers.
 */
#include "startup/loading/CVLoginController.h"

#include "session/service/OnlineManager.h"
#include "startup/loading/SignInPanel.h"

namespace Client::UI::Loading {

void CVLoginController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<CVLoginController> commands{{"login", &CVLoginController::Login}};
    commands.Run(*this, command, args);
}

void CVLoginController::Login(std::string method, std::string name) {
    GetObject()->SetActive(false);
    // Any other method leaves the panel hidden, with no account set and no servers shown.
    if (method != "By CV") return;
    OnlineManager::ShareManager().SetAccountChannelData(
        MakePtr<OnlineManager::Account>(OnlineManager::Account{"CV", std::move(name), ""}), nullptr,
        std::nullopt);
    ShowServers(*GetObject());
}

} // namespace Client::UI::Loading
