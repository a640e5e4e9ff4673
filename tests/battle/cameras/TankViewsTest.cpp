#include <gmock/gmock.h>

#include "battle/cameras/CameraManager.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Texture.h"
#include "engine/ui/TouchInput.h"
#include "fixtures/BattleFieldTest.h"
#include "fixtures/PlayersTanks.h"
#include "fixtures/TestTank.h"
#include "foundation/events/NotificationCenter.h"
#include "tank/TankCameraController.h"

using namespace Engine;
using Client::Tank::GameTank;

namespace {

// The player in a tank of this kind, looking over its bow.
class Seat {
public:
    explicit Seat(std::int32_t kind) : field({{1, 1, kind}, {2, 2}}) {
        field.AddCamera();
        tank = field.Place(1, {300, 0, 300});
        field.Run(0.1f);
        CameraManager::Instance->SetCameraScriptsEnable(true); // as after the camera's first flight
        tank->CameraController()->AttachCamera();
        tank->CameraController()->ResetCameraPos();
        Camera::Main(field.world)->fieldOfView = 50;
        field.Run(1);
    }

    void Wall(float z, float height) {
        AddBox(field.world, "Building", {300, height / 2, z}, {60, height, 1});
    }
    void BackUp() {
        field.world.Part<TouchInput>().SetAxis("JVertical", -1);
        field.Run(5);
        field.world.Part<TouchInput>().SetAxis("JVertical", 0);
        field.Run(1);
    }
    void LookAhead(float distance) {
        CameraManager::Instance->LookAtTargetOnce({300, 0, 300 + distance}, true);
        field.Run(0.5f);
    }
    void Look(bool throughSight) {
        NotificationCenter::DefaultCenter().PostNotification("OnSnierButtonClicked", throughSight);
        Run(1.5f);
    }
    // Puts an enemy ahead and locks him with the button.
    Vector3 Lock(float distance) {
        enemy = field.Place(2, {300, 0, 300 + distance}, 0, 3);
        LookAhead(distance);
        Run(0.1f);
        NotificationCenter::DefaultCenter().PostNotification("SwitchManualLockTarget");
        Run(0.5f);
        return enemy->Center();
    }
    // Degrees between the middle of the picture and the point.
    float Off(const Vector3& point) const {
        return Angle(View(), point - Camera::Main(field.world)->GetObject()->Position());
    }
    Vector3 View() const { return Camera::Main(field.world)->GetObject()->Forward(); }

    // The share of the picture, or only of its middle, that the own tank covers.
    float Covered(bool onlyMiddle) {
        constexpr int kWidth = 160, kHeight = 90, kAround = 8;
        Camera& camera = *Camera::Main(field.world);
        camera.layerMask = Layers::Mask({"PlayerTank"});
        camera.clear = Camera::Clear::Color;
        camera.background = {0, 0, 0, 0};
        Texture picture(kWidth, kHeight);
        camera.Render(picture);
        int covered = 0, all = 0;
        for (int y = 0; y < kHeight; ++y)
            for (int x = 0; x < kWidth; ++x) {
                if (onlyMiddle && std::max(std::abs(x - kWidth / 2), std::abs(y - kHeight / 2)) > kAround)
                    continue;
                covered += picture.Row(y)[x] != 0;
                ++all;
            }
        return static_cast<float>(covered) / static_cast<float>(all);
    }

private:
    void Run(float seconds) {
        for (float passed = 0; passed < seconds; passed += 1.0f / kFramesPerSecond) {
            if (enemy) enemy->Spoted(true);
            field.Frame();
        }
    }

    BattleField field;
    Ref<GameTank> tank, enemy;
};

} // namespace

using TankViews = BattleFieldTest;

// A wall pushes the camera close to the tank, where a launcher could hide the view.
TEST_F(TankViews, TheSightIsFreeWithAWallBehindTheTank) {
    for (const PlayersTank& kind : PlayersTanks())
        for (const float height : {3.4f, 12.0f}) {
            SCOPED_TRACE(kind.key + " at a wall of " + std::to_string(height));
            Seat seat(kind.id);
            seat.Wall(290, height);
            EXPECT_LT(seat.Covered(true), 0.1f);
            seat.BackUp();
            EXPECT_LT(seat.Covered(true), 0.1f);
            EXPECT_LT(seat.Covered(false), 0.33f);
        }
}

// In the open, behind a wall that only the normal view sees over, and before a house. Rocket tanks see the
// ground from above instead, and look down at that afterwards.
TEST_F(TankViews, TheSightLeavesTheViewAsItWas) {
    struct Cover {
        float z, height;
    };
    for (const PlayersTank& kind : PlayersTanks())
        for (const auto& [z, height] : {Cover{0, 0}, {306, 2.5f}, {316, 12}})
            for (const float ahead : {150.0f, 1000.0f}) {
                SCOPED_TRACE(kind.key + " before " + std::to_string(height) + ", looking at " +
                             std::to_string(ahead));
                Seat seat(kind.id);
                if (height > 0) seat.Wall(z, height);
                seat.LookAhead(ahead);
                const Vector3 before = seat.View();
                seat.Look(true);
                const Vector3 counts(1, seat.View().y < -0.5f ? 0 : 1, 1);
                seat.Look(false);
                EXPECT_LT(Angle(before * counts, seat.View() * counts), 2);
            }
}

// The sight lies lower than the normal view, so a wall hides the enemy from it. The view mustn't turn to that
// wall when the sight closes.
TEST_F(TankViews, TheSightLeavesTheViewOnWhoIsLocked) {
    for (const float height : {2.0f, 3.0f}) {
        SCOPED_TRACE(height);
        Seat seat(2000);
        seat.Wall(350, height);
        const Vector3 enemy = seat.Lock(150);
        seat.Look(true);
        EXPECT_LT(seat.Off(enemy), 0.8f);
        seat.Look(false);
        EXPECT_LT(seat.Off(enemy), 0.8f);
    }
}
