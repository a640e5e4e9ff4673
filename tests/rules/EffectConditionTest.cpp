/*
 * Asks the conditions of skill effects one by one whether they hold for a player. Holds fills a
 * condition from plain numbers, fetches its handler from the skill manager and calls it, and
 * Reason then tells the error code the handler left behind. The tests bring the battle into a
 * state through hits, buffs, health or the report, and ask from the side of the attacker, the
 * victim or a third player. Conditions about an enemy depend on a hit, because only a hit decides
 * who that is.
 */
#include "data/records/ErrorCode.h"
#include "fixtures/SmallBattle.h"

namespace {

// Player one hits player two, unless a test says otherwise.
class Conditions : public SmallBattle {
protected:
    Conditions() { SkillManager::RegistConditionHandlers(MakePtr<EffectConditionHandler>()); }

    // The type is a plain number so that the tables below stay short.
    bool Holds(int type, BattlePlayer& player, std::vector<std::int32_t> numbers,
               std::vector<std::int64_t> parameters = {}) {
        EffectCondition condition;
        condition.Type = static_cast<EffectConditionType>(type);
        condition.Params = std::move(numbers);
        condition.TargetParams = std::move(parameters);
        // The code is static and would otherwise still show the failure of an earlier question.
        // Reason is therefore about the last call of Holds only.
        EffectConditionHandler::ErrCode = 0;
        return SkillManager::GetConditionHandler(condition.Type)(player, condition);
    }
    static int Reason() { return EffectConditionHandler::ErrCode; }

