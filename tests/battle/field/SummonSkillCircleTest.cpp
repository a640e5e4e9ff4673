/*
 * Checks where the summon circle lies, how large it is, when it shows and which arc leads to it. A
 * posted notification hands the component a skill; the component writes the spot and its turn to
 * the static SummonCirclePosRot, moves the circle object and fills the line's points. The tests
 * read all of these back. The static values outlive a test, so each test prepares a skill before
 * it reads them.
 */
#include "battle/field/SummonSkillCircle.h"

#include "battle/cameras/CameraManager.h"
#include "battle/field/SummonCirclePosRot.h"
#include "fixtures/BattleFieldTest.h"
#include "fixtures/TestTank.h"
#include "tank/fire/TankBaseFireController.h"

using namespace Engine;
using Client::Battle::SummonSkillCircle;

namespace {

constexpr std::int32_t kTurretSkill = 220102, kBeaconSkill = 7030101;

// The player's tank at (300, 300) looks north; so does the camera.
class PlaceForASummon : public BattleFieldTest {
protected:
    PlaceForASummon() {
        field.world.Together([this] {
            const auto object = field.world.Create("SummonCircle");
            line = object->Add<LineRenderer>();
            shown = field.world.Create("Circle", object);
            // The turret skill's circle is expected to be 5 wide at the end of
            // StaysOnTheFieldAndTurnsItsBackToTheMiddle, the same as this starting scale.
            shown->SetLocalScale({5, 100, 5});
            shown->Add<MeshRenderer>();
            object->Add<SummonSkillCircle>()->circle = shown;
            eye = field.world.Create("eye");
            eye->SetTag("MainCamera");
            eye->Add<Camera>();
        });
        field.Frame();
    }
    void Prepare(std::int32_t skill) {
        // With true the skill comes along and the circle appears; with false and no skill, circle
        // and line are hidden again.
        NotificationCenter::DefaultCenter().PostNotification("PrepareSummonSkill", true,
                                                             MakePtr<Skill>(1, skill, 1, 1));
    }
    // A positive angle looks down. One frame has to pass for the circle to follow the camera. The
    // difference in z is the distance only while the camera looks north: a tank at z 300 and a
    // circle at z 330 give 30.
    float DistanceLookingDown(float angle) {
        eye->SetEuler({angle, 0, 0});
        field.Frame();
        EXPECT_EQ(shown->Position(), SummonCirclePosRot::Pos);
        return SummonCirclePosRot::Pos.z - own->GetObject()->Position().z;
    }

    BattleField field{{{1, 1, 2201}}};
    // Has to stay below the field, because members are initialised in the order of their
    // declaration and this one is placed on it.
    Ref<Client::Tank::GameTank> own = field.Place(1, {300, 0, 300});
    Ref<LineRenderer> line;
    Ref<Object> shown, eye;
};

} // namespace

TEST_F(PlaceForASummon, IsTheNearerTheLowerThePlayerLooks) {
    Prepare(kTurretSkill);
    EXPECT_GT(SummonCirclePosRot::Pos.z, 300) << "also before the next frame";
    EXPECT_NEAR(DistanceLookingDown(-10), 30, 0.01f);
    EXPECT_NEAR(DistanceLookingDown(10), 20, 0.01f);
    EXPECT_NEAR(DistanceLookingDown(60), 10, 0.01f);
    // With 101 points, index 50 is the middle of the arc and index 100 its end. The last look down
    // left the circle 10 away, so the middle is 5 ahead, and it rises 10 above the start.
    ASSERT_EQ(line->points.size(), 101u);
    EXPECT_EQ(line->points.back(), shown->Position());
    EXPECT_NEAR(line->points[50].y - line->points[0].y, 10, 0.01f);
    EXPECT_NEAR(line->points[50].z - line->points[0].z, 5, 0.01f);

    NotificationCenter::DefaultCenter().PostNotification("PrepareSummonSkill", false);
    EXPECT_FALSE(shown->IsActive());
    EXPECT_FALSE(line->IsEnabled());
}

