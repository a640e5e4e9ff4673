/*
 * Signs a player in through local web and game services and checks where that leaves the client.
 * SignIn comes first in each test, because the later steps read the player id and the connection
 * that it sets up. One test then cuts the connection and expects a request to work again without a
 * second SignIn; the other lets the same account log in from another client and expects to end in
 * the loading scene.
 */
#include "foundation/timing/Date.h"
#include "localworld/Services.h"
#include "localworld/fixture/Guest.h"
#include "session/service/ServiceUtil.h"
#include "session/service/fixture/SessionStage.h"

namespace {

// The way of a player from the list of servers into the hall, with the services of this machine.
class LoginTest : public testing::Test, protected ClientStage {
protected:
    LoginTest() {
        // Has to be set before SignIn calls InitServer. The services member is already built when
        // this body runs.
        OnlineManager::GateServerUrl = "http://" + services.web.Host() + "/gate/servers?serverTag=x";
    }

    void SignIn() {
        Listen({"OnLoginSuccess"});
        OnlineManager& online = OnlineManager::ShareManager();
        online.SetAccountChannelData(
            nullptr, MakePtr<OnlineManager::Account>(OnlineManager::Account{"UDID", "phone", ""}),
            std::nullopt);
        online.InitServer([&online] { online.Login(); });
        ASSERT_TRUE(Until([this] { return !events.empty(); })) << Dialog();
    }

    // Declared before services, which takes its path; as members go in reverse order, the folder
    // outlives them.
    TemporaryFolder resources;
    LocalWorld::Services services{ClientProtocol(), resources.Path()};
};

TEST_F(LoginTest, LeadsIntoTheHallAndThroughACut) {
    SignIn();
    const PlayerData& player = PlayerData::Instance();
    EXPECT_EQ(player.Info()->id(), OnlineManager::ShareManager().PlayerId);
    EXPECT_TRUE(player.CurrentTankEntity());
    ServiceUtil::SendReady();
    EXPECT_TRUE(Until([&] { return player.Ready; }));

    services.world.service.Cut();
    ASSERT_TRUE(Until([this] { return WarnsOfNetwork(); }));
    Pass(2001);
    ASSERT_TRUE(Until([] {
        // Fetched anew on each poll, since after the cut it may be null or another one.
        const Ptr<ServiceConnection> connection = OnlineManager::ShareManager().Connection();
        return connection && connection->IsAuthed();
    }));
    Listen({"ChangeNameSuccess"});
    ServiceUtil::UpdateNickName("Bodo");
    EXPECT_TRUE(Until([this] { return events.back() == "ChangeNameSuccess"; })) << Toast();
    EXPECT_EQ(Dialog(), "");
}

TEST_F(LoginTest, EndsWhenTheAccountSignsInElsewhere) {
    SignIn();
    const std::int64_t id = OnlineManager::ShareManager().PlayerId;
    services.world.service.Run([&] { services.world.service.tokens.Add("another", id); });
    Guest other(services.world.service.Port());
    other.Ask<Pb::LoginResponse>("Player.Login",
                                 Filled<Pb::LoginRequest>([](auto& login) { login.set_token("another"); }));
    EXPECT_TRUE(Until([this] { return Dialog() == Text("E_OTHER_DEVICE"); }));
    Frames(5);
    EXPECT_FALSE(WarnsOfNetwork());
    TapDialog();
    EXPECT_EQ(scenes.back(), "Loading");
}

} // namespace
