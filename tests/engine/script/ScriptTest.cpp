/*
 * Patches C++ methods and constructors from Lua and checks what C++ callers then see, along with
 * what scripts can read, write and keep of C++ objects. The fixture owns one script environment
 * per test; code enters it as text, and its effects are read back from a Sample object, from
 * script globals or from error texts. A patch applies to the class, not to one object, and lasts
 * until it is set to nil or the environment ends. Globals set by one piece of code stay visible to
 * later ones, which several tests build on.
 */
#include "engine/script/ScriptEnvironment.h"

#include <optional>
#include <thread>

#include <gmock/gmock.h>

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/reflect/fixture/Other.h"
#include "engine/reflect/fixture/Sample.h"
#include "engine/scene/World.h"
#include "fixtures/Paths.h"
#include "foundation/events/NotificationCenter.h"
#include "foundation/patch/QuillManager.h"
#include "proto/hotfix.pb.h"

namespace {

using namespace Client::UI::Common;
using testing::ElementsAre;
using testing::HasSubstr;

class Scripts : public testing::Test {
protected:
    Value Run(const std::string& code) {
        return scripts->Run("S = 'Client.UI.Common.Sample'\n" + code, "test");
    }
    // Catches ScriptError only, so an exception of another type still ends the test. Code that
    // runs through gives "none", which no expected error text may contain.
    std::string ErrorOf(const std::string& code) {
        try {
            Run(code);
        } catch (const Engine::ScriptError& error) {
            return error.what();
        }
        return "none";
    }
    // Runs the code as a method of the object and gives what it returns, as a text.
    std::string In(Sample& self, const std::string& code) {
        // Describe returns a string, so numbers reach the caller as text. If the code throws, the
        // line that removes the patch is skipped and Describe stays patched; a test that goes on
        // after an error has to remove it itself.
        Run("patch(S, 'Describe', function(self, count) " + code + " end)");
        const std::string result = self.Describe(0);
        Run("patch(S, 'Describe', nil)");
        return result;
    }

