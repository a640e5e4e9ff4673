/*
 * Moves the storm's wall through turns of shrinking and resting, all derived from the start time
 * on the server's clock. SetStromCircleStartTime reads the battle's numbers and calls
 * CalculateStormCircleData, which finds the present phase; from there WaitStartCircle, Shrink and
 * CalcuateNextCircle follow one another until the final radius is reached. They share curRadius as
 * the goal and shrinkAt as the planned begin. ShowRatio sets the visible size and gives the same
 * share to DropOutManager, while notifications carry it to the minimap.
 */
#include "battle/field/StromCircle.h"

#include <algorithm>
#include <cmath>

#include "battle/field/DropOutManager.h"
#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "engine/core/EngineLog.h"
#include "foundation/timing/TimerManager.h"
#include "session/player/PlayerData.h"
#include "session/service/OnlineManager.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

using Engine::EngineLog;
using Engine::Vector3;

namespace {

using Corvane::Ironvale::Common::Prototype::StormCircleConfig;

// Other values would divide by zero, or never end the search for the present phase.
bool IsPlayable(const StormCircleConfig& storm) {
    return storm.InitRadius > 0 && storm.Duration >= 0 && storm.PauseTime >= 0 &&
           storm.Duration + storm.PauseTime > 0;
}

} // namespace

void StromCircle::OnStart() {
    if (!gameTank && BattleManager::Instance)
        gameTank = BattleManager::Instance->GetTank(PlayerData::OwnId());
    NotificationCenter::DefaultCenter().AddObserver(this, "OnGameTankChanged",
                                                    &StromCircle::OnGameTankChanged);
    CallRepeatedly("CheckPlayerTankPosition", 1, 0.5f, [this] { CheckPlayerTankPosition(); });
}

double StromCircle::ClockLead() const {
    // Server time 5000 ms at engine time 3.2 s is a lead of 1.8. It grows when the engine's clock
    // stands still and the server's goes on.
    return static_cast<double>(OnlineManager::ServerNowTimestamp()) / 1000 - GetWorld().Time();
}

// The wall moves by the engine's clock, which stands still during a sleep or a long frame. After one of these
// it is placed anew.
void StromCircle::OnFrame() {
    constexpr double kMostLag = 0.5; // s
    // The call also stores the new lead, so one jump of the clock places the wall once and not in
    // every frame.
    if (stromCircle && std::abs(ClockLead() - clockLead) > kMostLag) CalculateStormCircleData(startAt);
}

void StromCircle::OnDestroy() { NotificationCenter::DefaultCenter().RemoveObserver(this); }

void StromCircle::SetStromCircleStartTime(std::int64_t start) {
    const ConfigManager& tables = *ConfigManager::Instance();
    const Ptr<BattlePrototype> battle = tables.GetBattle(PlayerData::Instance().BattleId);
    stromCircle = battle->StormCircleConfig;
    if (!stromCircle || !IsPlayable(*stromCircle)) {
        EngineLog::Error("Battle {0} has no storm that can be played", battle->Id);
        GetObject()->Destroy();
        return;
    }
    centerPos =
        ClientExtensions::ToVector3(tables.GetScene(Client::ClientUtil::GetModeSeceneId(battle))->Center);
    GetObject()->SetPosition(centerPos);
    GetObject()->SetLocalRotation(Engine::kNoRotation);
    // Parts of a second don't count: a Duration of 10500 at Speed 2 takes 20 off the radius, not
    // 21.
    const std::int64_t wholeSeconds = stromCircle->Duration / 1000;
    distance = stromCircle->Speed * static_cast<float>(wholeSeconds);
    curRadius = RadiusAfter(1);
    // An InitRadius of 450 gives a scale of 1.5 at ratio 1. It has to be known before the wall is
    // placed below, as ShowRatio multiplies by it.
    initialScale = stromCircle->InitRadius / CIRCLE_DEFAULT_RADIUS;
    CalculateStormCircleData(start);
}

float StromCircle::RadiusAfter(std::int64_t shrinks) const {
    if (shrinks <= 0) return stromCircle->InitRadius;
    // With a first radius of 300, a distance of 20 and a final radius of 250, the results are 280,
    // 260 and then 250 for good.
    return std::max(stromCircle->InitRadius - distance * static_cast<float>(shrinks),
                    stromCircle->FinalRadius);
}

