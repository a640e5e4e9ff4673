/*
 * Checks how skills are released, refused and reported, and how buffs are made from lists of
 * numbers. The fixture registers a handler whose effects have known outcomes, then changes the
 * taught skill in place between releases. A return value of 0 only means that there is no error to
 * tell; whether an effect took place shows in UsedTimes, so the tests look at both.
 * CanReleaseSkill asks without releasing and gives the more precise reason.
 */
#include "rules/SkillManager.h"

#include "data/records/ErrorCode.h"
#include "engine/core/EngineLog.h"
#include "engine/core/RandomSource.h"
#include "fixtures/SmallBattle.h"

using testing::ElementsAre;

namespace {

// Three effects: one that takes place, one that doesn't, one that fails.
class Handler : public CliEffctHandler {
public:
    bool LaunchSmokeBomb(BattlePlayer&, const EffectParams&) override { return false; }
    bool LaunchWeapon(BattlePlayer&, const EffectParams& parameters) override {
        given = parameters.TargetParams;
        return true;
    }
    // P() throws for the single number that this effect is taught with, which makes it the effect
    // that fails.
    bool ImmediateLoading(BattlePlayer&, const EffectParams& parameters) override {
        return parameters.P() > 0;
    }
    bool ClientHandle(BattlePlayer&, const EffectParams&) override { return false; }
    bool Sniper(BattlePlayer&, const EffectParams&) override { return false; }
    bool ChangeMainWeapon(BattlePlayer&, const EffectParams&) override { return false; }

    // Keeps a copy of the targets, because the effect's own list is empty again once the release
    // is over.
    std::vector<std::int64_t> given;
};

class SkillRules : public SmallBattle {
protected:
    // The handler is declared further down, but its initializer still runs before this body, so it
    // isn't null here.
    SkillRules() { SkillManager::RegistAllHandlers(handler); }

    std::uint16_t Click(const Ptr<Skill>& skill) {
        // The time is fixed and the last argument is the targets, which LaunchWeapon should
        // receive as they are.
        return SkillManager::PlayerReleaseSkill(one, skill->Id(), 1'000'000, {5, 6});
    }
    // Adds a condition to the first effect only. Conditions pile up, so a test that wants another
    // one in its place clears the list first.
    static void Require(Skill& skill, int type, std::vector<std::int32_t> numbers) {
        EffectCondition& condition = skill.Effects[0]->Conditions.emplace_back();
        condition.Type = static_cast<EffectConditionType>(type);
        condition.Params = std::move(numbers);
    }

