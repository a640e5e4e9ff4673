/*
 * Puts tanks on a simulated field and checks how they are put together, what a second setup keeps,
 * what death and rebirth set off, how long an enemy stays in sight and who hears of a hit. A test
 * builds a BattleField from rows of players, places tanks by player id and lets simulated time
 * pass with Run, so the lengths of the runs are part of what is checked. Which controllers a tank
 * has is compared as one string, made by Parts. Observers are registered with the shared
 * NotificationCenter and have to be taken out before the locals they write to are gone.
 */
#include "ai/TankAIMoveController.h"
#include "battle/cameras/CameraManager.h"
#include "battle/channel/VLObject.h"
#include "engine/trees/BehaviorTree.h"
#include "fixtures/BattleFieldTest.h"
#include "foundation/events/NotificationCenter.h"
#include "tank/TankCameraController.h"
#include "tank/drive/DriveControlInput.h"
#include "tank/drive/TankCollisionController.h"
#include "tank/drive/TankDriveEngineController.h"
#include "tank/drive/TankRemoteMoveController.h"
#include "tank/drive/TankSyncController.h"
#include "tank/effects/TankFXController.h"
#include "tank/fire/TankAIFireController.h"
#include "tank/fire/TankAmmobayBreakdownController.h"
#include "tank/fire/TankPlayerFireController.h"
#include "tank/hits/TankArmorController.h"
#include "tank/hits/TankLockController.h"
#include "tank/hits/TankRadarController.h"
#include "tank/hud/TankHUDController.h"
#include "tank/hud/TankMiniMapController.h"

using namespace Client::Tank;
using Engine::Ref;

namespace {

// Compares the exact dynamic type, so a fire controller of a derived class doesn't count as plain.
// A dynamic_cast would let it through.
bool IsPlain(const TankBaseFireController& fire) { return typeid(fire) == typeid(TankBaseFireController); }

// Which of the controllers that depend on who simulates the tank are there and run.
std::string Parts(const GameTank& tank) {
    std::string parts;
    // A missing part adds nothing, one that is there but switched off adds "(off)". Every entry
    // ends with a space, which the expected strings must have too.
    const auto add = [&](const char* name, const Ref<Engine::Component>& part) {
        if (part) parts += std::string(name) + (part->IsEnabled() ? " " : "(off) ");
    };
    add("lock", tank.Get<TankLockController>());
    add("player", tank.Get<TankPlayerFireController>());
    add("driver", tank.Get<TankAIMoveController>());
    add("ai", tank.Get<TankAIFireController>());
    // The null check has to come first, as IsPlain needs an object to refer to.
    if (tank.FireCtrl() && IsPlain(*tank.FireCtrl())) parts += "plain ";
    add("tree", tank.Get<Engine::BehaviorTree>());
    return parts;
}

} // namespace

class GameTankTest : public BattleFieldTest {};

