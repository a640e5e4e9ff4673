/*
 * Runs a client against a service over loopback sockets and checks what reaches the client's
 * events and handlers on login, errors, time-outs, lost connections and large messages. What the
 * sockets receive waits until Frame processes it, and Frame also checks the timers, so the tests
 * decide when the client reacts. Time-outs follow a manual clock that Pass moves on, while Until
 * waits in real time for the network with that clock standing still. The service's commands and
 * the list of what it was asked are reached through service.Run, which is done with its work when
 * it returns. Most tests begin with LogIn, which clears the records, so that they hold only what
 * follows.
 */
#include <algorithm>
#include <chrono>
#include <future>
#include <thread>

#include <asio/write.hpp>

#include "engine/core/Clock.h"
#include "engine/core/EngineLog.h"
#include "fixtures/Becomes.h"
#include "foundation/timing/Date.h"
#include "foundation/timing/TimerManager.h"
#include "localworld/game/GameService.h"
#include "proto/profile.pb.h"
#include "proto/system.pb.h"
#include "session/net/ClientManager.h"
#include "session/net/ErrorCodes.h"
#include "session/net/NetworkBitConverter.h"
#include "session/net/fixture/Handlers.h"
#include "session/net/fixture/Service.h"

using namespace std::chrono_literals;
using Corvane::Tidewire::Common::Net::EndPoint;
using LocalWorld::Reply;
using LocalWorld::Visitor;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// A client and its service on this machine. The client's frames are run by hand, and its clock is too, so
// that time-outs take no time.
class ConnectionTest : public testing::Test {
protected:
    // Sets up the token the service accepts, the number of tries, and the events, all before a
    // test connects.
    ConnectionTest() {
        // The list is static and would still hold the calls of the test before.
        TestHandlers::Handler::Calls().clear();
        service.Run([this] { service.tokens.Add("secret", 10203); });
        client.Client->RetryTimes = 5;
        client.Events = {.OnConnected =
                             [this](bool success, const std::string&) {
                                 // Called for each try to connect, whether it succeeded or not.
                                 events.push_back(success ? "connected" : "refused");
                                 // With logsIn off, a test is connected but not logged in and can
                                 // send the login itself.
                                 if (!success || !logsIn) return;
                                 const auto login = MakePtr<Pb::LoginRequest>();
                                 login->set_token(token);
                                 const auto recheck = MakePtr<Pb::RecheckSessionRequest>();
                                 recheck->set_token(token);
                                 client.Connection()->Id = 10203;
                                 // Exchange returns the old value and sets the flag: the first
                                 // connection logs in, each later one has its session checked
                                 // again. RequestFirst lets both overtake requests that wait for
                                 // the login.
                                 if (std::exchange(wasIn, true))
                                     client.Connection()->RequestFirst("Player.RecheckSession", recheck);
                                 else
                                     client.Connection()->RequestFirst("Player.Login", login);
                             },
                         .OnDisconnected = [this] { events.push_back("disconnected"); },
                         .OnNetworkBrokened = [this] { events.push_back("broken"); },
                         .OnError =
                             [this](const Ptr<ServicePacket>& packet) {
                                 // An error without text leaves the blank at the end, as in "error
                                 // 17 ".
                                 events.push_back("error " + std::to_string(packet->Error) + " " +
                                                  packet->BodyDesc());
                             },
                         .OnBeforeInvokeHandler = [this](const Ptr<ServicePacket>&) { ++before; }};
    }
    // The timers belong to a singleton that outlives the test. Left there, they could fire in the
    // next test for a client that is gone.
    ~ConnectionTest() override { TimerManager::Instance().RemoveAll(); }

