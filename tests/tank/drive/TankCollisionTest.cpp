/*
 * Checks what happens when a tank runs into walls, rocks, other tanks and grass. Hold sets a
 * tank's steering before each physics step; several tests then read inputData, in which the
 * collision code may have replaced that steering. Rams stands in for OnCollisionHit of the armor
 * controller and collects its calls; the fixture installs it before a test and takes it off
 * afterwards. Where the real method has to run, SentReport catches the message that it sends to
 * the server.
 */
#include <cmath>

#include <fmt/format.h>

#include "ai/TankAIMoveController.h"
#include "engine/physics/Layers.h"
#include "engine/reflect/Patches.h"
#include "engine/reflect/Registry.h"
#include "fixtures/BattleFieldTest.h"
#include "fixtures/TestTank.h"
#include "foundation/util/Protobuf.h"
#include "tank/drive/TankCollisionController.h"
#include "tank/drive/TankDriveEngineController.h"
#include "tank/hits/TankArmorController.h"
#include "tank/hits/TankRadarController.h"

using namespace Client::Tank;
using namespace Engine;

namespace {

struct Ram {
    std::int64_t victim, attacker;
    ArmorDirection direction;
    Vector3 velocity;
};

// Notes the rams that tanks report, in the place of the report.
class Rams : public Reflect::Patch {
public:
    static void Install(std::shared_ptr<Patch> patch) {
        const Reflect::Class& type = *Reflect::FindClass("Client.Tank.TankArmorController");
        Reflect::Patches::Install(type, *type.FindMethod("OnCollisionHit"), std::move(patch));
    }
    // The arguments come as untyped pointers, so the casts have to follow the parameter list of
    // OnCollisionHit; the compiler won't notice a change there.
    void* Run(void* self, void* const* arguments) override {
        rams.push_back({static_cast<TankArmorController*>(self)->tank()->PlayerId(),
                        *static_cast<std::int64_t*>(arguments[0]),
                        *static_cast<ArmorDirection*>(arguments[1]), *static_cast<Vector3*>(arguments[2])});
        return this;
    }
    std::vector<Ram> rams;
};

// Keeps the last report to the battle server, as hexadecimal digits.
class SentReport : public Reflect::Patch {
public:
    static void Install(std::shared_ptr<Patch> patch) {
        const Reflect::Class& type = *Reflect::FindClass("Client.Battle.BattleManager");
        Reflect::Patches::Install(type, *type.FindMethod("SendCustomPacket", 1), std::move(patch));
    }
    void* Run(void* /*self*/, void* const* arguments) override {
        hex.clear();
        // Where char is signed, a byte such as e9 would be a negative number, so it is made
        // unsigned before it is printed. Two digits keep the zero of small bytes, 8 as 08.
        for (const char byte :
             Protobuf::Serialize(*static_cast<const google::protobuf::Message*>(arguments[1])))
            hex += fmt::format("{:02x}", static_cast<unsigned char>(byte));
        return this;
    }
    std::string hex;
};

// The driver steers like this in every frame.
void Hold(BattleField& field, const Ref<GameTank>& tank, const Vector2& input, int frames = 1) {
    // Set anew before each step, because a contact may have changed inputData in the step before.
    for (int i = 0; i < frames; ++i) {
        tank->Engine()->SetValues(input.x, input.y);
        field.Frame(kPhysicsStep);
    }
}

} // namespace

class TankCollisionTest : public BattleFieldTest {
protected:
    TankCollisionTest() { Rams::Install(noted); }
    ~TankCollisionTest() override { Rams::Install(nullptr); }

    std::shared_ptr<Rams> noted = std::make_shared<Rams>();
};

TEST_F(TankCollisionTest, AnImpactDoesNotTipTheHull) {
    BattleField field({{-9999, 1}});
    const Ref<GameTank> tank = field.Place(-9999, {300, 0, 100});
    AddBox(field.world, "Building", {300, 3, 150}, {30, 6, 4});
    field.Run(1);
    EXPECT_EQ(tank->Rigid()->Held(), Axes::None); // the ground is no impact
    bool wasHeld = false;
    for (int i = 0; i < 500; ++i) {
        Hold(field, tank, {0, 1});
        // The hold is meant to pass, so the loop notes whether it occurred at some step, and the
        // last line asks that it has ended.
        wasHeld |= tank->Rigid()->Held() != Axes::None;
        ASSERT_GT(tank->GetObject()->Up().y, 0.97f);
    }
    EXPECT_TRUE(wasHeld);
    EXPECT_EQ(tank->Rigid()->Held(), Axes::None);
}

