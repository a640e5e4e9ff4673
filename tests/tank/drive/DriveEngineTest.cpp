/*
 * Drives tanks over simulated ground and checks speed, turning, braking, recovery from bad places
 * and the wheels that the player sees. Input comes in two ways: Push sets the touch axes, which
 * DriveControlInput turns into the engine's inputData, or a test gives the engine its values
 * directly. The first tests measure the motion that results after some seconds, the last two call
 * Drive_Input and compare inputData at once. Which pair of axes is used hangs on the static
 * GameScenePresenter::crossType, which the fixture resets after each test.
 */
#include <cmath>

#include "battle/channel/VLObject.h"
#include "data/config/ConfigManager.h"
#include "engine/draw/Camera.h"
#include "engine/ui/TouchInput.h"
#include "fixtures/BattleFieldTest.h"
#include "fixtures/PlayersTanks.h"
#include "fixtures/TestTank.h"
#include "foundation/events/NotificationCenter.h"
#include "tank/drive/DriveControlInput.h"
#include "tank/drive/TankDriveEngineController.h"
#include "ui/battle/hud/GameScenePresenter.h"
#include "ui/helpers/ClientUtil.h"

using namespace Client::Tank;
using Client::ClientUtil;
using Client::UI::Battle::GameScenePresenter;
using Engine::Ref;
using Engine::Vector2;
using Engine::Vector3;

namespace {

// Signed along the tank's nose: negative when it drives backwards, and sliding sideways adds
// nothing.
float Speed(const GameTank& tank) { return glm::dot(tank.Rigid()->Velocity(), tank.GetObject()->Forward()); }

float Turning(const GameTank& tank) { // degrees a second, to the right
    return glm::dot(tank.Rigid()->AngularVelocity(), tank.GetObject()->Up()) * Engine::kRadiansToDegrees;
}

float MostTurning(const GameTank& tank) {
    return tank.TankObject()->LeftSuspension()->GetProperty(TankPropertyId::TraverseSpeed);
}

} // namespace

class DriveEngineTest : public BattleFieldTest {
protected:
    // The flag is static, so a test that left it set would make the next one push the wrong axes.
    // The destructor also runs when an assertion has ended the test early.
    ~DriveEngineTest() override { GameScenePresenter::crossType = false; }

    // Moves the stick or the arrows, as the player's thumb does.
    static void Push(BattleField& field, const Vector2& stick) {
        auto& input = field.world.Part<Engine::TouchInput>();
        // The pair of axes is chosen at the time of the push. After the flag changes, the other
        // pair keeps its last value, so let go before switching.
        const bool cross = GameScenePresenter::crossType;
        input.SetAxis(cross ? "JHorizontal1" : "JHorizontal", stick.x);
        input.SetAxis(cross ? "JVertical1" : "JVertical", stick.y);
    }
};

