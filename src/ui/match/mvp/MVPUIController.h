#pragma once

#include <cstdint>
#include <vector>

#include "battle/objects/GameBaseObject.h"
#include "data/records/battles/BattleScenePrototype.h"
#include "ui/framework/PanelController.h"
#include "ui/match/mvp/MVPUIPresenter.h"
#include "ui/match/mvp/WinerIconController.h"

namespace Client::Tank {
class GameTank;
}

namespace Client::UI::Battle {

// Shows the three best of a battle on the battlefield, each with his tank.
class MVPUIController : public PanelController<MVPUIPresenter> {
public:
    static Engine::Ref<MVPUIController> ShowMVPUI(); // creates a new one, as a root of its own

    void Initialize() override;
    void FlushMVPUI(const Ptr<Pb::PbBattleReport>& report);
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    using Members = std::vector<Pb::PbBattleMember>;

    // The best three of a battle, the MVP first. Also sorts all members by what they did for their side.
    static Members FindPbBattleMembers(Pb::PbChannel& channel);
    void CreateMvpIcon(const Members& best, std::int64_t mvpId);
    void SelectTank(const Members& best);
    static void PrepareTank(Tank::GameTank& tank);
    void SetTankData();
    void SetTankPos(const Pb::PbLocation& location, const Engine::Ref<Tank::GameTank>& tank,
                    float turn) const;
    void SetCameraData();
    void Continue();
    void Share();
    void OnChangeShareBegin() { Presenter().SetBtnObjActive(false); }
    void OnChangeShareEnd() { Presenter().SetBtnObjActive(true); }

    float radius = 12; // of the circle that the tanks stand on
    float angle = 30;  // degrees between them
    bool isCanClick = true;
    std::vector<Engine::Ref<WinerIconController>> winerIcons;
    Ptr<BattleScenePrototype> battleScene;
    std::vector<Engine::Ref<Tank::GameTank>> gameTanks; // in the order of the cards
};

} // namespace Client::UI::Battle
