/*
 * Checks the battle mode in which two sides fight for circles on the ground. The fixture builds
 * the display and a CaptureModeManager in a test battle; the manager takes its circles from the
 * tables and the points from notifications posted as if the server had reported them. The tests
 * then read the bars above a circle, or move tanks about and collect the packets that tell the
 * server who came in or left. Config, player data and notifications are shared by the whole
 * process, so a changed table must be put back.
 */
#include <set>

#include "battle/cameras/CameraManager.h"
#include "battle/field/CaptureModeManager.h"
#include "data/config/ConfigManager.h"
#include "engine/draw/Camera.h"
#include "engine/physics/SphereCollider.h"
#include "engine/ui/TouchInput.h"
#include "fixtures/BattleFieldTest.h"
#include "fixtures/SentPackets.h"
#include "session/player/PlayerData.h"
#include "tank/TankCameraController.h"
#include "ui/battle/overhead/HUDCanvas.h"
#include "ui/battle/score/BattleFieldDataManager.h"

namespace {

using Engine::Ref;

using Engine::Color;
using Engine::Vector3;
using Packet = VolleyPacket::Packet;

constexpr std::int32_t kCaptureBattle = 701;

class Capture : public BattleFieldTest {
protected:
    Capture() {
        // The battle has to be chosen before the manager is added, since the circles come from
        // that battle's tables. The frame lets the new components start.
        PlayerData::Instance().BattleId = kCaptureBattle;
        field.world.Create("hud")->Add<Engine::Canvas>()->GetObject()->Add<HUDCanvas>();
        manager = field.world.Create("Circles")->Add<CaptureModeManager>();
        field.Frame();
    }

    static Pb::CaptureArea Area(std::int32_t number, std::int32_t owner, std::int32_t first,
                                std::int32_t second) {
        Pb::CaptureArea area;
        area.set_number(number);
        area.set_alliance(owner);
        area.set_point1(first);
        area.set_point2(second);
        area.set_total_point(120);
        return area;
    }
    void Report(const Pb::CaptureArea& area) {
        const auto situation = MakePtr<Pb::PbCaptureSituation>();
        *situation->add_area() = area;
        NotificationCenter::DefaultCenter().PostNotification("UI_FlushCaptureSituation", situation);
    }
    // What the display above the first circle shows of a side.
    float Bar(const char* which) {
        // Each side has half of the picture, so all 120 points fill 0.5 of it. In a report of 40
        // and 10 the own side is the second: 10 / 120 / 2 is about 0.042.
        return field.world.Find("CircleHUD")->ChildByName(which)->Get<Engine::Image>()->Fill();
    }