TEST_F(TankCollisionTest, SlidesAlongWhatItMeetsAtAnAngle) {
    const float slide = std::sin(1.0f);
    struct Case {
        float wall; // degrees by which it is turned
        Vector2 corrected;
    };
    // A turn by 50 brings the wall's right end nearer to the tank, so the way along it leads left
    // and x is negative; -50 mirrors this. Head-on there is nothing to correct, and the loop runs
    // through its 400 steps.
    for (const Case& one : {Case{0, {0, 1}}, Case{50, {-slide, 1}}, Case{-50, {slide, 1}}}) {
        BattleField field({{1, 1}, {-9999, 1}});
        const Ref<GameTank> tank = field.Place(-9999, {300, 0, 100});
        AddBox(field.world, "Rock", {300, 3, 125}, {80, 6, 4}, {0, one.wall, 0});
        Vector2 input(0, 1);
        for (int i = 0; i < 400 && input == Vector2(0, 1); ++i) {
            Hold(field, tank, {0, 1});
            input = tank->Engine()->inputData;
        }
        EXPECT_LT(glm::distance(input, one.corrected), 1e-3f)
            << one.wall << ": " << input.x << " " << input.y;
    }
}

TEST_F(TankCollisionTest, WhoSteersAtAWallIsLedAlongItForAsLongAsItStandsThere) {
    BattleField field({{1, 1}, {-9999, 1}});
    const Ref<GameTank> tank = field.Place(-9999, {300, 0, 100});
    AddBox(field.world, "Rock", {300, 3, 112}, {80, 6, 4});
    // Its front is at 112.5 - 2.45 = 110.05 and the rock's at 112 - 2 = 110, close enough for the
    // tank to touch both at once.
    const Ref<Object> second = AddBox(field.world, "Building", {302, 3, 112.5f}, {3, 6, 4.9f});
    const auto inputFor = [&](const Vector2& wanted) {
        Hold(field, tank, wanted);
        return tank->Engine()->inputData;
    };
    // The expected steering along the wall is the sine of the forward input: for {0.6, 0.8} x
    // becomes sin 0.8, about 0.717, while y keeps its 0.8.
    const float slide = std::sin(0.8f);
    Hold(field, tank, {0, 1}, 250);
    EXPECT_NEAR(inputFor({0.05f, 1}).y, 0, 1e-3f) << "straight at it he only turns";
    EXPECT_LT(glm::distance(inputFor({0.6f, 0.8f}), Vector2(slide, 0.8f)), 1e-3f);

    // One of two contacts ends; the other still holds.
    second->Destroy();
    Hold(field, tank, {0, 1}, 100);
    EXPECT_LT(glm::distance(inputFor({0.6f, 0.8f}), Vector2(slide, 0.8f)), 1e-3f);

    tank->GetObject()->SetPosition({300, 0.1f, 40});
    EXPECT_EQ(inputFor({0.6f, 0.8f}), Vector2(0.6f, 0.8f));
}

TEST_F(TankCollisionTest, ReportsARamOnceWithTheSpeedBeforeIt) {
    struct Case {
        float yaw; // of the enemy who drives into the tank
        Vector3 from;
        ArmorDirection direction;
    };
    for (const Case& one :
         {Case{180, {300, 0, 325}, ArmorDirection::Front}, Case{0, {300, 0, 275}, ArmorDirection::Back},
          Case{90, {275, 0, 300}, ArmorDirection::Side}}) {
        BattleField field({{1001, 1}, {-9999, 2}});
        const Ref<GameTank> tank = field.Place(1001, {300, 0, 300}),
                            enemy = field.Place(-9999, one.from, one.yaw);
        noted->rams.clear();
        std::size_t most = 0;
        for (int i = 0; i < 300 && noted->rams.empty(); ++i)
            Hold(field, enemy, {0, 1});
        // Taken after the step with the impact, so the enemy has already slowed down. The velocity
        // in its report must be higher than this, or it was read too late.
        const float speed = glm::length(enemy->Rigid()->Velocity());
        Hold(field, enemy, {0, 1}, 10);
        most = noted->rams.size();
        ASSERT_EQ(most, 2) << static_cast<int>(one.direction); // each tank reports its own hit
        // The velocity belongs to the tank that reports: near 0 for the one that stood, above 4
        // for the one that drove.
        for (const Ram& ram : noted->rams) {
            EXPECT_EQ(ram.attacker, ram.victim == 1001 ? -9999 : 1001);
            if (ram.victim == 1001) {
                EXPECT_EQ(ram.direction, one.direction);
                EXPECT_LT(glm::length(ram.velocity), 0.5f);
            } else {
                EXPECT_EQ(ram.direction, ArmorDirection::Front);
                EXPECT_GT(glm::length(ram.velocity), std::max(speed, 4.0f));
            }
        }
    }
}

