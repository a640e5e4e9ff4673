/*
 * Tests the menu that opens beside a player's row, and what the rows themselves show. A test binds
 * a row to a player together with a handler of FriendIconCallBackFunc, taps it, and then reads the
 * buttons, the recorded requests or the tip. What the menu offers depends on the friends and the
 * group in the session data at the time of the tap, so tests change that data between taps. A row
 * has to be bound before it is tapped, and a second tap on the same row closes the menu again.
 */
#include "engine/ui/Image.h"
#include "engine/ui/Phrases.h"
#include "engine/ui/Text.h"
#include "fixtures/Hand.h"
#include "fixtures/PanelPictures.h"
#include "session/player/FriendData.h"
#include "session/player/fixture/Requests.h"
#include "session/player/fixture/SignedIn.h"
#include "session/player/group/GroupData.h"
#include "ui/framework/tips/ConfirmPanelController.h"
#include "ui/social/friend/FriendIconCallBackFunc.h"
#include "ui/social/friend/FriendIconController.h"
#include "ui/social/friend/OperationUIController.h"

using namespace Client::UI::Friend;
using Engine::Object;
using Engine::Ref;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Two rows of a list, and the menu beside them.
class PlayerMenu : public SignedIn {
protected:
    // The rows come out of the template without a player, so a test has to bind them before it
    // taps them. The 340 cups are compared with an outdated record in RowsShowHowAPlayerCanBeMet.
    PlayerMenu() {
        SignIn("player_data { info { experience: 1200 cups: 340 } }");
        list = stage.Show(R"(<object anchor="fill"><column size="1720 400" spacing="0 16">
                <use template="UI/Friend/FriendIcon"/><use template="UI/Friend/FriendIcon"/></column></object>)");
        rows = list->GetAllInChildren<FriendIconController>();
    }
    // The destructor runs also after a failed ASSERT, so a question that a test left open does not
    // reach the next one.
    ~PlayerMenu() override { Client::UI::ConfirmPanelController::CloseConfirmPanel(); }

    // Puts the friend straight into the session data. No request is recorded for it, which
    // AsksForFriendshipOnlyOnce relies on.
    void BeFriends(std::int64_t id) {
        Player().FriendData->AddNewFriend(
            FromText<Pb::PlayerInfo>(Engine::Format("id: {0} name: 'F{0}' cups: 5", id)));
    }
    // Members of the player's own group; he has the first role, the others the rest.
    void FormGroup(const std::vector<int>& roles) {
        // The former members go first, because tests form several groups in a row: after {0, 3}
        // the group {0} must not know member 1 any more. The list of roles must not be empty,
        // since its front is the player's own role.
        Player().GroupData->ClearPlayerInfoData();
        *Player().Info()->mutable_joined_group() =
            *FromText<Pb::PbPlayerGroup>(Engine::Format("group_id: 7 role: {0}", roles.front()));
        RecordList<Pb::PlayerInfo> members{Player().Info()};
        // The index serves as the id, too: {0, 1, 3} gives M1 the role 1 and M2 the role 3. The
        // count starts at 1 because the player himself is already in the list.
        for (std::size_t i = 1; i < roles.size(); ++i)
            members.push_back(FromText<Pb::PlayerInfo>(Engine::Format(
                "id: {0} name: 'M{0}' joined_group {{ group_id: 7 role: {1} }}", i, roles[i])));
        Player().GroupData->UpdateMemberInfos(members);
    }
    // Makes a new record on each call, so binding the same id twice gives the row another object
    // with the same contents.
    static Ptr<Pb::PlayerInfo> Somebody(std::int64_t id) {
        return FromText<Pb::PlayerInfo>(Engine::Format("id: {0} name: 'P{0}' status: 1 cups: 12", id));
    }
    // Binds the row and taps nothing. The handler decides which menu a later tap brings up: full
    // service, friend or group.
    static void Click(FriendIconController& row, std::int64_t player,
                      void (FriendIconCallBackFunc::*handler)(std::int64_t, const Ref<Object>&)) {
        // The singleton is bound as the first argument, which leaves the id and the tapped object
        // to be filled in by the row.
        row.SetFriendIconData(Somebody(player), 0, false,
                              std::bind_front(handler, &FriendIconCallBackFunc::Instance()), false);
    }
    void TapRow(int row) { Tap(rows[static_cast<std::size_t>(row)]->GetObject()); }
    void Choose(const char* button) { Tap(stage.canvas->ActiveDescendant(button)); }
    // The labels of the buttons from above; a star behind a grey one.
    std::vector<std::string> Offers() {
        // Stays empty when no menu is open, because then there is no active "buttons" to walk
        // through. An empty result therefore stands both for a closed menu and for one without
        // active buttons.
        std::vector<std::string> labels;
        if (const Ref<Object> buttons = stage.canvas->ActiveDescendant("buttons"))
            for (const Ref<Object>& button : buttons->Children())
                if (button->IsActive())
                    labels.push_back(button->ChildByName("label")->Get<Engine::Text>()->GetText() +
                                     (button->Get<Engine::Image>()->IsGrey() ? "*" : ""));
        return labels;
    }
    static std::string TextOf(const FriendIconController& row, std::string_view name) {
        return row.GetObject()->Descendant(name)->Get<Engine::Text>()->GetText();
    }
    static bool Shows(const FriendIconController& row, std::string_view name) {
        return row.GetObject()->Descendant(name)->IsActiveInScene();
    }