void StromCircle::CalculateStormCircleData(std::int64_t start) {
    startAt = start;
    clockLead = ClockLead();
    // Both belong to the phase worked out before; left running, they would move the wall against
    // the new one.
    shrinking.Stop();
    TimerManager::Instance().Remove(waitTimer);
    shrinkAt = start + stromCircle->StartDelay;
    const std::int64_t since = OnlineManager::ServerNowTimestamp() - shrinkAt;
    // The first shrink is still ahead, so the wall stands at full size for what is left of the
    // delay.
    if (since <= 0) {
        ShowRatio(1);
        WaitStartCircle(-since);
        return;
    }
    const std::int64_t duration = stromCircle->Duration;
    const std::int64_t turn = duration + stromCircle->PauseTime;
    // The 1 keeps the last ms of a rest in its own turn. With 10000 of shrinking and 5000 of rest,
    // 15000 gives 0 shrinks and moment 15000, while 15001 gives 1 and moment 1. As moment is at
    // least 1, a Duration of zero ends up in the rest below and never in the division by it.
    const std::int64_t shrinks = (since - 1) / turn; // that are over, with their pauses
    const std::int64_t moment = since - shrinks * turn;
    shrinkAt += shrinks * turn;
    curRadius = RadiusAfter(shrinks + 1);
    if (moment > duration) { // the wall rests
        // The radius where the wall rests is kept aside, because curRadius moves on to the goal of
        // the next shrink.
        const float radius = curRadius;
        ShowRatio(RatioOf(radius));
        curRadius = RadiusAfter(shrinks + 2);
        shrinkAt += turn;
        WaitStartCircle(turn - moment);
        NotificationCenter::DefaultCenter().PostNotification("ShowStromCircleScale", RatioOf(radius),
                                                             duration, radius);
        return;
    }
    const float begin = RadiusAfter(shrinks);
    const float share = static_cast<float>(moment) / static_cast<float>(duration);
    // From 300 to 280, with 2500 of 10000 ms gone, the share is 0.25 and the radius 295.
    const float now = RatioOf(begin + (curRadius - begin) * share);
    ShowRatio(now);
    // The map hears where the storm stands, then where it goes in the time that is left.
    NotificationCenter::DefaultCenter().PostNotification("ShowStromCircleScale", now, duration, curRadius);
    Shrink(duration - moment);
}

void StromCircle::WaitStartCircle(std::int64_t milliseconds) {
    TimerManager::Instance().Restart(waitTimer, this, milliseconds,
                                     [this] { Shrink(stromCircle->Duration); });
}

// The shrink takes whole seconds, as its distance is counted by them.
void StromCircle::Shrink(std::int64_t milliseconds) {
    const std::int64_t wholeSeconds = milliseconds / 1000;
    shrinking.Stop();
    // The start is read back from the object, so the shrink begins where the wall stands: scale
    // 0.75 with an initialScale of 1.5 is ratio 0.5.
    shrinking = Engine::Tweens::Value(this, GetObject()->LocalScale().x / initialScale, RatioOf(curRadius),
                                      [this](float ratio) { ShowRatio(ratio); },
                                      {.seconds = static_cast<float>(wholeSeconds),
                                       .ease = Engine::Ease::Linear,
                                       .atEnd = [this] { CalcuateNextCircle(); }});
    NotificationCenter::DefaultCenter().PostNotification("ShowStromCircleScale", RatioOf(curRadius),
                                                         milliseconds, curRadius);
}

void StromCircle::CalcuateNextCircle() {
    // Here the chain ends: at the final radius no further wait is set.
    if (curRadius <= stromCircle->FinalRadius) return;
    curRadius = std::max(curRadius - distance, stromCircle->FinalRadius);
    // The next begin is counted from the planned one, not from the tween's end, so rounding and
    // late frames don't add up. With 10500 and 5000 it lies 15500 after the last, though the tween
    // took only 10 seconds.
    shrinkAt += stromCircle->Duration + stromCircle->PauseTime;
    WaitStartCircle(shrinkAt - OnlineManager::ServerNowTimestamp());
}

void StromCircle::ShowRatio(float ratio) {
    GetObject()->SetLocalScale(Vector3(ratio * initialScale));
    if (DropOutManager::Instance) DropOutManager::Instance->CurStromScale(ratio);
}

void StromCircle::CheckPlayerTankPosition() {
    // This is posted again at every check for as long as the watched tank is destroyed.
    if (gameTank && gameTank->IsDestroyed())
        NotificationCenter::DefaultCenter().PostNotification("StromCircleActive", false);
}

void StromCircle::OnGameTankChanged(NotificationArgs& args) {
    gameTank = args.at(0).As<Engine::Ref<Client::Tank::GameTank>>();
}
