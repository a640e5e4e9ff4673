#pragma once

#include <cstdint>
#include <vector>

#include "engine/physics/Contact.h"
#include "engine/scene/Object.h"
#include "foundation/events/NotificationCenter.h"
#include "tank/TankControllerBase.h"

namespace Client::Tank {

// What a tank does when it drives against something. On the client that simulates it, the hull is steadied, a
// ram is reported, and the drive slides along what it is pressed against. On every client grass hides it.
class TankCollisionController : public TankControllerBase,
                                public Engine::ContactListener,
                                public Engine::TriggerListener {
public:
    // Whether the tank touches something other than the ground: then it turns or drives, but not both.
    bool Touches() const { return hasCollision; }
    void OnContactBegin(const Engine::Contact& contact) override;
    void OnContactStay(const Engine::Contact& contact) override;
    void OnContactEnd(const Engine::Contact& contact) override;
    void OnTriggerEnter(Engine::Ref<Engine::Collider> other) override;
    void OnTriggerExit(Engine::Ref<Engine::Collider> other) override;

protected:
    void OnCreate() override;
    void OnDestroy() override;
    void OnDisable() override;
    void OnFrame() override;
    void OnLateFrame() override;
    int StageOrder() const override;

private:
    // Something that the tank touches now, other than the ground.
    struct Touch {
        Engine::Ref<Engine::Collider> collider;
        bool isTank;
    };

    // A surface in the tank's way, kept for a moment after the last touch.
    struct Surface {
        Engine::Ref<Engine::Collider> collider;
        Engine::Vector3 normal; // level, towards the hull
        Engine::Vector3 from;   // where the tank was then
        double time;
    };

    void FindSurface(const Engine::Contact& contact);
    Engine::Routine Steady();
    void HitObject(const Engine::Contact& contact);
    void HitTank(const GameTank& other, const Engine::ContactPoint& place);
    void CountContacts();
    void RememberSurface(const Engine::Contact& contact);
    void ForgetSurfaces();
    void RememberTank(const Engine::Contact& contact);
    Engine::Vector2 GlideInput(const Engine::Vector2& input) const;
    Engine::Vector2 GiveWay(const Engine::Vector2& wanted);
    bool HasRoomToTurn() const;
    void OnSinperModeChanged(NotificationArgs& args);
    // What grass looks like from inside. Empty, for scripts to fill.
    void CheckGrassAlpha(const Engine::Ref<Engine::Object>& /*grass*/, bool /*in*/) {}

    std::vector<std::int64_t> haveCollisionPlyerId;          // enemies whose ram has been reported
    std::vector<Engine::Ref<Engine::Object>> otherCollision; // things whose effect has been shown
    float myTime = 0.5f;                                     // how long a ram is remembered
    Engine::Vector3 lastVel{0}, currentVel{0};               // of the last two frames
    std::vector<Touch> touches;
    std::vector<Surface> surfaces;
    bool hasCollision = false; // both stay true for a second after the last touch
    bool hasCollisionOnTank = false;
    Engine::Vector3 collisonNormal{0}, collisionPoint{0}; // of the surface touched last, for scripts too
    Engine::Vector3 tankPoint{0};                         // where it touches another tank, or last did
    Engine::Vector3 heldPlace{0}, heldWay{0};             // where it can't turn
    double heldTime = 0, retreatEnd = 0;                  // since when it can't turn, until when it backs out
    float wayOut = 0;                                     // 1 ahead, -1 astern
    int steadying = 0;                                    // impacts that hold the hull
    std::vector<Engine::Ref<Engine::Collider>> grass;     // in which it stands
    bool sniper = false;                                  // the player looks through his sight
};

} // namespace Client::Tank

using Client::Tank::TankCollisionController;