    // Optional so that a test can end the environment early and look at what is left of its
    // patches.
    std::optional<Engine::ScriptEnvironment> scripts{std::in_place};
};

TEST_F(Scripts, ReplaceMethodsOfAllShapes) {
    Sample sample(10);
    Run(Engine::Files::Read(ProjectDir() / "tests/engine/script/AllShapes.lua").value());
    EXPECT_EQ(sample.Add(3, 4), 12);
    EXPECT_EQ(sample.Add(3), 0) << "the second overload runs its body, which calls the patched first one";
    EXPECT_EQ(sample.Add(std::string("a"), "b"), "ba");
    // Called by way of the base class, to see that the patch is met there too.
    EXPECT_EQ(static_cast<SampleBase&>(sample).Describe(2), "patched 2");
    EXPECT_EQ(sample.Cost(), 11) << "written in the header";
    EXPECT_EQ(Sample::Twice(2), 6);
    EXPECT_EQ(Sample::Initials("ab", "cd"), "abcd");
    EXPECT_EQ(sample.Name(), "somebody");
    sample.Unnamed(1, "x", nullptr, 2.5);
    EXPECT_EQ(Run("return Seen").As<std::string>(), "1x2.5");
    // Reference parameters carry results back: the patch turns 1 and 5 into 6 and 2, and both
    // variables of the caller must change.
    int a = 1, b = 5;
    sample.Swap(a, b);
    EXPECT_EQ(a, 6);
    EXPECT_EQ(b, 2);
    const SampleRecord record = sample.MakeRecord(3, {1, 2});
    EXPECT_EQ(record.id, 5);
    EXPECT_THAT(record.parts, ElementsAre(7, 8));
    // The same pointer has to come back and the change to id has to show here, so the script works
    // on the object itself and not on a copy.
    const auto shared = MakePtr<SampleRecord>();
    EXPECT_EQ(sample.Share(shared), shared);
    EXPECT_EQ(shared->id, 1);
    EXPECT_THAT(sample.Split("x", ','), ElementsAre("x", ","));
    std::vector<std::string> seen;
    sample.Each([&](int number, const std::string& text) {
        seen.push_back(std::to_string(number) + text);
        return true;
    });
    EXPECT_THAT(seen, ElementsAre("4four", "5five"));
    EXPECT_EQ(sample.Boxed({Value(1), Value(2.5)}).As<float>(), 2.5F);
    EXPECT_EQ(sample.Raised({1, 2, 3}, 5), glm::vec3(1, -3, 3));

    // With nil the method gets its own body back, so 2 gives 4 again and no longer 6.
    Run("patch(S, 'Twice', nil)");
    EXPECT_EQ(Sample::Twice(2), 4);
    scripts.reset();
    EXPECT_EQ(sample.Add(3, 4), 17) << "patches end with their environment";
}

TEST_F(Scripts, OnlyAddToConstructors) {
    // The number at the end picks the overload: 1 is the constructor that takes a number, 2 the
    // one that takes a text. The patch runs after the constructor's own body, so self.value
    // already holds 3 when the name is put together for Sample(3).
    Run(R"(
        patch(S, "new", function(self, start) self.name = "patched " .. self.value .. "/" .. start end, 1)
        patch(S, "new", function(self, text) self.value = self.value + 10 end, 2)
        patch("Client.UI.Common.Quiet", "new", function(self) self.count = self.count + 1 end)
    )");
    EXPECT_EQ(Sample(3).Name(), "patched 3/3");
    EXPECT_EQ(Sample().Name(), "patched 5/5") << "by way of the other one";
    // The body leaves 1 for "text" and 0 for an empty text; the patch adds 10 to either.
    EXPECT_EQ(Sample("text").GetValue(), 11);
    EXPECT_EQ(Sample("").GetValue(), 10) << "a body that returns early";
    EXPECT_EQ(Quiet().count, 5) << "nobody wrote its constructor";
}

TEST_F(Scripts, ReachMembersOfObjects) {
    Sample sample(4);
    sample.records = {{1, "one", {}}, {2, "two", {}}};
    sample.counts.Set("b", 1);
    sample.counts.Set("a", 2);
    sample.record = MakePtr<SampleRecord>();
    sample.onCount = [](int n) { return n * 2; };
    // The cases run in order on one object and build on each other. The first raises value from 4
    // to 5, which is why onCount(1) gives 6 and Add(1) starts with 6 further down. Likewise the
    // record renamed in one case is the one kept by the next, where one record with id 2 reads
    // "12".
    const std::pair<const char*, const char*> cases[] = {
        {"self.value = self.value + 1; return self.value", "5"}, // private
        {"return self.baseField", "7"},
        {"self.title = 'x'; return self.title_", "x"},
        {"self.marks = {3, 4}; self.marks[3] = 9; self.marks[1] = self.marks[2]; local t = '' "
         "for i, m in pairs(self.marks) do t = t .. m end return t .. #self.marks",
         "4493"},
        {"self.records[2].name = 'changed'; return self.records[2].name .. #self.records", "changed2"},
        {"self.records = {self.records[2]}; return #self.records .. self.records[1].id", "12"},
        {"self.counts.c = 3; self.counts.b = nil; local t = '' "
         "for k, v in pairs(self.counts) do t = t .. k .. v end return t",
         "a2c3"},
        {"self.record.parts = {1}; self.record.parts[2] = 5; return self.record.parts[2]", "5"},
        {"self.mode = 'Slow'; return self.mode", "3"},
        {"self.at = {x = 1, y = 2}; return self.at.y", "2.0"},
        {"self.limit = 2; local had = self.limit; self.limit = nil; return had .. tostring(self.limit)",
         "2.0nil"},
        {"return self.onCount(21)", "42"},
        {"self.onCount = function(n) return n + self.value end; return self.onCount(1)", "6"},
        {"return class(S).kLimit + class(S).Twice(2) + self:Twice(2)", "20"},
        {"return self:Add(1) .. self:Add('a', 'b')", "6nobodyab}"},
        {"return self:Secret(2)", "10"},
        {"local a, b = self:Swap(1, 2); return a .. b", "21"},
        {"return self:MakeRecord(7, {1, 2}).parts[2]", "2"},
        {"local m = class('Client.UI.Common.SampleMode'); return m.Fast", "200"},
        {"Kept = Kept or {}; Kept[self.record] = 1; return Kept[self.record]", "1"},
        {"return tostring(self.record == self.record) .. tostring(self.record == self)", "truefalse"},
    };
    // Only the last expression of a case is compared, joined to one text where a case has several
    // results to show.
    for (const auto& [code, expected] : cases)
        EXPECT_EQ(In(sample, code), expected) << code;
    // The function assigned by a case above still reads self.value, now 5, so 1 gives 6.
    EXPECT_EQ(sample.onCount(1), 6) << "C++ calls a function of the script";

    // A part of the message is enough. 3000000000 is refused because it is above 2147483647, the
    // largest 32-bit int, and must not wrap around silently.
    const std::pair<const char*, const char*> mistakes[] = {
        {"return self.nothing", "Client.UI.Common.Sample has no member nothing"},
        {"self.value = 'much'", "Client.UI.Common.Sample.value: expected int, got string"},
        {"self.value = 3000000000", "expected int"},
        {"self.mode = 'Faster'", "expected Client::UI::Common::SampleMode"},
        {"class(S).kLimit = 3", "kLimit is constant"},
        {"return self:Add({}, 2)", "Client.UI.Common.Sample.Add: no overload takes these arguments"},
        {"return self:Twice(1, 2, 3)", "Client.UI.Common.Sample.Twice: takes 1 arguments"},
        {"self:NobodyWroteThis()", "has no body"},
        {"self.record = self", "expected"},
    };
    // Catches std::exception rather than ScriptError, as the type of the error does not matter
    // here, only its text.
    for (const auto& [code, text] : mistakes) {
        try {
            In(sample, code);
            ADD_FAILURE() << code;
        } catch (const std::exception& error) {
            EXPECT_THAT(error.what(), HasSubstr(text)) << code;
        }
        // In() leaves its patch behind when the code throws, so it is removed here before the next
        // case.
        Run("patch(S, 'Describe', nil)");
    }
}

TEST_F(Scripts, ReadAndWriteMessages) {
    // The message is shared with the patch by pointer, so changes made by the script can be read
    // from it afterwards.
    const auto list = MakePtr<Pb::HotfixCodes>();
    list->set_version(7);
    for (const char* code : {"one", "two", "three"})
        list->add_codes()->set_lua_code(code);
    // Fields answer to both spellings, such as Version and version or LuaCode and lua_code. The
    // new list is made from elements of the list it replaces, so these must be read before the old
    // content goes: "one, two, three" becomes "one, three!, three" and then "three!, one, made".
    Run(R"(
        patch("Client.Manager.QuillManager", "UpdateLocalLuaCodes", function(self, list)
            list.Version = list.version + 1
            list.codes[2].LuaCode = list.Codes[3].lua_code .. "!"
            local made = new("Pb.HotfixCode")
            made.lua_code = "made"
            list.Codes = {list.Codes[2], list.Codes[1], made}
            Known = pcall(function() return list.Nothing end)
        end)
    )");
    Client::Manager::QuillManager::Instance().UpdateLocalLuaCodes(list);
    EXPECT_EQ(list->version(), 8);
    ASSERT_EQ(list->codes_size(), 3);
    EXPECT_EQ(list->codes(0).lua_code(), "three!");
    EXPECT_EQ(list->codes(1).lua_code(), "one");
    EXPECT_EQ(list->codes(2).lua_code(), "made");
    // pcall gives false because an unknown field raises an error instead of reading as nil.
    EXPECT_FALSE(Run("return Known").As<bool>());
}

TEST_F(Scripts, ObserveEvents) {
    Sample sample(4);
    // The patch made by In() is gone once it returns, but the observer stays registered and its
    // function still holds self.
    In(sample, R"(class("NotificationCenter").DefaultCenter():AddObserver(
        class("NotificationSubject").Of(self), "OnTest", function(args)
            self.value = args[1]
            args[1] = box("double", 2)
        end)
        return "")");
    // Lua counts from 1, so args[1] is args[0] here. The observer takes the 12 and puts a new
    // value in its place; box names the C++ type, as a bare 2 is an integer in Lua.
    NotificationArgs args = {Value(12)};
    NotificationCenter::DefaultCenter().PostNotification("OnTest", args);
    // The centre is shared by the whole program while the sample is local, so the observer is
    // removed before the sample goes.
    NotificationCenter::DefaultCenter().RemoveObserver(&sample);
    EXPECT_EQ(sample.GetValue(), 12);
    EXPECT_EQ(args[0].As<double>(), 2);
}

