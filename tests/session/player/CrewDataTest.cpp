/*
 * Checks when a crew member can rise a level, what the menu's red dot counts and which skills and
 * modifiers a level brings. Each test signs in with at most one owned member, gives the player
 * goods and then queries the crew data. Prices come from the loaded tables rather than from fixed
 * numbers, so the limits move with the tables.
 */
#include "session/player/CrewData.h"

#include "data/records/items/ItemUpgradedConfig.h"
#include "session/player/fixture/SignedIn.h"

using testing::IsEmpty;

namespace {

class CrewDataTest : public SignedIn {
protected:
    void SignInWith(std::int32_t level) {
        // The doubled braces are literal ones for the message text; 5 is the id of the owned copy,
        // apart from its prototype's id.
        SignIn(
            Engine::Format("crews {{ crews {{ id: 5 prototype_id: {0} level: {1} }} }}", member->Id, level));
    }
    static const CrewData& Crews() { return *Player().CrewData; }

    // This must stay above the next field, whose initializer reads it.
    const Ptr<CrewPrototype> member = tables.Crews()[0];
    // The row for level 3 holds the price of rising from level 2.
    const Ptr<ItemUpgradedCost> third = member->UpgradedConfig->GetConfig(3);
};

} // namespace

TEST_F(CrewDataTest, MemberRisesForTheWholeCostOfHisNextLevel) {
    constexpr std::int32_t kPlenty = 1'000'000'000;
    const struct {
        std::int32_t level, materials, money;
        // The rows are the exact price, one material short, one coin short, and the top level,
        // where no wealth helps.
        bool rises;
    } cases[] = {{2, third->ItemCount, third->Cost.value(), true},
                 {2, third->ItemCount - 1, kPlenty, false},
                 {2, kPlenty, third->Cost.value() - 1, false},
                 {member->MaxLevel, kPlenty, kPlenty, false}};
    for (const auto& test : cases) {
        SignInWith(test.level);
        Own(member->UpgradeMaterial, test.materials);
        Own(third->Cost.id(), test.money);
        // The loop variable is a reference into the array, so the subtraction gives the index of
        // the failing row.
        EXPECT_EQ(Crews().IsCanLevelUp(*member), test.rises) << &test - cases;
        EXPECT_EQ(Crews().GetCrewRedDot(), test.rises ? 1 : 0) << &test - cases;
    }
}

TEST_F(CrewDataTest, MaterialsCountAlsoForSomebodyWhoIsNotOwned) {
    Own(member->UpgradeMaterial, 1000);
    Own(third->Cost.id(), 1'000'000);
    // Materials are counted by prototype, but rising needs an owned copy, so plenty of goods still
    // gives false here.
    EXPECT_EQ(Crews().GetUpgradeMaterialCount(*member), 1000);
    EXPECT_FALSE(Crews().GetPlayerCrewDataById(member->Id));
    EXPECT_FALSE(Crews().IsCanLevelUp(*member));
    EXPECT_THAT(Crews().GetHaveCrewList(), IsEmpty());

    SignInWith(2);
    ASSERT_EQ(Crews().GetHaveCrewList().size(), 1u);
    EXPECT_EQ(Crews().GetHaveCrewList()[0], Crews().GetPlayerCrewDataById(member->Id));
    EXPECT_EQ(Crews().GetHaveCrewList()[0]->level(), 2);
}

TEST_F(CrewDataTest, NobodyCountsWhileTheMenuIsSwitchedOff) {
    files.Change(
        R"(UPDATE common_string_options SET value = '[["Crew","Off"]]' WHERE keyname = 'model_switch')");
    // The changed row takes effect through this load, so it comes before the sign-in.
    files.Load();
    SignInWith(2);
    Own(member->UpgradeMaterial, third->ItemCount);
    Own(third->Cost.id(), third->Cost.value());
    // The switch silences the dot and the tip, not the rule itself: the member could still rise.
    EXPECT_TRUE(Crews().IsCanLevelUp(*member));
    EXPECT_EQ(Crews().GetCrewRedDot(), 0);
    EXPECT_EQ(Tip(), "");
}

TEST_F(CrewDataTest, MemberBringsWhatHisLevelGrants) {
    // The first element names the tuple type, so plain braces do for the second.
    for (const auto& [level, skill, attributes] : {std::tuple(1, "", "[]"), {2, "[3,501]", "[[30,7,1,4]]"}}) {
        const auto row = MakePtr<SubCrewPrototype>();
        row->UnlockableSkillStr = skill;
        row->Attributes = attributes;
        // Rows are indexed from zero, so level 1 is at 0.
        member->UpgradeableCrews[level - 1] = row;
    }
    SignInWith(1);
    CrewEntity& owned = *Player().ItemEntities->GetCrew(member->Id);
    EXPECT_THAT(owned.Skills(), IsEmpty());
    EXPECT_THAT(owned.Modifiers(), IsEmpty());
    owned.Upgraded();
    // The text "[3,501]" puts the level before the skill's id, and the property's id is second in
    // "[30,7,1,4]".
    EXPECT_EQ(owned.Skills().at(0).ShortDebugString(), "skill_id: 501 level: 3");
    EXPECT_EQ(owned.Modifiers().at(0).PropertyId, 7);
}
