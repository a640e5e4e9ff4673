// The buttons of the own tank's skills.

#include <algorithm>
#include <vector>

#include "data/records/ErrorCode.h"
#include "engine/sound/Sounds.h"
#include "foundation/effects/UIAudioName.h"
#include "tank/GameTank.h"
#include "ui/battle/fire/ActiveSkillIcon.h"
#include "ui/battle/fixture/BattlePanels.h"
#include "ui/battle/tips/BattleTipsManager.h"

namespace {

using Client::UI::Battle::ActiveSkillIcon;
using Client::UI::Battle::BattleTipsManager;

// The own tank has any skill that a test gives it.
class SkillButton : public BattlePanels {
protected:
    SkillButton() { Begin(201, {{1, 1}, {2, 2}}); }

    // Puts one skill in place of what the tank had before the panel opens, then applies the tank's
    // properties inside a frame and hands back the button.
    Engine::Ref<ActiveSkillIcon> Give(std::int32_t id) {
        PlayerSkills& skills = *Player(1).Skills;
        skills.SkillById.Clear();
        skill = skills.AddSkill(1, id, 1, 2);
        Open("UI/GameScene/FireControl");
        InFrame([&] { field->battle->PlayerGameTank()->ApplyTurretAndGunProperties(); });
        return Find("InitiativeSkill2")->Get<ActiveSkillIcon>();
    }
    // Works on the skill of the last Give. LastUsedAt is in milliseconds, so 10 seconds means
    // 10,000 before now.
    void UseBefore(float seconds) { skill->LastUsedAt = Now() - static_cast<std::int64_t>(seconds * 1000); }

    Ptr<Skill> skill;
};

TEST_F(SkillButton, GoesOnCoolingAfterACut) {
    Give(200002); // 30 seconds
    UseBefore(10);
    // The time of use was set behind the panel's back; this makes it look again.
    Post("ShowBattleState");
    // 10 of 30 seconds have passed, so a third of the ring is filled and 20 seconds are left. The
    // tolerance of 0.05 is 1.5 seconds.
    EXPECT_NEAR(Fill("InitiativeSkill2/ring"), 1 / 3.0f, 0.05f);
    EXPECT_EQ(Text("InitiativeSkill2/seconds"), "20");
    field->Run(10);
    EXPECT_NEAR(Fill("InitiativeSkill2/ring"), 2 / 3.0f, 0.05f);
    skill->LastUsedAt = 0; // as in the next life
    Post("ShowBattleState");
    field->Run(2);
    EXPECT_EQ(Fill("InitiativeSkill2/ring"), 1);
    EXPECT_EQ(Text("InitiativeSkill2/seconds"), "");
}

TEST_F(SkillButton, SaysWhyItDoesNothing) {
    // One that is released at once, weapons, and one that calls a summon.
    for (const auto& [id, reason] : {std::pair(200002, ErrorCode::ErrSkillCdNotReady),
                                     {260101, ErrorCode::ErrSkillAngerNotFull},
                                     {260102, ErrorCode::ErrSkillCdNotReady},
                                     {260103, ErrorCode::ErrSkillCdNotReady}}) {
        const auto button = Give(id);
        // Used a second ago, so still cooling; 260101 is refused for its anger all the same.
        UseBefore(1);
        BattleTipsManager& tips = BattleTipsManager::Instance();
        // The queue belongs to a shared instance and may hold older tips, which would spoil the
        // count.
        tips.ClearQuene();
        InFrame([&] {
            button->OnSkillDownClick();
            button->OnSkillUpClick();
        });
        ASSERT_EQ(tips.Count(), 1) << id;
        EXPECT_EQ(tips.Peek()->describe, ConfigManager::Instance()->GetErrorLocalization(reason)) << id;
        // Give opens a fresh panel for the next skill, and Find must not meet the button of this
        // one.
        panel->DestroyNow();
    }
}

// The sign of a skill that acts by itself lights up when the skill acts, even if that is only once. A burst
// is heard once.
TEST_F(SkillButton, IsASignThatLightsUpWhenASkillActs) {
    constexpr std::int32_t kLastStand = 7040101;
    PlayerSkills& skills = *Player(1).Skills;
    skills.SkillById.Clear();
    skill = skills.AddSkill(1, kLastStand, 1, 3);
    Open("UI/GameScene/FireControl");
    InFrame([&] { field->battle->PlayerGameTank()->ApplyTurretAndGunProperties(); });
    const Object sign = Find("three"), glow = sign->ChildByName("Glow");
    EXPECT_LT(glm::distance(Engine::Rectangle::Need(*glow).ScreenArea().Center(),
                            Engine::Rectangle::Need(*sign).ScreenArea().Center()),
              1);
    const auto picture = sign->ChildByName("icon")->Get<Engine::Image>();
    std::vector<Ptr<Engine::Sound>> chimes;
    const auto act = [&] {
        skill->Use(Now());
        const auto released = MakePtr<Pb::ReleasedSkill>();
        released->set_skill_id(kLastStand);
        Post("RefreshSkillIcon", released);
        // One sound may still play through several acts; comparing with those already met counts
        // it once.
        for (const auto& sound : field->world.Part<Engine::Sounds>().Playing())
            if (sound->Clip().name == UIAudioName::PassiveSkillTrigger &&
                std::ranges::find(chimes, sound) == chimes.end())
                chimes.push_back(sound);
    };
    EXPECT_TRUE(picture->IsGrey());
    // 20 acts, 0.2 seconds apart, make a burst of about 4 seconds.
    for (int i = 0; i < 20; ++i) {
        act();
        EXPECT_FALSE(picture->IsGrey());
        field->Run(0.2f);
    }
    EXPECT_EQ(chimes.size(), 1u);
    // The pause of 5 seconds ends the burst, so the next act is heard again.
    field->Run(5);
    act();
    EXPECT_EQ(chimes.size(), 2u);
}

} // namespace