TEST_F(Scripts, CallTheBodyTheyReplaced) {
    Sample sample(4);
    // The original body can be fetched once outside the patch or anew in each call; both must
    // reach the C++ body and not the patch, which would call itself without end.
    Run(R"(
        local body = original(S, "Describe")
        patch(S, "Describe", function(self, count) return "<" .. body(self, count) .. ">" end)
        patch(S, "Add", function(self, ...) return original(S, "Add")(self, ...) + 100 end, 0)
    )");
    EXPECT_EQ(sample.Describe(1), "<sample 1, base 1>");
    // 4 + 1 + 2 from the body, and 100 from the patch.
    EXPECT_EQ(sample.Add(1, 2), 107);
    EXPECT_EQ(sample.Describe(2), "<sample 2, base 2>") << "the next call is patched again";
}

TEST_F(Scripts, HandErrorsToTheCaller) {
    Sample sample(4);
    Run(R"(
        patch(S, "Describe", function(self, count) return original(S, "Describe")(self, count) end)
        patch(S, "Add", function(self, a, b) error("no sum") end, 0)
        patch(S, "Careful", function(self, number) error("careless") end)
        patch(S, "Cost", function(self) end)
        patch(S, "Name", function(self) return select(2, pcall(self.Describe, self, -1)) end)
    )");
    // Has to exist before the first failing call, as the log is searched for what those calls
    // write.
    Engine::LogCapture log;
    // The exception crosses the script and keeps its C++ type. It cannot name a place in the
    // script, so that goes to the log.
    EXPECT_THROW(sample.Describe(-1), std::invalid_argument) << "as C++ threw it";
    EXPECT_TRUE(log.Contains("test:3: ")) << "or nobody would find the slip in his patch";
    // Name calls the patched Describe under pcall and returns the second result, the error text,
    // so a C++ exception can also be caught by a script.
    EXPECT_THAT(sample.Name(), HasSubstr("negative"));
    try {
        sample.Add(1, 2);
        ADD_FAILURE();
    } catch (const Engine::ScriptError& error) {
        EXPECT_STREQ(error.what(), "test:4: no sum");
        EXPECT_THAT(error.Trace(), HasSubstr("test:4:"));
    }
    EXPECT_THROW(sample.Cost(), std::exception) << "no result where one is needed";
    // An exception that left a noexcept method would end the program, so the error is only logged.
    EXPECT_EQ(sample.Careful(1), 2) << "may not throw: runs its own body";
    EXPECT_TRUE(log.Contains("careless"));
}

