/*
 * Builds the two lists of the garage, owned tanks and locked ones, and sorts both by an order kept
 * in the preferences. Refresh and the sort button both end in SetTankList, which collects the
 * tanks anew, sorts them and hands them to the presenter. Each order is a pair of numbers for a
 * tank, compared from the smallest up.
 */
#include "ui/hall/garage/GarageController.h"

#include <algorithm>
#include <utility>

#include "data/config/ConfigManager.h"
#include "data/records/items/ItemUpgradedConfig.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Preferences.h"
#include "foundation/prefs/PreferenceKey.h"
#include "session/player/PlayerData.h"
#include "ui/hall/guide/GameTutorialManager.h"

namespace Client::UI::Garage {

namespace {

// Modes 0 to 4; the default branch of the rank functions serves mode 0.
constexpr std::int32_t kOrders = 5;

std::int32_t MissingMaterial(const TankEntity& tank) {
    const Ptr<TankPrototype> record = tank.Prototype();
    // At the top level there is no next level to look up, so nothing is missing.
    if (tank.Level() >= record->MaxLevel) return 0;
    // A tank that needs 50 and has 30 lacks 20; one with more than enough counts as 0 and not as
    // less.
    return std::max(0,
                    record->UpgradedConfig->GetConfig(tank.Level() + 1)->ItemCount - tank.GetMaterialCount());
}

// Tanks with a smaller pair come first.
std::pair<std::int32_t, std::int32_t> RankOwned(const TankEntity& tank, std::int32_t mode) {
    const TankPrototype& record = *tank.Prototype();
    switch (mode) {
    case 1: return {-record.Quality, 0};
    // The minus puts high levels first: level 9 gives -9 and comes before level 7 with -7. Among
    // equals the lower quality leads.
    case 2: return {-tank.Level(), record.Quality};
    case 3: return {MissingMaterial(tank), record.Quality};
    case 4: return {static_cast<std::int32_t>(record.Type()), record.Quality};
    default: return {record.Quality, 0};
    }
}

std::pair<std::int32_t, std::int32_t> RankLocked(const TankPrototype& record, std::int32_t mode) {
    switch (mode) {
    case 1: return {-record.Quality, 0};
    case 2:
    // A locked tank has no level or material of its own, so both modes fall back on the order in
    // its record.
    case 3: return {record.Order, 0};
    case 4: return {static_cast<std::int32_t>(record.Type()), record.Quality};
    default: return {record.Quality, 0};
    }
}

} // namespace

void GarageController::Refresh(Arguments& args) {
    MenuBaseController::Refresh(args);
    SetTankList();
}

void GarageController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<GarageController> commands{{"SortList", &GarageController::SortList}};
    commands.Run(*this, command, args);
}

void GarageController::SortList() {
    Engine::Preferences& kept = Engine::Preferences::Current();
    // After mode 4 comes 0 again: (4 + 1) % 5. It is stored before SetTankList, which reads it
    // from there.
    kept.SetInt(PreferenceKey::TankSort, (kept.GetInt(PreferenceKey::TankSort) + 1) % kOrders);
    SetTankList();
}

void GarageController::SetTankList() {
    const Ptr<ItemEntityData>& items = PlayerData::Instance().ItemEntities;
    if (!items) return; // nobody has signed in
    std::int32_t mode = Engine::Preferences::Current().GetInt(PreferenceKey::TankSort);
    const auto tutorial = GameTutorialManager::Instance();
    // Changes only this local copy, so the player's own order returns after that step.
    if (tutorial && tutorial->CurrentStepIsTankUpgrade()) mode = 0; // the guide needs a fixed order
    Presenter().SetSortWord(mode);

    HaveTankList.clear();
    LockTankList.clear();
    const auto& owned = items->TankDict();
    for (const auto& [id, tank] : owned)
        HaveTankList.push_back(tank);
    // What the player doesn't own is locked, so no tank stands in both lists.
    for (const Ptr<TankPrototype>& tank : *ConfigManager::Instance()->TankTree)
        if (!owned.Contains(tank->Id)) LockTankList.push_back(tank);
    // Has to come before the presenter gets the lists.
    Sort(mode);
    Engine::EngineLog::Normal("{0}   {1}", LockTankList.size(), HaveTankList.size());
    Presenter().SetTankList(HaveTankList, LockTankList);
}

void GarageController::Sort(std::int32_t mode) {
    // Stable, so tanks with equal pairs keep the order in which they were collected and don't
    // change places between refreshes for no reason.
    std::ranges::stable_sort(HaveTankList, {}, [&](const auto& tank) { return RankOwned(*tank, mode); });
    std::ranges::stable_sort(LockTankList, {}, [&](const auto& tank) { return RankLocked(*tank, mode); });
}

} // namespace Client::UI::Garage
