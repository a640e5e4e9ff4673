#include "startup/loading/SeverSelectController.h"

#include <algorithm>

#include "session/service/OnlineManager.h"

namespace Client::UI::Loading {

void SeverSelectController::Initialize() { Init(); }

void SeverSelectController::Init() {
    Presenter().SetCurrentServerName(*OnlineManager::ShareManager().UsingServer());
}

void SeverSelectController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<SeverSelectController> commands{
        {"login", &SeverSelectController::Login},
        {"selectServer", &SeverSelectController::SelectServer},
        {"refresh servers", &SeverSelectController::RefreshServers},
    };
    commands.Run(*this, command, args);
}

void SeverSelectController::Login() {
    OnlineManager& online = OnlineManager::ShareManager();
    if (online.UsableServers.empty()) {
        RefreshServers();
        return;
    }
    online.Login();
    GetObject()->SetActive(false);
}

void SeverSelectController::SelectServer(std::string id) {
    OnlineManager& online = OnlineManager::ShareManager();
    chosenId = online.UsingSeverId = std::move(id);
    // While the list is on its way again there is none to show.
    if (!online.UsableServers.empty()) Presenter().SetCurrentServerName(*online.UsingServer());
}

void SeverSelectController::RefreshServers() {
    OnlineManager::ShareManager().InitServer([self = Engine::Ref(this)] {
        if (self) self->Refreh();
    });
}

// Each list turns to the server of the last login. The player may have chosen another one since.
void SeverSelectController::Refreh() {
    OnlineManager& online = OnlineManager::ShareManager();
    if (std::ranges::find(online.UsableServers, chosenId, &OnlineManager::Server::ServerId) !=
        online.UsableServers.end())
        online.UsingSeverId = chosenId;
    CreateAllServers();
    Presenter().SetCurrentServerName(*online.UsingServer());
}

void SeverSelectController::CreateAllServers() {
    Presenter().CreateServerList(OnlineManager::ShareManager().UsableServers);
}

} // namespace Client::UI::Loading
