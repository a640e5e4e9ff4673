#pragma once

#include <cstdint>

#include "data/records/battles/BattleParameters.h"
#include "engine/tween/Tweens.h"
#include "foundation/events/NotificationCenter.h"
#include "tank/GameTank.h"

// The wall of the storm. It closes in by turns, and stands where the battle's start says, so that whoever
// joins late sees it at the same place. What it does to tanks the battle server decides.
class StromCircle : public Engine::Component {
public:
    // The start is in ms on the server's clock. A storm whose numbers can't be played is removed.
    void SetStromCircleStartTime(std::int64_t start);

protected:
    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    void CalculateStormCircleData(std::int64_t start);
    void WaitStartCircle(std::int64_t milliseconds);
    void CalcuateNextCircle(); // a shrink is over
    void Shrink(std::int64_t milliseconds);
    void CheckPlayerTankPosition();
    void OnGameTankChanged(NotificationArgs& args);

    double ClockLead() const;
    void ShowRatio(float ratio); // a share of the first radius
    float RatioOf(float radius) const { return radius / stromCircle->InitRadius; }
    float RadiusAfter(std::int64_t shrinks) const;

    static constexpr float CIRCLE_DEFAULT_RADIUS = 300; // of the effect in unit scale

    Engine::Vector3 centerPos{0};
    Ptr<Corvane::Ironvale::Common::Prototype::StormCircleConfig> stromCircle;
    float initialScale = 1;
    float distance = 0;        // that a shrink takes off the radius
    float curRadius = 0;       // at the end of the present shrink, or of the next one
    std::int64_t startAt = 0;  // of the fight
    std::int64_t shrinkAt = 0; // the begin of the present shrink, or of the next one
    double clockLead = 0;      // s that the server's clock was ahead of the engine's when the wall was placed
    std::int64_t waitTimer = 0;
    Engine::TweenHandle shrinking;
    Engine::Ref<Client::Tank::GameTank> gameTank; // that the player watches
};
