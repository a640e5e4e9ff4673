/*
 * Covers a set of small helpers that have little to do with each other: timers bound to an owner,
 * times kept in the preferences, unique ids, pings, script texts, watched config files and XML
 * attributes. The timer tests share a fixture that moves a manual clock and runs the shared
 * TimerManager by hand, so no real time passes. Several helpers keep global state, and the tests
 * that touch it put it back at their end: timers are removed, the installed preferences are taken
 * out and the file handlers are cleared.
 */
#include <future>
#include <pugixml.hpp>

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/core/Clock.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Preferences.h"
#include "fixtures/Paths.h"
#include "foundation/net/PingTool.h"
#include "foundation/net/UidGenerator.h"
#include "foundation/patch/LuaString.h"
#include "foundation/prefs/PreferenceKey.h"
#include "foundation/prefs/PreferenceManager.h"
#include "foundation/timing/UserTimer.h"
#include "foundation/util/ConfigFile.h"
#include "foundation/util/XmlConfig.h"

using Client::LuaString;
using Client::StringComparison;
using Client::StringSplitOptions;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Collects the names of the callbacks that ran. The manager is a singleton and outlives the
// fixture, so what is left in it must not outlast the members that the callbacks write to.
class OwnerTimers : public testing::Test {
protected:
    // The body of a destructor runs before the members go, so callbacks that hold this are dropped
    // while calls still exists.
    ~OwnerTimers() override { manager.RemoveAll(); }
    TimerFunction Note(std::string name) {
        // The first argument is added to the name when it holds a text, which shows that the timer
        // passed it on; "once" with "!" becomes "once!".
        return [this, name](const Value& a, const Value&) { calls.push_back(name + a.Or<std::string>("")); };
    }
    std::vector<std::string> CheckAfter(std::int64_t milliseconds) {
        // Clearing first means that the result holds only what this one check ran.
        calls.clear();
        clock.Advance(milliseconds);
        manager.Check();
        return calls;
    }

    Engine::ManualClock clock;
    // Declared after the clock it refers to, and so destroyed before it.
    Engine::ClockScope scope{clock};
    Engine::LogCapture log;
    TimerManager& manager = TimerManager::Instance();
    std::vector<std::string> calls;
};

// The using declarations make these names of the base public here, so that a test can set the path
// and the handlers directly.
struct WatchedFiles : Corvane::Common::ConfigFile {
    using ConfigFile::_configFileWatchHandlers;
    using ConfigFile::_configFullPath;
};

} // namespace

TEST_F(OwnerTimers, KeepOneOfEachKind) {
    UserTimer timers;
    EXPECT_TRUE(timers.AddDelay(2, 100, Note("old")));
    // Takes the place of the delay of the same kind, so "old" does not run.
    EXPECT_TRUE(timers.AddRepeatTimer(2, 0, -1, 300, Note("buffs")));
    // A refused timer leaves the one that already has its kind alone: "buffs" still runs below.
    EXPECT_FALSE(timers.AddRepeatTimer(2, 0, -1, 0, Note("never")));
    EXPECT_TRUE(log.Contains("AddRepeatTimer interval = 0, kind=2"));
    timers.AddTimerDelay(3, 100, Note("once"), "!");
    EXPECT_THAT(CheckAfter(100), ElementsAre("buffs", "once!"));
    EXPECT_TRUE(timers.IsTimerExist(2));
    EXPECT_FALSE(timers.IsTimerExist(3));
    timers.RemoveTimerOfKind(3);
    // The repeating timer ran for the moment 0 in the first check; 100 + 200 ms brings its next
    // one at 300.
    EXPECT_THAT(CheckAfter(200), ElementsAre("buffs"));
}

TEST_F(OwnerTimers, GoWithTheirOwner) {
    {
        UserTimer timers;
        timers.AddDelay(1, 100, Note("a"));
        timers.AddTimerAt(2, manager.Now() + 100, Note("b"));
        // Release drops what is pending but leaves the owner usable, as the next delay shows.
        timers.Release();
        EXPECT_THAT(CheckAfter(100), IsEmpty());
        timers.AddDelay(1, 100, Note("c"));
        EXPECT_THAT(CheckAfter(100), ElementsAre("c"));
        // What a callback holds may look at the timers while it is removed with them.
        timers.AddDelay(1, 100, [guard = std::shared_ptr<void>(nullptr, [&](void*) {
                                     timers.IsTimerExist(1);
                                 })](const Value&, const Value&) {});
    }
    EXPECT_THAT(CheckAfter(100), IsEmpty());
}