    Ref<Object> list;
    // Click and TapRow work on whatever stands here. GoesWithItsRow puts the rows of another page
    // in, and the helpers follow.
    std::vector<Ref<FriendIconController>> rows;
};

} // namespace

TEST_F(PlayerMenu, ClosesOnTheSecondClickAndOnOnesElsewhere) {
    // The two rows get different players, 5 and 6, so that the tap on the second row is a change
    // of player.
    for (const auto& row : rows)
        Click(*row, row == rows[0] ? 5 : 6, &FriendIconCallBackFunc::OnFullServiceIconClick);
    TapRow(0);
    EXPECT_THAT(Offers(), ElementsAre("Player card", "Add friend"));
    // Kept as a value, because the menu stands elsewhere after the next tap. The second row lies
    // lower, and the smaller y below shows that the menu went along.
    const Engine::Vector3 first = stage.canvas->ActiveDescendant("buttons")->Position();
    SavePanelPictures(stage, "Friend-Menu");
    // A tap on another row moves the open menu there at once. Only the next tap, on that same row,
    // closes it.
    TapRow(1);
    EXPECT_TRUE(OperationUIController::CheckUIActive());
    EXPECT_LT(stage.canvas->ActiveDescendant("buttons")->Position().y, first.y);
    TapRow(1);
    EXPECT_FALSE(OperationUIController::CheckUIActive());

    TapRow(0);
    // Just the beginning of a touch is sent, far from the rows, so the menu has to close on the
    // press and not wait for the finger to lift.
    stage.Send(0, Engine::TouchPhase::Began, {20, 20});
    stage.Step();
    EXPECT_FALSE(OperationUIController::CheckUIActive());
}

// If the menu stayed, it would stand beside another player, who could be kicked out without a question.
TEST_F(PlayerMenu, GoesWithItsRow) {
    // Both pages fill the screen, so the first list has to go before rows of the second can be
    // tapped.
    list->SetActive(false);
    const Ref<Object> page = stage.Show(R"(<object anchor="fill"><scroll size="1720 500" spacing="0 16">
        <use template="UI/Friend/FriendIcon"/><use template="UI/Friend/FriendIcon"/>
        <use template="UI/Friend/FriendIcon"/><use template="UI/Friend/FriendIcon"/>
        <use template="UI/Friend/FriendIcon"/><use template="UI/Friend/FriendIcon"/></scroll></object>)");
    rows = page->GetAllInChildren<FriendIconController>();
    // Row i holds player 5 + i, which makes 5 to 10. No two rows share an id, so a menu that stays
    // with the wrong row can be told from one that stays with its player.
    for (std::size_t i = 0; i < rows.size(); ++i)
        Click(*rows[i], static_cast<std::int64_t>(5 + i), &FriendIconCallBackFunc::OnFullServiceIconClick);
    stage.Step();
    TapRow(0);
    ASSERT_TRUE(OperationUIController::CheckUIActive());
    stage.Drag(rows[1]->GetObject(), {0, 150}); // which could open the menu, too
    EXPECT_FALSE(OperationUIController::CheckUIActive());

    // Row 1 holds player 6 here. Binding 6 again must leave the menu open and binding 7 must close
    // it, so what counts is the player and not the fact that the row was drawn again. Otherwise a
    // mere refresh of the list would take the menu away.
    TapRow(1);
    // The same player's row is drawn anew, then another player takes it.
    Click(*rows[1], 6, &FriendIconCallBackFunc::OnFullServiceIconClick);
    stage.Step();
    EXPECT_TRUE(OperationUIController::CheckUIActive());
    Click(*rows[1], 7, &FriendIconCallBackFunc::OnFullServiceIconClick);
    stage.Step();
    EXPECT_FALSE(OperationUIController::CheckUIActive());

    TapRow(1);
    ASSERT_TRUE(OperationUIController::CheckUIActive());
    // No touch comes with this, so the menu has to notice during the next step that its row is
    // gone.
    page->SetActive(false); // another page has come by itself
    stage.Step();
    EXPECT_FALSE(OperationUIController::CheckUIActive());
}