    // Packets come before timers, so a response that is already queued has its turn before its
    // request can time out in the same frame.
    void Frame() {
        client.ProcessPackets();
        TimerManager::Instance().Check();
    }
    // The short real sleep gives the sockets' threads time to work; the manual clock doesn't move.
    void Frames(int count) {
        for (int i = 0; i < count; ++i) {
            Frame();
            std::this_thread::sleep_for(1ms);
        }
    }
    // Moves the clock in steps of at most 200 ms, with two frames after each: 11,999 ms are 59
    // full steps and one of 199. In a single jump, all timers on the way would be due at once, and
    // a timer set by another would start too late.
    void Pass(std::int64_t milliseconds) {
        for (constexpr std::int64_t kStep = 200; milliseconds > 0; milliseconds -= kStep) {
            clock.Advance(std::min(milliseconds, kStep));
            Frames(2);
        }
    }
    // The service sends something that nobody handles, as one that is silent altogether counts as lost.
    void ShowLife(std::int64_t player = 10203) {
        // Taken before the push, or the packet might already be counted when the comparison
        // starts.
        const std::uint64_t before = client.Connection()->SignsOfLife();
        service.Push(player, "Game.NotifyGo", nullptr);
        ASSERT_TRUE(Until([&] { return client.Connection()->SignsOfLife() > before; }));
    }
    // Runs frames until the condition holds and returns whether it did. As the manual clock stands
    // still, waiting here brings no time-out nearer.
    template <class Condition>
    bool Until(Condition condition) {
        return Becomes(condition, [this] { Frame(); });
    }
    // Only starts connecting; the result arrives in a later frame through OnConnected.
    void Connect() { client.Connect(EndPoint(asio::ip::address_v4::loopback(), service.Port())); }
    // Waits for the service's consent and not just for the connection. The login's own event, call
    // and count are then wiped, so that tests can compare whole lists.
    void LogIn() {
        Connect();
        ASSERT_TRUE(Until([this] { return client.IsConnected() && client.Connection()->IsAuthed(); }));
        Calls().clear();
        events.clear();
        before = 0;
    }
    static std::vector<std::string>& Calls() { return TestHandlers::Handler::Calls(); }

    static Ptr<Pb::NameNation> Name(const std::string& name) {
        const auto request = MakePtr<Pb::NameNation>();
        request->set_name(name);
        return request;
    }
    // Sends at once without waiting for a login; false means that the request wasn't accepted.
    bool Rename(const std::string& name) {
        return client.Connection()->RequestAsync("Player.UpdateNickName", Name(name));
    }
    // The service gives every name back in capitals.
    void AnswerNames() {
        service.Run([this] {
            service.commands.On<Pb::NameNation>(
                "Player.UpdateNickName", [this](Visitor&, const Pb::NameNation& name) {
                    // Runs as part of the service's work, which is why tests read the list through
                    // Asked.
                    asked.push_back(name.name());
                    const auto answer = MakePtr<Pb::PbString>();
                    for (const char letter : name.name())
                        answer->mutable_value()->push_back(static_cast<char>(std::toupper(letter)));
                    return Reply(answer);
                });
        });
    }
    // The copy is made inside the service's run, since its handlers write the same list.
    std::vector<std::string> Asked() {
        std::vector<std::string> copy;
        service.Run([&] { copy = asked; });
        return copy;
    }

    // The order of these members matters: log and manual clock are in place before service and
    // client are built, and as members are destroyed in reverse, they outlast both.
    Engine::LogCapture log;
    Engine::ManualClock clock;
    Engine::ClockScope clockScope{clock};
    LocalWorld::GameService service{ClientProtocol()};
    ClientManager client{ClientProtocol(), typeid(TestHandlers::Handler)};
    std::vector<std::string> events;
    std::vector<std::string> asked; // what the service was asked
    std::string token = "secret";
    bool logsIn = true;
    bool wasIn = false;
    // How many packets were announced by OnBeforeInvokeHandler since the start or the last LogIn.
    int before = 0;
};

} // namespace

