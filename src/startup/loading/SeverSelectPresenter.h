#pragma once

#include <string>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "session/service/OnlineManager.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Loading {

// The choice of the game server, the notice, the agreements, and the button that begins the game.
class SeverSelectPresenter : public PanelPresenter {
public:
    using Server = OnlineManager::Server;
    using Servers = std::vector<Ptr<Server>>;

    void Initialize() override;

    void SetCurrentServerName(const Server& server);
    // The server in use comes first, then the others by number.
    void CreateServerList(Servers servers);

    void OnLoginButtonClick();
    void ShowAllServers();
    void HideAllServers();
    void OnSeverSelcect(const Engine::Ref<Engine::Object>& row);
    void ClickYinSi();  // privacy
    void ClickShouCe(); // user agreement
    void ClickSure();   // accepts both
    void ClickReturn(); // closes them

    // Sets the text so that no line begins with a mark of punctuation.
    Engine::Routine MClearUpExplainMode(Engine::Ref<Engine::Text> widget, std::string text);

protected:
    void OnDestroy() override { CancelAllCalls(); }

private:
    void ShowNotice();
    static void SetStatusColor(Engine::Image& dot, ServerStatus status, ServerRunStatus runStatus);
    void ShowUserAgreement();

    Engine::Ref<Engine::Text> serverNameText;
    Engine::Ref<Engine::Image> serverStatus;
    Engine::Ref<Engine::Text> noticeText;
    Engine::Ref<Engine::Object> objNotice;
    Engine::Ref<Engine::Object> loginInfoGo;
    Engine::Ref<Engine::Object> allSeversGo, allServersRt, serverProtoGo;
    Engine::Ref<Engine::Toggle> toggle; // the agreements are accepted
    Engine::Ref<Engine::Object> objYinSi, ObjShouCe;
    Engine::Ref<Engine::Text> UserAgreement; // copied for each line of the text

    ServerStatus currentStatus = ServerStatus::Open;
    ServerRunStatus currentRunStatus = ServerRunStatus::Fluent;
    std::string currentNotice;
    std::vector<Engine::Ref<Engine::Object>> serversGo;
    Servers MyServers;
    std::vector<Engine::Ref<Engine::Text>> LabList;
};

} // namespace Client::UI::Loading
