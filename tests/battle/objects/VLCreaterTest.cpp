#include "battle/objects/VLCreater.h"

#include "battle/channel/VLObject.h"
#include "battle/fixture/BattleSceneTest.h"
#include "engine/physics/BoxCollider.h"
#include "engine/physics/Layers.h"

using Engine::Vector3;

namespace {

class VLCreaterTest : public BattleSceneTest {
protected:
    VLCreaterTest() {
        Assign(101, {{own, 1}, {12, 1}, {13, 2}});
        Begin();
        Frame();
    }

    Engine::Ref<Engine::Object> Block(std::string_view layer, const Vector3& place, const Vector3& size) {
        const auto object = world->Create("block");
        object->SetLayer(Engine::Layers::Number(layer));
        object->SetPosition(place);
        object->Add<Engine::BoxCollider>()->SetSize(size);
        return object;
    }
    // A tank that is 2.4 high, with its collider's middle at 1.1.
    Engine::Ref<PlainTank> Tank(std::int64_t id) {
        const auto tank = AddTank(id, static_cast<std::uint32_t>(id));
        const auto hull = world->Create("HullCollider", tank->GetObject());
        hull->SetLayer(Engine::Layers::Number("TankHull"));
        hull->SetLocalPosition({0, 1.1f, 0});
        hull->Add<Engine::BoxCollider>()->SetSize({2, 2.4f, 4});
        const auto body = world->Create("PhysicsCollider", tank->GetObject());
        body->SetLayer(Engine::Layers::Number("VehiclePhysics"));
        body->Add<Engine::BoxCollider>()->SetSize({2, 1, 4});
        return tank;
    }
    static Pb::PbGameObject At(std::int64_t id, const Vector3& place, float yaw) {
        Pb::PbGameObject record = ObjectOf(id, 258, 13);
        Pb::PbLocation& location = *record.mutable_location();
        location.mutable_location()->set_x(place.x);
        location.mutable_location()->set_y(place.y);
        location.mutable_location()->set_z(place.z);
        location.mutable_rotation()->set_y(yaw);
        return record;
    }
};

void ExpectNear(const Vector3& place, const Vector3& expected) {
    EXPECT_LT(glm::distance(place, expected), 0.01f)
        << place.x << " " << place.y << " " << place.z << " instead of " << expected.x << " " << expected.y
        << " " << expected.z;
}

// If the place is taken, it tries 10 metres to the right, left, back and front, then 30 and 50 metres.
TEST_F(VLCreaterTest, FindsAFreePlaceNearby) {
    Block("Terrain", {100, 2.5f, 50}, {400, 1, 400});
    const auto tank = Tank(own);
    const auto place = [&] {
        VLCreater::CreateGameObject(At(own, {100, 0, 50}, 90), true);
        return tank->GetObject()->Position();
    };
    ExpectNear(place(), {100, 3.1f, 50}); // its own collider isn't in its way
    EXPECT_EQ(tank->tno()->uid(), 258u);
    EXPECT_EQ(tank->tno()->ownerID(), 13);
    EXPECT_EQ(tank->OwnerId, 13);
    const auto other = Tank(13);
    other->GetObject()->SetPosition({100, 3, 50});
    ExpectNear(place(), {100, 3.1f, 40});
    ExpectNear(tank->BornPosition, {100, 3.1f, 40});
    Block("Rock", {100, 3, 40}, {1, 5, 1});
    ExpectNear(place(), {100, 3.1f, 60});
    Block("Building", {100, 3, 60}, {1, 5, 1});
    ExpectNear(place(), {90, 3.1f, 50});
    Block("Default", {90, 3, 50}, {1, 5, 1});
    ExpectNear(place(), {110, 3.1f, 50});
    Block("Rock", {110, 3, 50}, {1, 5, 1});
    ExpectNear(place(), {100, 3.1f, 20});
    Block("Rock", {100, 3, 50}, {200, 5, 200}); // everywhere
    ExpectNear(place(), {100, 3.1f, 50});
}

TEST_F(VLCreaterTest, KeepsAPlaceWithoutGround) {
    const auto tank = Tank(own);
    VLCreater::CreateGameObject(At(own, {100, 7, 50}, 0), true);
    ExpectNear(tank->GetObject()->Position(), {100, 7, 50});
}

// After a cut the server lists all tanks again, also those that have driven on.
TEST_F(VLCreaterTest, LetsTheLivingGoOn) {
    Block("Terrain", {100, 2.5f, 50}, {400, 1, 400});
    Block("Rock", {100, 3, 50}, {1, 5, 1}); // in the very place that the server names
    const auto tank = Tank(12);
    struct Case {
        std::int64_t simulator; // the client that has simulated it so far
        bool hasBegun, isWreck;
        Vector3 place;
    };
    for (const Case& each : {Case{own, true, false, {10, 3, 10}}, // nobody else has moved it
                             {13, false, false, {10, 3, 10}},
                             {13, true, false, {100, 3, 50}},
                             {own, true, true, {100, 3.1f, 40}}}) {
        tank->tno()->ownerID(each.simulator);
        tank->GetObject()->SetPosition({10, 3, 10});
        tank->IsWreck = each.isWreck;
        tank->notes.clear();
        battle->GameStart = each.hasBegun;
        VLCreater::CreateGameObject(At(12, {100, 3, 50}, 90), false);
        ExpectNear(tank->GetObject()->Position(), each.place);
        EXPECT_EQ(tank->notes.find("reborn") != std::string::npos, each.isWreck);
    }
}

TEST_F(VLCreaterTest, RefusesWhatIsNoTankOfAParticipant) {
    Pb::PbGameObject record = ObjectOf(99, 5);
    EXPECT_EQ(VLCreater::CreateGameObject(record, false), nullptr);
    record.set_player_id(own);
    record.set_prototype_id(1); // money
    EXPECT_EQ(VLCreater::CreateGameObject(record, false), nullptr);
    EXPECT_TRUE(log.Contains("Player not found 99"));
    EXPECT_TRUE(log.Contains("1 is no tank"));
    EXPECT_EQ(VLObject::Find(5), nullptr);
}

} // namespace
