/*
 * Checks the panel where a new player picks his name: what it sends to the service, and which name
 * the player data holds before, after and without an answer. The fixture signs in under an old
 * name and opens the panel. How the service will answer has to be set before a name is confirmed,
 * because Confirm waits for the service.
 */
#include "data/records/ErrorCode.h"
#include "engine/ui/TextInput.h"
#include "program/GameManager.h"
#include "proto/system.pb.h"
#include "session/service/fixture/SessionStage.h"

using Engine::Ref;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class PickUpNameTest : public testing::Test, protected SessionStage {
protected:
    PickUpNameTest() {
        LogIn();
        PlayerData::Instance().Info()->set_name("Player10203");
        Client::GameManager::Instance()->EnterNewbie();
        stage.Step();
        panel = stage.canvas->Descendant("PickUpName");
    }
    // Types and confirms the name. Gives what the service was asked.
    std::vector<std::string> Confirm(const std::string& name) {
        // Earlier requests are dropped first, so the result holds only what this tap has sent.
        // Blanks alone send nothing and give an empty list.
        Forget();
        const Ref<Engine::Object> input = panel->Descendant("name");
        input->Get<Engine::TextInput>()->SetText("");
        stage.Type(input, name);
        stage.Tap(panel->Descendant("sure"));
        AwaitService();
        return Asked();
    }
    static std::string Name() { return PlayerData::Instance().Info()->name(); }

    Ref<Engine::Object> panel;
};

TEST_F(PickUpNameTest, SendsTheNameWithoutTheBlanksAroundIt) {
    EXPECT_THAT(Confirm("   "), IsEmpty());
    Answer("System.DoNewbieStep", Filled<Pb::DoNewbieStepResponse>([](auto& done) { done.set_step(1); }));
    // ö and · take two bytes each in UTF-8, so the four characters that are left go out with the
    // length 6.
    EXPECT_THAT(Confirm("  Kö·7 "),
                ElementsAre(R"(System.DoNewbieStep step: 1 data: "\n\006K\303\266\302\2677\022\002CN")"));
    EXPECT_EQ(Name(), "Kö·7");
    EXPECT_FALSE(panel->IsActive());
}

TEST_F(PickUpNameTest, KeepsTheOldNameWhenTheNewOneIsRefused) {
    Answer("System.DoNewbieStep", Reply::Error(ErrorCode::ErrNameDuplicate));
    EXPECT_EQ(Confirm("Ann").size(), 1u);
    EXPECT_EQ(Name(), "Player10203");
    EXPECT_EQ(Toast(), Error(ErrorCode::ErrNameDuplicate));
    EXPECT_TRUE(panel->IsActiveInScene());

    // The name changes before any answer: it is Bo at once, and goes back when the wait has run
    // out.
    Answer("System.DoNewbieStep", Reply::Drop());
    Confirm("Bo");
    EXPECT_EQ(Name(), "Bo");
    Pass(12'001);
    EXPECT_TRUE(Until([] { return Name() == "Player10203"; })) << "nobody has answered";

    service.Cut();
    Until([] { return !OnlineManager::ShareManager().Connection()->IsConnected(); });
    stage.Tap(panel->Descendant("sure"));
    EXPECT_EQ(Name(), "Player10203") << "nobody was asked";
}

// The answer to the first name was lost with the connection, and he has chosen another one since.
TEST_F(PickUpNameTest, KeepsTheNameThatWasAcceptedLast) {
    Answer("System.DoNewbieStep", Reply::Drop());
    Confirm("Ann");
    service.Cut();
    ASSERT_TRUE(Until([this] { return WarnsOfNetwork(); }));
    Pass(2001);
    ASSERT_TRUE(Until([this] { return IsAsked("Player.GetSocialData"); }));
    AwaitService(); // it has told what he missed
    Answer("System.DoNewbieStep", Filled<Pb::DoNewbieStepResponse>([](auto& done) { done.set_step(1); }));
    EXPECT_EQ(Confirm("Bo").size(), 1u);
    // With the 2001 from before this makes 12,001, after which the test above finds an unanswered
    // name taken back. Ann's wait must not undo Bo.
    Pass(10'000);
    Frames(5);
    EXPECT_EQ(Name(), "Bo");
}

} // namespace