// The first tap has brought the menu up below the finger.
TEST_F(PlayerMenu, GivesNothingAwayBeforeItWasRead) {
    // The row is bound before player 1 is in the group. That is enough, since the roles are looked
    // at when the row is tapped.
    Click(*rows[0], 1, &FriendIconCallBackFunc::OnGroupIconClick);
    FormGroup({0, 1});
    TapRow(0);
    // Measured while the menu is up, because ActiveDescendant finds no button of a closed one. The
    // next tap on the row closes the menu, and the taps by hand then go to this same point.
    const Engine::Vector2 promote = stage.MiddleOf(stage.canvas->ActiveDescendant("Promote"));
    TapRow(0);
    Requests requests;
    TapByHand(stage.world, promote, 10);
    OperationUIController::ShowOperationUIPosition({}, nullptr); // whatever that tap was on
    // It is not known here whether the menu is open, and a tap on the row toggles it. If this tap
    // has closed it, the second one opens it, so the menu is freshly open either way.
    TapRow(0);
    if (!OperationUIController::CheckUIActive()) TapRow(0);
    TapByHand(stage.world, promote, 10.5);
    TapByHand(stage.world, promote, 10.9);
    EXPECT_THAT(requests.Take(), IsEmpty());
    // The taps at 10.5 and 10.9 came too soon after the menu had opened and sent nothing. After
    // these steps the tap at 11.5 on the same point counts, which shows that the button was held
    // back and not dead.
    stage.Step(40);
    TapByHand(stage.world, promote, 11.5);
    EXPECT_THAT(requests.Take(),
                ElementsAre("Group.AppointGroupMember type: 11 group_id: 7 member_id: 1 role: 0"))
        << "whoever still taps means it";
}

TEST_F(PlayerMenu, RunsTheActionThatWasChosen) {
    std::vector<std::string> calls;
    // The name is captured by value, because the parameter is gone when the button is pressed. The
    // list is captured by reference and has to outlive the menu that holds the callbacks.
    const auto write = [&](const char* name) { return [&calls, name] { calls.emplace_back(name); }; };
    const auto open = [&] {
        // The callbacks are told apart by their position alone: card, ask, remove, promote, kick
        // and the extra one. The buttons PlayerInfo, SendRequest, DeleteFriend, Promote, Leave and
        // Kit have to run them in this order, so swapping two would show in the list of calls.
        OperationUIController::ShowOperationUIPosition(
            {1, 2, 0}, write("card"), write("ask"), write("remove"), write("promote"), write("kick"),
            [&](const Engine::Vector3& button) {
                // The extra action is given the place of its own button, and this lookup works
                // only because the menu is still open while the action runs.
                EXPECT_EQ(button, stage.canvas->ActiveDescendant("Kit")->Position());
                calls.emplace_back("extra");
            });
        stage.Step();
    };
    open();
    Choose("Kit");
    EXPECT_TRUE(OperationUIController::CheckUIActive());
    for (const char* const button : {"PlayerInfo", "SendRequest", "DeleteFriend", "Promote", "Leave"}) {
        // Kit leaves the menu open, so the first round uses the one that is there. The other five
        // buttons close it, and each later round opens it again.
        if (!OperationUIController::CheckUIActive()) open();
        Choose(button);
        EXPECT_FALSE(OperationUIController::CheckUIActive()) << button;
    }
    EXPECT_THAT(calls, ElementsAre("extra", "card", "ask", "remove", "promote", "kick"));
    OperationUIController::SetOperationUIBtnText("L148-SendRequest", "L149-Delete", "L255-Leave"); // closed
}