    // In the conditions that ask about a person, the first number selects him.
    static constexpr int kHimself = 1, kEnemy = 2;
};

TEST_F(Conditions, AskForBuffsHealthAndBreakdowns) {
    EXPECT_FALSE(Holds(1, one, {kEnemy, 22})) << "outside a hit";
    EXPECT_FALSE(Holds(2, one, {kEnemy}));
    // A missing enemy and a tank without breakdowns both answer false, but with different reasons.
    EXPECT_EQ(Reason(), ErrorCode::ErrSkillNotMeetCond);
    EXPECT_FALSE(Holds(2, one, {kHimself}));
    EXPECT_EQ(Reason(), ErrorCode::ErrNotBreakdown);
    Hit(one, two);
    two.AddBuff(MakeBuff(BuffId::DebuffFire, {}));
    EXPECT_TRUE(Holds(1, one, {kEnemy, 22}));
    EXPECT_FALSE(Holds(1, one, {kHimself, 22}));
    EXPECT_FALSE(Holds(2, one, {kEnemy})) << "fire breaks no module";
    two.AddBuff(MakeBuff(BuffId::DebuffGunbreakdown, {}));
    EXPECT_TRUE(Holds(2, one, {kEnemy}));

    // The limit is 30 percent of 1000 and excludes 300 itself. Damage that is reported but not yet
    // taken counts as well: 400 - 101 is 299.
    for (const auto& [health, pending, holds] :
         {std::tuple(299, 0, true), {300, 0, false}, {400, 101, true}}) {
        one.Tank->Health = health;
        one.UnderDamage->set_damage(pending);
        EXPECT_EQ(Holds(3, one, {kHimself, 30}), holds) << health;
        EXPECT_EQ(Reason(), holds ? 0 : ErrorCode::ErrHealthIsHigh);
    }
    one.Tank->SetHealth(0, 1);
    // A destroyed tank has low health but doesn't meet the condition, and no reason is given for
    // it.
    EXPECT_FALSE(Holds(3, one, {kHimself, 30}));
    EXPECT_EQ(Reason(), 0);
}

TEST_F(Conditions, KnowTheSidesOfAHit) {
    constexpr int kKinetic = 1, kBlast = 3;
    Pb::UnderAttackPacket& report = Hit(one, two);
    two.UnderDamage->set_breakdown_type(Pb::Breakdwon);
    struct Case {
        int type;
        std::vector<std::int32_t> numbers;
        bool forAttacker, forVictim;
    };
    // Types 4 and 6 can only hold for the attacker, 5, 7, 8 and 15 only for the victim. A first
    // number of 0 accepts any shell or component, but for type 8 it is -1 that accepts anything.
    // The second number of type 5 is a greatest distance that includes its limit, so 10 holds and
    // 9 doesn't, and 0 sets no limit.
    const std::vector<Case> cases = {
        {4, {0, 0}, true, false},       {4, {kKinetic, 0}, true, false}, {4, {kBlast, 0}, false, false},
        {4, {0, 1}, true, false},       {5, {0, 0}, false, true},        {5, {kKinetic, 10}, false, true},
        {5, {kBlast, 0}, false, false}, {5, {0, 9}, false, false}, // the tanks are 10 apart
        {6, {kKinetic}, true, false},   {6, {kBlast}, false, false},     {7, {kKinetic}, false, true},
        {7, {kBlast}, false, false},    {8, {-1}, false, true},          {8, {1}, false, true},
        {8, {2}, false, false},         {8, {0}, false, false},          {15, {0}, false, true},
        {15, {33}, false, true},        {15, {31}, false, false}};
    // The last three cases compare with this component, so it has to be set before the loop.
    report.mutable_attack_info()->set_component(33);
    for (const Case& c : cases) {
        EXPECT_EQ(Holds(c.type, one, c.numbers), c.forAttacker) << c.type << " " << c.numbers[0];
        EXPECT_EQ(Holds(c.type, two, c.numbers), c.forVictim) << c.type << " " << c.numbers[0];
    }
    EXPECT_FALSE(Holds(11, one, {}));
    // A collision is no shot, so every case of the table must now fail for both sides, and type
    // 11, which failed before, holds.
    report.set_weapon_type(static_cast<std::int32_t>(WeaponType::Collision));
    for (const Case& c : cases)
        EXPECT_FALSE(Holds(c.type, one, c.numbers) || Holds(c.type, two, c.numbers)) << c.type;
    EXPECT_TRUE(Holds(11, one, {}));

    report.set_weapon_type(1);
    // Type 4 with a 1 held in the table. The distance in the report alone turns it around.
    report.mutable_attack_info()->set_distance(2);
    EXPECT_FALSE(Holds(4, one, {0, 1}));
    // With the details of the attack gone, even numbers that accept anything must not hold.
    report.clear_attack_info();
    EXPECT_FALSE(Holds(4, one, {0, 1}));
    EXPECT_FALSE(Holds(15, two, {0}));
    two.UnderDamage->set_breakdown_type(Pb::JumpBomb);
    EXPECT_FALSE(Holds(6, one, {0}) || Holds(7, two, {0}));
}

TEST_F(Conditions, SeeWhatKills) {
    EXPECT_FALSE(Holds(10, two, {})) << "neither hit nor buff";
    two.AddBuff(MakeBuff(BuffId::DebuffFire, {}));
    // The tank has 1000 health, so 999 doesn't kill and 1000 does. The parameter names the buff
    // that has to be the killer.
    two.GetBuff(BuffId::DebuffFire)->Damage = 999;
    EXPECT_FALSE(Holds(10, two, {}, {22}));
    two.GetBuff(BuffId::DebuffFire)->Damage = 1000;
    EXPECT_TRUE(Holds(10, two, {}, {22}));
    EXPECT_FALSE(Holds(10, two, {}, {21}));
    Hit(one, two);
    two.UnderDamage->set_damage(1000);
    EXPECT_TRUE(Holds(10, two, {}));
    EXPECT_FALSE(Holds(10, one, {}));
    two.UnderDamage->set_damage(999);
    // The fire still has its deadly 1000, but without a parameter only the hit is asked.
    EXPECT_FALSE(Holds(10, two, {}));

    EXPECT_FALSE(Holds(12, one, {kEnemy, 0}));
    two.UnderDamage->add_module_damages()->set_module(35);
    // A 0 accepts damage to any module, other numbers ask for that one.
    EXPECT_TRUE(Holds(12, one, {kEnemy, 0}));
    EXPECT_TRUE(Holds(12, one, {kEnemy, 35}));
    EXPECT_FALSE(Holds(12, one, {kEnemy, 34}));
}

TEST_F(Conditions, LookAtTheOthers) {
    BattlePlayer& friendly = Join(3, 1);
    // The selectors ask whether somebody of a group is destroyed, and nobody is so far.
    for (const int selector : {1, 2, 3, 4, 5})
        EXPECT_FALSE(Holds(13, one, {selector}));
    friendly.Tank->SetHealth(0, 1);
    EXPECT_TRUE(Holds(13, one, {3}));
    EXPECT_FALSE(Holds(13, one, {4}));
    EXPECT_TRUE(Holds(13, friendly, {kHimself}));
    // The destroyed player 3 is a friend to player one and an enemy to player two, so the same
    // tank answers to selector 3 or 4.
    EXPECT_TRUE(Holds(13, two, {4}));
    Hit(two, friendly);
    // The hit makes player 3 the enemy of player two in the narrow sense of selector 2.
    EXPECT_TRUE(Holds(13, two, {kEnemy}));

    EXPECT_TRUE(Holds(16, one, {kHimself, 0}));
    // The second number is the wanted state: 0 asks for a tank that isn't spotted, 1 for one that
    // is.
    one.IsSpoted = true;
    EXPECT_FALSE(Holds(16, one, {kHimself, 0}));
    EXPECT_TRUE(Holds(16, one, {kHimself, 1}));
    EXPECT_FALSE(Holds(16, one, {0, 0})) << "there is no other one";
    EXPECT_TRUE(Holds(16, two, {0, 0}));
}

} // namespace
