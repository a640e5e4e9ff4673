#include "startup/loading/SeverSelectController.h"

#include <algorithm>
#include <utility>

#include "data/records/Constants.h"
#include "engine/core/Clock.h"
#include "engine/core/Preferences.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "foundation/prefs/PreferenceKey.h"
#include "session/service/OnlineManager.h"

namespace Client::UI::Loading {

namespace {

constexpr std::int64_t kLongAgo = 10 * Constants::MinuteMilliSeconds;

std::int64_t Now() { return Engine::Clock::Current().UtcMilliseconds(); }

} // namespace

void SeverSelectController::Initialize() { Init(); }

void SeverSelectController::Init() {
    firstList = OnlineManager::ShareManager().UsableServers;
    listAt = Now();
    ShowServer();
}

void SeverSelectController::ShowServer() {
    const Ptr<OnlineManager::Server> server = OnlineManager::ShareManager().UsingServer();
    const bool isClosed = server->Status == ServerStatus::Close;
    hasWaited = hasWaited || isClosed;
    const auto before = std::ranges::find(firstList, server->ServerId, &OnlineManager::Server::ServerId);
    const bool isUpdated = before != firstList.end() && (*before)->ResourceVersion != server->ResourceVersion;
    if (isClosed || !hasWaited || !isUpdated) return Presenter().SetCurrentServerName(*server);
    // The server was closed for an update, which the first screen fetches. That screen selects the last
    // server again.
    wantsIn = false;
    Engine::Preferences::Current().SetText(PreferenceKey::LastServer, server->ServerId);
    GetWorld().GetScenes().Load("Loading");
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
    const bool wasAway = Now() - listAt > kLongAgo; // the phone has slept, and the server may have closed
    hasWaited = hasWaited || wasAway;
    if (online.UsableServers.empty() || wasAway) {
        wantsIn = true;
        OnlineManager::Wait(true);
        RefreshServers();
        return;
    }
    online.Login();
    GetObject()->SetActive(false);
}

void SeverSelectController::SelectServer(std::string id) {
    OnlineManager& online = OnlineManager::ShareManager();
    chosenId = online.UsingSeverId = std::move(id);
    // While the list is being fetched again, there is no server to show.
    if (!online.UsableServers.empty()) ShowServer();
}

void SeverSelectController::RefreshServers() {
    OnlineManager::ShareManager().InitServer([self = Engine::Ref(this)] {
        // The panel is hidden when the player is being signed in already.
        if (self && self->GetObject()->IsActive()) self->Refreh();
    });
}

// A new list selects the server of the last login. If the player has chosen another one since, this selects
// it again.
void SeverSelectController::Refreh() {
    OnlineManager& online = OnlineManager::ShareManager();
    listAt = Now();
    if (std::ranges::find(online.UsableServers, chosenId, &OnlineManager::Server::ServerId) !=
        online.UsableServers.end())
        online.UsingSeverId = chosenId;
    CreateAllServers();
    ShowServer();
    if (!std::exchange(wantsIn, false)) return;
    OnlineManager::Wait(false);
    Presenter().OnLoginButtonClick();
}

void SeverSelectController::CreateAllServers() {
    Presenter().CreateServerList(OnlineManager::ShareManager().UsableServers);
}

} // namespace Client::UI::Loading
