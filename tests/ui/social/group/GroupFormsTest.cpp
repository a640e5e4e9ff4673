/*
 * Tests the forms of an army group: founding one, changing its settings and renaming it. The
 * helpers type into a named field, step through a choice and read it back, and the tests compare
 * the grey buttons, the tips and the request that is sent at the end. The settings show the group
 * that Join has set up, so Join comes before Open. The tables of cups and prices are also changed
 * before the form that uses them opens.
 */
#include "ui/social/group/GroupScreen.h"

#include "data/config/ConfigManager.h"
#include "data/records/items/ItemIds.h"
#include "engine/ui/TextInput.h"
#include "ui/framework/tips/ChangeNameController.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class GroupForms : public GroupScreen {
protected:
    // The choices contain the 200 cups that the group from Join asks for, so one step up leads to
    // 500.
    void OpenSettings(const std::vector<std::int32_t>& cupsChoices = {0, 200, 500}) {
        *tables.GroupMemberCups = cupsChoices;
        Join(Pb::DeputyLeader);
        Open(MainTabMenu::GroupSettingUI, MenuType::GroupSettingUI);
    }
    void OpenFounding() { Open(MainTabMenu::CreateGroup, MenuType::CreateGroupUI, {true}); }
    // Only the sign of the direction counts: one call is one tap.
    void Step(const char* choice, int direction) {
        Tap(Find(choice)->ChildByName(direction < 0 ? "less" : "more"));
    }
    std::string Chosen(const char* choice) { return TextOf(Find(choice)->ChildByName("value")); }
    Engine::TextInput& Input(const char* name) {
        return *Find(name)->ChildByName("field")->Get<Engine::TextInput>();
    }
    // Ends the editing as well, unlike stage.Type alone, which leaves the player in the middle of
    // typing.
    void Type(const char* name, const char* text) {
        stage.Type(Find(name)->ChildByName("field"), text);
        Input(name).FinishEditing();
        stage.Step();
    }
    bool IsGrey(const char* button) { return Find(button)->Get<Engine::Image>()->IsGrey(); }
};

} // namespace

TEST_F(GroupForms, FoundAGroupWithABadge) {
    // One gold piece too few. With 500 the same form is accepted further down.
    Own(ItemId::Golds, 499);
    OpenFounding();
    Type("name", "Owls");
    EXPECT_TRUE(IsGrey("create"));
    Tap("create");
    EXPECT_EQ(Tip(), "Not enough gold");
    Own(ItemId::Golds, 500);
    Tap(Find("name")->ChildByName("clear"));
    EXPECT_TRUE(IsGrey("create"));
    Tap("create");
    EXPECT_EQ(Tip(), "Please enter a name.");
    EXPECT_THAT(requests.Take(), IsEmpty());

    Type("name", "  ");
    Tap("create");
    EXPECT_EQ(Tip(), "Please enter a name.") << "nobody would see that one";
    Tap(Find("name")->ChildByName("clear"));

    stage.Type(Find("name")->ChildByName("field"), "O");
    EXPECT_FALSE(IsGrey("create")) << "as soon as there is a name";
    Tap(Find("name")->ChildByName("clear"));
    Type("name", "夜猫子军团一二三"); // each counts two
    // Eight characters at two each make 16, and the ninth isn't taken. The request below therefore
    // holds the first eight.
    Type("name", "四");
    EXPECT_FALSE(IsGrey("create"));
    Type("about", "Ho!");
    Step("rule", -1);
    Step("rule", -1);
    Step("cups", -1);
    // Choosing a badge leads to another menu and back, so what was typed and chosen before has to
    // survive the trip.
    Tap("badge");
    Tap("120003");
    EXPECT_EQ(Chosen("rule"), "By approval") << "coming back changes nothing but the badge";
    EXPECT_EQ(Chosen("cups"), "3000");
    Tap("create");
    EXPECT_EQ(Tip(), "Founding your army group …");
    const auto sent = requests.Take();
    ASSERT_EQ(sent.size(), 1u);
    // The written request may escape the bytes of the Chinese name. The part behind the method's
    // name is therefore parsed back, and the name is compared as a value.
    const auto request =
        FromText<Pb::CreateGroupRequest>(sent[0].substr(std::string("Group.CreateGroup ").size()));
    EXPECT_EQ(request->name(), "夜猫子军团一二三");
    EXPECT_THAT(sent[0], testing::HasSubstr("badge_id: 120003 detail: \"Ho!\" status: 1 member_cups: 3000"));

    OpenFounding(); // anew
    EXPECT_EQ(Input("name").GetText(), "");
    EXPECT_EQ(Chosen("rule"), "By approval");
}

