/*
 * Feeds Lua hotfixes to the manager, from the preferences or directly, and checks which ones run,
 * what is kept and what is logged. Each script prints a word, so the captured log shows what ran
 * and in which order. The manager is a single instance shared by the tests, while the fixture
 * gives each test preferences and a log of its own. A test therefore sets the stored texts first,
 * then calls the manager, and then reads both the log and the preferences.
 */
#include "foundation/patch/QuillManager.h"

#include <gmock/gmock.h>

#include "engine/core/EngineLog.h"
#include "engine/core/Preferences.h"
#include "foundation/util/Protobuf.h"
#include "proto/hotfix.pb.h"

namespace {

using Client::Manager::QuillManager;
using testing::ElementsAre;

// Keeps the codes in the order given, which the tests compare with the order of running.
Ptr<Pb::HotfixCodes> List(int version, std::initializer_list<std::pair<int, const char*>> codes) {
    auto list = MakePtr<Pb::HotfixCodes>();
    list->set_version(version);
    for (const auto& [id, code] : codes) {
        Pb::HotfixCode& one = *list->add_codes();
        one.set_code_id(id);
        one.set_lua_code(code);
    }
    return list;
}

class StoredPatches : public testing::Test {
protected:
    // The manager isn't given these preferences directly, so they have to be installed before a
    // test touches it.
    StoredPatches() { Engine::Preferences::Install(&preferences); }
    // Runs before the members are destroyed, so no pointer to dead preferences stays installed.
    ~StoredPatches() override { Engine::Preferences::Install(nullptr); }

    // What patches have written since the last time.
    std::vector<std::string> Ran() {
        // The lines are taken before the log is cleared, so a second call returns just what came
        // in between.
        std::vector<std::string> lines = log.Lines(Engine::LogChannel::Normal);
        log.Clear();
        return lines;
    }

    Engine::Preferences preferences;
    Engine::LogCapture log;
    QuillManager& manager = QuillManager::Instance();
};

TEST_F(StoredPatches, AreMergedByNumberAndKept) {
    // This is the protocol version under which stored codes are accepted. The 7 and 8 below number
    // the lists and are something else.
    preferences.SetText("HotfixProtocolVersionKey", "58");
    preferences.SetText("HotfixCodeContentKey",
                        Protobuf::SerializeToHexString(*List(7, {{1, "print('a1')"}, {2, "print('b2')"}})));
    manager.LoadLocalLuaCodes();
    EXPECT_THAT(Ran(), ElementsAre("a1", "b2"));
    // Code 1 is replaced and 3 is new, so these two run. Code 2 is kept but doesn't run again.
    manager.UpdateLocalLuaCodes(List(8, {{1, "print('a9')"}, {3, "print('c3')"}}));
    EXPECT_THAT(Ran(), ElementsAre("a9", "c3")) << "the old ones have run already";

    const auto kept =
        Protobuf::DeserializeFromHexString<Pb::HotfixCodes>(preferences.GetText("HotfixCodeContentKey"));
    EXPECT_EQ(kept->version(), 8);
    std::vector<int> numbers;
    for (const Pb::HotfixCode& code : kept->codes())
        numbers.push_back(code.code_id());
    // The untouched code 2 comes first, followed by the codes of the update in their own order.
    EXPECT_THAT(numbers, ElementsAre(2, 1, 3));
}

TEST_F(StoredPatches, OfAnotherVersionAreDropped) {
    preferences.SetText("HotfixProtocolVersionKey", "57");
    preferences.SetText("HotfixCodeContentKey",
                        Protobuf::SerializeToHexString(*List(1, {{1, "print('old')"}})));
    manager.CheckNeedUpdateLuaScripts();
    EXPECT_THAT(Ran(), ElementsAre());
    // The fallback would show up if the key were gone, so the text has been emptied and not
    // removed.
    EXPECT_EQ(preferences.GetText("HotfixCodeContentKey", "none"), "");
    EXPECT_EQ(preferences.GetText("HotfixProtocolVersionKey"), "58");
}

TEST_F(StoredPatches, ThatCanNotBeReadStay) {
    preferences.SetText("HotfixProtocolVersionKey", "58");
    // The first isn't hexadecimal. The second is, but its two bytes don't make a whole message.
    for (const char* content : {"zz", "0AFF"}) {
        preferences.SetText("HotfixCodeContentKey", content);
        manager.LoadLocalLuaCodes();
        EXPECT_THAT(Ran(), ElementsAre("exception QuillCodes deserialize")) << content;
        EXPECT_EQ(preferences.GetText("HotfixCodeContentKey"), content);
    }
}

TEST_F(StoredPatches, ThatFailAreReportedAndTheNextRuns) {
    // The first script doesn't parse and the second fails while running, inside a function.
    // Neither may keep the third from running.
    manager.LoadHotFixLuaScript("x = = 1");
    manager.LoadHotFixLuaScript("\nlocal function f() error('broken {0}') end f()");
    manager.LoadHotFixLuaScript("print('next')");
    EXPECT_THAT(Ran(), ElementsAre("next"));
    // The braces look like a placeholder of the log's format and have to come out unchanged.
    manager.LoadHotFixLuaScript("error('broken {0}')");
    const std::vector<std::string> errors = log.Lines(Engine::LogChannel::Error);
    // Ran has cleared the log, so the two earlier failures don't count here.
    ASSERT_EQ(errors.size(), 1U);
    // The report holds the heading, the script itself, the stack and at its end the error with its
    // line.
    EXPECT_THAT(errors[0], testing::StartsWith("excute hot fix lua failed!\nerror('broken {0}')\n"));
    EXPECT_THAT(errors[0], testing::HasSubstr("stack traceback"));
    EXPECT_THAT(errors[0], testing::EndsWith("chunk:1: broken {0}"));
}

} // namespace
