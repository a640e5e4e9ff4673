#pragma once

#include "proto/battle_report.pb.h"
#include "ui/framework/PanelController.h"
#include "ui/match/account/AccountUIPresenter.h"
#include "ui/match/end/TeamStateController.h"

namespace Client::UI::Account {

// What the battle brought, and the ways on: into the next one, alone or with the team, or to the hall.
class AccountUIController : public PanelController<AccountUIPresenter> {
public:
    void Initialize() override;
    void ShowCanvas(bool show);
    void Refresh(const Ptr<Pb::PbBattleReport>& report);
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void SetTeamData(const Pb::PbBattleReport& report);
    void FlushTeamState() {} // TeamStateController does it
    void TeamTryAgain(Arguments& args);
    void TeamMemberExit() { isExit = true; }
    void TryAgain();
    void Exit();
    void EnterMatchUI();
    void ExitGame();
    static void LeaveBattle();

    Engine::Ref<TeamStateController> stateController;
    bool isClickExit = false;
    bool isExit = false; // a member of the team doesn't play on
};

} // namespace Client::UI::Account
