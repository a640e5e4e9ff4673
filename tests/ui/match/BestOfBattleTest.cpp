/*
 * Plays short battles, ends them with a made-up report and checks the screen that honours the best
 * player: who stands where, what the camera sees, what is hidden and what the cards say. A test
 * calls Begin, adds the camera and then calls End, which builds the report and hands it to the
 * screen. Report and screen stay in the fixture, so a second End flushes the same screen again. A
 * test that begins another battle has to drop the screen first.
 */
#include <google/protobuf/text_format.h>

#include "battle/cameras/CameraManager.h"
#include "battle/field/CaptureModeManager.h"
#include "battle/objects/GameBuilder.h"
#include "data/config/ConfigManager.h"
#include "fixtures/PlayersTanks.h"
#include "tank/GameTank.h"
#include "tank/fire/Cannon_Fire_CS.h"
#include "ui/battle/fixture/BattlePanels.h"
#include "ui/match/mvp/MVPUIController.h"

using Client::CustomCamera::CameraManager;
using Client::UI::Battle::MVPUIController;
using Engine::Vector3;

namespace {

class BestOfBattle : public BattlePanels {
protected:
    // The tables outlive the fixture, so a place that a test put into the map has to go back, or
    // later tests would find it there.
    ~BestOfBattle() override { Map().First = first; }

    static BattleScenePrototype& Map() {
        const ConfigManager& tables = *ConfigManager::Instance();
        return *tables.GetScene(tables.GetBattle(201)->SceneId);
    }

    // Player, points.
    void End(std::int32_t battle, const std::vector<std::pair<std::int64_t, std::int32_t>>& scores,
             std::int64_t best) {
        // Odd players get alliance 1 and even ones alliance 2, which has to agree with what a test
        // passes to Begin. The members go in as listed, so the screen itself has to sort them by
        // points.
        report = MakePtr<Pb::PbBattleReport>();
        report->mutable_personal()->set_result(Pb::Win);
        report->mutable_channel()->set_battle_id(battle);
        report->mutable_channel()->set_mvp_player_id(best);
        for (const auto& [player, points] : scores) {
            Pb::PbBattleMember& member = *report->mutable_channel()->add_members();
            member.set_player_id(player);
            member.set_player_name("P" + std::to_string(player));
            member.set_devote_point(points);
            member.set_alliance(player % 2 ? 1 : 2);
            member.set_tank_id(2000);
            member.set_tank_level(1);
        }
        InFrame([this] {
            if (!screen) screen = MVPUIController::ShowMVPUI();
            screen->FlushMVPUI(report);
        });
        panel = screen->GetObject();
    }
    std::string NameOn(std::string_view card) const {
        return Find(card)->Descendant("player")->Get<Engine::Text>()->GetText();
    }
    Engine::Ref<GameTank> Tank(std::int64_t player) const { return field->battle->GetTank(player); }