TEST_F(DriveEngineTest, BothControlsDriveEveryTank) {
    for (const std::int32_t id : PlayersTankIds())
        for (const bool cross : {false, true}) {
            SCOPED_TRACE(std::to_string(id) + (cross ? " by the cross" : " by the stick"));
            // Set before the field is built, so the tank is placed with the control it will be
            // driven by.
            GameScenePresenter::crossType = cross;
            BattleField field({{1, 1, id}});
            const Ref<GameTank> tank = field.Place(1, {300, 0, 100});
            ASSERT_TRUE(tank);
            AddRamp(field.world, {300, 0, 250}, 15, 60, 60);
            field.Run(1);
            const float limit = ClientUtil::GetGameVelocityByWorld(
                tank->TankObject()->GetProperty(TankPropertyId::SpeedLimit));
            const float seconds = tank->TankObject()->GetProperty(TankPropertyId::AccelerationTime);

            tank->GetObject()->SetEuler(Vector3(0)); // some tanks turn while they aim
            Push(field, {0, 1});
            // AccelerationTime is taken as the time to reach 32. A tank whose limit is 24 is asked
            // for just 24, after three quarters of that time.
            const float middle = std::min(limit, ClientUtil::GetGameVelocityByWorld(32));
            field.Run(seconds * middle / ClientUtil::GetGameVelocityByWorld(32));
            // A late frame weighs more on a quick tank: with 2 seconds of acceleration 7.5 percent
            // is allowed, with 5 seconds 6 percent.
            EXPECT_NEAR(Speed(*tank), middle,
                        (0.05f + 0.05f / seconds) * middle); // the stick is read a frame later
            field.Run(5);
            EXPECT_NEAR(Speed(*tank), limit, 0.02f * limit);

            // Up the slope it is as fast as 15 degrees allow.
            for (int i = 0; i < 900 && tank->GetObject()->Position().y < 10; ++i)
                field.Frame();
            // The climb ends at this height or after 900 frames, so this tells a tank that got up
            // from one that was stuck.
            EXPECT_GT(tank->GetObject()->Position().y, 10);
            // With a limit of 10 this asks for 7.25, give or take 0.5.
            EXPECT_NEAR(Speed(*tank), 0.725f * limit, 0.05f * limit);
            Push(field, {0, 0});
            field.Run(2);
            // The tank was climbing a moment ago, so standing still also means not rolling back.
            EXPECT_LT(std::abs(Speed(*tank)), 0.05f);

            // The tank turns on the spot, to the right.
            tank->GetObject()->SetPosition({100, 0.1f, 100});
            tank->GetObject()->SetEuler(Vector3(0));
            field.Run(1);
            // Both rounds turn by the cross, as a push of the stick is taken relative to the
            // camera and wouldn't have to mean a turn on the spot.
            GameScenePresenter::crossType = true;
            Push(field, {1, 0});
            field.Run(1.5f);
            EXPECT_NEAR(Turning(*tank), MostTurning(*tank), 0.05f * MostTurning(*tank));
        }
}

TEST_F(DriveEngineTest, StandsWhileItMay) {
    BattleField field({{1, 1}});
    const Ref<GameTank> tank = field.Place(1, {300, 0, 100});
    const auto drive = tank->Get<TankDriveEngineController>();
    const Ptr<BattlePlayer>& player = tank->Player();
    // Each case is a state that must stop the tank, with one function that brings it on and takes
    // it away.
    struct Case {
        const char* name;
        std::function<void(bool)> set;
    };
    const Case cases[] = {
        {"broken track", [&](bool on) { drive->IsSuspensionBreakdown = on; }},
        {"destroyed", [&](bool on) { player->Tank->Destroyed = on; }},
        {"stunned",
         [&](bool on) {
             if (on)
                 player->AddBuff(player->CreateVibrateDebuff(1, field.clock.UtcMilliseconds(), 100));
             else
                 player->RemoveBuff(BuffId::DebuffVibrate, field.clock.UtcMilliseconds());
         }},
        {"over", [&](bool on) { field.battle->GameEnd = on; }},
    };
    // Pushed once and held through all cases, so the tank has to stop against the stick and start
    // again by itself.
    Push(field, {0, 1});
    field.Run(3);
    for (const Case& one : cases) {
        // From the second case on this also proves that the one before has let the tank go.
        EXPECT_GT(Speed(*tank), 3) << one.name;
        one.set(true);
        field.Run(3);
        EXPECT_LT(std::abs(Speed(*tank)), 0.01f) << one.name;
        one.set(false);
        field.Run(3);
    }
}

TEST_F(DriveEngineTest, IsHalfAsFastWhileItsEngineIsBroken) {
    BattleField field({{1, 1}});
    const Ref<GameTank> tank = field.Place(1, {300, 0, 100});
    const Ptr<BattlePlayer>& player = tank->Player();
    // Forwards and then backwards. Multiplying by the way makes a reverse speed of -6 count as 6,
    // and its half is expected at -3.
    for (const float way : {1.0f, -1.0f}) {
        Push(field, {0, way});
        field.Run(5);
        const float whole = Speed(*tank);
        EXPECT_GT(way * whole, 3);
        player->AddBuff(
            player->CreateBreakdownDebuBuff(ModuleType::Engine, 1, field.clock.UtcMilliseconds(), 100));
        field.Run(3);
        EXPECT_NEAR(Speed(*tank), whole / 2, 0.05f * std::abs(whole));
        // The full speed must come back from the same push, without the tank being set up again.
        player->RemoveBuff(BuffId::DebuffEngineBreakdown, field.clock.UtcMilliseconds());
        field.Run(3);
        EXPECT_NEAR(Speed(*tank), whole, 0.02f * std::abs(whole));
    }
}