// Both names are requested before the client has even sent its login, yet the login arrives first
// and the names follow in their order.
TEST_F(ConnectionTest, TheLoginPassesRequestsThatWaitForIt) {
    AnswerNames();
    Connect();
    // Connected, but the main thread hasn't heard of it: here a player may already press a button.
    while (!client.IsConnected())
        TimerManager::Instance().Check();
    // Only timers ran in the loop above, not ProcessPackets. OnConnected therefore hasn't been
    // called, and these two requests wait in front of a login that doesn't exist yet.
    EXPECT_TRUE(client.Connection()->RequestWhenAuthed("Player.UpdateNickName", Name("ann")));
    EXPECT_TRUE(client.Connection()->RequestWhenAuthed("Player.UpdateNickName", Name("bo")));
    EXPECT_FALSE(client.Connection()->Notify("Player.NotifyNewbie", nullptr));
    ASSERT_TRUE(Until([] { return Calls().size() == 3; }));
    EXPECT_THAT(Calls(), ElementsAre("Login 10203", "UpdateNickName ann ANN", "UpdateNickName bo BO"));
    EXPECT_THAT(events, ElementsAre("connected"));
    // One for the login and one for each name.
    EXPECT_EQ(before, 3);
    // The login was sent with this token, which must not show up in the log.
    EXPECT_FALSE(log.Contains("secret"));
}

TEST_F(ConnectionTest, AStrangerGetsErrors) {
    token = "guessed";
    Connect();
    ASSERT_TRUE(Until([this] { return events.size() == 2; }));
    // A token the service doesn't know brings error 5, but the connection stays open.
    EXPECT_THAT(events, ElementsAre("connected", "error 5 "));
    // Unlike RequestWhenAuthed, this doesn't wait, so the service gets the request of someone who
    // isn't logged in and answers with error 6.
    Rename("ann");
    ASSERT_TRUE(Until([this] { return events.size() == 3; }));
    EXPECT_EQ(events.back(), "error 6 ");
}

TEST_F(ConnectionTest, WhoGetsAResponse) {
    AnswerNames();
    // Each command takes its replies in turn and repeats the last one: the first request for a
    // profile gets an empty answer, the second and the third get error 7.
    service.Run([this] {
        service.commands.Script(R"({
            "Player.GetPlayerProfile": [{}, {"error": 7, "text": "L1-No"}],
            "Player.ChangeAvatar": [{"push": {"Player.NotifyNewbie": {"value": -4}, "Game.GetGo": "four"}}],
            "Player.GetSocialData": [{}]})");
    });
    LogIn();
    const auto& connection = client.Connection();
    std::vector<std::string> functions;
    const auto onName = [&](const Ptr<Pb::PbString>& name) { functions.push_back(name->value()); };
    const auto onError = [&](std::uint16_t code, const PacketBody& text) {
        functions.push_back(std::to_string(code) + text.ToText());
    };
    // The request's functions are called before the handler's method: one takes answers, the other errors.
    connection->RequestAsync<Pb::PbString>("Player.UpdateNickName", Name("ann"), onName, onError);
    // An answer without a body still gives the function a message with nothing set, never null, so
    // it can be read without a check.
    connection->RequestAsync<Pb::PbPlayerSocialData>("Player.GetSocialData", nullptr, [&](const auto& data) {
        functions.push_back(data->has_team_data() ? "team" : "no team"); // the answer had no body
    });
    ASSERT_TRUE(Until([&] { return functions.size() == 2; }));
    EXPECT_THAT(functions, ElementsAre("ANN", "no team"));
    // Responses taken by a request's own functions aren't announced and don't reach the handler.
    EXPECT_EQ(before, 0);

    // Three requests, three ways: the empty answer goes to the handler, the first error to the
    // request's own onError, and the second error, which has no function, to the OnError event.
    connection->RequestAsync("Player.GetPlayerProfile", MakePtr<Pb::PbInt64>());
    connection->RequestAsync<Pb::PlayerProfile>("Player.GetPlayerProfile", MakePtr<Pb::PbInt64>(), nullptr,
                                                onError);
    connection->RequestAsync("Player.GetPlayerProfile", MakePtr<Pb::PbInt64>());
    ASSERT_TRUE(Until([&] { return events.size() == 1; }));
    EXPECT_THAT(Calls(), ElementsAre("no profile"));
    EXPECT_EQ(functions.back(), "7L1-No");
    EXPECT_THAT(events, ElementsAre("error 7 L1-No"));
    // The first and the third; the second was taken by onError.
    EXPECT_EQ(before, 2);

    // A method that can't be bound gets nothing; one that fails stops nobody else.
    Calls().clear();
    // The response itself finds no usable method, since the one for it doesn't return void. The
    // two messages pushed along with it still arrive.
    connection->RequestAsync("Player.ChangeAvatar", nullptr);
    ASSERT_TRUE(Until([] { return Calls().size() == 2; }));
    EXPECT_THAT(Calls(), ElementsAre("NotifyNewbie -4", "GetGo 4"));
    EXPECT_TRUE(log.Contains("cmd:[0A88] msg:no such step"));
    EXPECT_TRUE(log.Contains("Player.ChangeAvatar Method return type  must be void"));
    EXPECT_TRUE(log.Contains("method Player.SetDecoration mismatched parameter response type: "
                             "Pb.SimpleResponse != Pb::PbInt32"));

    // A name the protocol doesn't know is refused at once, with a line in the log.
    EXPECT_FALSE(connection->RequestAsync("Player.Nothing", nullptr));
    EXPECT_TRUE(
        log.Contains("safe request asyc with error unknown command with name Player.Nothing in file"));
}

