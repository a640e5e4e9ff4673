/*
 * Declares the menu in which a mode slot is picked, with handlers for its cells, its mask and two
 * notifications.
 */
#pragma once

#include <cstdint>

#include "data/records/battles/BattleModeSlotPrototype.h"
#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListView.h"
#include "ui/match/pattern/BattlePatternUIPresenter.h"
#include "ui/match/pattern/MatchPeople.h"
#include "ui/match/pattern/PatternIconController.h"

namespace Client::UI::BattlePatternUI {

// Here the player chooses what the hall's battle button queues for.
class BattlePatternUIController : public PanelController<BattlePatternUIPresenter, MenuBaseController> {
public:
    void Refresh(Arguments& args) override;
    void Initialize() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void CreateBattlePatternIcon();
    void FlushPatterIcon(const Engine::Ref<QRVListView::IUListItemView>& item, const Value& slotId);
    void FlushModelSelectUI();
    void OnClose();
    // A tap on the mask takes back the question about the party size: refilling the cells lowers
    // the one that asks and hides its buttons.
    void OnMask() { CreateBattlePatternIcon(); }

    void OnModelSelect(const BattleModeSlotPrototype& slot, PatternIconController& cell);
    // Reached from a cell's answer, or directly from OnModelSelect when there is no question.
    void OnMatchPersonClick(const BattleModeSlotPrototype& slot, MatchPeople people);
    void BackManUI();

    Engine::Ref<QRVListView::IUListView> listView;
};

} // namespace Client::UI::BattlePatternUI
