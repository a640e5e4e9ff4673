/*
 * Runs the circles of a capture battle: it creates their points at the start, then colours them by
 * the server's reports. Each report that isn't empty replaces captureAreas and repaints the points
 * that belong to its areas. Between reports SetCaptureProcess adds points to that copy, and the
 * next report overrides them. pointDic and captureAreas are matched by the circle's number.
 */
#include "battle/field/CaptureModeManager.h"

#include <algorithm>

#include "battle/objects/VLCreater.h"
#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "engine/core/EngineLog.h"
#include "session/player/PlayerData.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::Battle {

using Engine::Color;

void CaptureModeManager::OnCreate() {
    if (!Instance) Instance = this;
}

void CaptureModeManager::OnStart() {
    pointDic.Clear();
    const Ptr<BattlePrototype> battle = ConfigManager::Instance()->GetBattle(PlayerData::Instance().BattleId);
    if (!battle || battle->ModeId() != BattleModeId::Capture || !battle->CaptureConfig) return;
    CreateCaptureModePoint(*battle);
    // Added after the points exist, and not at all in other modes, where a report would find
    // nothing to paint.
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    center.AddObserver(this, "UI_FlushCaptureSituation", &CaptureModeManager::FlushCaptureSituation);
    center.AddObserver(this, "ShowBattleState", &CaptureModeManager::TellWhoIsInside);
}

void CaptureModeManager::OnDestroy() { NotificationCenter::DefaultCenter().RemoveObserver(this); }

void CaptureModeManager::CreateCaptureModePoint(const BattlePrototype& battle) {
    if (!poolManagerObj) poolManagerObj = ClientUtil::Create("DropOutPool/CapturePoolManager");
    const auto& rules = *battle.CaptureConfig;
    for (const auto& circle : rules.Circles) {
        const Engine::Ref<CapturePoint> point =
            VLCreater::CreateCapturePointItem({circle.X, circle.Y, circle.Z}, circle.Number, circle.R);
        // Numbers must be unique, as reports find their point by them.
        if (!pointDic.Add(circle.Number, point)) Engine::EngineLog::Error("itemId is repetition");
    }
    totleResourceNum = rules.TotalPoint;
    radius = rules.Circles.empty() ? 0 : rules.Circles.front().R;
}

void CaptureModeManager::TellWhoIsInside() {
    for (const auto& [number, point] : pointDic)
        if (point) point->TellWhoIsInside();
}

// The result points into captureAreas, so it is valid only until the next report replaces the
// list.
const Pb::CaptureArea* CaptureModeManager::GetCaptureAreaById(std::int32_t number) const {
    const auto found = std::ranges::find(captureAreas, number, &Pb::CaptureArea::number);
    return found == captureAreas.end() ? nullptr : &*found;
}

// Any alliance other than 1 gets the points of side 2.
std::int32_t CaptureModeManager::GetCaptureNum(const Pb::CaptureArea& area, std::int64_t alliance) {
    return alliance == 1 ? area.point1() : area.point2();
}

Color CaptureModeManager::GetCaptureCircleColor(const Pb::CaptureArea& area) const {
    const std::int64_t own = BattleManager::Instance->PlayerAlliacne();
    // The owner decides first, so grey can show only on a circle that nobody holds: with 100
    // points needed, 100 of the player's side give grey and 99 white.
    if (area.alliance() == own) return {14 / 255.0f, 207 / 255.0f, 1};
    if (area.alliance() != 0) return {1, 0, 0};
    // The player's side has all points there, but the circle isn't taken yet.
    if (GetCaptureNum(area, own) == totleResourceNum) return {128 / 255.0f, 128 / 255.0f, 128 / 255.0f};
    return {1, 1, 1};
}

void CaptureModeManager::FlushCaptureSituation(NotificationArgs& args) {
    const auto& situation = args.at(0).As<Ptr<Pb::PbCaptureSituation>>();
    // An empty report leaves the last state as it is.
    if (!situation || situation->area().empty()) return;
    captureAreas.assign(situation->area().begin(), situation->area().end());
    for (const Pb::CaptureArea& area : captureAreas) {
        const Engine::Ref<CapturePoint>* const point = pointDic.Find(area.number());
        if (!point || !*point) continue;
        (*point)->SetCircleColor(GetCaptureCircleColor(area));
        ShowProcess(area);
        (*point)->SetCircleFlagColor(area.alliance());
    }
}

void CaptureModeManager::SetCaptureProcess(std::int32_t number, std::int32_t points) {
    const auto area = std::ranges::find(captureAreas, number, &Pb::CaptureArea::number);
    // Without an owner there is no side to credit.
    if (area == captureAreas.end() || area->alliance() == 0) return;
    if (area->alliance() == 1)
        area->set_point1(area->point1() + points);
    else
        area->set_point2(area->point2() + points);
    ShowProcess(*area);
}

void CaptureModeManager::ShowProcess(const Pb::CaptureArea& area) const {
    const Engine::Ref<CapturePoint>* const point = pointDic.Find(area.number());
    if (!point || !*point) return;
    const std::int64_t own = BattleManager::Instance->PlayerAlliacne();
    // Converted before the division, as 30 of 120 would otherwise give 0 instead of 0.25. A need
    // of 0, as before the circles are set up, gives 0 and avoids dividing by zero.
    const auto share = [&](std::int64_t alliance) {
        return totleResourceNum > 0
                   ? static_cast<float>(GetCaptureNum(area, alliance)) / static_cast<float>(totleResourceNum)
                   : 0;
    };
    (*point)->SetCircleProcess(share(own), share(own == 1 ? 2 : 1));
}

} // namespace Client::Battle
