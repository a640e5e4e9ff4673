/*
 * Feeds the mailbox with handmade heads and bodies and checks what it requests, how it sorts,
 * marks and sizes the mails, and how it takes attachments and deletes. Mails come in two parts:
 * heads are set directly in MailData, then refreshing the open screen makes it request the bodies,
 * which Answer delivers. The tests depend on that order and on calling Show again, because new
 * heads alone don't redraw the screen. The count of unread mails lives in MailData and can run
 * ahead of the marks on the cells.
 */
#include "engine/ui/Rectangle.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "session/player/MailData.h"
#include "session/player/MessageParts.h"
#include "session/player/fixture/Requests.h"
#include "session/player/fixture/SignedIn.h"
#include "ui/framework/MenuBaseController.h"
#include "ui/player/mail/MailCellItemController.h"

using Client::UI::Mail::MailCellItemController;
using Engine::Object;
using Engine::Ref;

namespace {

// In milliseconds, like the times of the mails.
constexpr std::int64_t kDay = 86'400'000;

class Mailbox : public SignedIn {
protected:
    Mailbox() { SignIn(""); }

    // One value describes both halves of a mail: SetHeads uses the states and times, Answer the
    // text and the items. By default it is unread, has nothing attached and runs out in two days.
    struct Mail {
        std::string id;
        bool isUnread = true;
        int enclosure = Pb::EnclosureStateEmpty;
        std::int64_t createdAt = 1;
        // The items are written in protobuf text format and are placed between the braces of the
        // enclosure.
        std::string text = "Hello", items;
        // Counted from Now() at the time the heads are set; a negative value gives a mail that has
        // already run out.
        std::int64_t expiresIn = 2 * kDay;
    };

    // Replaces the heads without refreshing the screen, so Show has to follow before the change
    // can be seen. The title wraps the id in bold tags, which is why the tests expect "<b>a</b>"
    // for mail a.
    void SetHeads(const std::vector<Mail>& mails) {
        const auto heads = MakePtr<Pb::GetMailHeadResponse>();
        for (const Mail& mail : mails) {
            Pb::MailHead& head = *heads->add_mails();
            head.set_id(mail.id);
            head.set_title("<b>" + mail.id + "</b>");
            head.set_read_state(mail.isUnread ? Pb::MailStateNew : Pb::MailStateRead);
            head.set_enclosure_state(mail.enclosure);
            head.set_created_at(mail.createdAt);
            head.set_expired_at(Now() + mail.expiresIn);
        }
        Mails().Init(PartsOf(heads, heads->mutable_mails()));
    }
    static void Answer(const std::vector<Mail>& mails) {
        const auto bodies = MakePtr<Pb::GetMailBodyResponse>();
        // Id and text stand between single quotes, so neither may contain one.
        for (const Mail& mail : mails)
            *bodies->add_mail_body() = *FromText<Pb::MailBody>(
                "maild_id: '" + mail.id + "' content: '" + mail.text + "' enclosure {" + mail.items + "}");
        Mails().GetMailContentCallBack(bodies);
    }
    // Opens the menu the first time and refreshes the same one later. Objects found in it, such as
    // the scroll view, can therefore be used across several calls.
    void Show() {
        if (!menu) menu = stage.Open("UI/Mail/Mail");
        stage.Step();
        Client::UI::Arguments none;
        menu->Get<Client::UI::MenuBaseController>()->Refresh(none);
        stage.Step();
    }
    // The refresh in the middle sends the request for the bodies, so the answer has to come after
    // it. The last step lets the cells take up the texts.
    void Show(const std::vector<Mail>& mails) {
        SetHeads(mails);
        Show();
        Answer(mails);
        stage.Step();
    }
    // The mails that are shown, from above.
    std::vector<Ref<Object>> Cells() {
        std::vector<Ref<Object>> cells;
        for (const auto& cell : menu->GetAllInChildren<MailCellItemController>())
            cells.push_back(cell->GetObject());
        return cells;
    }
    static MailData& Mails() { return *Player().MailData; }

