/*
 * Sends real requests to small local servers and checks that each gets exactly one answer,
 * whatever goes wrong. Ask() starts a request, world steps bring its answer to the main thread,
 * and Answer() waits for it and returns it as text. Two kinds of time are in play: sockets run in
 * real time, while time-outs follow a manual clock that only Pass() or a test moves. Hence some
 * tests sleep briefly before they advance the clock.
 */
#include <chrono>
#include <thread>

#include "engine/core/Clock.h"
#include "engine/core/EngineLog.h"
#include "engine/scene/World.h"
#include "fixtures/Becomes.h"
#include "fixtures/HttpServer.h"
#include "foundation/net/HTTP.h"
#include "foundation/timing/ThreadHelper.h"
#include "foundation/timing/TimerManager.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using namespace std::chrono_literals;

namespace {

// Runs frames on a clock that stands still, so that time-outs pass only when a test wants them.
class Http : public testing::Test {
protected:
    Http() { world.Create("threads")->Add<ThreadHelper>(); }
    // The timer manager outlives the test, so time-outs that are left over would otherwise run in
    // a later one.
    ~Http() override { TimerManager::Instance().RemoveAll(); }

    void Ask(const std::string& url, const std::string& method = "GET", std::optional<std::string> body = {},
             const NamedValues& queries = {}) {
        HTTP::RestGetAsync(
            [this](const HTTP::RestResponse& reply) {
                EXPECT_EQ(std::this_thread::get_id(), mainThread);
                answers.push_back(reply);
            },
            url, queries, std::move(body), method, 10'000);
    }
    void Pass(std::int64_t milliseconds) {
        // Moves the clock in steps of at most 200 ms with a frame after each: 9999 ms are 49 full
        // steps and one of 199.
        for (constexpr std::int64_t kStep = 200; milliseconds > 0; milliseconds -= kStep) {
            clock.Advance(std::min(milliseconds, kStep));
            world.Step();
        }
    }
    std::string Answer() {
        Becomes([this] { return !answers.empty(); }, [this] { world.Step(); });
        // A second answer would come with the time-out.
        Pass(20'000);
        if (answers.size() != 1) return std::to_string(answers.size()) + " answers";
        const HTTP::RestResponse reply = std::move(answers[0]);
        answers.clear();
        // The status alone when the reply has no data, otherwise the status and the JSON, such as:
        // 404 {"code":5}
        return std::to_string(reply.Status) + (reply.Data ? " " + reply.Data->dump() : "");
    }

    const std::thread::id mainThread = std::this_thread::get_id();
    Engine::ManualClock clock;
    // Declared after the clock it installs and before the world, so the clock is in place for as
    // long as the world lives.
    Engine::ClockScope scope{clock};
    Engine::LogCapture log;
    Engine::World world;
    std::vector<HTTP::RestResponse> answers;
};

} // namespace

TEST_F(Http, GivesOneAnswerWhateverTheServerDoes) {
    using Connection = HttpServer::Connection;
    // Atomic because the server's handler counts while the test's own thread runs frames.
    std::atomic<std::size_t> sent = 0;
    const std::string megabyte(1 << 20, 'x');
    const std::string nested =
        R"({"a":)" + std::string(100'000, '[') + std::string(100'000, ']') + R"(,"b":1})";
    const auto endless = [&](Connection& c) {
        c.Send("HTTP/1.1 200 OK\r\n\r\n");
        // Ends when the client hangs up and Send fails, or after 1 GiB at the latest. The check
        // after the cases wants the client to give up long before that.
        while (sent < 1u << 30 && c.Send(megabyte))
            sent += megabyte.size();
    };
    struct Case {
        const char* name;
        HttpServer::Handler serve;
        const char* answer;
    };
    // Data is expected only where the body is a JSON object; with other bodies the status stands
    // alone. Failures of the connection or the protocol become 502. In "cut" 100 bytes are
    // promised and 7 arrive, while in "too long" only the 2 promised bytes count.
    const Case cases[] = {
        {"json", [](Connection& c) { c.Reply(200, R"({"b":1,"a":"é"})"); }, R"(200 {"b":1,"a":"é"})"},
        {"no json", [](Connection& c) { c.Reply(200, "<html>"); }, "200"},
        {"a list", [](Connection& c) { c.Reply(200, "[1]"); }, "200"},
        {"too deep", [&](Connection& c) { c.Reply(200, nested); }, "200"},
        {"empty", [](Connection& c) { c.Reply(200, ""); }, "200"},
        {"broken letters", [](Connection& c) { c.Reply(200, "{\"a\":\"\xFF\"}"); }, "200 {\"a\":\"\uFFFD\"}"},
        {"error with body", [](Connection& c) { c.Reply(404, R"({"code":5})"); }, R"(404 {"code":5})"},
        {"redirect",
         [](Connection& c) {
             if (c.request.starts_with("GET /next"))
                 c.Reply(200, R"({"moved":true})");
             else
                 c.Reply(302, "<html>", "Location: /next\r\n");
         },
         R"(200 {"moved":true})"},
        {"redirects in a circle", [](Connection& c) { c.Reply(302, "", "Location: /\r\n"); }, "502"},
        {"redirect to a file", [](Connection& c) { c.Reply(302, "", "Location: file:///etc/hostname\r\n"); },
         "502"},
        {"cut", [](Connection& c) { c.Send("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\n{\"a\":1}"); },
         "502"},
        {"too long", [](Connection& c) { c.Send("HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\n{}{}{}"); },
         "200 {}"},
        {"no reply", [](Connection&) {}, "502"},
        {"no web server", [](Connection& c) { c.Send("SSH-2.0-x\r\n"); }, "502"},
        {"endless", endless, "502"},
    };
    for (const Case& test : cases) {
        HttpServer server(test.serve);
        Ask(server.Url());
        EXPECT_EQ(Answer(), test.answer) << test.name;
    }
    EXPECT_LT(sent, 64u << 20); // most of it in the sockets
    EXPECT_TRUE(log.Contains("the server answered 404"));
}

TEST_F(Http, GivesUpWithTheTimeOut) {
    HttpServer server([](HttpServer::Connection& c) {
        c.Send("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\n{");
        c.WaitForEnd();
    });
    Ask(server.Url("/slow?password=secret"));
    // Gives the server real time to send the start of its reply, while the manual clock stands
    // still.
    std::this_thread::sleep_for(20ms);
    // One millisecond short of the time-out nothing may come. The next one completes the 10000 and
    // brings the 408.
    Pass(9'999);
    EXPECT_TRUE(answers.empty());
    Pass(1);
    EXPECT_EQ(Answer(), "408");
    // The address is logged without its query, so the password doesn't get into the log.
    EXPECT_TRUE(log.Contains("request " + server.Url("/slow") + " method:GET timeout!!!"));
    EXPECT_FALSE(log.Contains("secret"));
}

TEST_F(Http, AnswersOnceWhenReplyAndTimeOutMeet) {
    HttpServer server([](HttpServer::Connection& c) { c.Reply(200, "{}"); });
    std::vector<int> counts(200);
    for (int& count : counts) {
        HTTP::GetAsync([&count](const HTTP::Response&) { ++count; }, server.Url(), {}, "GET", nullptr, 1);
        // The pause grows by 10 microseconds per round, from 0 to 1990, so the reply comes before,
        // during or after the time-out of 1 ms. The clock moves only after the pause.
        std::this_thread::sleep_for(std::chrono::microseconds((&count - counts.data()) * 10));
        clock.Advance(1);
        world.Step();
    }
    Becomes([&] { return std::ranges::count(counts, 0) == 0; }, [this] { world.Step(); });
    // Every request has an answer by now. The extra time and frame let a second one show up, which
    // would make a count 2.
    std::this_thread::sleep_for(20ms);
    world.Step();
    EXPECT_THAT(counts, testing::Each(1));
}

TEST_F(Http, SendsWhatItWasGiven) {
    std::string request;
    HttpServer server([&](HttpServer::Connection& c) {
        request = c.request;
        c.Reply(200, "{}");
    });
    Ask(server.Url("/token"), "POST", R"({"name":"é"})", {{"a", 1}, {"b", "x y"}});
    EXPECT_EQ(Answer(), "200 {}");
    // The queries are joined to the path and escaped, so the space in "x y" is sent as %20.
    EXPECT_THAT(request, testing::StartsWith("POST /token?a=1&b=x%20y HTTP/1.1\r\n"));
    EXPECT_THAT(request, HasSubstr("Content-Type: application/json\r\n"));
    EXPECT_THAT(request, HasSubstr("Accept: application/json;q=0.9,*/*;q=0.8\r\n"));
    EXPECT_THAT(request, testing::EndsWith("\r\n\r\n{\"name\":\"é\"}"));

    std::string bytes;
    // "none" makes the loop below end even if the reply has no bytes. The length is given for the
    // body because it starts with a zero byte, at which a plain C string would end.
    HTTP::GetAsync([&](const HTTP::Response& reply) { bytes = reply.Bytes.value_or("none"); }, server.Url(),
                   std::string("\0\xFF", 2), "PUT",
                   [](HttpRequest& changed) { changed.Headers.Set("X-Tag", "7"); }, 10'000);
    while (bytes.empty())
        world.Step();
    EXPECT_EQ(bytes, "{}");
    EXPECT_THAT(request, testing::StartsWith("PUT / "));
    EXPECT_THAT(request, HasSubstr("X-Tag: 7\r\n"));
    // Four characters of line breaks and the two bytes of the body make 6.
    EXPECT_THAT(request, testing::EndsWith(std::string("\r\n\r\n\0\xFF", 6)));
}

// A proxy can't reach the services of this machine.
TEST_F(Http, AsksAProxyForOtherMachinesOnly) {
    HttpServer proxy([](HttpServer::Connection& c) {
        // The proxy sends back the first line of the request that it got, so the answer shows
        // whether a request went through it. A direct one gives "{}".
        c.Reply(200, Json{{"through", c.request.substr(0, c.request.find(" HTTP"))}}.dump());
    });
    HttpServer service([](HttpServer::Connection& c) { c.Reply(200, "{}"); });
    std::string local = service.Url();
    setenv("http_proxy", proxy.Url().c_str(), 1);
    Ask(local);
    EXPECT_EQ(Answer(), "200 {}");
    // The same machine under its other name must also be asked directly.
    Ask(local.replace(local.find("127.0.0.1"), 9, "localhost"));
    EXPECT_EQ(Answer(), "200 {}");
    // A proxy gets the whole address in the request line, and this one answers by itself, so the
    // host doesn't need to exist.
    Ask("http://elsewhere.example/news");
    EXPECT_EQ(Answer(), R"(200 {"through":"GET http://elsewhere.example/news"})");
    // The variable belongs to the process, so requests of later tests would go to a proxy that is
    // gone.
    unsetenv("http_proxy");
}

TEST_F(Http, AnswersAtOnceWhenItCannotAsk) {
    std::string closed;
    {
        // The server lives only in this block. Afterwards nobody listens at its address, and
        // connecting fails.
        HttpServer gone([](HttpServer::Connection&) {});
        closed = gone.Url("/x?token=secret");
    }
    Ask(closed);
    EXPECT_EQ(Answer(), "502");
    for (const char* url : {"", "file:///etc/hostname", "http://user:secret@[broken/x?token=secret"}) {
        Ask(url);
        // Checked before any frame is run: an address that can't be asked is answered within the
        // call itself.
        EXPECT_EQ(answers.size(), 1u) << url;
        EXPECT_EQ(Answer(), "502") << url;
    }
    // An error thrown while the caller changes the request must also end in an answer, with its
    // message in the log.
    HTTP::GetAsync([&](const HTTP::Response& reply) { answers.push_back({reply.Status, {}}); }, closed, {},
                   "GET", [](HttpRequest&) { throw std::runtime_error("no header"); }, 10'000);
    EXPECT_EQ(Answer(), "502");
    EXPECT_TRUE(log.Contains("Exception:no header"));
    EXPECT_FALSE(log.Contains("secret"));
}