// The tank stands beside a hill, or before a bridge.
TEST_F(PlaceForASummon, LiesOnTheGroundWhereTheSummonWillStand) {
    // The middle is the height of the box's centre, the ground where the circle should lie. The
    // terrain box reaches from 0 to 2.5, so the circle lies on its top; the bridge hangs from 4.5
    // to 5.5, so the circle stays below it at 0.
    struct Case {
        const char* layer;
        float middle, height, ground;
    };
    for (const auto& [layer, middle, height, ground] :
         {Case{"Terrain", 1.25f, 2.5f, 2.5f}, {"Bridge", 5, 1, 0}}) {
        SCOPED_TRACE(layer);
        // It reaches from z 320 to 340, so a circle 30 ahead of the tank comes to its middle.
        const Ref<Object> box = AddBox(field.world, layer, {300, middle, 330}, {20, height, 20});
        Prepare(kTurretSkill);
        EXPECT_NEAR(DistanceLookingDown(-10), 30, 0.01f);
        EXPECT_NEAR(shown->Position().y, ground, 0.1f);
        EXPECT_EQ(line->points.back(), shown->Position());
        EXPECT_NEAR(line->points[99].y, ground, 1) << "the line ends there, too";
        // A real turret, put at the published spot, has to come to rest at about the height the
        // circle promised.
        const auto turret = field.Summon(2701, 1, SummonCirclePosRot::Pos);
        field.Run(1);
        EXPECT_NEAR(turret->GetObject()->Position().y, ground, 2);
        turret->GetObject()->DestroyNow();
        // The next case uses the same place and must not meet this box.
        box->DestroyNow();
    }
}

TEST_F(PlaceForASummon, IsGoneWithTheTank) {
    field.Frame();
    // A click on the button brings the circle up as well, and its notification carries the skill
    // alone.
    NotificationCenter::DefaultCenter().PostNotification("OnSummonSkillButtonClicked",
                                                         MakePtr<Skill>(1, kTurretSkill, 1, 1));
    EXPECT_TRUE(shown->IsActive());
    own->Player()->Death(field.clock.UtcMilliseconds());
    own->Dead(0);
    EXPECT_FALSE(shown->IsActive());
}

TEST_F(PlaceForASummon, StaysOnTheFieldAndTurnsItsBackToTheMiddle) {
    own->GetObject()->SetPosition({540, 0, 300});
    eye->SetEuler({0, 90, 0});
    Prepare(kBeaconSkill);
    field.Frame();
    EXPECT_NEAR(SummonCirclePosRot::Pos.x, 545, 0.01f); // the field ends at 550, and 5 are kept free
    EXPECT_NEAR(SummonCirclePosRot::Rot.y, 90, 0.01f);
    EXPECT_NEAR(shown->LocalScale().x, 24, 0.01f) << "as large as what will be hit";
    // The size has to be set anew for each skill, or the turret would keep the beacon's 24.
    Prepare(kTurretSkill);
    EXPECT_NEAR(shown->LocalScale().x, 5, 0.01f);
}

TEST_F(PlaceForASummon, FromAboveItIsWhereThePlayerAims) {
    eye->Destroy();
    field.AddCamera();
    Prepare(kBeaconSkill);
    CameraManager::Instance->OpenRocketAim(true);
    // Preparing again publishes the new spot at once, so no frame has to pass between target and
    // result.
    const auto aim = [&](const Vector3& point) {
        own->FireCtrl()->TargetPosition(point);
        Prepare(kBeaconSkill);
        return SummonCirclePosRot::Pos;
    };
    EXPECT_EQ(aim({200, 0, 250}), Vector3(200, 0, 250));
    // Aiming at the tank itself makes a way of length zero; the spot is still published, but the
    // line gets no points.
    const Vector3 itself = own->GetObject()->Position();
    EXPECT_EQ(aim(itself), itself);
    EXPECT_TRUE(line->points.empty()) << "no way leads there";
}
