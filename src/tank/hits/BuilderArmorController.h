#pragma once

#include <cstdint>
#include <set>

#include "battle/channel/VLBehaviour.h"
#include "battle/projectiles/ProjectileBase.h"
#include "engine/physics/Collider.h"
#include "proto/battle_event.pb.h"
#include "proto/battle_object.pb.h"

namespace Client::Battle {
class GameBuilder;
}

namespace Client::Tank {

class GameTank;

// Reports the hits on a base that this client simulates, each as one on the front of a hull, and who drives
// into and out of its circle.
class BuilderArmorController : public VLBehaviour {
public:
    // A shell hit the base's armour, so many degrees from head-on. Always returns false.
    bool OnBulletHitAmor(const Battle::ProjectileBase& bullet, const Engine::Vector3& point, float angle);
    void OnAOEProjectileHit(const Battle::ProjectileBase& rocket, const Engine::Vector3& point);

    bool IsSendDamagePackage(const Battle::ProjectileBase& bullet) const; // it comes from an enemy
    Pb::UnderAttackPacket CreateUnderAttackPacket(const Battle::ProjectileBase& bullet,
                                                  const Engine::Vector3& point) const;
    const Pb::PbEnterExitBuilder& CreatePbEnterExitBuilder();
    // The living enemy tank, no summon, to which the collider belongs. None on clients that don't report for
    // this base.
    Engine::Ref<GameTank> GetCollisionGameTank(const Engine::Ref<Engine::Collider>& collider) const;
    const Engine::Ref<Battle::GameBuilder>& gameBuilder() const;

protected:
    void OnStart() override;
    void OnFrame() override;

private:
    void HotfixHook() {}
    bool JudgesHit(const Battle::ProjectileBase& bullet) const;
    bool JudgesCircle() const; // this client reports who is inside
    void FindChanges();

    mutable Engine::Ref<Battle::GameBuilder> builder;
    std::set<std::int64_t> incrEnterHash, incrExitHash; // of which the battle server doesn't know
    double intervalTime = 0;                            // of the last report, engine time
    Pb::PbEnterExitBuilder pbEnterExit;                 // one message for all reports
};

} // namespace Client::Tank

using Client::Tank::BuilderArmorController;
