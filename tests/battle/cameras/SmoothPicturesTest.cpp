/*
 * Plays battles picture by picture and measures how evenly things move between pictures, at 30 and
 * at 60 a second. Driven builds the field, notes in a draw hook where hull and camera stand, and
 * hands neighbouring pictures to a comparison; Jerks turns the steps between them into one share
 * to check. The second test does the same with the aim position that a notification reports. Both
 * let the camera settle first, as its first moves would count as jerks.
 */
#include <cmath>

#include "battle/cameras/CameraManager.h"
#include "engine/draw/Camera.h"
#include "engine/physics/Body.h"
#include "engine/ui/TouchInput.h"
#include "fixtures/BattleFieldTest.h"
#include "fixtures/PlayersTanks.h"
#include "foundation/events/NotificationCenter.h"
#include "tank/TankCameraController.h"
#include "tank/drive/DriveEngineBaseController.h"
#include "tank/drive/TankRemoteMoveController.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/fire/TurretStateData.h"
#include "tank/hits/TankLockController.h"

using Client::Tank::GameTank;
using Engine::Ref;
using Engine::Vector2;
using Engine::Vector3;

namespace {

// What a picture shows.
struct Seen {
    // The hull in the camera's own space stays the same while the camera keeps its distance and
    // angle to the tank.
    Vector3 tank{0}, fromCamera{0};
    float yaw = 0, viewYaw = 0;
};

// The own tank drives, or that of another client, which the camera watches.
class Driven {
public:
    Driven(std::int32_t kind, bool own, int pace)
        : own(own),
          seconds(1.0f / static_cast<float>(pace)),
          field({{1, 1, kind}, {2, 1, kind}}) {
        field.AddCamera();
        tank = field.Place(1, {300, 0, 100});
        if (!own) tank = field.Place(2, {340, 0, 100}, 0, 2);
        Run(0.1f);
        CameraManager::Instance->SetCameraScriptsEnable(true); // as after the camera's first flight
        tank->CameraController()->AttachCamera();
        // Until a picture is drawn seen holds zeros, so run at least one frame before comparing.
        // The hook keeps this, so the object mustn't be moved.
        field.world.Hooks().draw = [this] {
            const Engine::Object& eye = *Engine::Camera::Main(field.world)->GetObject();
            const Engine::Object& hull = *tank->GetObject();
            seen = {hull.Position(), eye.ToLocalPoint(hull.Position()), hull.Euler().y, eye.Euler().y};
        };
    }

    // Another player's tank gets the stick through its remote controller, and the local axes go to
    // zero so that the own tank stands still.
    void Push(const Vector2& stick) {
        auto& input = field.world.Part<Engine::TouchInput>();
        input.SetAxis("JHorizontal", own ? stick.x : 0);
        input.SetAxis("JVertical", own ? stick.y : 0);
        if (!own) tank->Get<TankRemoteMoveController>()->SetSyncInput(stick.x, stick.y);
    }
    void Run(float time, const std::function<void(const Seen&, const Seen&)>& compare = nullptr) {
        for (float passed = 0; passed < time; passed += seconds) {
            const Seen before = seen;
            field.Frame(seconds);
            if (compare) compare(before, seen);
        }
    }

private:
    const bool own;
    const float seconds;
    BattleField field;
    Ref<GameTank> tank;
    Seen seen;
};

// How far steps differ from the ones before them, as a share of the largest.
class Jerks {
public:
    // A negative last means that there is no step yet, so steps must be zero or more. Steps of 1,
    // 1 and 0.9 give a worst change and a share of 0.1.
    void Add(float step) {
        if (last >= 0) worst = std::max(worst, std::abs(step - last));
        largest = std::max(largest, step);
        last = step;
    }
    // If nothing moved this is 0 / 0, a NaN that fails EXPECT_LT, so a tank that stands still
    // can't pass.
    float Share() const { return worst / largest; }

private:
    float last = -1, worst = 0, largest = 0;
};

} // namespace

using SmoothPictures = BattleFieldTest;

constexpr std::int32_t kBellows = 2601;

