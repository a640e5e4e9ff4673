/*
 * Drives the panel for choosing a server on a test stage, with servers made by hand instead of a
 * list from the web. The fixture installs its own preferences, adds the object that holds the
 * notice and opens the panel; the tests then call the presenter directly or tap the panel's
 * buttons. What the player is told is read from the tip in the overlay, and what is remembered
 * from the preferences. Both the installed preferences and the OnlineManager are shared beyond one
 * test, so the destructor resets them.
 */
#include "engine/core/Preferences.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "fixtures/InterfaceStage.h"
#include "fixtures/OnePanel.h"
#include "startup/GameResUpdateManager.h"
#include "startup/loading/SeverSelectPresenter.h"

using namespace Client;
using Client::UI::Loading::SeverSelectPresenter;
using Server = OnlineManager::Server;

namespace {

Ptr<Server> MakeServer(const char* id, ServerRunStatus load = ServerRunStatus::Fluent,
                       ServerStatus status = ServerStatus::Open) {
    const auto server = MakePtr<Server>();
    server->ServerId = id;
    server->Name = std::string("Server ") + id;
    server->RunStatus = load;
    server->Status = status;
    // Open servers carry a notice too, so a test that wants a server without one has to clear it.
    server->Notice = "Back at noon";
    return server;
}

class ServerSelection : public testing::Test, protected OnePanel {
protected:
    ServerSelection() {
        Engine::Preferences::Install(&preferences);
        updates = stage.world.Create("Updates")->Add<GameResUpdateManager>();
        panel = stage.Open("UI/Loading/ServerSelection");
        presenter = panel->Get<SeverSelectPresenter>();
        stage.Step();
    }
    ~ServerSelection() override {
        // A test sets UsingSeverId on the shared manager, which mustn't reach the next test.
        OnlineManager::Clear();
        // The installed pointer leads to a member that is destroyed right after this body.
        Engine::Preferences::Install(nullptr);
    }

    // A tip that is hidden counts as none, so an old message can't pass for a new one.
    std::string Tip() {
        const auto tip = stage.overlay->ChildByPath("TipsUI/bubble/text");
        return tip && tip->IsActiveInScene() ? tip->Get<Engine::Text>()->GetText() : "";
    }

    // Declared before the stage and so destroyed after it: members go in reverse order.
    Engine::Preferences preferences;
    InterfaceStage stage;
    Engine::Ref<GameResUpdateManager> updates;
    Engine::Ref<SeverSelectPresenter> presenter;
};

} // namespace

TEST_F(ServerSelection, ShowsTheNoticeBelowItsFirstLine) {
    const auto box = panel->ChildByPath("Edges/noticeBox");
    // On the left the whole notice, on the right what the box's text becomes: the first line is
    // dropped, spaces no longer break, and each remaining line ends with a line break.
    const std::pair<const char*, const char*> notices[] = {{"", ""},
                                                           {"only one line", ""},
                                                           {"one line\n", "\n"},
                                                           {"v1\nHello you\nBye", "Hello\u00a0you\nBye\n"}};
    for (const auto& [notice, shown] : notices) {
        updates->NoticeText = notice;
        presenter->SetCurrentServerName(*MakeServer("1"));
        // Compares the first character: the end of an empty text and a line break are both below
        // the space, so only "Hello..." is expected to open the box.
        EXPECT_EQ(box->IsActive(), *shown > ' ') << notice;
        EXPECT_EQ(box->Descendant("notice")->Get<Engine::Text>()->GetText(), shown);
    }
}

TEST_F(ServerSelection, ListsTheOneInUseFirstThenByNumber) {
    OnlineManager::ShareManager().UsingSeverId = "7";
    presenter->CreateServerList({MakeServer("10"), MakeServer("2"), MakeServer("7"), MakeServer("1")});
    // The second list is shorter, so the row of "1" must not stay visible. Sorted as text, "10"
    // would come before "2".
    presenter->CreateServerList({MakeServer("10"), MakeServer("2"), MakeServer("7")});
    std::vector<std::string> shown;
    for (const auto& row : panel->ChildByPath("servers/window/list/content")->Children())
        if (row->IsActive()) shown.push_back(row->Name());
    EXPECT_EQ(shown, (std::vector<std::string>{"7", "2", "10"}));
}

TEST_F(ServerSelection, LetsNobodyOnWithoutAgreementOrOntoAServerThatIsFullOrClosed) {
    presenter->SetCurrentServerName(*MakeServer("1"));
    Tap("login/enter");
    EXPECT_EQ(Tip(), "Please accept the agreements first.");
    // Stays accepted for the later taps, which can then fail only because of the server.
    Tap("login/row/accepted");
    presenter->SetCurrentServerName(*MakeServer("1", ServerRunStatus::Full));
    Tap("login/enter");
    EXPECT_EQ(Tip(), "This server is full.");
    presenter->SetCurrentServerName(*MakeServer("1", ServerRunStatus::Fluent, ServerStatus::Close));
    Tap("login/enter");
    EXPECT_EQ(Tip(), "Back at noon");
    const auto silent = MakeServer("1", ServerRunStatus::Fluent, ServerStatus::Close);
    silent->Notice.clear();
    presenter->SetCurrentServerName(*silent);
    Tap("login/enter");
    EXPECT_EQ(Tip(), "This server is closed for now.");
    // None of the refused attempts may leave the acceptance in the preferences.
    EXPECT_EQ(preferences.GetInt("redYinsi"), 0);
}

TEST_F(ServerSelection, AgreementsAreReadAndAccepted) {
    presenter->ClickShouCe();
    stage.Step();
    const auto manual = panel->ChildByName("manual");
    EXPECT_TRUE(manual->IsActive());
    int lines = 0;
    for (const auto& line : manual->Descendant("article")->Parent()->Children())
        lines += line->IsActive() ? 1 : 0;
    EXPECT_GT(lines, 5);
    presenter->ClickSure();
    EXPECT_FALSE(manual->IsActive());
    EXPECT_TRUE(panel->ChildByPath("login/row/accepted")->Get<Engine::Toggle>()->IsOn());
    EXPECT_EQ(preferences.GetInt("redYinsi"), 0) << "remembered before the game was entered";
}
