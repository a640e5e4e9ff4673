/*
 * Runs the hall's tank stage frame by frame: a tank is created, drives in, fires, falls, is turned
 * by a finger and is replaced, and the tests read positions, sounds, projectiles and gravity from
 * the scene. CreateTank takes a tank id, a level and whether the tank drops from above; an id of
 * -1 empties the stage, and a level of -1 leaves the level to the stage. Nothing moves unless the
 * test steps the stage. Gravity belongs to the whole physics world, so a drop that changes it has
 * to give it back however it ends. The last test covers the smaller stage used by panels.
 */
#include "battle/projectiles/ProjectileBase.h"
#include "engine/physics/Physics.h"
#include "engine/sound/Sounds.h"
#include "engine/templates/Template.h"
#include "engine/ui/TouchInput.h"
#include "fixtures/PlayersTanks.h"
#include "session/player/fixture/SignedIn.h"
#include "tank/GameTank.h"
#include "tank/model/TankModelBuilder.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/tanks/TankMiNiStage.h"
#include "ui/tanks/TankModelStage.h"

using namespace Engine;
using Client::UI::MainStage;
using Client::UI::TankMiNiStage;
using Client::UI::TankModelStage;

namespace {

class TankStages : public SignedIn {
protected:
    // The player, with hall 130002 and tank 2000 at level 7, is signed in before the hall is made.
    // Instance is read only afterwards, as the stage comes with the template.
    TankStages() {
        SignIn("extra_data { hall_scene: 130002 } tanks { tanks { id: 5 prototype_id: 2000 level: 7 } }");
        hall = Instantiate(Template::Load("MainStage/TankModelStage"));
        plane = hall->ChildByName("Plane");
        tested = TankModelStage::Instance;
    }

    // Searches afresh on every call because CreateTank may have replaced the tank. Passing true
    // also finds a hidden one, so null means that there is none at all.
    Ref<Object> Tank() const {
        const auto tank = plane->GetInChildren<GameTank>(true);
        return tank ? tank->GetObject() : nullptr;
    }
    float Gravity() { return stage.world.Part<Physics>().Gravity().y; }
    std::string Hall() const { return hall->GetInChildren<MainStage>(true)->Keyname(); }