TEST(Preferences, KeepTimesByIdOverARestart) {
    const TemporaryFolder folder;
    // The lambda owns the store. It must save before the next store is made from the same path,
    // and install the new one right away, since the assignment destroys the store that was
    // installed until then.
    auto restart = [&, store = std::unique_ptr<Engine::Preferences>()]() mutable {
        if (store) store->Save();
        store = std::make_unique<Engine::Preferences>(folder / "preferences");
        Engine::Preferences::Install(store.get());
        return store.get();
    };
    PreferenceManager& times = PreferenceManager::Instance();
    restart();
    EXPECT_EQ(times.GetPreferenceDic(PreferenceKey::ShopNew, 5), 0);
    times.SetPreferenceDic(PreferenceKey::ShopNew, 5, 100);
    times.SetPreferenceDic(PreferenceKey::ShopNew, 7, 1'700'000'000'000);
    times.SetPreferenceDic(PreferenceKey::ShopNew, 5, 101);
    Engine::Preferences* store = restart();
    EXPECT_EQ(times.GetPreferenceDic(PreferenceKey::ShopNew, 5), 101);
    times.RemovePreferenceDic(PreferenceKey::ShopNew, 5);
    // All ids of a key share one JSON object, with the times as texts. Id 5 is gone and 7 kept its
    // value over the restart.
    EXPECT_EQ(store->GetText("ShopNew"), R"({"7":"1700000000000"})");
    // Removing from a key that was not there must not create it.
    times.RemovePreferenceDic(PreferenceKey::ActivityRedDot, 5);
    EXPECT_FALSE(store->Has("ActivityRedDot"));

    // JSON cut short, an array, null, a byte that is not UTF-8 and a time that is no number all
    // read as 0, and the next write replaces them with a proper entry.
    for (const char* text : {"{\"5\":", "[5]", "null", "\xFF", R"({"5":"x"})"}) {
        store->SetText("PopUpWay9", text);
        EXPECT_EQ(times.GetPreferenceDic("PopUpWay9", 5), 0) << text;
        times.SetPreferenceDic("PopUpWay9", 5, 1);
        EXPECT_EQ(times.GetPreferenceDic("PopUpWay9", 5), 1) << text;
    }
    // The store dies with the lambda at the end of the test, so it must no longer be installed
    // then.
    Engine::Preferences::Install(nullptr);
}

TEST(Identifiers, HoldSecondsWorkerAndSequence) {
    const auto& bits = UidGenerator::Bits;
    const std::int64_t id = bits.Allocate(1, 1, 1);
    // Seconds start at bit 32, the worker at bit 19 and the sequence at bit 0, so 1, 1, 1 gives
    // 4294967296 + 524288 + 1 = 4295491585.
    EXPECT_EQ(id, (std::int64_t{1} << 32) + (1 << 19) + 1);
    // In the first row both the seconds and the worker are out of range, and the message has to be
    // the one about the seconds.
    const std::tuple<std::int64_t, std::int64_t, std::int64_t, const char*> wrong[] = {
        {-1, -1, 0, "deltaSeconds must be between 0 (inclusive) and 2147483647 (exclusive)."},
        {0, 8192, 0, "workerId must be between 0 (inclusive) and 8191 (exclusive)."},
        {0, 0, 524288, "sequence must be between 0 (inclusive) and 524287 (exclusive)."},
    };
    for (const auto& [seconds, worker, sequence, message] : wrong)
        EXPECT_THAT([&] { bits.Allocate(seconds, worker, sequence); },
                    testing::ThrowsMessage<std::invalid_argument>(message));

    // 2999 ms after the epoch counts as 2 seconds, as the fraction is cut and not rounded.
    Engine::ManualClock clock(UidGenerator::Epoch + 2999);
    Engine::ClockScope scope(clock);
    UidGenerator generator(3);
    const std::int64_t first = generator.Uid();
    EXPECT_EQ(first, bits.Allocate(2, 3, 0));
    EXPECT_EQ(generator.GetDeltaSeconds(first), 2);
    // The first id took sequence 0 and the loop takes 1 to 524286, so the next one has 524287, the
    // highest value that fits 19 bits.
    for (int i = 1; i < 524287; ++i)
        generator.Uid();
    EXPECT_EQ(generator.Uid() - first, 524287);
    EXPECT_EQ(generator.Uid(), first);
}

