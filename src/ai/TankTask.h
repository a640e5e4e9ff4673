#pragma once

#include <vector>

#include "ai/TankAIMoveController.h"
#include "battle/objects/GameBaseObject.h"
#include "engine/trees/TreeTask.h"
#include "engine/trees/TreeVariable.h"
#include "tank/GameTank.h"
#include "tank/fire/TankAIFireController.h"

// What the leaves of the trees of computer tanks have in common. See TreeAsset.h for the trees.
namespace Tank::AI {

// A battlefield as one tank sees it.
class View {
public:
    explicit View(const GameTank& tank) : tank(tank) {}

    using Objects = std::vector<Engine::Ref<GameBaseObject>>;
    Objects Enemies() const { return Of(false); }
    Objects Allies() const { return Of(true); } // the tank itself, too

    bool Sees(const GameBaseObject& object) const; // whether the tank's side does
    bool IsLineOfFireBlocked(const GameBaseObject& object) const;
    bool IsArcBlocked(const GameBaseObject& object) const; // the arc of the main gun's rockets
    bool HasClearShot(const GameBaseObject& object) const; // with the main gun, whatever that fires
    float DistanceTo(const GameBaseObject& object) const;
    bool AimsWithHull() const; // this tank's gun turns with its hull

    // Whether the storm has reached the point, or is less than "within" metres away, since a tank needs time
    // to turn round. When the storm has closed in completely, no place counts as lost.
    static bool IsLost(const Engine::Vector3& point, float within = 10);
    // The point itself or, when it is lost, the nearest place inside the storm's circle that tanks can drive
    // to.
    static Engine::Vector3 OutOfStorm(const Engine::Vector3& point);
    // The place nearest to the point that tanks can drive to; none when it is farther away than "within".
    static std::optional<Engine::Vector3> Reachable(const Engine::Vector3& point, float within = 1000);

private:
    Objects Of(bool ownSide) const;
    bool IsFriendInTheWay(const GameBaseObject& object) const;

    const GameTank& tank;
};

// The tank or base to which the object belongs, or none.
Engine::Ref<GameBaseObject> BattleObjectOf(const Engine::Ref<Engine::Object>& object);

namespace Actions {

class TankAction : public Engine::TreeAction {
protected:
    Engine::Ref<GameTank> tank() const;
    Engine::Ref<TankAIMoveController> driver() const;
    Engine::Ref<TankBaseFireController> fireCtrl() const;
    Engine::Ref<TankAIFireController> aiFireCtrl() const;
    void DriveTo(const Engine::Vector3& point, float within = 1000) const; // nothing where no way leads
};

} // namespace Actions

namespace Conditionals {

class TankCondition : public Engine::TreeCondition {
protected:
    Engine::Ref<GameTank> tank() const;
    static Engine::TreeResult Answer(bool yes) {
        return yes ? Engine::TreeResult::Success : Engine::TreeResult::Failure;
    }
};

} // namespace Conditionals

} // namespace Tank::AI