TEST_F(DriveEngineTest, AsksNothingOfABrokenRecord) {
    BattleField field({{1, 1}});
    const Ref<GameTank> tank = field.Place(1, {300, 0, 100});
    field.Run(0.1f);
    // Errors logged while the field was set up are dropped, so that what is found below comes from
    // the bad numbers.
    log.Clear();
    Push(field, {0.7f, 0.7f});
    const float nothing = 0, never = std::numeric_limits<float>::quiet_NaN();
    // No speed, no acceleration and a speed that isn't a number. Each could spoil the position
    // through a division or by spreading, and a body with such a position doesn't recover.
    for (const auto& [limit, acce] : {std::pair(nothing, 4.0f), {10.0f, nothing}, {never, 4.0f}}) {
        tank->Engine()->ApplyProperties(limit, limit, 700'000, 20, acce);
        field.Run(1);
        EXPECT_TRUE(Engine::IsFinite(tank->GetObject()->Position()));
        // Just above 10, the greatest limit among the cases.
        EXPECT_LT(glm::length(tank->Rigid()->Velocity()), 12);
    }
    // The message after the assertion is evaluated only if it fails, so the first line is asked
    // for only when there is one.
    EXPECT_TRUE(log.Lines(Engine::LogChannel::Error).empty()) << log.Lines(Engine::LogChannel::Error)[0];
    // Takes the numbers from the tank's record again. The tank must then drive as if nothing had
    // happened.
    tank->ApplyEngineProperties();
    Push(field, {0, 1});
    field.Run(3);
    EXPECT_GT(Speed(*tank), 3);
}

TEST_F(DriveEngineTest, PutsBackATankThatLeftTheGround) {
    BattleField field({{1, 1}});
    // The box is 1 high around a height of 8, so its top is at 8.5, where the last case has to
    // stand.
    AddBox(field.world, "Bridge", {500, 8, 300}, {30, 1, 30});
    const Ref<GameTank> tank = field.Place(1, {300, 0, 300});
    field.Run(1);
    const float height = tank->GetObject()->Position().y;
    struct Case {
        Vector3 thrown;
        float height;
    };
    for (const Case& one : {Case{{200, 30, 300}, height},    // above the ground
                            Case{{200, -5, 300}, height},    // below it
                            Case{{500, 8.6f, 300}, 8.5f}}) { // on a bridge
        tank->GetObject()->SetPosition(one.thrown);
        // Tilted and falling as well as misplaced, so that the height alone isn't enough to pass.
        tank->GetObject()->SetEuler({30, 70, 20});
        tank->Rigid()->SetVelocity({0, -3, 0});
        field.Frame();
        // The first two cases carry this very value, so the exact comparison is sound. They must
        // be back after one frame, while the tank on the bridge may take the 2 seconds to settle.
        if (one.height == height) EXPECT_NEAR(tank->GetObject()->Position().y, height, 0.3f);
        field.Run(2);
        EXPECT_NEAR(tank->GetObject()->Position().y, one.height, 0.3f);
        // It is put back where it was thrown, not at the place where it started.
        EXPECT_NEAR(tank->GetObject()->Position().x, one.thrown.x, 2);
        // An upward part of 0.99 allows a tilt of about 8 degrees.
        EXPECT_GT(tank->GetObject()->Up().y, 0.99f);
    }
}

TEST_F(DriveEngineTest, TanksOfOthersStandOnFewerWheels) {
    BattleField field({{1, 1}, {-9999, 2, 2000}, {-9998, 2, 2101}});
    const Ref<GameTank> own = field.Place(1, {100, 0, 100}), tracked = field.Place(-9999, {200, 0, 100}),
                        steered = field.Place(-9998, {300, 0, 100});
    field.Frame();
    const auto carrying = [](const Ref<GameTank>& tank) {
        int count = 0;
        // Counts the wheels that are enabled, as true adds 1.
        for (const auto& wheel : tank->GetObject()->GetAllInChildren<TankRoadWheel>(true))
            count += wheel->WheelEnabled();
        return count;
    };
    EXPECT_EQ(carrying(own), 12);
    EXPECT_EQ(carrying(tracked), 4);
    EXPECT_EQ(carrying(steered), 4);

    // They drive just as well.
    for (const Ref<GameTank>& tank : {tracked, steered}) {
        // The stick belongs to the player's own tank, so these get their values straight at the
        // engine.
        tank->Engine()->SetValues(0, 1);
        field.Run(8);
        EXPECT_NEAR(Speed(*tank), tank->Engine()->originalMaxSpeed, 0.02f * Speed(*tank));
        // It must stand before it turns, or the rest of its drive would mix into the turning that
        // is measured.
        tank->Engine()->SetValues(0, 0);
        field.Run(2);
        tank->Engine()->SetValues(-1, 0);
        field.Run(1.5f);
        // Minus 1 is a turn to the left, which Turning gives as negative.
        EXPECT_NEAR(Turning(*tank), -MostTurning(*tank), 0.05f * MostTurning(*tank));
        tank->Engine()->SetValues(0, 0);
    }
}

TEST_F(DriveEngineTest, TellsTheSpeedTenTimesASecond) {
    BattleField field({{1, 1}});
    const Ref<GameTank> tank = field.Place(1, {300, 0, 100});
    std::vector<std::string> shown;
    // The handler writes to the local list, so it has to be removed before the test ends.
    NotificationCenter::DefaultCenter().AddObserver(
        tank.Get(), "RefreshVelocity",
        NotificatonHandlerN([&](auto& args) { shown.push_back(args[0].template As<std::string>()); }));
    Push(field, {0, 1});
    field.Run(10);
    // Allows 59 to 101 messages in 10 seconds. Ten a second fit in, whereas one for every frame at
    // 60 frames a second would give about 600.
    EXPECT_NEAR(static_cast<double>(shown.size()), 80, 21);
    const float limit = tank->TankObject()->GetProperty(TankPropertyId::SpeedLimit);
    // The text shows the speed in the units of the table, not in those of the simulation, so it is
    // compared with the unconverted limit.
    EXPECT_NEAR(std::stof(shown.back()), limit, 1.5f);
    NotificationCenter::DefaultCenter().RemoveObserver(tank.Get());
}

TEST_F(DriveEngineTest, VisibleWheelsTurnWithTheGroundAndStandOnIt) {
    BattleField field({{1, 1}});
    const Ref<GameTank> tank = field.Place(1, {300, 0, 100});
    field.Run(1);
    const Ref<TankRoadWheel> wheel = tank->GetObject()->GetInChildren<TankRoadWheel>();
    // The ground is at 0, so a wheel that stands on it has its middle one radius up.
    EXPECT_NEAR(wheel->GetObject()->Position().y, wheel->Wheel->radius, 0.03f);
    Push(field, {0, 1});
    field.Run(6);
    const Ref<TankOtherWheel> sprocket = tank->GetObject()->GetInChildren<TankOtherWheel>();
    const auto before = wheel->GetObject()->Rotation(), sprocketBefore = sprocket->GetObject()->Rotation();
    // One short frame, because the angle between two rotations can't tell more than half a turn
    // and a longer one would wrap.
    field.Frame(0.02f);
    const float turned = Engine::Angle(before, wheel->GetObject()->Rotation());
    // The way rolled divided by the radius: at a speed of 8 and a radius of 0.4 that is 0.16 / 0.4
    // = 0.4 radians, about 23 degrees.
    EXPECT_NEAR(turned, Speed(*tank) * 0.02f / wheel->Wheel->radius * Engine::kRadiansToDegrees, 0.5f);
    EXPECT_NEAR(Engine::Angle(sprocketBefore, sprocket->GetObject()->Rotation()), turned, 0.5f);
}

// --- the stick, as the player sees it

TEST_F(DriveEngineTest, TheStickPointsWhereToGo) {
    BattleField field({{1, 1}});
    const Ref<GameTank> tank = field.Place(1, {300, 0, 300});
    const auto eye = field.world.Create("eye");
    // The tag marks this object as the main camera, by which the stick's directions are taken.
    eye->SetTag("MainCamera");
    eye->Add<Engine::Camera>();
    const auto drive = tank->Get<TankDriveEngineController>();
    field.Frame();
    struct Case {
        float camera; // where it looks, in degrees to the right of the tank
        Vector2 stick, input;
    };
    // Each part of a direction of length 1 at 45 degrees, about 0.707.
    const float d = std::sqrt(0.5f);
    for (const Case& one :
         {Case{0, {0, 1}, {0, 1}}, Case{0, {0, 0.3f}, {0, 1}}, // the way counts, not how far it is pushed
          Case{0, {0.08f, 1}, {0, 1}},                         // almost straight
          Case{0, {d, d}, {d, d}},                             // 45 degrees to the right
          Case{0, {1, 0}, {1, 0}},                             // on the spot
          Case{0, {0, -1}, {0, -1}},                           // back
          Case{0, {d, -d}, {d, -d}},                           // backwards to the right
          Case{90, {0, 1}, {1, 0}},                            // away from the camera is to the tank's right
          Case{180, {0, 1}, {0, -1}},                          // and here behind it
          Case{180, {0.05f, -1}, {0, 1}}}) {
        // The camera also looks 20 degrees down, which must not change the direction on the
        // ground.
        eye->SetEuler({20, one.camera, 0});
        tank->GetObject()->SetEuler(Vector3(0));
        Push(field, one.stick);
        // Called directly and without running the field, so the tank stays where it is and every
        // case starts alike.
        tank->Get<DriveControlInput>()->Drive_Input();
        EXPECT_LT(glm::distance(drive->inputData, one.input), 0.01f)
            << one.camera << ": " << one.stick.x << " " << one.stick.y << " gives " << drive->inputData.x
            << " " << drive->inputData.y;
    }

    // Before a wall the tank doesn't drive on, but it still turns.
    eye->SetEuler(Vector3(0));
    const Vector3 place = tank->GetObject()->Position();
    // The box is 2 deep around a point 4.6 ahead, so its near side is 3.6 from the tank's
    // position.
    AddBox(field.world, "Building", place + Vector3(0, 2, 4.6f), {10, 6, 2});
    Push(field, {0, 1});
    tank->Get<DriveControlInput>()->Drive_Input();
    EXPECT_EQ(drive->inputData, Vector2(0, 0));
    Push(field, {d, d});
    tank->Get<DriveControlInput>()->Drive_Input();
    // The forward part is dropped and the turn becomes a full one: (0.707, 0.707) gives (1, 0),
    // not (0.707, 0).
    EXPECT_EQ(drive->inputData, Vector2(1, 0));
    Push(field, {0, -1});
    tank->Get<DriveControlInput>()->Drive_Input();
    // The wall is ahead, so the way back stays open.
    EXPECT_EQ(drive->inputData, Vector2(0, -1));
}

TEST_F(DriveEngineTest, TheCrossHasEightWays) {
    GameScenePresenter::crossType = true;
    BattleField field({{1, 1}});
    const Ref<GameTank> tank = field.Place(1, {300, 0, 300});
    field.Frame();
    const auto drive = tank->Get<TankDriveEngineController>();
    const float d = std::sqrt(0.5f);
    // A push goes to the nearest of the eight ways and comes out with length 1: (0.9, 0.2) is
    // about 12.5 degrees off the right and becomes (1, 0). Without a push there is no way, and the
    // result stays zero.
    for (const auto& [push, input] : {std::pair(Vector2(0.7f, 0.7f), Vector2(d, d)),
                                      {Vector2(0.9f, 0.2f), Vector2(1, 0)},
                                      {Vector2(-0.2f, -0.9f), Vector2(0, -1)},
                                      {Vector2(0, 0), Vector2(0, 0)}}) {
        Push(field, push);
        tank->Get<DriveControlInput>()->Drive_Input();
        EXPECT_LT(glm::distance(drive->inputData, input), 1e-3f) << push.x << " " << push.y;
    }
    drive->TurnEnabled = false;
    Push(field, {0.7f, 0.7f});
    tank->Get<DriveControlInput>()->Drive_Input();
    // With turning off, the diagonal push keeps its forward part, and at full strength: 1 and not
    // 0.707.
    EXPECT_EQ(drive->inputData, Vector2(0, 1));
}
