/*
 * Decides whether a step of the hall's guide can begin at this moment. IsTrrigered first checks
 * what is on the screen, then looks the step up in a table of conditions, which read the player's
 * data and the config afresh on each call. The table itself is built once, on first use. Nothing
 * here changes the player's data or remembers a step that has begun; the caller has to sort out
 * finished steps itself.
 */
#include "ui/hall/guide/NewbieStepTriggerCondition.h"

#include <algorithm>
#include <functional>
#include <unordered_map>

#include "data/config/ConfigManager.h"
#include "data/records/crews/CrewPrototype.h"
#include "data/records/items/ItemIds.h"
#include "data/records/items/ItemUpgradedConfig.h"
#include "data/records/tanks/TankPrototype.h"
#include "engine/scene/World.h"
#include "session/player/BattleReportData.h"
#include "session/player/CrewData.h"
#include "session/player/PlayerData.h"
#include "session/player/season/SeasonData.h"
#include "session/player/shop/ShopData.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/shop/offers/PopUpWindowController.h"

namespace Client {

namespace {

using Step = ClientNewbieStep;

// The guide's examples: the first tank, the first new crew member, and the one to bring to the next level.
constexpr std::int32_t kGuideTank = 2000, kNewCrew = 71201, kRaisedCrew = 72101;

// Before the player's items are there, each count is 0.
std::int32_t Owned(std::int32_t item) {
    const Ptr<ItemEntityData>& items = PlayerData::Instance().ItemEntities;
    return items ? items->GetItemCount(item) : 0;
}

// The player has to have the price at hand: the step only ends when the new level is paid.
bool CanRaiseTank() {
    const Ptr<TankEntity> tank = PlayerData::Instance().ItemEntities->GetTank(kGuideTank);
    const Ptr<TankPrototype> row = tank ? tank->Prototype() : nullptr;
    // The top level has to be ruled out before the next row is asked for. A tank at level 3 is
    // checked against the row for level 4, and needs both enough of its own material and enough of
    // the item that the cost names.
    if (!row || !row->UpgradedConfig || tank->Level() >= row->MaxLevel) return false;
    const Ptr<ItemUpgradedCost> next = row->UpgradedConfig->GetConfig(tank->Level() + 1);
    return next && tank->GetMaterialCount() >= next->ItemCount &&
           Owned(next->Cost.id()) >= next->Cost.value();
}

bool CanRaiseCrew() {
    const Ptr<CrewPrototype> row = ConfigManager::Instance()->GetCrew(kRaisedCrew);
    return row && PlayerData::Instance().CrewData->IsCanLevelUp(*row);
}

// The player has the new crew member, but not yet on his current tank.
bool HasNewCrewWaiting() {
    const PlayerData& player = PlayerData::Instance();
    const Ptr<TankEntity> tank = player.CurrentTankEntity();
    if (!tank || !player.CrewData->GetPlayerCrewDataById(kNewCrew)) return false;
    // Compares by crew_id alone, so it doesn't matter which place on the tank the member has.
    return std::ranges::find(tank->PlayerTank()->crews(), kNewCrew, &Pb::TankCrew::crew_id) ==
           tank->PlayerTank()->crews().end();
}

bool LostCups() {
    const auto& reports = PlayerData::Instance().ReportData->GetPlayerBattleReport();
    // Looks at the front report and no further: a loss in a later entry doesn't count, nor does a
    // battle that left the cups unchanged.
    return !reports.empty() && reports.front()->personal().rewards().cups() < 0;
}

bool HasNoTokensLeft() {
    const Ptr<Pb::PlayerExtraData>& extra = PlayerData::Instance().ExtraData;
    // Without the extra data the number of tokens is unknown, which must not pass for none left.
    return extra && extra->obtainable_tokens().obtainable_tokens() < 1;
}

const std::unordered_map<Step, std::function<bool()>>& Conditions() {
    // The count is captured by value, because the functions stay in the static table after this
    // call has ended. It has to match exactly: with two battles counted, Battle3 is due and
    // Battle2 no longer is.
    const auto battles = [](std::int32_t count) {
        return [count] { return NewbieStepTriggerCondition::GetHuntNewbieBattleCount() == count; };
    };
    static const auto conditions = [&] {
        std::unordered_map<Step, std::function<bool()>> made{
            {Step::Battle1, battles(0)},
            {Step::Battle2, battles(1)},
            {Step::Battle3, battles(2)},
            {Step::OpenTokenChest, [] { return PlayerData::Instance().Tokens() > 99; }},
            {Step::TankUpgrade, CanRaiseTank},
            {Step::ChangeTankCrews, HasNewCrewWaiting},
            {Step::CupsIntroduce, LostCups},
            {Step::MedalIntroduce, HasNoTokensLeft},
            {Step::DoubleMedalIntroduce, [] { return Owned(ItemId::TokenDoublers) >= 1; }},
            {Step::CrewUpgrade, CanRaiseCrew},
            {Step::ShopFree,
             [] {
                 return PlayerData::Instance().ShopData->GetShopRedDotType() ==
                        static_cast<std::int32_t>(ShopData::ShopRedDotType::Free);
             }},
            {Step::SeasonReward, [] { return PlayerData::Instance().SeasonData->SeasonAwardRedDot() > 0; }},
        };
        // Ties each reward step to a row by its position in this list: GrowthReward1 gets row 0
        // and GrowthReward11 row 10. "row++" runs while the table is built, so each function keeps
        // its own number; reordering the list would shift the rows.
        std::int32_t row = 0;
        for (const Step step :
             {Step::GrowthReward1, Step::GrowthReward2, Step::GrowthReward3, Step::GrowthReward4,
              Step::GrowthReward5, Step::GrowthReward6, Step::GrowthReward7, Step::GrowthReward8,
              Step::GrowthReward9, Step::GrowthReward10, Step::GrowthReward11})
            made[step] = [index = row++] { return NewbieStepTriggerCondition::GrowthRoadCanReward(index); };
        return made;
    }();
    return conditions;
}

} // namespace

bool NewbieStepTriggerCondition::IsTrrigered(ClientNewbieStep step) {
    const auto condition = Conditions().find(step);
    // The order matters: the conditions are asked last, in the main menu and without a pop-up, so
    // they needn't check for that. A step without an entry in the table doesn't hold. The hook
    // gets the result last and so has the final say.
    const bool holds = !UI::PopUpBox::PopUpWindowController::PopupUIActive() && InMainMenu() &&
                       condition != Conditions().end() && condition->second();
    return HotfixHook(step, holds);
}

bool NewbieStepTriggerCondition::HotfixHook(ClientNewbieStep, bool result) { return result; }

bool NewbieStepTriggerCondition::InMainScene() {
    return Engine::World::Current().GetScenes().ActiveName() == "MainUIScene";
}

bool NewbieStepTriggerCondition::InMainMenu() {
    // The scene is checked first, so the menu manager isn't asked for in another scene. Menus are
    // compared by address: each MenuType is one object, not a value to compare.
    return InMainScene() && &UI::MainUIMenuManager::Instance().CurrentMenu() == &MenuType::Main;
}

std::int32_t NewbieStepTriggerCondition::GetHuntNewbieBattleCount() {
    return Owned(ItemId::HuntNewbieBattleCount);
}

bool NewbieStepTriggerCondition::GrowthRoadCanReward(std::int32_t index) {
    const auto& rows = ConfigManager::Instance()->GrowthConfig;
    const PlayerData& player = PlayerData::Instance();
    // A negative index has to be refused before the cast, which would turn it into a huge number.
    if (index < 0 || static_cast<std::size_t>(index) >= rows.size() || !player.ExtraData || !player.Info())
        return false;
    const GrowthPrototype& row = *rows[static_cast<std::size_t>(index)];
    const auto& taken = player.ExtraData->growth_rewarded();
    // Goes by most_cups, so cups lost since don't take the reward away. With a row at 300 and
    // most_cups at 320, the reward waits until its RewardId is in the list of those taken.
    return player.Data->most_cups() >= row.Cups && std::ranges::find(taken, row.RewardId) == taken.end();
}

} // namespace Client
