/*
 * Puts notices straight into the player's NoticeData and checks how their screen sorts them, marks
 * them as read, ages them and follows their links and pictures. Add prepares a notice and Show
 * opens or refreshes the menu, so nothing appears before Show is called. What has been read is
 * kept in the preferences as well as announced by events. Helpers stand in for the world outside:
 * a device that notes the opened page, a script patch and a local server for pictures.
 */
#include <atomic>

#include "engine/core/Preferences.h"
#include "engine/device/Device.h"
#include "engine/draw/Texture.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "fixtures/Becomes.h"
#include "fixtures/HttpServer.h"
#include "fixtures/ScriptRunner.h"
#include "session/player/UiNoticeData.h"
#include "session/player/fixture/SignedIn.h"
#include "ui/framework/MenuBaseController.h"
#include "ui/framework/widgets/RichText.h"
#include "ui/player/notice/NoticeCellItemController.h"

using Client::UI::Notice::NoticeCellItemController;
using Engine::Object;
using Engine::Ref;

namespace {

class NoticeScreen : public SignedIn {
protected:
    NoticeScreen() { SignIn(""); }

    // The age is in seconds, and a negative one lies in the future. Further fields are appended
    // directly to "status: 1", so they must begin with a space.
    void Add(std::int64_t id, std::int64_t age, const std::string& more = "") {
        const auto notice = FromText<Pb::NoticeData>("status: 1" + more);
        // Keeps a content given in the further fields, such as a link, and fills in a plain one
        // otherwise.
        if (!notice->has_content()) notice->set_content("Hello");
        notice->set_notice_id(id);
        notice->set_title(std::to_string(id));
        notice->set_create_at(Now() - age * 1000);
        Player().NoticeData->Add(notice);
    }
    void Show() {
        if (!menu) menu = stage.Open("UI/Notice/NoticeUI");
        stage.Step();
        Client::UI::Arguments none;
        menu->Get<Client::UI::MenuBaseController>()->Refresh(none);
        stage.Step();
    }
    std::vector<Ref<Object>> Cells() {
        std::vector<Ref<Object>> cells;
        for (const auto& cell : menu->GetAllInChildren<NoticeCellItemController>())
            cells.push_back(cell->GetObject());
        return cells;
    }