    Ref<Object> menu;
};

TEST_F(Mailbox, AsksForTheTextsOfNewMailsOnly) {
    Requests requests;
    Show();
    EXPECT_TRUE(requests.Take().empty());
    EXPECT_TRUE(Shows(menu, "empty"));
    std::vector<Mail> mails{{"a"}, {"b"}};
    SetHeads(mails);
    Show();
    EXPECT_EQ(requests.Take(), std::vector<std::string>{R"(Mail.GetMailBody ids: "a" ids: "b")"});
    Answer(mails);
    EXPECT_FALSE(Shows(menu, "empty"));
    Show();
    EXPECT_TRUE(requests.Take().empty());
    mails.push_back({"c"});
    SetHeads(mails);
    // The third head is known to MailData, but the screen still has its two cells until it is
    // refreshed.
    EXPECT_EQ(Cells().size(), 2u);
    Show();
    EXPECT_EQ(requests.Take().size(), 1u);
    Answer(mails);
    // Swapping a for d keeps the number at three, so comparing counts would miss the new mail. The
    // request then names all three mails, not just d.
    mails.front() = {"d"}; // as many as before
    SetHeads(mails);
    Show();
    EXPECT_EQ(requests.Take(), std::vector<std::string>{R"(Mail.GetMailBody ids: "d" ids: "b" ids: "c")"});
}

TEST_F(Mailbox, BeginsWithWhatIsNewAndWaits) {
    // Unread mails go first, and an attachment still to be taken goes before none. So 50 stands
    // above 90 although it is older, and 80 above the newer but finished 99.
    Show({{"99", false, Pb::EnclosureStateEmpty, 99},
          {"90", true, Pb::EnclosureStateEmpty, 90},
          {"80", false, Pb::EnclosureStateNew, 80},
          {"50", true, Pb::EnclosureStateNew, 50}});
    std::string order;
    for (const Ref<Object>& cell : Cells())
        order += TextOf(cell, "title");
    EXPECT_EQ(order, "<b>50</b><b>90</b><b>80</b><b>99</b>");
}

TEST_F(Mailbox, BeginsAboveOnlyForNewMails) {
    std::vector<Mail> mails;
    for (int i = 1; i <= 9; ++i)
        mails.push_back({std::to_string(i), false, Pb::EnclosureStateEmpty, i});
    Show(mails);
    const auto list = menu->Descendant("mails")->Get<Engine::ScrollView>();
    const auto scroll = [&] {
        list->SetVerticalPosition(0.3f);
        stage.Step(2);
    };
    scroll();
    Show(); // back from the screen that shows what he took out of a mail
    EXPECT_NEAR(list->VerticalPosition(), 0.3f, 0.01f);

    // An unread mail sends the list back to the top, while the refresh before it, with nine read
    // mails, left it at 0.3.
    mails.push_back({"10", true, Pb::EnclosureStateEmpty, 10});
    Show(mails);
    EXPECT_FLOAT_EQ(list->VerticalPosition(), 1);
    scroll();
    mails.push_back({"11", true, Pb::EnclosureStateEmpty, 11});
    SetHeads(mails);
    Show();
    // The bodies arrive while the menu is switched off, so mail 11 still counts as new when the
    // menu is shown again, and the list must begin at the top then.
    menu->SetActive(false);
    Answer(mails); // too late
    menu->SetActive(true);
    Show();
    EXPECT_FLOAT_EQ(list->VerticalPosition(), 1) << "now it counts as read";
}

TEST_F(Mailbox, LeavesAMailUnreadUntilItWasSeenWithNothingToTake) {
    Show({{"letter"}, {"gift", true, Pb::EnclosureStateNew}});
    const auto newOnes = [&] {
        std::string names;
        for (const Ref<Object>& cell : Cells())
            if (Shows(cell, "new")) names += TextOf(cell, "title");
        return names;
    };
    EXPECT_EQ(newOnes(), "<b>gift</b><b>letter</b>");
    // The letter counts as read as soon as it was shown, but its mark stays until the next
    // refresh. The gift keeps both its mark and its place in the count while something is left to
    // take.
    EXPECT_EQ(Mails().unReadMailCount, 1);
    Show();
    EXPECT_EQ(newOnes(), "<b>gift</b>");
    EXPECT_EQ(Mails().unReadMailCount, 1);
    Mails().UpdateUnReadMailCount(); // as after another mail was deleted
    EXPECT_EQ(Mails().unReadMailCount, 1);
}

// The answer to the taking was lost with the connection.
TEST_F(Mailbox, OffersNothingThatWasTakenUnheard) {
    Show({{"gift", true, Pb::EnclosureStateNew}});
    EXPECT_TRUE(Shows(Cells().at(0), "take"));
    // Id and number of mails are unchanged, and the state of the enclosure alone tells the screen
    // to drop the button.
    SetHeads({{"gift", false, Pb::EnclosureStateTaken}});
    Show();
    EXPECT_FALSE(Shows(Cells().at(0), "take"));
}

TEST_F(Mailbox, ReadsNothingThatComesAfterThePlayerHasLeft) {
    SetHeads({{"letter"}});
    Show();
    menu->SetActive(false);
    Answer({{"letter"}});
    // The text came while nobody could see it, so the letter stays unread. Showing the menu again
    // then marks the cell as new and lowers the count to 0.
    EXPECT_EQ(Mails().unReadMailCount, 1);
    menu->SetActive(true);
    Show();
    EXPECT_TRUE(Shows(Cells().at(0), "new"));
    EXPECT_EQ(Mails().unReadMailCount, 0);
}

TEST_F(Mailbox, CountsDownToItsEnd) {
    // The first mail has half a second more than an hour left. Counting the clock's advances, one
    // second leaves 3,599,500 ms, shown as 59 min 59 s, and 1800 more leave 1,799,500 ms, or 29
    // min 59 s. The last advance passes the end, where the display stops at zero.
    Show({{"a", true, 0, 1, "Hello", "", 3'600'500}, {"b", true, 0, 1, "", "", -5000}});
    const Ref<Object> cell = Cells()[0], over = Cells()[1];
    EXPECT_EQ(TextOf(cell, "time"), "1 h 0 min");
    for (const auto& [seconds, text] :
         {std::pair(1, "59 min 59 s"), {1800, "29 min 59 s"}, {9999, "0 min 0 s"}}) {
        clock.Advance(seconds * 1000);
        // Several frames pass before the label is read, so it needn't be renewed in each of them.
        stage.Step(35);
        EXPECT_EQ(TextOf(cell, "time"), text);
        EXPECT_EQ(TextOf(over, "time"), "0 min 0 s");
    }
    EXPECT_FALSE(Shows(over, "words"));
}

TEST_F(Mailbox, MakesRoomForTextAndAttachment) {
    const std::string longText(2000, 'm');
    Show({{"a"},
          {"b", true, Pb::EnclosureStateNew, 9, longText,
           "items { id: 1 value: 5 } items { id: 2 value: 1 }"}});
    // The mail with the attachment is sorted first although it was given second.
    const Ref<Object> gift = Cells()[0], letter = Cells()[1];
    // These heights also give the distance expected between the two positions: half their sum, so
    // cells of 1000 and 500 would lie 750 apart, without a gap.
    const auto height = [](const Ref<Object>& object) { return Engine::Rectangle::Need(*object).Height(); };
    for (const Ref<Object>& cell : {gift, letter})
        EXPECT_NEAR(height(cell), height(cell->Descendant("body")) + 403, 0.1f);
    EXPECT_GT(height(gift), height(letter) + 400);
    EXPECT_FALSE(Shows(letter, "attached"));
    EXPECT_TRUE(Shows(gift, "attached"));
    EXPECT_EQ(gift->Descendant("items")->ChildCount(), 2);
    // The cells lie below one another.
    EXPECT_NEAR(gift->LocalPosition().y - letter->LocalPosition().y, (height(gift) + height(letter)) / 2, 1);
}

TEST_F(Mailbox, HandsOutAnAttachmentOnce) {
    Requests requests;
    Show({{"gift", true, Pb::EnclosureStateNew, 1, "Hello", "items { id: 1 value: 5 }"}});
    // Drops the request for the bodies, so the next look at the record shows what the tap alone
    // has sent.
    requests.Take();
    stage.Tap(Cells()[0]->Descendant("take"));
    stage.Step();
    EXPECT_EQ(requests.Take(), std::vector<std::string>{R"(Mail.OpenMailEnclosure ids: "gift")"});
    // Plays the server's consent, which names no mail. The cell shows it after the next refresh.
    Mails().RewardMailSuccess();
    Show();
    EXPECT_FALSE(Shows(Cells()[0], "take"));
    EXPECT_TRUE(Shows(Cells()[0], "taken"));
    EXPECT_FALSE(Shows(Cells()[0], "new"));
    Mails().UpdateUnReadMailCount();
    EXPECT_EQ(Mails().unReadMailCount, 0);
}

TEST_F(Mailbox, AsksBeforeItDeletes) {
    Requests requests;
    Show({{"letter"}, {"gift", true, Pb::EnclosureStateNew}});
    requests.Take();
    // The gift is on top and goes first, with a warning about what would be lost; the letter
    // follows without one.
    for (const bool hasGift : {true, false}) {
        stage.Tap(Cells()[0]->Descendant("delete"));
        stage.Step();
        const Ref<Object> dialog = stage.overlay->ChildByName("ConfirmPanel");
        ASSERT_TRUE(dialog && dialog->IsActive());
        EXPECT_EQ(Shows(dialog, "warning"), hasGift);
        // The tap on delete just opens the dialog. The request goes out after the tap on its
        // action.
        EXPECT_TRUE(requests.Take().empty());
        stage.Tap(dialog->Descendant("action"));
        stage.Step();
        EXPECT_EQ(requests.Take().size(), 1u);
        // The mail disappears when the server agrees, and without a call of Show: one cell is left
        // after the first round and none after the second.
        Mails().DeleteMail(*FromText<Pb::RemoveMailResponse>("success: true"));
        stage.Step();
        EXPECT_EQ(Cells().size(), hasGift ? 1u : 0u);
    }
    EXPECT_TRUE(Shows(menu, "empty"));
}

} // namespace
