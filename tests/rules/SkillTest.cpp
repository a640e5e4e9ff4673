/*
 * Checks when a skill may be used again, how a player's skills are found, and which types have
 * handlers. The fixture rewrites the skill tables before loading them, so that the limits are
 * known whatever the tables hold. CanUse only asks, and Use records the use that later answers
 * depend on.
 */
#include "rules/records/Skill.h"

#include "data/records/ErrorCode.h"
#include "engine/core/EngineLog.h"
#include "fixtures/GameTables.h"
#include "rules/BattlePlayer.h"
#include "rules/SkillManager.h"
#include "rules/buffs/BuffManager.h"
#include "rules/records/PlayerSkills.h"

namespace {

class Skills : public testing::Test {
protected:
    // Two skills with one level each: the first asks for anger and is there once a life.
    Skills() {
        const std::string first = "(SELECT min(id) FROM skills)";
        tables.Change("DELETE FROM skills WHERE level > 1");
        tables.Change("UPDATE skills SET anger = 0, rebirth = 0, usage_times = 2, cd = 5, effects = '[]'");
        // Must follow the update of all rows, which would otherwise overwrite this one.
        tables.Change("UPDATE skills SET anger = 10, rebirth = 1, usage_times = -1, cd = 0 WHERE id = " +
                      first);
        const auto& skills = *tables.Load().BattleConfigMgr->SkillDict;
        // The ids come from the tables, so the two skills are told apart by the anger they ask
        // for.
        for (const auto& [id, skill] : skills)
            (skill->LevelEffects[0]->Anger > 0 ? fury : plain) = id;
    }

    GameTables tables;
    std::int32_t fury = 0;
    std::int32_t plain = 0;
    PlayerSkills skills;
};

TEST_F(Skills, AreRefusedForTheFirstThingInTheWay) {
    const Ptr<Skill> twice = skills.AddSkill(1, plain, 1, 1);
    EXPECT_EQ(twice->CanUse(100'000, 0, 0), 0);
    // A cooldown of 5 seconds from 100,000 ends at 105,000: one millisecond earlier is still
    // refused, that moment itself is not.
    twice->Use(100'000);
    EXPECT_EQ(twice->CanUse(104'999, 0, 0), ErrorCode::ErrSkillCdNotReady);
    EXPECT_EQ(twice->GetCdTime(104'000), 1000);
    EXPECT_EQ(twice->CanUse(105'000, 0, 0), 0);
    twice->Use(105'000);
    // By now the cooldown is long over, so the limit of two uses is what refuses.
    EXPECT_EQ(twice->CanUse(200'000, 0, 0), ErrorCode::ErrSkillReachUseLimit);

    const Ptr<Skill> onceALife = skills.AddSkill(1, fury, 1, 2);
    EXPECT_EQ(onceALife->CanUse(1000, 9, 500), ErrorCode::ErrSkillAngerNotFull);
    EXPECT_EQ(onceALife->CanUse(1000, 10, 500), 0);
    onceALife->Use(1000);
    // The row sets no number of uses and no cooldown, so this refusal comes from the rule of once
    // a life. ResetCd lifts that too.
    EXPECT_EQ(onceALife->CanUse(2000, 10, 500), ErrorCode::ErrSkillReachUseLimit);
    skills.ResetCd();
    EXPECT_EQ(onceALife->CanUse(2000, 10, 500), 0);
}

TEST_F(Skills, WithOneIdBothActButTheFirstIsFound) {
    const Engine::LogCapture log;
    EXPECT_FALSE(skills.AddSkill(1, 5, 1, 1));
    EXPECT_TRUE(log.Contains("Invalid skill 5 or cannot found level:1"));
    const Ptr<EffectPrototype> effect =
        BaseConfigManager::Instance()->BattleConfigMgr->EffectDict->begin()->second;
    const auto& prototype = (*BaseConfigManager::Instance()->BattleConfigMgr->SkillDict)[plain];
    // Has to be set before AddSkill, which gathers the effects. The repeated id gives two effects,
    // the unknown 5 gives none.
    prototype->LevelEffects[0]->EffectIds = {effect->Id, effect->Id, 5};
    const Ptr<Skill> first = skills.AddSkill(1, plain, 1, 1);
    const Ptr<Skill> second = skills.AddSkill(2, plain, 1, 0);
    EXPECT_EQ(skills.GetSkill(plain), first);
    // Each skill is listed once, though both of its effects belong to this moment, and in the
    // order of adding.
    EXPECT_EQ(skills.GetSkills(effect->EffectPos), (std::vector<Ptr<Skill>>{first, second}));
    EXPECT_EQ(first->Effects.size(), 2u) << "the effect without a row is left out";
}

// The client has no handlers for effects that the battle server works out: they come to it as changes.
TEST_F(Skills, HaveTheHandlersOfTheClient) {
    // Comparing the absence with the expected gap checks both directions: type 14 must have no
    // handler and the others must have one.
    for (int type = 1; type < 17; ++type)
        EXPECT_EQ(!SkillManager::GetConditionHandler(static_cast<EffectConditionType>(type)), type == 14);
    for (int type = 1; type <= 105; ++type)
        EXPECT_EQ(!SkillManager::GetEffectHandler(static_cast<EffectType>(type)), type < 100) << type;
    for (const auto& [id, buff] : *BaseConfigManager::Instance()->BattleConfigMgr->BuffDict)
        EXPECT_TRUE(BuffManager::GetBuffPrototype(id)->Handler) << buff->Name;
}

} // namespace
