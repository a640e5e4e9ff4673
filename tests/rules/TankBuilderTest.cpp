/*
 * Builds tanks from the configuration tables with TankDirector::CreateTank and compares their
 * parts, health and weapons with known numbers. The fixture keeps one battle tank message; a test
 * changes its prototype id, decoration or imposed properties and then builds, so each change has
 * to come before Build. Decorations and robots are changed in the tables of BaseConfigManager
 * themselves, which the builder then reads. The last test goes through NpcUtils instead and looks
 * at what a robot's level adds to its tank.
 */
#include "data/records/crews/DecorationPrototype.h"
#include "engine/core/EngineLog.h"
#include "fixtures/PlayersTanks.h"
#include "fixtures/RoundTanks.h"
#include "rules/NpcUtils.h"
#include "rules/tank/TankDirector.h"

namespace {

class BattleTanks : public RoundTanks {
protected:
    using Changes = std::vector<PropertyModifier>;

    // The assignment copies the message, so what a test changes stays in battleTank.
    BattleTanks() { *battleTank.mutable_player_tank() = Record(1, 1).tank().player_tank(); }

    // Replaces the modifiers of one decoration in the shared table and puts that decoration on the
    // tank. Earlier modifiers are dropped, not added to, so a loop may paint again for each case.
    void Paint(Changes changes) {
        constexpr std::int32_t kDecoration = 60012001;
        BaseConfigManager::Instance()->GetItem(kDecoration).As<DecorationPrototype>()->Modifiers =
            std::move(changes);
        battleTank.mutable_player_tank()->set_decoration(kDecoration);
    }
    // Reads battleTank anew at each call. The result is null for a prototype id that the tables
    // lack, and properties that can't be parsed make it throw.
    Ptr<TankObject> Build() { return TankDirector::CreateTank(battleTank); }

