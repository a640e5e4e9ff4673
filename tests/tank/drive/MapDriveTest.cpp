#include "battle/field/TreeTrigger.h"
#include "engine/physics/Physics.h"
#include "engine/ui/TouchInput.h"
#include "fixtures/BattleFieldTest.h"
#include "tank/drive/DriveEngineBaseController.h"

using namespace Client::Tank;
using namespace Engine;
using Client::Battle::TreeTrigger;

namespace {

// The fastest that it was while the player pushed his stick ahead.
float DriveAhead(BattleField& field, const GameTank& tank, float seconds) {
    float fastest = 0;
    field.world.Part<TouchInput>().SetAxis("JVertical", 1);
    for (float left = seconds; left > 0; left -= 1.0f / kFramesPerSecond) {
        field.Frame();
        fastest = std::max(fastest, glm::length(tank.Rigid()->Velocity()));
        EXPECT_GT(tank.GetObject()->Up().y, 0.8f);
    }
    field.world.Part<TouchInput>().SetAxis("JVertical", 0);
    return fastest;
}

void SetDown(BattleField& field, const GameTank& tank, const Vector3& point, float yaw) {
    tank.GetObject()->SetPosition(point + Vector3(0, 0.1f, 0));
    tank.GetObject()->SetEuler({0, yaw, 0});
    tank.Rigid()->SetVelocity(Vector3(0));
    field.Run(0.5f);
}

// A tree on level ground with nothing between it and a tank that comes from the south.
Ref<TreeTrigger> FindFreeTree(BattleField& field) {
    Physics& physics = field.world.Part<Physics>();
    const auto isFree = [&](const Vector3& point) {
        const auto ground =
            physics.Ray(point + Vector3(0, 50, 0), -kUp, 100, Layers::kScenery, Triggers::Ignore);
        return ground && std::abs(ground->point.y - point.y) < 0.3f &&
               physics.InBall(point + Vector3(0, 3, 0), 2.5f, Layers::kScenery, Triggers::Ignore).empty();
    };
    for (const Ref<Object>& root : field.world.Roots())
        for (const Ref<TreeTrigger>& tree : root->GetAllInChildren<TreeTrigger>()) {
            const Vector3 place = tree->GetObject()->Position();
            const auto isGround = [&](float z) { return isFree(place + Vector3(0, 0, z)); };
            if (isGround(-15) && isGround(-10) && isGround(-5)) return tree;
        }
    return nullptr;
}

} // namespace

class MapDriveTest : public BattleFieldTest {};

TEST_F(MapDriveTest, TanksDriveOffFromTheirStartsAndFellTrees) {
    for (const auto& [battle, map] :
         {std::pair(101, "SnowStation"), {102, "RustHarbor"}, {201, "AmberSteppe"}, {501, "ProvingGround"}}) {
        SCOPED_TRACE(map);
        BattleField field({{1, 1}}, battle, map);
        const Ref<GameTank> tank = field.Place(1, {300, 0, 300});
        for (const auto& group : field.battle->BattlePrototype->RespawnLocations->Locations) {
            const Pb::SenceLocation& start = group->Locations.front();
            SetDown(field, *tank, {start.location_x(), start.location_y(), start.location_z()},
                    start.angle());
            EXPECT_GT(DriveAhead(field, *tank, 4), 0.9f * tank->Engine()->originalMaxSpeed)
                << start.location_x() << " " << start.location_z();
        }
        const Ref<TreeTrigger> tree = FindFreeTree(field);
        if (!tree) continue;
        const Ref<Object> trunk = tree->GetObject();
        SetDown(field, *tank, trunk->Position() - Vector3(0, 0, 15), 0);
        DriveAhead(field, *tank, 4);
        EXPECT_TRUE(!trunk || trunk->Up().y < 0.5f);
    }
}
