/*
 * Keeps both sides' capture points up to date. Each situation message sets the totals and lists
 * the areas held by either side. Between messages OnFrame adds the points those areas earn, using
 * the server's clock, and the next message replaces the result. The interval and points per grant
 * come from the battle's configuration, read in OnCreate.
 */
#include "ui/battle/modes/CaptureModeController.h"

#include "battle/field/CaptureModeManager.h"
#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "foundation/util/Numbers.h"
#include "session/player/PlayerData.h"
#include "session/service/OnlineManager.h"

namespace Client::UI::Battle {

void CaptureModeController::OnCreate() {
    PanelController::OnCreate();
    const Ptr<BattlePrototype> battle = ConfigManager::Instance()->GetBattle(PlayerData::Instance().BattleId);
    // In other modes the interval, the points and the total are left untouched.
    if (!battle || battle->ModeId() != BattleModeId::Capture || !battle->CaptureConfig) return;
    const auto& rules = *battle->CaptureConfig;
    intervTime = rules.Interval;
    addPointNum = rules.Point;
    // The total covers all circles: 100 points each and 3 circles make 300.
    Presenter().SetTotal(rules.TotalPoint * static_cast<std::int32_t>(rules.Circles.size()));
}

void CaptureModeController::Initialize() {
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    center.AddObserver(this, "UI_FlushCaptureSituation", &CaptureModeController::FlushCaptureSituation);
    center.AddObserver(this, "BattleEnd", &CaptureModeController::BattleEnd);
}

void CaptureModeController::FlushCaptureSituation(Arguments& args) {
    const auto& situation = args.at(0).As<Ptr<Pb::PbCaptureSituation>>();
    // An empty message keeps the current totals and areas.
    if (!situation || situation->area().empty()) return;
    const std::int64_t own = BattleManager::Instance->PlayerAlliacne(), enemy = own == 1 ? 2 : 1;
    std::int32_t first = 0, second = 0;
    // Cleared before refilling, or an area would be listed again with each message and earn
    // several times over. An area held by neither side enters no list, though its points still
    // count in the sums.
    selfJumps.clear();
    enemyJumps.clear();
    for (const Pb::CaptureArea& area : situation->area()) {
        first = SaturatingSum(first, area.point1());
        second = SaturatingSum(second, area.point2());
        if (area.alliance() == own) selfJumps.push_back(area);
        if (area.alliance() == enemy) enemyJumps.push_back(area);
    }
    Presenter().SetSelfNum(own == 1 ? first : own == 2 ? second : 0);
    Presenter().SetEnemyNum(enemy == 1 ? first : second);
}

// Without areas OnFrame returns at once, so the totals stay as they were when the battle ended.
void CaptureModeController::BattleEnd(Arguments&) {
    selfJumps.clear();
    enemyJumps.clear();
}

// Grants at most once per call and restarts the interval from now. With at 10000 and an interval
// of 5000, a call at 15000 grants and the next grant is due at 20000. The new time is written to
// the controller's own copy of the area, which is why the lists are walked by reference.
bool CaptureModeController::Earn(Pb::CaptureArea& area, std::int64_t now) const {
    if (now < area.at() + intervTime) return false;
    area.set_at(now);
    if (CaptureModeManager::Instance)
        CaptureModeManager::Instance->SetCaptureProcess(area.number(), addPointNum);
    return true;
}

void CaptureModeController::OnFrame() {
    if (selfJumps.empty() && enemyJumps.empty()) return;
    const std::int64_t now = OnlineManager::ServerNowTimestamp();
    for (Pb::CaptureArea& area : selfJumps)
        if (Earn(area, now)) Presenter().SetSelfNum(SaturatingSum(Presenter().SelfNum(), addPointNum));
    for (Pb::CaptureArea& area : enemyJumps)
        if (Earn(area, now)) Presenter().SetEnemyNum(SaturatingSum(Presenter().EnemyNum(), addPointNum));
}

} // namespace Client::UI::Battle
