// What the modes put on the field, in real battles against the battle server.

#include "battle/field/CaptureModeManager.h"
#include "battle/field/DropOutManager.h"
#include "battle/field/TreeTrigger.h"
#include "battle/session/BattleManager.h"
#include "engine/draw/Camera.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/sound/Sounds.h"
#include "fixtures/WholeClient.h"
#include "program/GameManager.h"
#include "session/player/PlayerData.h"
#include "session/service/ServiceUtil.h"
#include "tank/GameTank.h"

namespace {

using Client::GameManager;
using Client::Battle::BattleManager;
using Engine::Ref;
using Engine::Vector3;

// Each test starts its own client, goes through the hall into a battle and then mixes scripted
// steps with direct looks at the managers. Begin has to come first, since the tank and the
// managers are reached through the running battle.
class WholeField : public testing::Test {
protected:
    void Begin(std::int32_t battle) {
        game.EnterHall();
        PlayerData::Instance().BattleId = battle;
        ServiceUtil::Queue(1, battle);
        WaitForFight();
    }
    void WaitForFight() {
        // Being in the scene isn't enough: the tests wait until the battle has started too, for 90
        // seconds at most.
        game.Until([] { return GameManager::IsInGameScene() && BattleManager::Instance->GameStart; }, 90s);
    }
    // Sets the tank down instead of driving it. The height in the argument is ignored; the tank
    // goes half a unit above where it is now, so from height 0 it comes to 0.5.
    static void Drive(const Vector3& place) {
        const auto tank = BattleManager::Instance->PlayerGameTank()->GetObject();
        tank->SetPosition({place.x, tank->Position().y + 0.5f, place.z});
    }
    // Back in the battle after the phone has died.
    void Return() {
        // The restarted client has to log in and reach the running battle again, so what it shows
        // afterwards was learnt anew and not remembered.
        game.Restart();
        game.Play("wait accepted \n tap enter");
        WaitForFight();
        game.Play("wait 1.5");
    }

    WholeClient game;
};

TEST_F(WholeField, CirclesAreTakenAndStaySoForWhoComesLater) {
    Begin(701);
    game.Play("wait 5");
    Drive({300, 0, 270});
    game.Play("wait 1");
    game.Play("picture Field-circle.png");
    Drive({300, 0, 300});
    const std::int32_t own = static_cast<std::int32_t>(BattleManager::Instance->PlayerAlliacne());
    // An area that isn't known yet counts as side 0, so the wait below can go on asking until it
    // arrives.
    const auto owner = [] {
        const Pb::CaptureArea* const area = CaptureModeManager::Instance->GetCaptureAreaById(2);
        return area ? area->alliance() : 0;
    };
    game.Until([&] { return owner() == own; }, 10s);
    // Gives the captured area time to gather the more than 20 that are expected after the return.
    game.Play("wait 25");
    game.Play("picture Field-captured.png");
    Return();
    game.Play("picture Field-captured-return.png");
    const auto& areas = CaptureModeManager::Instance->GetCaptureArea();
    ASSERT_EQ(areas.size(), 3u);
    // The list counts from 0, so the second entry is taken for the area asked for above by id 2.
    EXPECT_GT(CaptureModeManager::GetCaptureNum(areas[1], own), 20);
}

TEST_F(WholeField, DropsLieThereForTheFirstWhoComes) {
    Begin(301);
    game.Play("wait 3");
    // This is a reference to the manager's own map, so the wait below sees it shrink from 8 to 7
    // when the drop is taken.
    const auto& drops = DropOutManager::Instance->GetdropOutDic();
    EXPECT_EQ(drops.size(), 8u);
    Ref<DropOutTrigger> energy;
    for (const auto& [id, drop] : drops)
        if (!energy && drop->GetObject()->ChildByName("AirdropBattery")) energy = drop;
    ASSERT_TRUE(energy);
    const Vector3 place = energy->TriggerPos();
    // The offset is turned with the tank, which comes to stand 12 behind the drop and 5 to its
    // left, with the drop in view. For a tank looking north and a drop at (300, 0, 300) that is
    // (295, 0, 288).
    Drive(place - BattleManager::Instance->PlayerGameTank()->GetObject()->Rotation() * Vector3(5, 0, 12));
    game.Play("wait 1");
    game.Play("picture Field-drop.png");
    Drive(place);
    game.Until([&] { return drops.size() == 7; }, 5s);
    game.Until([] { return BattleManager::Instance->Player()->Point == 1; }, 5s);
    game.Play("wait 0.3");
    game.Play("picture Field-taken.png");
    Return();
    // The manager is asked again, because the reference above was taken before the restart.
    EXPECT_GE(DropOutManager::Instance->GetdropOutDic().size(), 7u);
}

TEST_F(WholeField, LeavesBetweenTheCameraAndTheTankLetTheTankBeSeen) {
    Begin(201);
    const Ref<Engine::Object> eye = Engine::Camera::Main(game.World())->GetObject();
    const Ref<Engine::Object> tank = BattleManager::Instance->PlayerGameTank()->GetObject();
    // The tree is placed by the camera's direction, so the camera first has to hang on the tank.
    game.Until([&] { return eye->Root() == tank; }, 20s);
    Ref<TreeTrigger> tree;
    for (const Ref<Engine::Object>& root : game.World().Roots())
        if (!tree) tree = root->GetInChildren<TreeTrigger>();
    ASSERT_TRUE(tree);
    const auto leaves = tree->GetObject()->GetInChildren<Engine::MeshRenderer>();
    // Six units back from the tank against the view, which puts the leaves between it and the
    // camera.
    tree->GetObject()->SetPosition(tank->Position() - eye->Forward() * 6.0f);
    game.Play("wait 0.2 \n picture Field-leaves.png");
    EXPECT_LT(leaves->OwnMaterial().GetFloat("_Alpha", 1), 0.5f);
    tree->GetObject()->SetPosition({300, 0, 300});
    game.Play("wait 0.2");
    // Once the tree is away, the leaves have to be fully opaque again, not merely less
    // transparent.
    EXPECT_EQ(leaves->OwnMaterial().GetFloat("_Alpha", 1), 1);
}

TEST_F(WholeField, StormsKillAndAreGoneWithTheirBattle) {
    Begin(301);
    game.Play("wait 45");
    Drive({300, 0, 520});
    game.Play("wait 1");
    game.Play("picture Field-storm.png");
    // Out in the corner the tank has to get the blood loss debuff, and later to be destroyed by
    // staying there.
    Drive({530, 0, 530});
    const auto own = BattleManager::Instance->Player();
    game.Until([&] { return own->BuffExist(BuffId::DebuffBloodLoss); }, 60s);
    game.Play("wait 4");
    game.Play("picture Field-outside.png");
    game.Until([&] { return own->Tank->Destroyed; }, 90s);
    game.Play("wait \"Leave\" \n picture Field-fallen.png");
    // Refusing comes before cutting, or the client could connect again and the message about the
    // lost connection might not appear.
    game.BattleServer().Refuse(true);
    game.BattleServer().Cut();
    game.Play("wait \"The connection was lost*\" \n tap \"Leave\" \n wait log \"Scene Loading\"");
    game.Play("wait 3");
    game.Play("picture Field-after.png");
    // The battle ended by a lost connection here, and even so neither the managers nor the named
    // objects may outlive it.
    EXPECT_FALSE(DropOutManager::Instance);
    EXPECT_FALSE(CaptureModeManager::Instance);
    for (const char* const left : {"border01", "battery01tx", "CameraEffect"})
        EXPECT_FALSE(game.World().Find(left)) << left;
}

} // namespace