// Physics make 50 steps a second, whatever the pictures do.
TEST_F(SmoothPictures, ShowEveryTankDriveAndTurnEvenly) {
    // At 60 pictures a second some get no physics step, and at 30 they get one or two. Positions
    // taken straight from the physics would jump between 0 and 1 step, a share of 1, or between 1
    // and 2, a share of 0.5.
    for (const PlayersTank& kind : PlayersTanks())
        for (const bool own : {true, false})
            for (const int pace : {30, 60}) {
                SCOPED_TRACE(kind.key + (own ? "" : " of another player") + " at " + std::to_string(pace));
                Driven driven(kind.id, own, pace);
                driven.Run(1);
                for (const Vector2& stick : {Vector2(0, 1), Vector2(0, 0), Vector2(1, 0)}) {
                    driven.Push(stick);
                    Jerks way, turn;
                    float sway = 0, viewTurn = 0;
                    driven.Run(3, [&](const Seen& before, const Seen& now) {
                        way.Add(glm::distance(before.tank, now.tank));
                        turn.Add(std::abs(Engine::DeltaAngle(before.yaw, now.yaw)));
                        sway = std::max(sway, glm::distance(before.fromCamera, now.fromCamera));
                        viewTurn =
                            std::max(viewTurn, std::abs(Engine::DeltaAngle(before.viewYaw, now.viewYaw)));
                    });
                    // A share counts only while the stick asks for that motion; else the steps are
                    // close to zero. Letting go of the stick checks the camera alone.
                    if (stick.y != 0) EXPECT_LT(way.Share(), 0.1f);
                    if (stick.x != 0) EXPECT_LT(turn.Share(), 0.35f); // it gathers pace at once
                    EXPECT_LT(sway, 0.05f);                           // the hull nods
                    EXPECT_LT(viewTurn, 0.001f);
                }
            }
}

// Where rockets would land, seen from above: while the turret turns, and while the view follows an enemy.
TEST_F(SmoothPictures, ShowTheCircleOfRocketsMoveEvenly) {
    for (const int pace : {30, 60})
        for (const bool follows : {false, true}) {
            SCOPED_TRACE(std::to_string(pace) + (follows ? " behind an enemy" : ""));
            BattleField field({{1, 1, kBellows}, {-2, 2}});
            field.AddCamera();
            const auto own = field.Place(1, {300, 0, 200}), enemy = field.Place(-2, {300, 0, 300}, 90);
            const auto run = [&](float time) {
                for (float passed = 0; passed < time; passed += 1.0f / static_cast<float>(pace)) {
                    enemy->Spoted(follows);
                    field.Frame(1.0f / static_cast<float>(pace));
                }
            };
            run(0.1f);
            CameraManager::Instance->SetCameraScriptsEnable(true); // as after the camera's first flight
            own->CameraController()->AttachCamera();
            if (follows) CameraManager::Instance->LookAtTargetOnce(enemy->Center(), true);
            run(1);
            own->CameraController()->Sniper(true);
            run(4);
            if (follows)
                enemy->Engine()->SetValues(0, 1);
            else
                field.world.Part<Engine::TouchInput>().SetAxis("THorizontal", 60);
            run(follows ? 3 : 0.2f);
            // Makes sure the case is what it claims: locked on the enemy, or not locked at all.
            EXPECT_EQ(follows, static_cast<bool>(own->Get<Client::Tank::TankLockController>()->LockTank()));

            Vector3 aim(0), before(0);
            NotificationCenter::DefaultCenter().AddObserver(
                this, "RefreshCrosshairPosition", NotificatonHandlerN([&](NotificationArgs& args) {
                    aim = args.at(0).As<Ptr<TurretStateData>>()->aimPosition;
                }));
            Jerks jerks;
            for (int i = 0; i < 12; ++i) {
                // So short a time makes exactly one frame. The first aim has no predecessor, so 12
                // frames give 11 steps.
                run(0.001f);
                if (i > 0) jerks.Add(glm::distance(before, aim));
                before = aim;
            }
            // The observer writes to locals of this turn of the loop, so it must go before they
            // do.
            NotificationCenter::DefaultCenter().RemoveObserver(this);
            // While the view follows an enemy, the gun turns to where the last frame aimed, and frames don't
            // all have the same number of physics steps.
            EXPECT_LT(jerks.Share(), follows ? 0.35f : 0.1f);
        }
}
