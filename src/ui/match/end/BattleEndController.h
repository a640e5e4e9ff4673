#pragma once

#include <cstdint>
#include <unordered_map>

#include "ui/framework/PanelController.h"
#include "ui/match/end/BattleEndPresenter.h"
#include "ui/match/end/TeamStateController.h"
#include "ui/match/versus/VSUIController.h"

namespace Client::UI::Account {

// How the battle ended, for all who fought it. The first panel after a battle.
class BattleEndController : public PanelController<BattleEndPresenter> {
public:
    void Initialize() override;
    void ShowCanvas(bool show);
    void Refresh(const Ptr<Pb::PbBattleReport>& report);
    void ProcessUserInput(const std::string& command, Arguments& args) override;

protected:
    void OnDestroy() override;

private:
    void ShowHuntModelResult(const Pb::PbBattleReport& report, std::int32_t mode);
    // Other teams are numbered in the order in which their first members are listed; 0 is for no team, or the
    // player's own.
    std::int32_t GetTeamIndex(std::int32_t& count, const Pb::PbBattleMember& member, std::int64_t ownTeam);
    void DoMVPAnim();
    void Continue();
    void Share();
    void CloseBoard();
    void OnChangeShareBegin() { Presenter().SetBtnObjActive(false); }
    void OnChangeShareEnd() { Presenter().SetBtnObjActive(true); }

    Engine::Ref<TeamStateController> stateController;
    Engine::Ref<VS::VSUIController> vsCral; // lies over the whole screen, and is this panel's to destroy
    std::unordered_map<std::int64_t, std::int32_t> teamDic; // numbers by team id
    Ptr<Pb::PbBattleReport> notify;
};

} // namespace Client::UI::Account