    Pb::PbBattleTank battleTank;
};

TEST_F(BattleTanks, HaveTheirPartsFromTheTables) {
    const Ptr<TankObject> tank = Build();
    std::vector<std::pair<int, int>> modules;
    for (const auto& [type, module] : tank->TankModules)
        modules.emplace_back(static_cast<int>(type), module->Health);
    using Part = std::pair<int, int>;
    // The order in which the modules are kept doesn't matter here. Hull and turret aren't among
    // them and are checked separately below.
    EXPECT_THAT(modules, testing::UnorderedElementsAre(Part(34, 80), Part(35, 100), Part(40, 60),
                                                       Part(41, 50), Part(42, 40), Part(43, 40),
                                                       Part(44, 100), Part(45, 100), Part(46, 60)));
    EXPECT_EQ(tank->Health, 1000);
    EXPECT_EQ(tank->Hull->Health, 600);
    EXPECT_EQ(tank->Turret->Health, 400);
    EXPECT_EQ(tank->InitMainWeaponId, gunId);
    EXPECT_EQ(tank->MainWeapon()->UsingShellType, ShellType::KineticShell);

    // Both suspensions come from one component, but each changes by itself.
    tank->LeftSuspension()->ModifyProperty(TankPropertyId::RepaireSpeed, {ValueType::Numerical, 1});
    // The table gives 8 and the numerical modifier adds 1. If both sides shared their properties,
    // the right one would show 9 too.
    EXPECT_EQ(tank->LeftSuspension()->GetProperty(TankPropertyId::RepaireSpeed), 9);
    EXPECT_EQ(tank->RightSuspension()->GetProperty(TankPropertyId::RepaireSpeed), 8);
}

// Without a repair time, a broken module would be whole again at once.
TEST_F(BattleTanks, HaveARepairTimeForWhatIsRepaired) {
    for (const std::int32_t id : PlayersTankIds()) {
        if (id == tankId) continue; // its numbers are those of the tests
        // Only the prototype changes; the rest of the player's tank stays as the fixture made it.
        battleTank.mutable_player_tank()->set_prototype_id(id);
        const Ptr<TankObject> tank = Build();
        for (const auto& [type, module] : tank->TankModules)
            EXPECT_TRUE(BattleCalculator::IsAmmobays(static_cast<std::int32_t>(type)) ||
                        module->GetProperty(TankPropertyId::RepaireSpeed) >= 1)
                << "module " << static_cast<int>(type) << " of " << id;
    }
}

TEST_F(BattleTanks, AreChangedByTheirDecoration) {
    struct Case {
        // Part, property, kind of value and amount, in this order.
        PropertyModifier change;
        float tankHealth; // the property; the tank has as much
        float engineHealth;
    };
    // A ratio adds its share of the table's value: 1000 + 0.1 * 1000 = 1100 for the tank, 100 +
    // 0.1 * 100 = 110 for the engine. A numerical value is added as it is: 100 + 20 = 120.
    const Case cases[] = {
        {{30, 3, ValueType::Ratio, 0.1f}, 1100, 100},
        {{31, 3, ValueType::Numerical, 50}, 1000, 100}, // the hull is no module
        {{35, 41, ValueType::Numerical, 20}, 1000, 120},
        {{35, 41, ValueType::Ratio, 0.1f}, 1000, 110},
    };
    for (const Case& test : cases) {
        Paint({test.change});
        const Ptr<TankObject> tank = Build();
        EXPECT_EQ(tank->GetProperty(TankPropertyId::Health), test.tankHealth);
        // Health has to start from the changed property; filled from the bare table value, it
        // would stay at 1000 in the first case.
        EXPECT_EQ(tank->Health, test.tankHealth);
        EXPECT_EQ(tank->Engine()->GetProperty(TankPropertyId::Durability), test.engineHealth);
        EXPECT_EQ(tank->Engine()->Health, test.engineHealth);
    }
}

TEST_F(BattleTanks, TakeImposedValuesAboveAllOthers) {
    // Alone, this would give 1100; the imposed 500 has to win.
    Paint({{30, 3, ValueType::Ratio, 0.1f}});
    Pb::PbTankModules imposed;
    // Adds one entry with a single property for one part. The entries travel as a serialized
    // message inside the battle tank.
    const auto impose = [&](std::int32_t part, std::int32_t property, float value) {
        Pb::PbModuleProperty& entry = *imposed.add_modules();
        entry.set_type(part);
        Pb::TankProperty& change = *entry.add_properties();
        change.set_id(property);
        change.set_value(value);
    };
    impose(30, 3, 500);
    impose(34, 41, 70); // a gun's health comes from property 3, that of what lies inside from 41
    impose(35, 3, 60);
    impose(41, 41, 30);
    // The tank has no module of type 99, and the build must succeed all the same.
    impose(99, 3, 1);
    battleTank.set_properties(imposed.SerializeAsString());
    const Ptr<TankObject> tank = Build();
    EXPECT_EQ(tank->Health, 500);
    EXPECT_EQ(tank->MaxHealth(), 500);
    // Only property 41 was imposed on the gun, so its health keeps the table's 80 while the
    // maximum becomes 70.
    EXPECT_EQ(tank->MainWeapon()->Health, 80);
    EXPECT_EQ(tank->MainWeapon()->MaxHealth(), 70);
    EXPECT_EQ(tank->Engine()->Health, 60);
    EXPECT_EQ(tank->HullFuel()->Health, 30);

    // Announces a field of 127 bytes and ends there, so parsing fails.
    battleTank.set_properties("\x0a\x7f");
    EXPECT_THROW(Build(), std::runtime_error);
}

TEST_F(BattleTanks, ThatTheTablesDontKnowAreRefused) {
    const Engine::LogCapture log;
    battleTank.mutable_player_tank()->set_prototype_id(5);
    EXPECT_FALSE(Build());
    EXPECT_TRUE(log.Contains("No battle tank 5"));
    // An empty record names no known tank either: the player is still made, but without a tank.
    Pb::PbBattlePlayer record;
    EXPECT_FALSE(BattlePlayer(record).Tank);
}

TEST_F(BattleTanks, AreWholeAfterARespawnWithTheirOwnGun) {
    const Ptr<TankObject> tank = Build();
    const Ptr<TankComponentPrototype> launcher = MakePtr<TankComponentPrototype>();
    launcher->Id = 77;
    // The type of the gun, so that AddModule puts the launcher in the gun's place and MainWeapon
    // returns it.
    launcher->Type = 34;
    // Has to come before AddModule, whose argument is looked up among the weapons by its id.
    tank->AddWeapon(MakePtr<TankGunModule>(launcher, 1, true));
    tank->AddModule(tank->GetWeapon(77));
    EXPECT_EQ(tank->MainWeapon()->WeaponId, 77);
    tank->SetHealth(0, 5);
    tank->Engine()->SetHealth(0, 5);
    tank->Hull->SetHealth(0, 5);
    tank->Restore();
    // Restore goes back to the gun the tank was built with, not to the one it held when it was
    // destroyed.
    EXPECT_EQ(tank->MainWeapon()->WeaponId, gunId);
    EXPECT_EQ(tank->Health, 1000);
    EXPECT_FALSE(tank->Destroyed || tank->Engine()->Destroyed || tank->Hull->Destroyed);

    const Engine::LogCapture log;
    EXPECT_FALSE(tank->GetWeapon(5));
    EXPECT_TRUE(log.Contains("TankGunModule GetWeapon Tankid=0|Level=1|weaponId=5"));
}

TEST_F(BattleTanks, OfComputerPlayersBringTheSkillsOfTheirLevel) {
    const Ptr<BattleRobot> robot = BaseConfigManager::Instance()->RobotConfig->GetRobot(2801);
    const Ptr<TankPrototype> tank = BaseConfigManager::Instance()->GetTank(robot->RobotTank->TankId);
    // Read before the list is replaced in the next line.
    const std::int32_t known = tank->UnlockableSkills.empty() ? 9001 : tank->UnlockableSkills[0].SkillId;
    // At level 2 the robot reaches the second entry and not the third, so it gets 9002 but not
    // 9003.
    tank->UnlockableSkills = {{1, 1, known}, {2, 2, 9002}, {5, 3, 9003}};

    Pb::PbNpcPlayer npc;
    npc.set_npc_id(-20000);
    npc.set_robot_id(2801);
    npc.set_level(2);
    npc.set_alliance(2);
    npc.set_master_slave(7);
    npc.mutable_object()->set_object_id(12);
    const Ptr<BattlePlayer> boss = NpcUtils::CrateNpc(npc);
    EXPECT_TRUE(NpcUtils::IsNpcPlayer(boss->PlayerId()));
    EXPECT_TRUE(boss->IsNpc && boss->IsRobot && boss->IsBoss() && boss->IsSlaveNpc());
    EXPECT_EQ(boss->Alliance, 2);
    EXPECT_EQ(boss->Tank->ObjectId(), 12u);
    EXPECT_TRUE(boss->Skills->GetSkill(9002));
    EXPECT_FALSE(boss->Skills->GetSkill(9003));
    // The skills must go into a copy of the robot's tank. Added to the shared one, they would pile
    // up with every computer player made from it.
    EXPECT_EQ(robot->RobotTank->GetBattleTank(2)->player_tank().skills_size(), 0); // shared by all of them

    const Engine::LogCapture log;
    npc.set_robot_id(5);
    EXPECT_FALSE(NpcUtils::CrateNpc(npc));
    EXPECT_TRUE(log.Contains("No computer player -20000: robot 5 isn't known"));
}

} // namespace