    Ref<Object> hall, plane;
    Ref<TankModelStage> tested;
};

TEST_F(TankStages, TheTankDrivesInRaisesItsGunAndFires) {
    // Each row gives a tank, the projectiles it launches and the final pitch of its gun in
    // degrees, negative being up. Tank 2000 launches none, yet it must be heard as well.
    for (const auto& [tank, shots, pitch] :
         {std::tuple(2000, 0, -1.5f), {2601, 3, -1.5f}, {2502, 3, -18.0f}}) {
        SCOPED_TRACE(tank);
        tested->CreateTank(tank, -1, false);
        tested->PlayTankAnimation();
        // Silences whatever the creation started, so that the sounds found below come from the
        // drive and the shot.
        stage.world.Part<Sounds>().StopAll();
        EXPECT_LT(Tank()->LocalPosition().z, -12);
        int frames = 0;
        // The limit of 300 frames ends the loop even if the animation never does; the check below
        // then fails, as it allows fewer than 200.
        for (; tested->IsPlayTankAnimation && frames < 300; ++frames)
            stage.Step();
        EXPECT_LT(frames, 200);
        const auto heard = stage.world.Part<Sounds>().Playing();
        ASSERT_FALSE(heard.empty());
        EXPECT_LT(heard.back()->Volume(), 0.4f) << "not as in a battle";
        EXPECT_LT(glm::length(Tank()->LocalPosition()), 0.5f);
        EXPECT_EQ(Tank()->GetAllInChildren<ProjectileBase>(true).size(), static_cast<std::size_t>(shots));
        // Euler angles may be read as 0 to 360. The remainder brings them near zero: 342 becomes
        // -18 and 358.5 becomes -1.5.
        EXPECT_NEAR(std::remainder(Tank()->Descendant("[CannonAxis]")->LocalEuler().x, 360.0f), pitch, 0.01f);
    }
    // What was launched flies away.
    for (const auto& shot : Tank()->GetAllInChildren<ProjectileBase>())
        EXPECT_GT(glm::distance(shot->GetObject()->Position(), Tank()->Position()), 10);

    // A drive stopped after 10 frames must still bring the tank to its place.
    tested->PlayTankAnimation();
    stage.Step(10);
    tested->StopPlayTankAnimation();
    stage.Step(100);
    EXPECT_FALSE(tested->IsPlayTankAnimation);
    const Vector3 place = Tank()->LocalPosition();
    EXPECT_LT(glm::length(place), 0.2f);
    stage.Step(30);
    // Exact equality is meant here: a tank at rest may not tremble even slightly.
    EXPECT_EQ(Tank()->LocalPosition(), place) << "no frame has anything to draw any more";
    tested->PlayTankAnimation();
    // A drive starts below -12, so a tank beyond -10 after 15 frames has moved again from its
    // rest.
    stage.Step(15);
    EXPECT_GT(Tank()->LocalPosition().z, -10);
}

TEST_F(TankStages, NothingIsLaunchedFromATankOutOfSight) {
    const std::vector<std::function<void()>> ways{[&] { tested->HideCurrentTank(); },
                                                  [&] { tested->Show(false); }};
    // Tank 2601 would launch three projectiles. It is hidden right after the first, and 60 frames
    // later there must still be just one.
    for (const auto& hide : ways) {
        tested->CreateTank(2601, -1, false);
        tested->PlayTankAnimation();
        // Counts inactive projectiles too, since hiding the tank hides those beneath it.
        const auto shots = [&] { return Tank()->GetAllInChildren<ProjectileBase>(true).size(); };
        for (int frames = 0; shots() == 0 && frames < 300; ++frames)
            stage.Step();
        hide();
        stage.Step(60);
        EXPECT_EQ(shots(), 1u);
        EXPECT_FALSE(tested->IsPlayTankAnimation);
        // Empties the stage, so that the next round gets a new tank without the old projectile.
        tested->CreateTank(-1, -1, false);
    }
}

TEST_F(TankStages, AFingerTurnsTheTankUnlessItDrivesIn) {
    stage.Show(R"(<touchPad name="pad" anchor="fill" horizontal="THorizontal"/>)");
    tested->CreateTank(2000, -1, false);
    const Vector3 nose = Tank()->Forward();
    stage.Drag(stage.canvas, {300, 0});
    const float turned = SignedAngle(nose, Tank()->Forward(), kUp);
    EXPECT_LT(turned, -20); // to the right for whoever looks south
    EXPECT_GT(turned, -120);
    // The finger turns the plane under the tank, not the tank itself. Driving in sets the plane
    // straight after the first drag, and the second drag must leave it so.
    tested->PlayTankAnimation();
    stage.Drag(stage.canvas, {300, 0});
    EXPECT_EQ(plane->LocalRotation(), kNoRotation);
}

// The hall asks for the tank again whenever it has news, and so does the tank's own page.
TEST_F(TankStages, EachTankArrivesAndStaysWhateverThePlayerDoesMeanwhile) {
    stage.Show(R"(<touchPad name="pad" anchor="fill" horizontal="THorizontal"/>)");
    for (const PlayersTank& tank : PlayersTanks()) {
        SCOPED_TRACE(tank.key);
        // Asks for the same tank and level each time, so the call during the drive must neither
        // rebuild the tank nor put it back to the start.
        const auto lookAgain = [&] { tested->CreateTank(tank.id, 1, false); };
        lookAgain();
        tested->PlayTankAnimation();
        stage.Step(5);
        lookAgain();
        stage.Drag(stage.canvas, {300, 0});
        stage.Step(150);
        const Vector3 place = Tank()->Position();
        // Distance on the ground and height are checked apart: the tank must be in the middle, and
        // standing rather than hanging in the air.
        EXPECT_LT(glm::length(Vector2(place.x, place.z)), 0.5f);
        EXPECT_LT(place.y, 0.2f);
        tested->StopPlayTankAnimation(); // he is ready for a battle
        stage.Step(30);
        EXPECT_LT(glm::distance(Tank()->Position(), place), 0.001f);
    }
}

TEST_F(TankStages, AFallenTankLeavesTheGravityAsItWas) {
    tested->CreateTank(2000, 3, true);
    // The tank falls under a gravity of -80 instead of the usual -9.8, until it touches down.
    EXPECT_EQ(Gravity(), -80);
    EXPECT_GT(Tank()->LocalPosition().y, 4);
    stage.Step(30);
    EXPECT_FLOAT_EQ(Gravity(), -9.8f);
    EXPECT_NEAR(Tank()->LocalPosition().y, 0, 0.2f);

    tested->CreateTank(2101, 1, true);
    // Hidden in mid-air, the tank can't report a landing, so gravity must come back without one.
    tested->HideCurrentTank(); // it never touches down
    stage.Step(16);
    EXPECT_FLOAT_EQ(Gravity(), -9.8f);

    // Each of these cuts a fall short, and gravity must be back at once, with no frame in between.
    // Destroying the hall has to come last, since every round starts by using it.
    const std::vector<std::function<void()>> ends{[&] { tested->CreateTank(2000, -1, false); },
                                                  [&] { hall->SetActive(false); },
                                                  [&] { hall->DestroyNow(); }};
    for (const auto& end : ends) {
        hall->SetActive(true);
        // Without emptying the stage first, a tank that is still there would be kept and wouldn't
        // fall.
        tested->CreateTank(-1, -1, false);
        tested->CreateTank(2101, 1, true);
        stage.Step(2);
        EXPECT_EQ(Gravity(), -80);
        end();
        EXPECT_FLOAT_EQ(Gravity(), -9.8f);
    }
}

TEST_F(TankStages, ATankIsOnlyBuiltWhenAnotherOneIsWanted) {
    tested->CreateTank(2000, -1, false);
    const Ref<Object> own = Tank();
    tested->HideCurrentTank();
    // The player's own tank is at level 7, so -1 and 7 mean the same tank. It is shown again as it
    // was, and because it isn't built anew it doesn't fall either, though a drop is asked for.
    for (const int level : {-1, 7}) {
        tested->CreateTank(2000, level, true);
        EXPECT_EQ(Tank(), own);
        EXPECT_TRUE(own->IsActive());
        EXPECT_FLOAT_EQ(Gravity(), -9.8f);
    }
    tested->CreateTank(2000, 8, false);
    EXPECT_NE(Tank(), own);

    // For a tank that isn't owned the order matters: level 1 after -1 keeps the object, while -1
    // after level 1 builds another.
    tested->CreateTank(2101, -1, false); // not owned
    const Ref<Object> other = Tank();
    tested->CreateTank(2101, 1, false);
    EXPECT_EQ(Tank(), other);
    tested->CreateTank(2101, -1, false);
    EXPECT_NE(Tank(), other);

    tested->CreateTank(-1, -1, false);
    EXPECT_FALSE(Tank());
    EXPECT_EQ(tested->CurrentTankId(), -1);
    // With an empty stage the call does nothing, and the flag must not stay set, or whoever waits
    // for the end would wait forever.
    tested->PlayTankAnimation();
    EXPECT_FALSE(tested->IsPlayTankAnimation);

    tested->CreateTank(2000, 99, false);
    EXPECT_TRUE(Tank()) << "as at its last level";
    tested->CreateTank(4711, 1, false);
    EXPECT_FALSE(Tank());
    EXPECT_TRUE(stage.log.Contains("There is no tank 4711"));
}

TEST_F(TankStages, TheHallIsThatOfThePlayer) {
    EXPECT_EQ(Hall(), "RustHarbor");
    tested->ChangeModelBackGround(130003);
    stage.Step();
    EXPECT_EQ(Hall(), "AmberSteppe");
    // A tank on sale is shown in the player's own hall, even if another hall was on view; a hall
    // on sale is shown itself.
    const auto look = [this](std::int32_t id) { // at something that is on sale
        Pb::PlayerItem item;
        item.set_id(id);
        Client::ClientUtil::CheckIsShowTankModelStage(item);
        stage.Step();
    };
    look(2101);
    EXPECT_EQ(Hall(), "RustHarbor");
    look(130003);
    EXPECT_EQ(Hall(), "AmberSteppe");
    ConfigManager::Instance()->GetItem(130001)->Prefab = "";
    tested->ChangeModelBackGround(130001);
    EXPECT_TRUE(stage.log.Contains("数据名称为空"));
    EXPECT_EQ(Hall(), "AmberSteppe");

    const auto place = hall->GetInChildren<MainStage>(true)->GetObject();
    // The background is only switched off, not destroyed, so the same object comes back.
    tested->ShowMainBg(false);
    EXPECT_FALSE(place->IsActive());
    tested->ShowMainBg(true);
    EXPECT_TRUE(place->IsActive());
}

TEST_F(TankStages, PanelsTurnATankThatStandsStill) {
    const Ref<Object> small = Instantiate(Template::Load("MainStage/TankMiNiStage"));
    const Ref<TankMiNiStage> mini = TankMiNiStage::Instance;
    mini->ShowTankMiNi(true);
    mini->CreateTank(2000, -1);
    const Ref<Object> tank = small->GetInChildren<GameTank>()->GetObject();
    stage.Step();
    const Vector3 nose = tank->Forward();
    mini->SetPlaneTransformAngle(30);
    stage.Step(10);
    // The tank stands exactly at height 0, with no springs or fall to settle first.
    EXPECT_FLOAT_EQ(tank->LocalPosition().y, 0);
    EXPECT_LT(SignedAngle(nose, tank->Forward(), kUp), -2);
    // The own tank is at level 7 already, so asking for that level keeps the object made with -1.
    // An id of -1 then destroys it, which turns the reference false.
    mini->CreateTank(2000, 7);
    EXPECT_TRUE(tank);
    mini->CreateTank(-1, -1);
    EXPECT_FALSE(tank);
}

} // namespace
