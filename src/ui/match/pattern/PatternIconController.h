/*
 * Declares the list cell for one mode slot: its presenter draws the slot and sends commands, and
 * the controller turns these into callbacks or a reward request.
 */
#pragma once

#include <cstdint>
#include <functional>

#include "data/records/battles/BattleModeSlotPrototype.h"
#include "data/records/battles/BattlePrototype.h"
#include "engine/scene/Object.h"
#include "proto/player.pb.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListItemView.h"
#include "ui/match/pattern/MatchPeople.h"
#include "ui/match/pattern/PatternIconPresenter.h"

namespace Client::UI::BattlePatternUI {

// A mode slot in the list from which the player chooses.
class PatternIconController : public PanelController<PatternIconPresenter, QRVListView::IUListItemView> {
public:
    // These three belong to the menu and must be set before the cell takes input, since the
    // handlers call them unchecked.
    std::function<void(const Ptr<BattlePrototype>&)> ModelInfoCallBack;
    std::function<void(const BattleModeSlotPrototype&, PatternIconController&)> ModelSelectCallBack;
    std::function<void(const BattleModeSlotPrototype&, MatchPeople)> MatchPersonCallBack;

    void InitPatterIconData(const Pb::PlayerModeSlot& slot) { Presenter().InitPatterIconData(slot); }
    // The question stays up until InitPatterIconData fills the cell again.
    void ShowMatchPeople() { Presenter().ShowMatchPeople(); }

    void Initialize() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    // The battle is null when the tables don't have the slot's battle; ShowModelInfoCtrl then does
    // nothing.
    void OnModelInfo(Ptr<BattlePrototype> battle);
    void OnModelSelect(Ptr<BattleModeSlotPrototype> slot);
    void OnNewModel(Ptr<BattleModeSlotPrototype> slot);
    void OnMatchPerson(Ptr<BattleModeSlotPrototype> slot, MatchPeople people);
    void FlyAward();

    Engine::Ref<Engine::Object> clicnTran; // this cell, while its reward is fetched
    std::int32_t awardNum = 0;             // of the reward
};

} // namespace Client::UI::BattlePatternUI