TEST_F(PlayerMenu, AsksForFriendshipOnlyOnce) {
    Requests requests;
    const auto choose = [&](std::int64_t player) {
        Click(*rows[0], player, &FriendIconCallBackFunc::OnFullServiceIconClick);
        TapRow(0);
        // Read before the button is pressed, so the result shows what was offered and not what the
        // press has changed.
        const std::vector<std::string> offers = Offers();
        Choose("SendRequest");
        return offers;
    };
    EXPECT_THAT(choose(5), ElementsAre("Player card", "Add friend"));
    EXPECT_THAT(requests.Take(), ElementsAre("Friend.SendInvitation player_id: 5 source: 0"));
    EXPECT_THAT(choose(5), ElementsAre("Player card", "Request sent*"));
    BeFriends(6);
    EXPECT_THAT(choose(6), ElementsAre("Player card", "Friend*"));
    // Covers two presses, since choose also taps the grey buttons: neither "Request sent" for
    // player 5 nor "Friend" for player 6 may send anything.
    EXPECT_THAT(requests.Take(), IsEmpty());
}

TEST_F(PlayerMenu, RemovesAFriendAfterAQuestion) {
    Requests requests;
    BeFriends(6);
    Click(*rows[0], 6, &FriendIconCallBackFunc::OnFriendIconClick);
    TapRow(0);
    EXPECT_THAT(Offers(), ElementsAre("Player card", "Remove"));
    Choose("DeleteFriend");
    EXPECT_THAT(requests.Take(), IsEmpty());
    Client::UI::Arguments none;
    // The button alone has sent nothing. The question is answered here by the name of the input,
    // "delete", without a tap on the panel.
    stage.overlay->GetInChildren<Client::UI::ConfirmPanelController>()->ProcessUserInput("delete", none);
    EXPECT_THAT(requests.Take(), ElementsAre("Friend.RemoveFriend player_id: 6"));
}

TEST_F(PlayerMenu, OffersWhatTheRolesAllow) {
    // A smaller number is the higher role. The leader, 0, may do everything to role 1, and role 1
    // may promote and kick a 3 but not demote him. Equal roles, 1 and 1, offer nothing of the
    // group, and neither does 2 above 3, so standing higher is not enough by itself.
    const struct {
        int own, other;
        std::vector<std::string> offers;
    } cases[]{
        {0, 1, {"Player card", "Add friend", "Promote", "Demote", "Kick out"}},
        {1, 3, {"Player card", "Add friend", "Promote", "Kick out"}},
        {1, 1, {"Player card", "Add friend"}},
        {2, 3, {"Player card", "Add friend"}},
    };
    Click(*rows[0], 1, &FriendIconCallBackFunc::OnGroupIconClick);
    for (const auto& [own, other, offers] : cases) {
        FormGroup({own, other});
        TapRow(0);
        EXPECT_EQ(Offers(), offers) << own << " and " << other;
        // Closes the menu, so that the tap of the next round opens it and doesn't close it.
        TapRow(0);
    }
    FormGroup({0});
    TapRow(0);
    EXPECT_THAT(Offers(), IsEmpty()) << "he has left";
}

TEST_F(PlayerMenu, TellsOfANewRoleOnlyWhenItWasSent) {
    Click(*rows[0], 1, &FriendIconCallBackFunc::OnGroupIconClick);
    const auto choose = [&](int role, const char* button) {
        // The group is formed anew for each choice, so an earlier promotion or removal has no
        // influence on the next one.
        FormGroup({0, role});
        TapRow(0);
        Choose(button);
        return Tip();
    };
    // This has to come before Requests is made. Without it the removal isn't sent, and the tip is
    // the error and not the news of a success.
    EXPECT_EQ(choose(3, "Leave"), Engine::Phrases::Get("ERROR_CODE_1"));
    Requests requests;
    EXPECT_EQ(choose(1, "Promote"), "M1 now leads the army group.");
    EXPECT_EQ(choose(1, "DeleteFriend"), "M1 is now Veteran.");
    EXPECT_EQ(choose(3, "Leave"), "M1 was removed from the army group.");
    EXPECT_THAT(requests.Take(),
                ElementsAre("Group.AppointGroupMember type: 11 group_id: 7 member_id: 1 role: 0",
                            "Group.AppointGroupMember type: 10 group_id: 7 member_id: 1 role: 2",
                            "Group.KickGroupMember value: 1"));
    // He leaves while the menu is open.
    FormGroup({0, 3});
    TapRow(0);
    FormGroup({0});
    // The menu was opened while M1 was still a member. The press has to look again, find nobody,
    // and neither send nor tell anything.
    Choose("Leave");
    EXPECT_EQ(Tip(), "");
    EXPECT_THAT(requests.Take(), IsEmpty());
}