TEST(Ping, MeasuresEachHostOnce) {
    // Systems differ in which kind of ICMP socket a normal user may open, so both are tried before
    // the test is skipped.
    int probe = ::socket(AF_INET, SOCK_DGRAM, IPPROTO_ICMP);
    if (probe < 0) probe = ::socket(AF_INET, SOCK_RAW, IPPROTO_ICMP);
    if (probe < 0) GTEST_SKIP() << "this machine allows no pings";
    ::close(probe);
    // A promise takes one value only, so a second callback would throw from set_value.
    std::promise<std::map<std::string, std::int64_t>> answer;
    // The second address is reserved for documents, the third is no name.
    PingTool({"127.0.0.1", "198.51.100.1", "no host"}, 300,
             [&](const auto& times) { answer.set_value(times); });
    // Waits for the callback, wherever it runs. A host without an answer and a name that can't be
    // resolved both stay in the result, with -1.
    auto times = answer.get_future().get();
    EXPECT_THAT(times["127.0.0.1"], testing::AllOf(testing::Ge(0), testing::Lt(300)));
    EXPECT_EQ(times["198.51.100.1"], -1);
    EXPECT_EQ(times["no host"], -1);
    bool isCalled = false;
    // With no hosts the callback must have run before PingTool returns, because the flag is read
    // right after it.
    PingTool({}, 300, [&](const auto& none) { isCalled = none.empty(); });
    EXPECT_TRUE(isCalled);
}

TEST(ScriptTexts, CountIn16BitUnits) {
    // The text has 13 units: the car is at 5 and 6, the comma at 7 and the second word starts at
    // 9. In UTF-8 bytes all of these would lie further on.
    const std::string text = "Über 🚗, über"; // the car takes two units
    EXPECT_EQ(LuaString::IndexOf(text, "ü"), 9);
    EXPECT_EQ(LuaString::IndexOf(text, "ü", StringComparison::OrdinalIgnoreCase), 0);
    EXPECT_EQ(LuaString::IndexOf(text, "ÜBER", 1, StringComparison::CurrentCultureIgnoreCase), 9);
    EXPECT_EQ(LuaString::IndexOf(text, u'r', 4), 12);
    // Eight units from 4 end at 11, just before the r at 12.
    EXPECT_EQ(LuaString::IndexOf(text, u'r', 4, 8), -1);
    EXPECT_EQ(LuaString::IndexOfAny(text, {u'x', u' '}, 5), 8);
    EXPECT_EQ(LuaString::Substring(text, 5, 2), "🚗");
    // Takes out the units 4 to 7, which are a space, both halves of the car and the comma; the
    // space at 8 stays.
    EXPECT_EQ(LuaString::Remove(text, 4, 4), "Über über");
    EXPECT_EQ(LuaString::Remove(text, 4), "Über");
    EXPECT_EQ(LuaString::ToUpper(text), "ÜBER 🚗, ÜBER");
    EXPECT_EQ(LuaString::ToLower(text, "de"), "über 🚗, über");
    EXPECT_EQ(LuaString::Replace("aXbX", "X", "--"), "a--b--");
    EXPECT_EQ(LuaString::Replace("aXbX", u'X', u'é'), "aébé");
    EXPECT_TRUE(LuaString::StartsWith(text, "über", true, "de"));
    EXPECT_FALSE(LuaString::StartsWith(text, "über"));
    EXPECT_EQ(LuaString::Trim("\t a \u3000"), "a");
    EXPECT_EQ(LuaString::TrimEnd("xxaxx", {u'x'}), "xxa");
    EXPECT_EQ(LuaString::ToCharArray("a🚗").size(), 3u);

    // With 13 units, a start of 14 lies beyond the end. 13 + INT32_MAX doesn't fit 32 bits, and
    // such a count must still be refused and not wrap round.
    const std::function<void()> outside[] = {
        [&] { LuaString::Substring(text, 14); },         [&] { LuaString::Substring(text, 0, INT32_MAX); },
        [&] { LuaString::Substring(text, -1, 2); },      [&] { LuaString::IndexOf(text, "x", 14); },
        [&] { LuaString::Remove(text, 13, INT32_MAX); }, [&] { LuaString::ToCharArray(text, 2, -1); },
    };
    for (const auto& call : outside)
        EXPECT_THROW(call(), std::out_of_range);
    EXPECT_THROW(LuaString::Replace(text, "", "x"), std::invalid_argument);
}