// The service keeps back its answer and gives it only after the client has stopped waiting.
TEST_F(ConnectionTest, ARequestWithoutAnswerTimesOutOnce) {
    std::function<void()> answer;
    service.Run([&] {
        service.commands.On("Player.UpdateNickName", [&](Visitor& visitor, const ServicePacket& request) {
            // The request is captured by value, as the closure is called long after the handler
            // has returned.
            answer = [peer = visitor.Connection(), request] {
                peer->Response(request, MakePtr<Pb::PbString>());
            };
            asked.push_back("unanswered");
            return Reply::Drop();
        });
    });
    LogIn();
    Rename("ann");
    // The clock may only move once the service has the request, or the answer to be kept wouldn't
    // exist yet.
    ASSERT_TRUE(Until([this] { return !Asked().empty(); }));
    ShowLife();
    // The limit is 12,000 ms: nothing happens at 11,999, and the single millisecond further down
    // brings error 17.
    Pass(11'999);
    EXPECT_THAT(events, IsEmpty());
    Date::SetServerClock(8, 3'600'000); // an hour ahead: a delay stays as long as it was
    Frames(5);
    EXPECT_THAT(events, IsEmpty());
    Pass(1);
    EXPECT_THAT(events, ElementsAre("error 17 "));
    // The server clock is static and would stay an hour ahead for the tests that follow.
    Date::SetServerClock(8, 0);

    // The answer comes after all, and to nobody.
    service.Run(answer);
    // The time-out has already removed the request's callback, so the late packet is logged and
    // dropped.
    ASSERT_TRUE(Until([this] { return log.Contains("no callback for packet id="); }));
    // Another full limit passes to show that the same request isn't reported twice.
    Pass(12'000);
    EXPECT_THAT(events, ElementsAre("error 17 "));
    EXPECT_THAT(Calls(), IsEmpty());
}

// The limit counts from the request, even while it still waits for the login and nothing was sent.
TEST_F(ConnectionTest, ATimedOutRequestIsNotSentAnyMore) {
    AnswerNames();
    logsIn = false;
    Connect();
    ASSERT_TRUE(Until([this] { return events.size() == 1; }));
    const auto& connection = client.Connection();
    // OnConnected sets this before it logs in; with logsIn off the test has to do it.
    connection->Id = 10203;
    connection->RequestWhenAuthed("Player.UpdateNickName", Name("late"));
    // The service doesn't know the player yet, so the push goes to 0 and not to the usual id.
    ShowLife(0);
    Pass(12'000);
    EXPECT_THAT(events, ElementsAre("connected", "error 17 "));
    connection->RequestWhenAuthed("Player.UpdateNickName", Name("ann"));
    const auto login = MakePtr<Pb::LoginRequest>();
    login->set_token(token);
    connection->RequestFirst("Player.Login", login);
    ASSERT_TRUE(Until([] { return Calls().size() == 2; }));
    // The login released what was waiting, and "late" was no longer there.
    EXPECT_THAT(Asked(), ElementsAre("ann"));
}

TEST_F(ConnectionTest, TheSameIdTwice) {
    service.Run([this] { service.commands.Script("Player.UpdateNickName", {Reply::Drop()}); });
    LogIn();
    const auto& connection = client.Connection();
    // Both requests are given the id 7. A response is matched by its id, so the second is refused
    // while the first is pending.
    EXPECT_TRUE(connection->RequestAsync("Player.UpdateNickName", Name("ann"), 7));
    EXPECT_FALSE(connection->RequestAsync("Player.UpdateNickName", Name("bo"), 7));
    ShowLife();
    Pass(12'000);
    EXPECT_THAT(events, ElementsAre("error 17 ")) << "the refused one has no time-out";
}

TEST_F(ConnectionTest, ALostConnectionComesBack) {
    AnswerNames();
    LogIn();
    // A copy of the pointer and not a reference, which would follow the client if it exchanged the
    // object and make the comparison below say nothing.
    const Ptr<ServiceConnection> connection = client.Connection();
    service.Cut();
    ASSERT_TRUE(Until([] { return !Calls().empty(); }));
    EXPECT_THAT(events, ElementsAre("disconnected", "connected"));
    // No second login: wasIn was set by the first connection.
    EXPECT_THAT(Calls(), ElementsAre("RecheckSession"));
    EXPECT_EQ(client.Connection(), connection);
    // Login and recheck took one id each; starting again at 1, a new request could meet the id of
    // an old one.
    EXPECT_EQ(connection->CurrentPkgId(), 3); // goes on counting

    // The retries and the report of a broken network are called off.
    Pass(20'000);
    EXPECT_EQ(events.size(), 2u);
    Rename("ann");
    ASSERT_TRUE(Until([] { return Calls().size() == 2; }));
}

// The first try is one of the five. Each refusal is followed by a pause of 2,000 ms, the last one
// too, and only then is the network reported as broken: 5 * 2,000 = 10,000 ms in all.
TEST_F(ConnectionTest, AfterFiveTriesTheNetworkIsBroken) {
    service.Refuse(true);
    Connect();
    for (std::size_t tries = 1; tries <= 5; ++tries) {
        ASSERT_TRUE(Until([&] { return events.size() == tries; }));
        // One millisecond short of the pause, nothing new may have happened.
        Pass(1999);
        EXPECT_EQ(events.size(), tries);
        EXPECT_EQ(events.back(), "refused");
        Pass(1);
    }
    ASSERT_TRUE(Until([this] { return events.size() == 6; }));
    EXPECT_EQ(events.back(), "broken");
    // The service would accept again, but after the report the client makes no further tries.
    service.Refuse(false);
    Pass(60'000);
    EXPECT_EQ(events.size(), 6u);
}

TEST_F(ConnectionTest, GivesUpAServiceThatDoesNotAnswerAtAll) {
    asio::io_context context;
    // Port 0 lets the system choose a free one, which local_endpoint then tells.
    const EndPoint place(asio::ip::address_v4::loopback(), 0);
    asio::ip::tcp::acceptor door(context, place.protocol());
    door.bind(place);
    door.listen(0);
    asio::ip::tcp::socket first(context); // fills the service's queue of connections
    first.connect(door.local_endpoint());
    client.Connect(door.local_endpoint());
    // The client gives up at about 10 seconds: nothing after 9,900 ms, the report by 10,100.
    Pass(9'900);
    EXPECT_THAT(events, IsEmpty());
    Pass(200);
    EXPECT_TRUE(Until([this] { return !events.empty(); }));
    // A try that hangs isn't reported as refused and isn't repeated.
    EXPECT_THAT(events, ElementsAre("broken"));
}

// The first request is sent at 0 ms and the second at 6,000, both into a dead connection. When the
// first runs out at 12,000 without any sign of life, the client disconnects and connects again.
TEST_F(ConnectionTest, ReplacesAConnectionThatDiedUnnoticed) {
    AnswerNames();
    LogIn();
    service.CutUnnoticed();
    Rename("ann");
    Pass(6'000);
    Rename("bo");
    // This makes 11,900 ms since the first request; the next 200 take it past its limit.
    Pass(5'900);
    EXPECT_THAT(events, IsEmpty());
    Pass(200);
    ASSERT_TRUE(Until([] { return !Calls().empty(); }));
    EXPECT_THAT(events, ElementsAre("disconnected", "error 17 ", "connected"));
    // Now at 18,100 ms, and the second request ran out at 18,000. It adds its own error, the
    // fourth event, but the connection has changed since and must stay.
    Pass(6'000);
    EXPECT_EQ(events.size(), 4u) << "the second request ends, and not the new connection";
    Rename("cy");
    ASSERT_TRUE(Until([] { return Calls().size() == 2; }));
    // The other call is the session's recheck after the reconnect.
    EXPECT_EQ(Calls().back(), "UpdateNickName cy CY");
}

// Two requests are still open when the client disconnects. Their time-outs have to go with the
// connection, or errors would follow within the 60 seconds.
TEST_F(ConnectionTest, AClosedConnectionIsSilent) {
    service.Run([this] { service.commands.Script("Player.UpdateNickName", {Reply::Drop()}); });
    LogIn();
    const Ptr<ServiceConnection> connection = client.Connection();
    Rename("ann");
    Rename("bo");
    client.Disconnect();
    EXPECT_FALSE(client.IsConnected());
    EXPECT_FALSE(connection->RequestAsync("Player.UpdateNickName", Name("cy")));
    Pass(60'000);
    EXPECT_THAT(events, ElementsAre("disconnected"));
    // The service sees the socket close and lets go of its visitor.
    EXPECT_TRUE(Until([this] { return service.VisitorCount() == 0; }));
}

TEST_F(ConnectionTest, AnotherThreadMayWaitForItsResponse) {
    service.Run([this] {
        service.commands.Script(R"({"Player.UpdateNickName": [{"reply": {"value": "ANN"}}, {"error": 7}],
                                    "Player.Share": [{}]})");
        service.commands.On("Player.GetSocialData", [this](Visitor&, const ServicePacket&) {
            asked.push_back("unanswered");
            return Reply::Drop();
        });
    });
    LogIn();
    const Ptr<ServiceConnection> connection = client.Connection();
    const auto ask = [&](const char* command) {
        // Captures by value, so the thread holds its own pointer to the connection.
        return std::async(std::launch::async, [=] { return connection->Request(command, nullptr); });
    };
    // The waiting thread gets its response only while frames run here, hence the polling without
    // blocking. Get then returns the body or throws again what the thread threw.
    const auto result = [&](std::future<PacketBody> response) {
        EXPECT_TRUE(Until([&] { return response.wait_for(0s) == std::future_status::ready; }));
        return response.get();
    };
    const auto failsWith = [](const char* code) {
        return testing::ThrowsMessage<std::runtime_error>(testing::StrEq(code));
    };
    // The thread that runs the frames may not wait: it would block the very processing that brings
    // its response.
    EXPECT_THROW(connection->Request("Player.UpdateNickName", nullptr), std::logic_error);
    EXPECT_EQ(result(ask("Player.UpdateNickName")).As<Pb::PbString>()->value(), "ANN");
    // The service's error arrives as an exception with the code as its text.
    EXPECT_THAT([&] { result(ask("Player.UpdateNickName")); }, failsWith("7"));
    EXPECT_FALSE(result(ask("Player.Share"))) << "has no response";

    auto waiting = ask("Player.GetSocialData");
    // Only when the service has the request is it certain that the other thread has sent it, and
    // the clock may move.
    EXPECT_TRUE(Until([this] { return Asked().size() == 1; }));
    ShowLife();
    Pass(12'000);
    EXPECT_THAT([&] { result(std::move(waiting)); }, failsWith("17"));

    waiting = ask("Player.GetSocialData");
    EXPECT_TRUE(Until([this] { return Asked().size() == 2; }));
    client.Disconnect();
    // Disconnecting must not leave the thread hanging; its wait ends with an exception of another
    // kind than an error code or a time-out.
    EXPECT_THROW(result(std::move(waiting)), std::future_error);
}

TEST_F(ConnectionTest, AServiceKeepsARequestUntilItAnswers) {
    Ptr<ServiceConnection> peer;
    // Stands in for the request in the lookup: with the same player and packet id it finds the
    // kept one.
    ServicePacket key(*ClientProtocol(), true);
    service.Run([&] {
        service.commands.On("Player.UpdateNickName", [&](Visitor& visitor, const ServicePacket& request) {
            peer = visitor.Connection();
            // Keeps a copy that lasts beyond this call.
            peer->AddCachedPkg(MakePtr<ServicePacket>(request));
            key.UserId = request.UserId;
            key.Id = request.Id;
            asked.push_back("kept");
            return Reply::Drop();
        });
    });
    const auto start = std::chrono::system_clock::now();
    LogIn();
    const auto loggedIn = client.Connection()->LastReceiveAt();
    EXPECT_GE(client.Connection()->ConnectAt(), start);
    Rename("ann");
    // The handler sets peer and key before it adds to the list. Once Asked shows the entry, both
    // can be used here.
    ASSERT_TRUE(Until([this] { return !Asked().empty(); }));
    EXPECT_EQ(peer->PendingPacketCout(), 1u);

    peer->Response(*peer->GetCachedPkg(key), MakePtr<Pb::PbString>());
    // After it has been answered, the request is no longer kept.
    EXPECT_FALSE(peer->GetCachedPkg(key));
    ASSERT_TRUE(Until([] { return !Calls().empty(); }));
    EXPECT_THAT(Calls(), ElementsAre("UpdateNickName ann "));
    EXPECT_GT(client.Connection()->LastReceiveAt(), loggedIn);
}

TEST_F(ConnectionTest, PacketsThatAreHeldBackCountUntilTheStop) {
    struct Holding : ServiceConnection {
        using ServiceConnection::ServiceConnection;
        // Puts the packet into the queue without handing it on, so it stays there as pending.
        bool EnqueueReceivedQueue(const Ptr<ServicePacket>& packet) override {
            ReceivedQueue.push_back(packet);
            return true;
        }
    };
    using namespace Corvane::Tidewire::Common::Net;
    const auto holding = MakePtr<Holding>(std::make_shared<Socket>(SocketThread::Shared().Context()), &client,
                                          ClientProtocol());
    const auto packet = MakePtr<ServicePacket>(*ClientProtocol(), true);
    holding->EnqueueReceivedQueue(packet);
    holding->AddCachedPkg(packet);
    // The same packet counts twice, once as received and once as cached.
    EXPECT_EQ(holding->PendingPacketCout(), 2u);
    holding->Close();
    EXPECT_EQ(holding->PendingPacketCout(), 1u);
}

// ProcessPackets runs at most ten queued actions a call. The one that throws counts among them and
// is logged, and the rest go on.
TEST_F(ConnectionTest, TenActionsAFrame) {
    LogIn();
    std::vector<int> done;
    for (int i = 1; i <= 12; ++i)
        client.QueueAction([&, i] {
            done.push_back(i);
            if (i == 3) throw std::runtime_error("the third fails");
            // Queued from within an action, it goes behind 11 and 12 and so waits for the second
            // call.
            if (i == 10) client.QueueAction([&] { done.push_back(13); });
        });
    // Called directly, as Until would run an unknown number of frames.
    client.ProcessPackets();
    EXPECT_EQ(done.size(), 10u);
    EXPECT_TRUE(log.Contains("ProcessPackets action error: the third fails\n"));
    client.ProcessPackets();
    EXPECT_THAT(std::vector<int>(done.begin() + 10, done.end()), ElementsAre(11, 12, 13));
}

// Bytes that can't begin a packet end the connection like any other failure; a packet without sense is
// skipped.
TEST_F(ConnectionTest, AServiceThatSendsRubbish) {
    using Corvane::Tidewire::Common::Net::SocketThread;
    SocketThread thread;
    // With port 0 the system chooses the port. The acceptor listens from here on, so the client
    // can connect before accept is called.
    asio::ip::tcp::acceptor acceptor(thread.Context(), EndPoint(asio::ip::address_v4::loopback(), 0));
    client.Client->ReconnectInterval = 0;
    client.Connect(acceptor.local_endpoint());
    asio::ip::tcp::socket socket = acceptor.accept();
    ASSERT_TRUE(Until([this] { return client.IsConnected(); }));
    // A whole packet of 19 bytes (0x13), header only, with the command 0xFFFF. The size is given
    // because the text contains zeros.
    const std::string unknownCommand("\0\0\0\x13\0\0\0\0\0\0\0\0\0\0\xFF\xFF\0\0\x18", 19);
    asio::write(socket, asio::buffer(unknownCommand));
    ASSERT_TRUE(Until([this] { return log.Contains("Deserialize error:unknown command with id 0XFFFF"); }));
    EXPECT_TRUE(client.IsConnected());
    // Read as a length, "GET " is 0x47455420, more than a thousand million and far beyond the
    // limit, so there is no telling where the next packet begins.
    asio::write(socket, asio::buffer("GET / HTTP/1.1\r\n\r\n"));
    // Searched for and not compared with the whole list, as the client may have connected again by
    // now.
    EXPECT_TRUE(Until([this] { return std::ranges::find(events, "disconnected") != events.end(); }));
}

TEST_F(ConnectionTest, APushWhoseBodyIsCutOff) {
    service.Run([this] {
        service.commands.On("Player.Share", [](Visitor& visitor, const ServicePacket&) {
            // The byte announces a number that doesn't follow, so the message can't be parsed. The
            // push sent after it is whole.
            visitor.Connection()->NotifyBytes("Player.NotifyNewbie", "\x08", false);
            return Reply().With("Player.NotifyNewbie", MakePtr<Pb::PbInt64>());
        });
    });
    LogIn();
    client.Connection()->RequestAsync("Player.Share", nullptr);
    ASSERT_TRUE(Until([this] { return events.size() == 1 && !Calls().empty(); }));
    EXPECT_THAT(events, ElementsAre("error 16 ")) << "and no empty message";
    EXPECT_THAT(Calls(), ElementsAre("NotifyNewbie 0"));
}

TEST_F(ConnectionTest, BigMessagesBothWays) {
    AnswerNames();
    LogIn();
    // More than is ever inflated, and far more than a socket takes at once.
    std::string big(6 << 20, '\0');
    std::uint32_t state = 1;
    for (char& letter : big)
        letter = static_cast<char>('a' + (state = state * 1664525 + 1013904223) / 0x10000000);
    std::size_t size = 0;
    client.Connection()->RequestAsync<Pb::PbString>(
        "Player.UpdateNickName", Name(big),
        [&](const Ptr<Pb::PbString>& name) { size = name->value().size(); });
    ASSERT_TRUE(Until([&] { return size > 0; }));
    EXPECT_EQ(size, big.size());
}