TEST_F(GameTankTest, IsPutTogetherByWhoSimulatesIt) {
    // The second number of a row is the side: -9999 shares side 1 with player 1 and is named a
    // teammate below, while 2 is named an enemy.
    BattleField field({{1, 1}, {-9999, 1, 2101}, {2, 2, 2000}});
    const Ref<GameTank> own = field.Place(1, {300, 0, 300}), robot = field.Place(-9999, {320, 0, 300}),
                        other = field.Place(2, {340, 0, 300}, 0, 2);
    // The tree is on every tank but runs just on the robot that is simulated here.
    EXPECT_EQ(Parts(*own), "lock player tree(off) ");
    EXPECT_EQ(Parts(*robot), "driver ai tree ");
    EXPECT_EQ(Parts(*other), "plain tree(off) ");
    EXPECT_EQ(own->GetObject()->Name(), "P1(Player)");
    EXPECT_EQ(robot->GetObject()->Name(), "P-9999(Teammate)(AI)");
    EXPECT_EQ(other->GetObject()->Name(), "P2(Enemy)(Remote)");
    // These parts don't depend on who simulates the tank, so all three must have them.
    for (const Ref<GameTank>& tank : {own, robot, other}) {
        EXPECT_TRUE(tank->Radar() && tank->ArmorCtrl() && tank->Hud() && tank->SyncCtrl() &&
                    tank->MiniMapCtrl() && tank->CameraController() && tank->Get<TankCollisionController>() &&
                    tank->Get<TankRemoteMoveController>() && tank->Get<TankAmmobayBreakdownController>());
        EXPECT_EQ(field.battle->GetTank(tank->PlayerId()), tank);
    }

    field.Run(0.5f);
    EXPECT_NEAR(other->FireCtrl()->TurretTargetAngle(), 0, 0.1f); // its client hasn't said where it aims

    // Another client takes the robot, and gives it back. What is broken stays so.
    Pb::PbBuff broken;
    broken.set_id(static_cast<std::int32_t>(BuffId::DebuffEngineBreakdown));
    // A minute ahead, so that the breakdown can't run out before the engine's power is read below.
    broken.set_expired_at(field.clock.UtcMilliseconds() + 60'000);
    robot->Player()->AddBuff(broken);
    field.HandOver(*robot, 2);
    // The driver stays and is switched off, whereas the fire controller is exchanged: "ai" is gone
    // and "plain" has come.
    EXPECT_EQ(Parts(*robot), "driver(off) plain tree(off) ");
    field.HandOver(*robot);
    EXPECT_EQ(Parts(*robot), "driver ai tree ");
    // Half and not a quarter: the breakdown must count once, however often the tank has been set
    // up since.
    EXPECT_EQ(robot->Engine()->enginePower, robot->Engine()->originalPower / 2);
    // After two changes of hands a controller left over from an earlier setup would make this 2.
    EXPECT_EQ(robot->GetObject()->GetAll<TankBaseFireController>().size(), 1);
    EXPECT_EQ(robot->GetObject()->GetAll<TankRadarController>().size(), 1);
}

// A new fire controller would begin with the first gun, looking ahead.
TEST_F(GameTankTest, KeepsItsGunnerWhenItIsSetUpAgain) {
    BattleField field({{1, 1}, {2, 2}});
    const Ref<GameTank> tank = field.Place(1, {300, 0, 300});
    const Ref<TankBaseFireController> fire = tank->FireCtrl();
    // Without a client id the tank stays with this client, so nothing changes but that the setup
    // runs again.
    field.HandOver(*tank);
    EXPECT_EQ(tank->FireCtrl(), fire);
}

TEST_F(GameTankTest, TakesItsNumbersFromTheTables) {
    BattleField field({{1, 1, 2000}});
    const Ref<GameTank> tank = field.Place(1, {300, 0, 300});
    const auto& record = *tank->TankObject();
    const float kmh = record.GetProperty(TankPropertyId::SpeedLimit);
    EXPECT_GT(kmh, 0);
    // Dividing by 3.6 turns km/h into metres a second, and the game drives at 0.7 of that: 50 km/h
    // in the table gives 13.89 and then 9.72.
    EXPECT_NEAR(tank->Engine()->MaxSpeed(), kmh / 3.6f * 0.7f, 1e-3f);
    EXPECT_NEAR(tank->Engine()->MaxBackSpeed(),
                record.GetProperty(TankPropertyId::ReversingSpeed) / 3.6f * 0.7f, 1e-3f);
    // The weight is read from the hull alone, not from the whole record. A weight of 30 there
    // makes a mass of 6000.
    EXPECT_NEAR(tank->Rigid()->Mass(), record.Hull->GetProperty(TankPropertyId::Weight) * 200, 1e-2f);
}

TEST_F(GameTankTest, RisesFromTheDeadAsNew) {
    BattleField field({{1, 1}, {2, 2}});
    field.AddCamera();
    const Ref<GameTank> tank = field.Place(1, {300, 0, 300});
    field.Run(0.5f);
    std::string posted;
    // Each key gets its own observer that appends its name, so the string proves the order as well
    // as the set. The key is captured by copy because the loop variable changes, the string by
    // reference.
    for (const char* key : {"DeadTank", "SetGameBlur", "OnPlayerTankDead", "PlayerRebirth", "InitPlayerData",
                            "PlayerFreshBombLoadNum", "OnPlayerTankRebirth"})
        NotificationCenter::DefaultCenter().AddObserver(
            tank.Get(), key,
            NotificatonHandlerN([&posted, key](auto&) { posted += key + std::string(" "); }));

    const auto drive = tank->Get<TankDriveEngineController>();
    // Broken before the death, so that the rebirth has two things to mend: this and the breakdown
    // that comes with dying.
    drive->IsSuspensionBreakdown = true;
    tank->TankObject()->Destroyed = true;
    tank->Dead(Pb::Nomarl);
    EXPECT_TRUE(drive->IsBreakdown);
    EXPECT_EQ(posted, "DeadTank SetGameBlur OnPlayerTankDead ");
    // Does what the effects of its death do, in case they haven't yet.
    tank->Rigid()->Hold("death", Engine::Axes::All);
    bool isHidden = false;
    // Due after 4.5 seconds. The test runs 1 second before the rebirth and 4 after it, 5 in all,
    // so a call that Rebirth left pending would still hide the living tank.
    tank->FXCtrl()->CallLater("Hide", 4.5f, [&] { isHidden = true; });
    field.Run(1);

    posted.clear();
    tank->TankObject()->Destroyed = false;
    tank->Rebirth();
    EXPECT_EQ(posted, "PlayerRebirth InitPlayerData PlayerFreshBombLoadNum OnPlayerTankRebirth ");
    EXPECT_FALSE(drive->IsBreakdown || drive->IsSuspensionBreakdown);
    tank->Get<DriveControlInput>()->InputEnabled = false; // the test drives
    drive->SetValues(0, 1);
    field.Run(4);
    EXPECT_FALSE(isHidden);
    // Getting from 300 past 305 also shows that the hold called "death" is off the body. With it
    // the tank couldn't move.
    EXPECT_GT(tank->GetObject()->Position().z, 305);
    NotificationCenter::DefaultCenter().RemoveObserver(tank.Get());
}

// A player who leaves the battle takes his tank along.
TEST_F(GameTankTest, LendsItsCameraToTheDeadPartnerAlthoughOthersHaveLeft) {
    BattleField field({{1, 1}, {2, 2}, {3, 1}}, 401);
    field.AddCamera();
    // Player 2 is on the other side and player 3 on that of the dead tank, so the camera belongs
    // with player 3.
    const Ref<GameTank> own = field.Place(1, {300, 0, 300}), gone = field.Place(2, {340, 0, 300}),
                        partner = field.Place(3, {300, 0, 340});
    field.Run(0.5f);
    gone->GetObject()->Destroy();
    own->TankObject()->Destroyed = true;
    own->Dead(Pb::Nomarl);
    field.Run(2.5f);
    EXPECT_TRUE(CameraManager::Instance->GetObject()->IsChildOf(*partner->GetObject()));
}

TEST_F(GameTankTest, LosesSightOfAnEnemyWhenNobodySeesItAnyMore) {
    BattleField field({{1, 1}, {-9999, 1}, {2, 2}});
    const Ref<GameTank> own = field.Place(1, {100, 0, 100}), ally = field.Place(-9999, {120, 0, 100}, 0, 2),
                        enemy = field.Place(2, {500, 0, 500}, 0, 2);
    EXPECT_TRUE(ally->Spoted());
    EXPECT_FALSE(enemy->Spoted());
    enemy->Spoted(true);
    field.Run(0.5f);
    enemy->Spoted(true); // puts the next check off to a second from now
    // The first sighting would end at 1.0 seconds and the second, made at 0.5, ends at 1.5. So the
    // enemy is still seen here at 1.3 and lost at 1.6, after the next run.
    field.Run(0.8f);
    EXPECT_TRUE(enemy->Spoted());
    field.Run(0.3f);
    EXPECT_FALSE(enemy->Spoted());
    EXPECT_FALSE(enemy->IsCallPending("CheckSpoted"));
    // A teammate doesn't go out of sight, so seeing him must not start the countdown.
    ally->Spoted(true);
    EXPECT_FALSE(ally->IsCallPending("CheckSpoted"));
}

// A tank is set up again after a short cut, or when the client that drove it leaves. If it went out of sight
// then, a lock on it would be lost.
TEST_F(GameTankTest, StaysInSightWhenItIsSetUpAgainButNotWhenItComesBackToLife) {
    BattleField field({{1, 1}, {2, 2}});
    field.Place(1, {100, 0, 100});
    const Ref<GameTank> enemy = field.Place(2, {500, 0, 500}, 0, 2);
    enemy->Spoted(true);
    field.HandOver(*enemy);
    EXPECT_TRUE(enemy->Spoted());
    // Longer than the second that a sighting lasts: the setup kept the tank in sight but must not
    // keep it there for good.
    field.Run(1.1f);
    EXPECT_FALSE(enemy->Spoted());

    enemy->Spoted(true);
    // With this flag the same call counts as a return to life, and the tank starts unseen.
    enemy->IsWreck = true;
    field.HandOver(*enemy);
    EXPECT_FALSE(enemy->Spoted());
}

TEST_F(GameTankTest, TellsItsHitsToWhoeverListens) {
    BattleField field({{1, 1}});
    const Ref<GameTank> tank = field.Place(1, {300, 0, 300});
    std::string heard;
    const auto add = [&](const char* who) {
        return tank->AddTakeDamageCallback([&heard, who](const Pb::DamagePacket&) { heard += who; });
    };
    // The number returned is the handle for taking this one callback out again. The third callback
    // does the same as the first, which shows that removal goes by handle and leaves its twin.
    const int first = add("a");
    add("b");
    add("a");
    tank->ReceiveDamage({});
    tank->RemoveTakeDamageCallback(first);
    tank->ReceiveDamage({});
    // The first hit gives "aba", the second, without the first callback, "ba".
    EXPECT_EQ(heard, "ababa");
}
