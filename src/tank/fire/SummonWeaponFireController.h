#pragma once

#include "tank/fire/TankBaseFireController.h"

namespace Client::Tank {

// Fires a summoned turret: at what its master hit last, otherwise at the nearest enemy that it sees.
class SummonWeaponFireController : public TankBaseFireController {
public:
    void SetTarget(const Engine::Ref<Battle::GameBaseObject>& object);

protected:
    void OnStart() override;
    void OnFrame() override;
    int StageOrder() const override { return Engine::StageOrders::kFireControl; }

private:
    void Initialize();
    void FollowMaster();
    void CheckCurrentTarget();
    static bool IsThere(const Battle::GameBaseObject& object);
    bool CanSee(const Battle::GameBaseObject& object) const;
    bool CanHit(const Battle::GameBaseObject& object) const;
    float DistanceTo(const Battle::GameBaseObject& object) const;

    Engine::Ref<Battle::GameBaseObject> target;
    Engine::Ref<GameTank> master; // none: it chooses for itself
};

} // namespace Client::Tank

using Client::Tank::SummonWeaponFireController;