    BattleField field{{{1, 2}, {2, 1}, {-3, 1}}, kCaptureBattle}; // the own side is the second one
    Ref<CaptureModeManager> manager;
};

TEST_F(Capture, HasTheCirclesOfTheTables) {
    ASSERT_EQ(manager->GetCapturePoint().size(), 3u);
    EXPECT_EQ(manager->GetRadius(), 20);
    const auto first = manager->GetCapturePoint().At(1)->GetObject();
    EXPECT_EQ(first->Position(), Vector3(185, 2, 271));
    EXPECT_EQ(first->Get<Engine::SphereCollider>()->Radius(), 20);
    // The model is scaled by the diameter, twice the radius of 20.
    EXPECT_EQ(first->ChildByName("CaptureCircle")->LocalScale(), Vector3(40, 100, 40));
    manager->GetObject()->DestroyNow();
    EXPECT_FALSE(CaptureModeManager::Instance);
    const auto next = field.world.Create("Circles")->Add<CaptureModeManager>();
    EXPECT_EQ(CaptureModeManager::Instance, next);
}

TEST_F(Capture, ShowsHowTheSidesStand) {
    Report(Area(1, 0, 40, 10));
    EXPECT_FLOAT_EQ(Bar("own"), 10 / 120.0f / 2);
    EXPECT_FLOAT_EQ(Bar("other"), 40 / 120.0f / 2);
    manager->SetCaptureProcess(1, 5); // the circle belongs to no side, so nobody earns points
    manager->SetCaptureProcess(9, 5);
    EXPECT_FLOAT_EQ(Bar("own"), 10 / 120.0f / 2);
    // Now the circle belongs to side 2, the own one, so the next five points count: 10 + 5 = 15.
    Report(Area(1, 2, 40, 10));
    manager->SetCaptureProcess(1, 5);
    EXPECT_FLOAT_EQ(Bar("own"), 15 / 120.0f / 2);
    EXPECT_EQ(manager->GetCaptureAreaById(1)->point2(), 15);
    Report(Area(9, 1, 1, 1)); // no such circle

    // An owner decides the colour whatever the points say: circle 1 is red for side 1 although
    // side 2 has all 120. Without an owner the colour depends on who has the points.
    for (const auto& [area, color] : std::vector<std::pair<Pb::CaptureArea, Color>>{
             {Area(1, 2, 0, 0), {14 / 255.0f, 207 / 255.0f, 1}},
             {Area(1, 1, 0, 120), {1, 0, 0}},
             {Area(1, 0, 0, 120), {128 / 255.0f, 128 / 255.0f, 128 / 255.0f}},
             {Area(1, 0, 120, 0), {1, 1, 1}}})
        EXPECT_EQ(manager->GetCaptureCircleColor(area), color) << area.DebugString();
}

TEST_F(Capture, HasNoShareOfNothing) {
    const auto rules = ConfigManager::Instance()->GetBattle(kCaptureBattle)->CaptureConfig;
    // The rules are shared with later tests, so the old total is kept and put back at the end.
    // With a total of 0 a share would be a division by zero, and the bar has to show 0.
    const std::int32_t total = std::exchange(rules->TotalPoint, 0);
    // Find gives one display by its name, so the old ones must go first; otherwise Bar could read
    // one that belongs to the former manager.
    while (const auto hud = field.world.Find("CircleHUD"))
        hud->DestroyNow();
    manager->GetObject()->DestroyNow();
    manager = field.world.Create("Circles")->Add<CaptureModeManager>();
    field.Frame();
    Report(Area(1, 0, 40, 10));
    EXPECT_EQ(Bar("own"), 0);
    rules->TotalPoint = total;
}

TEST_F(Capture, TellsWhoIsInside) {
    SentPackets sent;
    const auto own = field.Place(1, {100, 0, 100}), foreign = field.Place(2, {140, 0, 100}, 0, 2);
    // Puts the tank at the first circle's x and the given z, and returns whom the client reported.
    // At z 271 it stands in the middle, at z 100 it is 171 away and well outside the radius of 20.
    const auto move = [&](const Ref<GameTank>& tank, float z, Packet code) {
        tank->GetObject()->SetPosition({185, tank->GetObject()->Position().y, z});
        field.Run(0.2f);
        std::vector<std::int64_t> players;
        for (const auto& packet : sent.Take<Pb::CapturePacket>(code)) {
            EXPECT_EQ(packet.capture_area_number(), 1);
            players.push_back(packet.player_id());
        }
        return players;
    };
    using Players = std::vector<std::int64_t>;
    EXPECT_EQ(move(own, 271, Packet::CaptureEnter), Players{}) << "the fight hasn't begun";
    EXPECT_EQ(move(own, 100, Packet::CaptureExit), Players{});
    field.battle->GameStart = true;
    EXPECT_EQ(move(own, 271, Packet::CaptureEnter), Players{1});
    EXPECT_EQ(move(own, 100, Packet::CaptureExit), Players{1});
    EXPECT_EQ(move(foreign, 271, Packet::CaptureEnter), Players{2}) << "every client tells of everybody";
    // A destroyed tank is moved out without a report, though its entering was told.
    foreign->Player()->Tank->Destroyed = true;
    EXPECT_EQ(move(foreign, 100, Packet::CaptureExit), Players{});
}

TEST_F(Capture, HasItsFlagAboveItWhileTheOwnTankTurns) {
    field.AddCamera();
    const auto own = field.Place(1, {185, 0, 171});
    field.Run(0.1f);
    CameraManager::Instance->SetCameraScriptsEnable(true); // as after the camera's first flight
    own->CameraController()->AttachCamera();
    field.Run(1);
    const auto& sign = Engine::Rectangle::Need(*field.world.Find("CircleHUD"));
    float farthest = 0;
    // Measures in each drawn frame how far the sign is from the point 17 above the circle as the
    // camera sees it then. Placed by the camera of the frame before, the sign would trail behind
    // while the view turns. The largest distance counts, so a single late frame is enough to fail.
    field.world.Hooks().draw = [&] {
        const Vector3 place = Engine::Camera::Main(field.world)->WorldToScreen({185, 2 + 17, 271});
        farthest = std::max(farthest, glm::distance(sign.ScreenArea().Center(), Engine::Vector2(place)));
    };
    field.world.Part<Engine::TouchInput>().SetAxis("JHorizontal", 1);
    field.Run(2);
    EXPECT_LT(farthest, 0.5f); // pixels
}

TEST_F(Capture, TellsAgainWhoIsInsideWhenThePlayerHasBeenAway) {
    field.battle->GameStart = true;
    field.Place(1, {185, 0, 271}); // in the first circle
    field.Place(2, {140, 0, 100}, 0, 2);
    field.Run(0.2f);
    const auto told = [](Packet code) {
        // Starts to listen just before the notification, so reports from the tanks' arrival don't
        // count.
        SentPackets sent;
        NotificationCenter::DefaultCenter().PostNotification("ShowBattleState");
        std::set<std::pair<std::int64_t, std::int32_t>> players; // and their circles
        for (const auto& packet : sent.Take<Pb::CapturePacket>(code))
            players.emplace(packet.player_id(), packet.capture_area_number());
        return players;
    };
    using Players = std::set<std::pair<std::int64_t, std::int32_t>>;
    EXPECT_EQ(told(Packet::CaptureEnter), (Players{{1, 1}}));
    // Two tanks and three circles make six pairs: one is inside and five are outside. Player -3
    // has no tank here and so is not told of.
    EXPECT_EQ(told(Packet::CaptureExit), (Players{{1, 2}, {1, 3}, {2, 1}, {2, 2}, {2, 3}}));
}

} // namespace