    Ref<Object> menu;
};

TEST_F(NoticeScreen, AreReadOnceTheyWereShown) {
    Add(7, 20);
    Add(9, 10);
    // Made after both notices were added, so it records just what showing them causes: the count
    // falls from two to 1 and then to 0.
    EventLog events({"NoticeCount"});
    Show();
    EXPECT_EQ(events.Take(), (std::vector<std::string>{"NoticeCount 1", "NoticeCount 0"}));
    EXPECT_EQ(TextOf(Cells()[0], "title"), "9");
    // The mark is still there at the first showing, though the notice is already stored as read.
    // It goes at the next one.
    EXPECT_TRUE(Cells()[0]->Descendant("new")->IsActive());
    EXPECT_EQ(Engine::Preferences::Current().GetText("notice1001"), "9|7");
    Show();
    EXPECT_TRUE(events.Take().empty());
    EXPECT_FALSE(Cells()[0]->Descendant("new")->IsActive());
}

TEST_F(NoticeScreen, BeginAboveOnlyWhenThereIsANewOne) {
    for (int i = 1; i <= 9; ++i)
        Add(i, 100 - i);
    Show();
    const auto list = menu->Descendant("notices")->Get<Engine::ScrollView>();
    // The round without a new notice has to come first, as the tenth one stays in the list once it
    // was added.
    for (const bool isNew : {false, true}) {
        list->SetVerticalPosition(0.3f);
        stage.Step(2);
        if (isNew) Add(10, 1);
        Show();
        EXPECT_NEAR(list->VerticalPosition(), isNew ? 1 : 0.3f, 0.01f);
    }
}

TEST_F(NoticeScreen, AreThereForPatches) {
    Add(7, 20);
    Add(9, 10);
    ScriptRunner scripts;
    // The patch calls the original first, which fills the list, and then changes its first title.
    // That the native list shows "9 of 2" proves that scripts work on the same notices and not on
    // copies.
    scripts.Execute(R"(
        local name = "Client.UI.Notice.NoticeController"
        patch(name, "Refresh", function(self, ...)
            original(name, "Refresh")(self, ...)
            self.NoticeList[1].Title = self.NoticeList[1].Title .. " of " .. #self.NoticeList
        end))");
    Show();
    EXPECT_EQ(Player().NoticeData->ShowNoticeList.at(0)->title(), "9 of 2");
}

TEST_F(NoticeScreen, GrowOlder) {
    Add(1, 7200);
    Add(2, 10);
    Add(3, -60);
    Show();
    // The newest comes first, so cell 0 is the notice from the future, cell 1 the one of ten
    // seconds and cell 2 the one of two hours.
    const std::vector<Ref<Object>> cells = Cells();
    EXPECT_EQ(TextOf(cells[1], "time"), "0 min 11 s ago");
    EXPECT_EQ(TextOf(cells[2], "time"), "2 h 0 min ago");
    const std::string future = TextOf(cells[0], "time");
    clock.Advance(2000);
    stage.Step(61);
    EXPECT_EQ(TextOf(cells[1], "time"), "0 min 13 s ago");
    EXPECT_EQ(TextOf(cells[2], "time"), "2 h 0 min ago");
    // One big jump has to be caught up with: about 3613 seconds are shown as 1 h 0 min, with the
    // seconds dropped from an hour on.
    clock.Advance(3'600'000); // asleep
    stage.Step(35);
    EXPECT_EQ(TextOf(cells[1], "time"), "1 h 0 min ago");
    EXPECT_EQ(TextOf(cells[0], "time"), future);
}

// Takes the place of the device while it lives and keeps the address instead of opening it. The
// destructor uninstalls it, so nobody is left with a pointer to a dead object.
class Browser : public Engine::Device {
public:
    Browser() { Install(this); }
    ~Browser() override { Install(nullptr); }
    void OpenPage(std::string_view address) override { page = address; }
    std::string page;
};

TEST_F(NoticeScreen, LeadToThePagesTheyName) {
    Browser browser;
    Add(1, 10, " content: '<a href=https://example.org/news>Read more</a>'");
    Show();
    const auto words = Cells()[0]->Descendant("words")->Get<RichText>();
    // The touch goes to the middle of the link's first box, which has to be turned from the text's
    // own coordinates into those of the screen.
    const Engine::Vector2 link =
        words->GetRectangle().LocalToScreen(words->Links().at(0).boxes.at(0).Center());
    // A tap is a touch that begins and ends at the same point, with a frame after each so that the
    // screen can react.
    for (const auto phase : {Engine::TouchPhase::Began, Engine::TouchPhase::Ended}) {
        stage.Send(0, phase, link);
        stage.Step();
    }
    EXPECT_EQ(browser.page, "https://example.org/news");
}

TEST_F(NoticeScreen, ShowTheirOwnPictures) {
    const auto picture = [](int width) { return Engine::Texture(width, 4).ToPng(); };
    // Declared before the server whose handler refers to it, so it outlives the server. It is
    // atomic because test and handler may run on different threads.
    std::atomic<bool> isSlow = true;
    HttpServer server([&](HttpServer::Connection& connection) {
        // Holds back the answer for the late picture until the test releases it. The widths, 8 for
        // the late and 16 for the quick one, tell later which picture a cell got.
        if (connection.request.starts_with("GET /late.png")) Becomes([&] { return !isSlow; }, [] {});
        connection.Reply(200, picture(connection.request.starts_with("GET /late.png") ? 8 : 16));
    });
    const auto widthIn = [&](const Ref<Object>& cell) {
        const Ptr<Engine::Texture> shown = cell->Descendant("picture")->Get<Engine::RawImage>()->GetTexture();
        return shown ? shown->Width() : 0;
    };
    const auto waitFor = [&](const Ref<Object>& cell) {
        // The stage must go on stepping while the test waits, so that the screen can take up the
        // loaded picture.
        Becomes([&] { return widthIn(cell) > 0; }, [this] { stage.Step(); });
    };
    Add(1, 20, " picture_path: '" + server.Url("/late.png") + "'");
    Show();
    const Ref<Object> first = Cells()[0];
    // The newer notice moves to the top and takes over the cell in which the late picture is still
    // awaited; the first notice moves down to cell 1.
    Add(2, 10, " picture_path: '" + server.Url("/quick.png") + "'");
    Add(3, 30);
    Show();
    waitFor(first);
    // Released after the top cell has its quick picture. The late one must then land in cell 1 and
    // leave the 16 in the top cell alone.
    isSlow = false;
    waitFor(Cells()[1]);
    EXPECT_EQ(widthIn(first), 16);
    EXPECT_EQ(widthIn(Cells()[1]), 8);
    EXPECT_FALSE(Cells()[2]->Descendant("picture")->IsActive());
}

} // namespace