TEST_F(PlayerMenu, RowsShowThePlace) {
    FriendIconController& row = *rows[0];
    // The index counts from 0 and the place from 1, so 9 is shown as 10. The letters shrink with
    // the number of digits: 100 for one, 80 for two, 60 for three.
    const struct {
        int index;
        const char* place;
        float size;
    } cases[]{{0, "<color=#ffd800>1</color>", 100},
              {2, "<color=#005aff>3</color>", 100},
              {9, "<color=#ffffff>10</color>", 80},
              {99, "<color=#ffffff>100</color>", 60}};
    for (const auto& [index, place, size] : cases) {
        row.SetFriendRankData(Somebody(5), index, nullptr);
        EXPECT_EQ(TextOf(row, "place"), place);
        EXPECT_EQ(row.GetObject()->Descendant("place")->Get<Engine::Text>()->FontSize(), size);
        EXPECT_FALSE(Shows(row, "unranked"));
    }
    // An index of -1 means no place at all. The row has just shown 100, so the old number has to
    // be hidden as well.
    row.SetFriendRankData(Somebody(5), -1, nullptr);
    EXPECT_FALSE(Shows(row, "place"));
    EXPECT_TRUE(Shows(row, "unranked"));
}

TEST_F(PlayerMenu, RowsShowHowAPlayerCanBeMet) {
    FriendIconController& row = *rows[0];
    const auto state = [&](const std::string& record) {
        row.SetSearchFriendIconData(FromText<Pb::PlayerInfo>("id: 5 " + record), 0, nullptr);
        // A hidden time counts as empty, whatever text it still holds. Status and time stand on
        // the two sides of the bar, so "|" means that the row shows neither.
        return TextOf(row, "state") + "|" + (Shows(row, "time") ? TextOf(row, "time") : "");
    };
    // The login is kept in milliseconds, hence the factor. 27 hours are one day and three hours,
    // shown as "1 d 3 h ago", while 59 seconds are still given in seconds.
    const auto offline = [&](std::int64_t seconds) {
        return state(Engine::Format("status: 3 last_login_at: {0}", Now() - seconds * 1000));
    };
    EXPECT_EQ(state("status: 1"), "Online|");
    EXPECT_EQ(state("status: 6"), "In battle|");
    EXPECT_EQ(offline(27 * 3600), "Last sign-in|1 d 3 h ago");
    EXPECT_EQ(offline(59), "Last sign-in|59 s ago");
    // A status that the row has no words for comes right after an offline one, so the text and the
    // time of the former player have to go.
    EXPECT_EQ(state("status: 9"), "|");

    // The player's own record may be old.
    row.SetFriendIconData(FromText<Pb::PlayerInfo>("id: 1001 name: 'Ann' cups: 1 status: 1"), 0, false,
                          nullptr, true);
    // The record passed in says 1 and the session says 340. For the player himself the row takes
    // the session's number and shows no state.
    EXPECT_EQ(TextOf(row, "number"), "340");
    EXPECT_TRUE(Shows(row, "own"));
    EXPECT_FALSE(Shows(row, "state"));
}

TEST_F(PlayerMenu, RowsShowNamesAsTheyAreWritten) {
    // Read as markup, this would enlarge the name and, as the colour is never closed, run on
    // behind it. The text has to come back unchanged.
    const std::string marked = "<size=200>Boss</size><color=#ff0000>";
    const auto player = Somebody(5);
    player->set_name(marked);
    player->mutable_joined_group()->set_role(1);
    rows[0]->SetFriendIconData(player, 2, true, nullptr, true);
    EXPECT_EQ(TextOf(*rows[0], "name"), marked);
    Pb::PbGroupProfile::MemberProfile member;
    // The long name, the six digits of the cups and the place 100 crowd the row together. This row
    // is also filled from a member's profile and not from a player's record.
    member.set_name("坦克指挥官😀坦克指挥官😀坦克指挥官");
    member.set_cups(123456);
    rows[1]->SetGroupIconData(member, 99, nullptr);
    EXPECT_TRUE(Shows(*rows[1], "post"));
    for (const auto& row : rows) {
        const Engine::Text& name = *row->GetObject()->Descendant("name")->Get<Engine::Text>();
        // Compares what is painted with the room for it, at the right edge. Up to 4 units beyond
        // are allowed.
        EXPECT_LE(name.PaintedArea().Right(), name.GetRectangle().Area().Right() + 4);
    }
    SavePanelPictures(stage, "Friend-Rows");
}