TEST_F(TankCollisionTest, TheReportSaysWhoRammedWhomAndHowFast) {
    // The fixture's patch would take the place of the real method, and nothing would be sent.
    Rams::Install(nullptr);
    const auto sent = std::make_shared<SentReport>();
    SentReport::Install(sent);
    BattleField field({{1001, 1}, {-9999, 2}});
    field.Place(1001, {300, 0, 300})->ArmorCtrl()->OnCollisionHit(-9999, ArmorDirection::Front, {0, 0, 8});
    SentReport::Install(nullptr);
    EXPECT_EQ(sent->hex,
              "08001063180020e90728f1b1ffffffffffffff013221081f10021d0000000025000000002a0f0d00000000"
              "15000000001d0000004130004800");
}

TEST_F(TankCollisionTest, AComputerTankBacksAwayFromATank) {
    BattleField field({{1, 1}, {-9999, 1}});
    field.Place(1, {300, 0, 120});
    const Ref<GameTank> robot = field.Place(-9999, {300, 0, 100});
    for (int i = 0; i < 300 && robot->Engine()->inputData.y >= 0; ++i)
        Hold(field, robot, {0, 1});
    EXPECT_LT(robot->Engine()->inputData.y, 0);
    EXPECT_TRUE(noted->rams.empty()); // a friend
}

TEST_F(TankCollisionTest, AComputerTankBacksAwayFromTheOneThatItStillTouches) {
    BattleField field({{1, 1}, {2, 1}, {-9999, 1}});
    const Ref<GameTank> before = field.Place(1, {300, 0, 200}), behind = field.Place(2, {300, 0, 40}),
                        robot = field.Place(-9999, {300, 0, 100});
    // Makes a contact by hand with a point at the given z: 104 is before the robot at 100, 96
    // behind it. The tanks themselves stand 60 or more away, so no real contact interferes.
    const auto touch = [](const Ref<GameTank>& other, float z) {
        return Contact{Ref<Collider>(other->PhysicsCollider()), other->Rigid(), {{{300, 1, z}, -kForward}}};
    };
    auto& collisions = *robot->Get<TankCollisionController>();
    const Contact first = touch(before, 104), second = touch(behind, 96);
    collisions.OnContactBegin(first);
    collisions.OnContactBegin(second);
    // The end of the later contact must not wipe out the earlier one, which still lasts.
    collisions.OnContactEnd(second);
    collisions.OnContactStay(first);
    Hold(field, robot, {0, 1});
    EXPECT_LT(robot->Engine()->inputData.y, 0);

    // When that leads nowhere, its driver looks for another way out.
    robot->Rigid()->Hold("test", Axes::All);
    robot->Get<TankAIMoveController>()->Astern = true;
    field.Run(1.2f);
    EXPECT_EQ(robot->Engine()->inputData, Vector2(0, 1));
}

TEST_F(TankCollisionTest, GrassHidesATankUntilItHasLeftAllOfIt) {
    BattleField field({{1, 1}});
    const Ref<GameTank> tank = field.Place(1, {300, 0, 100});
    // The two patches cover z 140 to 160 and 155 to 175, so the tank leaves the first while still
    // in the second. A flag cleared at that exit would fail at 172.
    for (const float z : {150.0f, 165.0f}) {
        const Ref<Object> grass = AddBox(field.world, "Grass", {300, 1, z}, {20, 2, 20});
        grass->Get<BoxCollider>()->SetTrigger(true);
    }
    const auto at = [&](float z) {
        tank->GetObject()->SetPosition({300, 0.1f, z});
        field.Run(0.2f);
        return tank->Radar()->IsInGrass();
    };
    EXPECT_FALSE(at(110));
    EXPECT_TRUE(at(148));
    EXPECT_TRUE(at(157)); // in both
    EXPECT_TRUE(at(172)); // in the second alone
    EXPECT_FALSE(at(200));
}