// He fetches the gold from his mail.
TEST_F(GroupForms, LookAgainWhenHeComesBack) {
    Own(ItemId::Golds, 499);
    OpenFounding();
    Type("name", "Owls");
    ASSERT_TRUE(IsGrey("create"));
    // The form stays behind the mail while the gold arrives. On return it has to judge the button
    // again and still keep the name.
    menus.ChangeToMainTabMenu(MainTabMenu::Info, MenuType::MailUI);
    Own(ItemId::Golds, 500);
    menus.Back();
    stage.Step(2);
    EXPECT_FALSE(IsGrey("create"));
    EXPECT_EQ(Input("name").GetText(), "Owls");

    menus.ChangeToMainTabMenu(MainTabMenu::Info, MenuType::MailUI);
    Join(Pb::Member); // somebody else has let him in
    menus.Back();
    stage.Step(2);
    EXPECT_EQ(&menus.CurrentMenu(), &MenuType::GroupOperateUI);
}

TEST_F(GroupForms, SaveWhatWasChangedAndTheRestAsItWas) {
    OpenSettings();
    Tap("badge");
    Tap("120002");
    Tap("save");
    const std::string rest = " detail: \"We fly at night.\" status: 1 member_cups: ";
    EXPECT_THAT(requests.Take(),
                ElementsAre("Group.UpdateGroup group_id: 77 badge_id: 120002" + rest + "200"));
    // No answer from the server was posted after the first save. The second one must still carry
    // the badge 120002 and not fall back to 120004.
    Step("cups", 1);
    Tap("save");
    EXPECT_THAT(requests.Take(),
                ElementsAre("Group.UpdateGroup group_id: 77 badge_id: 120002" + rest + "500"));
}

TEST_F(GroupForms, AreGoneForWhoWasSentAwayMeanwhile) {
    for (const char* const button : {"badge", "rename"}) {
        OpenSettings();
        Tap(button);
        // No event tells of this, so the form has to find out by itself within the next steps,
        // even with the badges or the rename panel open over it.
        Player().GroupData->QuitGroup();
        stage.Step(2);
        EXPECT_EQ(&menus.CurrentMenu(), &MenuType::GroupMainUI);
        EXPECT_FALSE(IsShown("ChangeNamePanel"));
    }
}

// The other officer's changes spare what the player is changing himself.
TEST_F(GroupForms, FollowWhatAnotherOfficerChanges) {
    OpenSettings();
    Tap(Find("about")->ChildByName("clear"));
    Type("about", "We sleep by day.");
    // A copy is changed, so that the old record stays as it was until ModifyPlayerGroupInfo is
    // given the new one.
    const auto group = MakePtr<Pb::PbGroupInfo>(*Player().GroupData->PlayerGroupInfo());
    group->set_badge_id(120002);
    group->set_detail("Hoo!");
    group->set_member_cups(500);
    Player().GroupData->ModifyPlayerGroupInfo(group);
    Post("FlushGroupInfo");
    EXPECT_EQ(Chosen("cups"), "500");
    Tap("save");
    // The badge and the 500 cups come from the other officer, the text from the player. His "We
    // sleep by day." wins over "Hoo!" because he had touched that field.
    EXPECT_THAT(requests.Take(), ElementsAre("Group.UpdateGroup group_id: 77 badge_id: 120002 detail: "
                                             "\"We sleep by day.\" status: 1 member_cups: 500"));
}

