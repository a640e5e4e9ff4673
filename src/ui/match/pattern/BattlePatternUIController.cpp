/*
 * Lists the player's mode slots and turns a tap on one into the choice he queues with.
 * CreateBattlePatternIcon tidies the slots and hands their ids to the list view; FlushPatterIcon
 * then binds a cell to each id, and the cell's callbacks lead back here. OnModelSelect goes
 * straight on to OnMatchPersonClick or, for a battle in the storm, first has the cell ask for the
 * party size. OnMatchPersonClick stores the choice in PlayerData and leaves the menu. In a team,
 * the leader's choice also goes out through ServiceUtil::ChangeTeamModel.
 */
#include "ui/match/pattern/BattlePatternUIController.h"

#include <algorithm>
#include <vector>

#include "data/config/ConfigManager.h"
#include "data/records/battles/Survival.h"
#include "engine/ui/Phrases.h"
#include "session/player/Own.h"
#include "session/player/PlayerData.h"
#include "session/player/PlayerRecords.h"
#include "session/player/team/TeamData.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/framework/tips/TipsUIController.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/match/pattern/ModelInfoUIController.h"

namespace Client::UI::BattlePatternUI {

namespace {

// 0 for a slot that the player doesn't have.
std::int32_t TeamBattleOf(std::int32_t slotId) {
    const Pb::PlayerModeSlot* const slot = FindSlot(*PlayerData::Instance().ExtraData, slotId);
    return slot ? slot->team_battle_id() : 0;
}

void Refuse(const char* text) { TipsUIController::ShowTips(Engine::Phrases::Get(text)); }

} // namespace

void BattlePatternUIController::Initialize() {
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    events.AddObserver(this, "OnModelSelectClick", &BattlePatternUIController::BackManUI);
    events.AddObserver(this, "FlushModelSelectUI", &BattlePatternUIController::FlushModelSelectUI);
}

void BattlePatternUIController::Refresh(Arguments& args) {
    MenuBaseController::Refresh(args);
    CreateBattlePatternIcon();
}

void BattlePatternUIController::FlushModelSelectUI() {
    // Skipped while another menu is showing, since Refresh builds the list again when this one
    // opens.
    if (MainUIMenuManager::Instance().CheckUIActive(MenuType::BattlePatternUI)) CreateBattlePatternIcon();
}

// Also sorts the player's own list as the tables do, and removes slots that they don't know.
void BattlePatternUIController::CreateBattlePatternIcon() {
    auto& slots = *PlayerData::Instance().ExtraData->mutable_mode_slots()->mutable_slots();
    const ConfigManager& tables = *ConfigManager::Instance();
    // Has to come before the sort, which dereferences each slot's prototype and would hit null on
    // an unknown id.
    const auto unknown = std::remove_if(slots.begin(), slots.end(), [&](const Pb::PlayerModeSlot& slot) {
        return !tables.GetModeSlotPrototype(slot.mode_slot_id());
    });
    slots.erase(unknown, slots.end());
    std::ranges::stable_sort(slots, {}, [&](const Pb::PlayerModeSlot& slot) {
        return tables.GetModeSlotPrototype(slot.mode_slot_id())->Order;
    });

    // Ids go to the list view, not pointers: FlushPatterIcon looks each one up afresh, so a slot
    // that has gone in the meantime is skipped instead of being read through a stale pointer.
    std::vector<std::int32_t> ids;
    for (const Pb::PlayerModeSlot& slot : slots)
        ids.push_back(slot.mode_slot_id());
    listView->SetData(QRVListView::MakeListData(ids),
                      [this](const Engine::Ref<QRVListView::IUListItemView>& item, const Value& slotId) {
                          FlushPatterIcon(item, slotId);
                      });
    // Refilled cells no longer ask for a party size, so the mask behind the question goes too.
    Presenter().ShowMask(false);
}

void BattlePatternUIController::FlushPatterIcon(const Engine::Ref<QRVListView::IUListItemView>& item,
                                                const Value& slotId) {
    const Pb::PlayerModeSlot* const slot =
        FindSlot(*PlayerData::Instance().ExtraData, slotId.As<std::int32_t>());
    if (!slot) return;
    const Engine::Ref<PatternIconController> cell = item.As<PatternIconController>();
    cell->GetObject()->SetName(std::to_string(slot->mode_slot_id()));
    // The cell calls its three callbacks without checking them, so they are set before it is
    // filled.
    cell->ModelInfoCallBack = &ModelInfoUIController::ShowModelInfoCtrl;
    cell->ModelSelectCallBack = [this](const BattleModeSlotPrototype& chosen, PatternIconController& from) {
        OnModelSelect(chosen, from);
    };
    cell->MatchPersonCallBack = [this](const BattleModeSlotPrototype& chosen, MatchPeople people) {
        OnMatchPersonClick(chosen, people);
    };
    cell->InitPatterIconData(*slot);
}

// --- the choice

void BattlePatternUIController::OnModelSelect(const BattleModeSlotPrototype& slot,
                                              PatternIconController& cell) {
    const std::int32_t battle = TeamBattleOf(slot.Id);
    const std::int32_t mode = ClientUtil::GetModelType(battle);
    const bool isSurvival = IsSurvival(mode);
    // Only the leader may choose for a team, and SurvivalSolo is refused. Other battles in the
    // storm aren't sent yet, because the party size is still to be asked; OnMatchPersonClick sends
    // those.
    if (Own::IsInTeam()) {
        if (!PlayerData::Instance().TeamData->IsLeader()) return Refuse("L367-Leader");
        if (mode == BattleModeId::SurvivalSolo) return Refuse("L390-CannotTeam");
        if (!isSurvival) ServiceUtil::ChangeTeamModel(slot.Id, battle);
    }
    // With nothing to ask, the choice counts as DoublePerson, which stores 2 as the ModeType.
    if (!isSurvival) return OnMatchPersonClick(slot, MatchPeople::DoublePerson);
    cell.ShowMatchPeople();
    Presenter().ShowMask(true);
}

void BattlePatternUIController::OnMatchPersonClick(const BattleModeSlotPrototype& slot, MatchPeople people) {
    const std::int32_t battle = TeamBattleOf(slot.Id);
    // Other modes were already sent by OnModelSelect, so only this one is sent here. A refusal
    // returns before anything is stored and leaves the question open, so DoublePerson can still be
    // picked.
    if (Own::IsInTeam() && ClientUtil::GetModelType(battle) == BattleModeId::Survival) {
        if (people == MatchPeople::OnePerson) return Refuse("L390-CannotTeam");
        ServiceUtil::ChangeTeamModel(slot.Id, battle);
    }
    PlayerData& player = PlayerData::Instance();
    player.ModelSlotId(slot.Id);
    player.ModeType(static_cast<std::int32_t>(people));
    BackManUI();
}

// The team's answer may come when the player has long gone on to another menu, or into the queue.
void BattlePatternUIController::BackManUI() {
    MainUIMenuManager& menus = MainUIMenuManager::Instance();
    if (menus.CheckUIActive(MenuType::BattlePatternUI)) menus.ChangeToMainTabMenu(MainTabMenu::Main);
}

void BattlePatternUIController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<BattlePatternUIController> commands{{"close", &BattlePatternUIController::OnClose},
                                                              {"mask", &BattlePatternUIController::OnMask}};
    commands.Run(*this, command, args);
}

void BattlePatternUIController::OnClose() {
    MainUIMenuManager::Instance().Back(true);
    // The details panel sits on the overlay canvas and not in this menu, so it is hidden
    // separately.
    ModelInfoUIController::HideModelInfoUI();
}

} // namespace Client::UI::BattlePatternUI