    Ptr<Handler> handler = MakePtr<Handler>();
};

TEST_F(SkillRules, ReleaseWhatTheMomentAsksFor) {
    const Ptr<Skill> skill = Teach(one, EffectPos::OnClick, EffectType::LaunchWeapon, {});
    one.Anger = 5;
    skill->LevelEffect->Anger = 5;
    EXPECT_EQ(Click(skill), 0);
    EXPECT_EQ(one.Anger, 0);
    EXPECT_EQ(skill->UsedTimes, 1);
    EXPECT_THAT(handler->given, ElementsAre(5, 6));
    // The targets are lent to the effect for one release; left there, they would reach the next
    // one.
    EXPECT_TRUE(skill->Effects[0]->Parameters.TargetParams.empty());
    const Ptr<Pb::PbPlayerChanged> changes = one.GetChangedInfo();
    ASSERT_EQ(changes->released_skills_size(), 1);
    EXPECT_THAT(changes->released_skills(0).effect_ids(), ElementsAre(7));

    // The first release spent all 5 points of anger, so the same click now fails.
    EXPECT_EQ(Click(skill), ErrorCode::ErrSkillAngerNotFull);
    skill->LevelEffect->Anger = 0;
    // With no anger asked for and no effect for a click, the release is accepted but isn't counted
    // as a use.
    skill->Effects[0]->EffectPos = EffectPos::BefCalcDamage;
    EXPECT_EQ(Click(skill), 0);
    EXPECT_EQ(skill->UsedTimes, 1) << "nothing happened";
    EXPECT_EQ(SkillManager::PlayerReleaseSkill(one, 5, 0, {}), ErrorCode::ErrSkillNotFind);
}

TEST_F(SkillRules, RollForTheProbability) {
    const Ptr<Skill> skill = Teach(one, EffectPos::OnClick, EffectType::LaunchWeapon, {});
    skill->Effects[0]->Probability = 30;
    // A probability is in percent and a draw lies between 0 and 1: 0.31 misses 30, 0.29 meets it.
    // The draws are taken in this order, one for each click.
    Engine::ListedRandom draws{0.31, 0.29};
    const Engine::RandomScope scope(draws);
    Click(skill);
    EXPECT_EQ(skill->UsedTimes, 0);
    Click(skill);
    EXPECT_EQ(skill->UsedTimes, 1);
}

TEST_F(SkillRules, SayWhyASkillIsRefused) {
    const Ptr<Skill> skill = Teach(one, EffectPos::OnClick, EffectType::LaunchWeapon, {});
    // Health is too high for this condition. The question names that reason, while the release
    // gives the general code.
    Require(*skill, 3, {1, 30});
    EXPECT_EQ(SkillManager::CanReleaseSkill(one, *skill, 0), ErrorCode::ErrHealthIsHigh);
    EXPECT_EQ(Click(skill), ErrorCode::ErrSkillNotMeetCond);
    // A refusal without a reason doesn't repeat an older reason.
    skill->Effects[0]->Conditions.clear();
    // This condition fails too but has no error code of its own, so the answer is 0 and only
    // UsedTimes shows that nothing happened.
    Require(*skill, 11, {});
    EXPECT_EQ(SkillManager::CanReleaseSkill(one, *skill, 0), 0);
    EXPECT_EQ(Click(skill), 0);
    EXPECT_EQ(skill->UsedTimes, 0);
    // Another effect takes place all the same: the skill is released.
    skill->Effects[0]->Conditions.clear();
    Require(*skill, 3, {1, 30});
    // Borrows an effect without conditions from a skill of the other player. The refused effect
    // stands first, so this also shows that a refusal doesn't end the loop over the effects.
    skill->Effects.push_back(Teach(two, EffectPos::OnClick, EffectType::LaunchWeapon, {})->Effects[0]);
    EXPECT_EQ(Click(skill), 0);
    EXPECT_EQ(skill->UsedTimes, 1);
}

TEST_F(SkillRules, LeaveNothingBehindAfterAnError) {
    const Ptr<Skill> skill = Teach(one, EffectPos::OnClick, EffectType::ImmediateLoading, {1});
    const Engine::LogCapture log;
    // The exception is caught and logged with the ids of player and skill; the caller gets no
    // error, and the use isn't counted.
    EXPECT_EQ(Click(skill), 0);
    EXPECT_EQ(skill->UsedTimes, 0);
    EXPECT_TRUE(log.Contains("1 Release Skill =" + std::to_string(skill->Id()) + ",Exception="));
    EXPECT_TRUE(skill->Effects[0]->Parameters.TargetParams.empty());
    Require(*skill, 14, {}); // a condition that nothing checks
    EXPECT_EQ(SkillManager::CanReleaseSkill(one, *skill, 0), 0);
    Click(skill);
    // Conditions are lent the targets as well, and must give them back even when no handler exists
    // for their type.
    EXPECT_TRUE(skill->Effects[0]->Conditions[0].TargetParams.empty());
    EXPECT_FALSE(SkillManager::GetEffectHandler(EffectType::AddBuff));
}

TEST_F(SkillRules, ReportBothSidesOfAHitOnce) {
    Hit(one, two);
    two.UnderDamage->set_damage(100);
    two.AddBuff(MakeBuff(BuffId::AirdropDefense, {0, -0.3F}));
    Pb::PbPlayerChangedList changed;
    for (const EffectPos position : {EffectPos::BefCalcDamage, EffectPos::AftCalcDamage}) {
        const Ptr<Skill> skill = Teach(two, position, EffectType::LaunchWeapon, {});
        SkillManager::ReleaseSkills(one, &two, position, &changed);
        // Repeating the call without a list must change nothing: the skill stays at one use, and
        // 100 is cut to 70 once, where a second cut would give 49.
        SkillManager::ReleaseSkills(one, &two, position, nullptr);
        EXPECT_EQ(skill->UsedTimes, 1);
    }
    EXPECT_EQ(two.UnderDamage->damage(), 70);
    ASSERT_EQ(changed.players_size(), 1) << "the attacker has nothing to report";
    EXPECT_EQ(changed.players(0).player_id(), 2);
    // Releases at both moments are gathered in the one entry of their player.
    EXPECT_EQ(changed.players(0).released_skills_size(), 2);
}

TEST_F(SkillRules, MakeBuffs) {
    struct Case {
        std::vector<float> values;
        std::int64_t updateAt, expiredAt;
        std::vector<float> data;
    };
    // The numbers are id, seconds, period in seconds, then data. A period of 2 sets the first
    // update 2000 ms after creation and is appended to the data in milliseconds; half a second
    // counts as no period. A duration of -1 is kept as the expiry, and 1.5 seconds become 1500 ms.
    for (const Case& c : {Case{{1001, 10, 2, 50}, 1'002'000, 1'010'000, {50, 2000}},
                          Case{{1001, -1, 0.5F}, 0, -1, {}}, Case{{1001, 1.5F, 0, 7}, 0, 1'001'500, {7}}}) {
        const Ptr<Pb::PbBuff> buff = SkillManager::CreateBuff(3, c.values);
        EXPECT_EQ(buff->producer(), 3);
        EXPECT_EQ(buff->created_at(), 1'000'000);
        EXPECT_EQ(buff->update_at(), c.updateAt);
        EXPECT_EQ(buff->expired_at(), c.expiredAt);
        EXPECT_EQ(std::vector<float>(buff->data().begin(), buff->data().end()), c.data);
    }
    const Engine::LogCapture log;
    // An unknown id gives null and a log line, but a list too short to hold the period throws.
    EXPECT_FALSE(SkillManager::CreateBuff(3, {77, 1, 1}));
    EXPECT_TRUE(log.Contains("Create Buff Err:77"));
    EXPECT_THROW(SkillManager::CreateBuff(3, {1001, 1}), std::out_of_range);
}

TEST_F(SkillRules, MatchModulesAndBreakdowns) {
    // Modules 40 and 46 share debuff 5, so the way back is ambiguous and gives 0. Module 36 has no
    // debuff at all.
    for (const auto& [module, buff, back] : {std::tuple(34, 3, 34),
                                             {35, 4, 35},
                                             {40, 5, 0},
                                             {41, 6, 41},
                                             {42, 7, 42},
                                             {43, 8, 43},
                                             {44, 1, 44},
                                             {45, 2, 45},
                                             {46, 5, 0},
                                             {36, 0, 0}}) {
        const BuffId id = SkillManager::GetBreandownDebuffId(static_cast<ModuleType>(module));
        EXPECT_EQ(static_cast<int>(id), buff);
        EXPECT_EQ(static_cast<int>(SkillManager::GetModuleType(id)), back);
    }
    // The ids lie on both sides of each limit: debuffs run from 1 to 998, breakdowns from 1 to 19.
    for (const auto& [id, isDebuff, isBreakdown] : {std::tuple(0, false, false),
                                                    {1, true, true},
                                                    {19, true, true},
                                                    {20, true, false},
                                                    {998, true, false},
                                                    {999, false, false}}) {
        EXPECT_EQ(SkillManager::IsDebuff(id), isDebuff);
        EXPECT_EQ(SkillManager::IsBreandownDebuff(id), isBreakdown);
    }
}

} // namespace