TEST(ScriptTexts, SplitWithinBothLimits) {
    const auto none = StringSplitOptions::None;
    const auto dropped = StringSplitOptions::RemoveEmptyEntries;
    const LuaString::Units comma{u','};
    EXPECT_THAT(LuaString::Split("a,,b,", u','), ElementsAre("a", "", "b", ""));
    EXPECT_THAT(LuaString::Split(",a,,b,", comma, dropped), ElementsAre("a", "b"));
    EXPECT_THAT(LuaString::Split("a,b,c", comma, 2), ElementsAre("a", "b,c"));
    // Dropped empty pieces don't count towards the limit, so "a" is the first of two. The last
    // piece is the untouched rest, with its empty piece still inside.
    EXPECT_THAT(LuaString::Split(",a,,b,,c", comma, 2, dropped), ElementsAre("a", "b,,c"));
    EXPECT_THAT(LuaString::Split("a,b", comma, 1), ElementsAre("a,b"));
    EXPECT_THAT(LuaString::Split("a,b", comma, 0), IsEmpty());
    // An empty set of separators means white space.
    EXPECT_THAT(LuaString::Split("a b\tc", LuaString::Units()), ElementsAre("a", "b", "c"));
    // Matches are taken from the left, so of the three colons the first two separate and the third
    // belongs to the last piece.
    EXPECT_THAT(LuaString::Split("a::b:::c", std::vector<std::string>{"::"}, none),
                ElementsAre("a", "b", ":c"));
    EXPECT_THAT(LuaString::Split("", comma), ElementsAre(""));
    EXPECT_THAT(LuaString::Split("", comma, dropped), IsEmpty());
}

TEST(ConfigFiles, TellHandlersOfTheFileThatChanged) {
    Engine::LogCapture log;
    std::vector<std::string> changed;
    const auto note = [&](const std::string& name) { changed.push_back(name); };
    WatchedFiles::Watch("a/b.xml", note);
    EXPECT_TRUE(log.Contains("ConfigFile.Watch a/b.xml"));
    WatchedFiles::_configFullPath = "/etc/game";
    WatchedFiles::OnFileChanged({"/etc/game/a/b.xml", "b.xml"});
    EXPECT_THAT(changed, IsEmpty());
    // Handlers are kept under the path relative to _configFullPath. Both get the bare file name,
    // which gives the two entries expected below.
    WatchedFiles::_configFileWatchHandlers["a/b.xml"] = {note, note};
    WatchedFiles::OnFileChanged({"/etc/game/a/b.xml", "b.xml"});
    // The name is the same but the path is another, so no handler may run.
    WatchedFiles::OnFileChanged({"/etc/game/b.xml", "b.xml"});
    EXPECT_THAT(changed, ElementsAre("b.xml", "b.xml"));
    EXPECT_TRUE(log.Contains("config file a/b.xml changed with 2 handlers"));
    // The handlers are static and refer to changed, which ends with this test.
    WatchedFiles::_configFileWatchHandlers.clear();
}

TEST(XmlConfig, GivesAttributesByTheirLocalNames) {
    pugi::xml_document file;
    file.load_string("<command id='01' x:name='Queue'/>");
    XmlConfig config;
    config.Read(file.first_child());
    // The value stays a text, so its leading zero is kept.
    EXPECT_EQ(config.Item("id"), "01");
    EXPECT_EQ(config.Item("name"), "Queue");
    EXPECT_THROW(config.Item("output"), std::out_of_range);
}