    Ptr<Pb::PbBattleReport> report;
    Engine::Ref<MVPUIController> screen;
    // Read while the fixture is built, before a test body can replace the place.
    const Ptr<Pb::PbLocation> first = Map().First;
};

void ExpectNear(const Vector3& point, const Vector3& expected) {
    // One distance covers the three parts together. Angles count as plain numbers, so 359.99 and 0
    // would be far apart.
    EXPECT_LT(glm::distance(point, expected), 0.01f) << point.x << " " << point.y << " " << point.z;
}

TEST_F(BestOfBattle, StandsBeforeTheCameraWithTheNextTwo) {
    const auto place = MakePtr<Pb::PbLocation>();
    ASSERT_TRUE(google::protobuf::TextFormat::ParseFromString(
        "location { x: 100 y: 5 z: 200 } rotation { y: 90 }", place.Get()));
    Map().First = place;
    Begin(201, {{1, 1}, {2, 2}, {3, 1}, {4, 2}});
    field->AddCamera();
    // The expected places depend on this size: the hull is 7 long, and half of that is the 3.5
    // between the best tank at x 96.5 and the place at x 100.
    for (const std::int64_t player : {1, 2, 3, 4})
        Tank(player)->HullCollider()->SetSize({3, 2, 7});
    // The best player's tank is destroyed before the end, yet has to stand there whole.
    Kill(3);
    End(201, {{1, 4}, {2, 9}, {3, 2}, {4, 1}}, 3);

    // Packs place and heading into one vector: y holds the yaw, not the height, which goes
    // unchecked.
    const auto at = [&](std::int64_t player) {
        const Vector3 point = Tank(player)->GetObject()->Position();
        return Vector3(point.x, Tank(player)->GetObject()->Euler().y, point.z);
    };
    ExpectNear(at(3), {96.5f, 90, 200});
    // Second and third mirror each other: 5.038 to either side of z 200, and 6.5 degrees to either
    // side of 90.
    ExpectNear(at(2), {96.214f, 96.5f, 194.962f});
    ExpectNear(at(1), {96.214f, 83.5f, 205.038f});
    EXPECT_FALSE(Tank(4)->GetObject()->IsActive());
    EXPECT_FALSE(Tank(3)->IsDestroyed());
    const auto camera = CameraManager::Instance->MainCamera()->GetObject();
    // The camera is 10 in front of the place and looks back at it, hence 270 against the best
    // tank's 90.
    ExpectNear(camera->Position(), {110, 6.53f, 200});
    ExpectNear(camera->Euler(), {3.428f, 270, 0});

    field->Run(2); // and stay there
    ExpectNear(at(2), {96.214f, 96.5f, 194.962f});
    ExpectNear(camera->Position(), {110, 6.53f, 200});
}

// Unlike a rocket launcher, another tank has a sight, whose zoom could stay behind.
TEST_F(BestOfBattle, IsSeenWholeWhateverThePlayerDrove) {
    constexpr std::int32_t kMallet = 2000, kLauncher = 2601;
    for (const std::int32_t own : {kMallet, kLauncher}) {
        SCOPED_TRACE(own);
        Begin(201, {{1, 1, own}, {2, 2, kLauncher}, {3, 1, kLauncher}});
        field->AddCamera();
        // Otherwise End would flush the screen of the round before.
        screen = nullptr;
        End(201, {{1, 4}, {2, 9}, {3, 2}}, 1);
        field->Run(2);
        const auto camera = CameraManager::Instance->MainCamera();
        EXPECT_EQ(camera->fieldOfView, static_cast<float>(Map().Angle));
        for (const std::int64_t player : {1, 2, 3}) {
            const auto hull = Tank(player)->HullCollider();
            for (const float side : {-0.5f, 0.5f})
                for (const float end : {-0.5f, 0.5f}) {
                    // The corners of the hull's outline at the height of its centre. A hull 3 wide
                    // and 7 long has them 1.5 to the side and 3.5 to the front or back.
                    const Vector3 corner = hull->Center() + hull->Size() * Vector3(side, 0, end);
                    const Vector3 seen = camera->WorldToScreen(hull->GetObject()->ToWorldPoint(corner));
                    EXPECT_GT(seen.x, 0) << player;
                    EXPECT_LT(seen.x, 2435) << player;
                }
        }
    }
}

// Also on a screen of four by three.
TEST_F(BestOfBattle, HasRoomForEveryBarrel) {
    for (const std::int32_t id : PlayersTankIds())
        for (const int width : {2435, 1826}) {
            const std::int32_t level = ConfigManager::Instance()->GetTank(id)->MaxLevel; // the longest gun
            Begin(201, {{1, 1, id, level}, {2, 2, id, level}, {3, 1, id, level}});
            field->world.Part<Engine::Screen>().SetSize(width, 1370);
            field->AddCamera();
            screen = nullptr;
            End(201, {{1, 4}, {2, 9}, {3, 2}}, 1);
            field->Run(1);
            // Player 1 is the best and has the middle, so the barrels at the edges belong to these
            // two.
            for (const std::int64_t player : {2, 3}) {
                const auto gun = Tank(player)->GetObject()->GetInChildren<Cannon_Fire_CS>(true);
                const Vector3 seen =
                    CameraManager::Instance->MainCamera()->WorldToScreen(gun->WeaponPoint()->Position());
                EXPECT_GT(seen.x, 0) << id;
                EXPECT_LT(seen.x, static_cast<float>(width)) << id;
            }
        }
}

TEST_F(BestOfBattle, HasNothingBeforeItThatSkillsOrTheModePutThere) {
    constexpr std::int32_t kDropMark = 1701, kBunker = 1801, kDrone = 1901, kTurret = 2701;
    Begin(701, {{1, 1}, {2, 2}});
    field->AddCamera();
    std::vector<Object> others;
    for (const std::int32_t robot : {kDropMark, kBunker, kDrone, kTurret})
        others.push_back(field->Summon(robot, 1, {300, 0, 300})->GetObject());
    const auto circles = field->world.Create("Circles")->Add<Client::Battle::CaptureModeManager>();
    field->Frame();
    for (const auto& [number, circle] : circles->GetCapturePoint())
        others.push_back(circle->GetObject());
    others.push_back(field->world.Find("[Skid_" + Tank(2)->PlayerName() + "]"));
    // Four summoned objects, three circles and the one found by name. Without this count, a mode
    // that made no circles would pass unnoticed.
    ASSERT_EQ(others.size(), 8u);
    End(701, {{1, 4}, {2, 9}}, 1);
    for (const Object& other : others)
        EXPECT_FALSE(other->IsActiveInScene()) << other->Name();
    EXPECT_TRUE(Tank(2)->GetObject()->IsActive());
}

TEST_F(BestOfBattle, IsFollowedByThoseWithTheMostPoints) {
    Begin(201, {{1, 1}, {2, 2}, {3, 1}, {4, 2}});
    field->AddCamera();
    End(201, {{1, 4}, {2, 9}, {3, 2}, {4, 3}}, 3);
    EXPECT_EQ(NameOn("first"), "<color=#45f8ff>P3</color>");
    EXPECT_EQ(NameOn("second"), "<color=#ff7a64>P2</color>");
    EXPECT_EQ(NameOn("third"), "<color=#fee850>P1</color>");
    EXPECT_TRUE(Find("first")->Descendant("mvp")->IsActive());
    EXPECT_FALSE(Find("second")->Descendant("mvp")->IsActive());
    // Later screens list them so too.
    EXPECT_EQ(report->channel().members(0).player_id(), 2);
    // By points the order is 2, 1, 4, 3. The best player leads the cards but keeps his last place
    // in the report.
    EXPECT_EQ(report->channel().members(3).player_id(), 3);

    End(201, {{1, 4}, {2, 9}}, 0); // nobody was the best, and one has left
    // The colour goes with the player, not with the card: P2 had the same one on the second card.
    EXPECT_EQ(NameOn("first"), "<color=#ff7a64>P2</color>");
    EXPECT_FALSE(Find("first")->Descendant("mvp")->IsActive());
    EXPECT_FALSE(Find("third")->Child(0)->IsActive());
}

} // namespace