// The cups that the group asks for need not be among the choices, and there may be no choices.
TEST_F(GroupForms, BearCupsThatTheTablesDontOffer) {
    OpenSettings({0, 300});
    EXPECT_EQ(Chosen("cups"), "200");
    Tap("save");
    EXPECT_THAT(requests.Take(), ElementsAre(testing::EndsWith("member_cups: 200")));
    // The group's 200 isn't among 0 and 300, so there is no neighbour to step to from it. The step
    // down ends at 300, the last choice.
    Step("cups", -1);
    EXPECT_EQ(Chosen("cups"), "300");
    menus.Clear();
    Find("GroupSetting")->DestroyNow();
    tables.GroupMemberCups->clear();
    OpenFounding();
    // With an empty table there is nothing to step to, and the value has to stay at 0.
    Step("cups", 1);
    EXPECT_EQ(Chosen("cups"), "0");
}

TEST_F(GroupForms, RenameForAPriceThatRises) {
    *tables.GroupChangeNameCosts = {{1, 0}, {2, 100}, {5, 500}};
    // The first number counts the renamings so far, and the next one decides the price by the last
    // entry it has reached. After 0 comes the first, which is free. After 3 comes the fourth,
    // still under the entry for 2, so 100. After 4 comes the fifth, so 500.
    for (const auto& [renamed, price] : {std::pair(0, 0), std::pair(3, 100), std::pair(4, 500)}) {
        OpenSettings();
        Player().GroupData->PlayerGroupInfo()->set_update_times(renamed);
        Own(ItemId::Credits, price - 1);
        Tap("rename");
        EXPECT_EQ(Text("cost"), std::to_string(price));
        const Node name = Find("ChangeNamePanel")->Descendant("input");
        Tap("sure");
        EXPECT_EQ(Tip(), "Please enter a name.");
        stage.Type(name, "Bats");
        // A free name can't be too dear, so that round goes straight to the successful tap.
        if (price > 0) {
            Tap("sure");
            EXPECT_EQ(Tip(), "Not enough credits");
        }
        Own(ItemId::Credits, price);
        Tap("sure");
        EXPECT_THAT(requests.Take(),
                    ElementsAre(Engine::Format(
                        "Group.UpdateGroupName group_id: 77 name: \"Bats\" update_times: {0}", renamed + 1)));
        Post("ModifyGroupNameSuccess");
        EXPECT_FALSE(IsShown("ChangeNamePanel"));
    }
}

TEST_F(GroupForms, ANameHasThePriceThatWasShown) {
    OpenSettings();
    Tap("rename");
    const auto renameByLeader = [&] {
        const auto group = MakePtr<Pb::PbGroupInfo>(*Player().GroupData->PlayerGroupInfo());
        // The count goes up by one, as after a renaming by somebody else, and with it the next
        // price may rise.
        group->set_update_times(group->update_times() + 1);
        Player().GroupData->ModifyPlayerGroupInfo(group);
        Post("FlushGroupInfo");
    };
    renameByLeader();
    // The panel showed a price that may no longer hold, so it has to close before the player
    // agrees to it.
    EXPECT_FALSE(IsShown("ChangeNamePanel"));
    Open(MainTabMenu::GroupOperate, MenuType::GroupOperateUI);
    // This is the same panel for the player's own name. A change in the group doesn't touch its
    // price, so it has to stay open.
    Client::UI::Common::ChangeNameCtr::ShowChangeNamePanel("Ann", "", "", ItemId::Credits, 100, nullptr);
    renameByLeader();
    EXPECT_TRUE(IsShown("ChangeNamePanel")) << "his own";
}