TEST_F(Scripts, SurviveObjectsThatAreGone) {
    Engine::World world;
    const Engine::Ref<Engine::Object> object = world.Create("box");
    const Engine::Ref<Sample> sample = object->Add<Sample>();
    sample->records = {{1, "one", {}}};
    // Three globals outlive the call: the component, an element inside its vector, and the object
    // that owns both.
    In(*sample, R"(Kept, Record, Object = self, self.records[1], self:GetObject()
        Added = addComponent(Object, "Client.UI.Common.Other")
        assert(component(Object, "Client.UI.Common.Other") == Added and Added:Count() == 1)
        return "")");
    // 1 from the record and 5 from a Sample made without arguments.
    EXPECT_EQ(Run("return Record.id + Kept.value").As<int>(), 6);
    // Clearing the vector ends the record alone; the component stays usable until its object is
    // destroyed.
    sample->records.clear();
    EXPECT_THAT(ErrorOf("return Record.id"), HasSubstr("the object is gone"));
    object->DestroyNow();
    EXPECT_THAT(ErrorOf("return Kept.value"), HasSubstr("the object is gone"));
    EXPECT_THAT(ErrorOf("return Added:Count()"), HasSubstr("the object is gone"));

    Sample local(1);
    // Keeps a parameter in a global. During the call its length can be read, after it the list
    // belongs to nobody the script could ask.
    Run("patch(S, 'Boxed', function(self, values) Values = values; return #values end)");
    EXPECT_EQ(local.Boxed({Value(1), Value(2)}).As<int>(), 2);
    EXPECT_THAT(ErrorOf("return #Values"), HasSubstr("the object is gone")) << "lent for the call only";
}

TEST_F(Scripts, StartAndReplaceRoutines) {
    Engine::World world;
    const Engine::Ref<Sample> sample = world.Create("box")->Add<Sample>();
    In(*sample, "self:StartRoutine(self:Wait(1), 'GoOn') return ''");
    // Starting the routine does not finish it: value is still 5 here and turns to -1 within the
    // next two steps.
    EXPECT_EQ(sample->GetValue(), 5);
    world.Step();
    world.Step();
    EXPECT_EQ(sample->GetValue(), -1);

    // This patch returns no routine. It runs like a plain function, and what is started from it is
    // done at once.
    Run("patch(S, 'Wait', function(self, frames) self.value = frames end)");
    EXPECT_TRUE(sample->StartRoutine(sample->Wait(30)).IsDone());
    EXPECT_EQ(sample->GetValue(), 30);

    // The routine that the function returns goes on.
    Run("patch(S, 'Wait', function(self, frames) return original(S, 'Wait')(self, frames * 10) end)");
    const Engine::RoutineHandle waiting = sample->StartRoutine(sample->Wait(1));
    // Frame counts the steps taken so far. Wait(1) now asks the original for 10 frames, so value
    // must turn to -1 after exactly ten steps. The limit of 15 makes a routine that never ends
    // fail the test instead of hanging it.
    for (int frame = 0; !waiting.IsDone(); ++frame) {
        EXPECT_EQ(sample->GetValue() == -1, frame >= 10) << frame;
        ASSERT_LT(frame, 15);
        world.Step();
    }
    Run("patch(S, 'Wait', nil)");
    // A routine can be started once; the second round of the loop throws, and as a C++ exception
    // of its own type.
    EXPECT_THROW(In(*sample, "local wait = self:Wait(1) for i = 1, 2 do self:StartRoutine(wait, 'GoOn') end"),
                 std::logic_error);
}

TEST_F(Scripts, RunOnTheirThreadOnly) {
    Sample sample(4);
    Run("patch(S, 'Cost', function(self) return 1 end)");
    int elsewhere = 0;
    // Joined at once, so elsewhere is written before it is read and the two calls never overlap.
    std::thread([&] { elsewhere = sample.Cost(); }).join();
    EXPECT_EQ(elsewhere, 12) << "the method's own body";
    EXPECT_EQ(sample.Cost(), 1);
}

TEST_F(Scripts, HaveNoWayOut) {
    // The chain gives the first name that exists, so the result is none only if each of them is
    // missing.
    EXPECT_TRUE(Run("return dofile or loadfile or io or package or require or debug or string.dump or "
                    "os.execute or os.remove or os.rename or os.getenv or os.exit or os.tmpname")
                    .IsNone());
    // Lua's precompiled chunks begin with byte 27. Loading one gives nil, while the same function
    // still loads source text.
    EXPECT_TRUE(Run("return (load('\\27Lua')) == nil and load('return 4')() == 4").As<bool>());
    EXPECT_THAT(ErrorOf("class('Engine.EngineLog').SetFile('/tmp/x')"), HasSubstr("has no member SetFile"));
    EXPECT_THAT(ErrorOf("new('Engine.Preferences', '/tmp/x')"), testing::Not("none"));
    // The length is given because the text ends in a zero byte, which a plain C string would lose.
    EXPECT_THROW(scripts->Run(std::string("\x1bLua\x54\0", 6), "binary"), Engine::ScriptError);
}

} // namespace
