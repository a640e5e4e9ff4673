/*
 * Checks how C++ values look to a Lua script and how long they stay usable: lists, protobuf
 * messages, JSON, results returned by value and engine objects. Most cases are one line of Lua on
 * a fresh Holder, compared with the text of its answer. Where a test needs more, it first runs
 * Execute to set globals or patches, which the following cases or direct C++ calls then meet.
 */
#include <string>
#include <utility>

#include <gmock/gmock.h>

#include "engine/reflect/fixture/Holder.h"
#include "engine/scene/World.h"
#include "fixtures/ScriptRunner.h"

namespace {

using Client::UI::Common::Holder;
using testing::HasSubstr;

// Each piece of code gets a new Holder as "h". Of an error, a part of the text is enough.
class ScriptValues : public testing::Test, public ScriptRunner {
protected:
    // Several results are joined with spaces in the answer. The first 7 characters of an expected
    // error, "error: ", are matched at the start, the rest anywhere behind, so a case need not
    // repeat the whole message.
    void Expect(std::initializer_list<std::pair<const char*, std::string>> cases) {
        for (const auto& [code, expected] : cases) {
            const std::string answer =
                Answer(std::string("local h = new('Client.UI.Common.Holder') ") + code);
            if (expected.starts_with("error: "))
                EXPECT_THAT(answer,
                            testing::AllOf(testing::StartsWith("error: "), HasSubstr(expected.substr(7))))
                    << code;
            else
                EXPECT_EQ(answer, expected) << code;
        }
    }
};

// The loads counter shows when the value is made: 0 before numbers is touched and 1 after two
// reads, so the second read makes nothing new. A list taken before Forget stays readable, and a
// failure while making the value surfaces as an error of the script.
TEST_F(ScriptValues, ThatAreMadeAtFirstUseReadAsWhatTheyHold) {
    Expect({
        {"return h.loads, h.numbers[1], #h.numbers, h.loads", "0 10 2 1"},
        {"h.record.name = 'changed' return h.record.id, h.record.name", "4 changed"},
        {"h.numbers = {5} return h.numbers[1], #h.numbers", "5 1"},
        {"local kept = h.numbers h:Forget() return kept[2]", "2"},
        {"return h.broken", "error: no such table"},
    });
}

// ReplaceItems and ReplaceGifts number their parts by count and place, so 202 is the second of two
// and 303 the third of three. That tells whether an assignment took the right elements, also
// between items, gifts and plainItems.
TEST_F(ScriptValues, ListsOfMessagesAreLists) {
    Expect({
        {"h:ReplaceItems(2) h.items[2].Value = 9 local t = {} "
         "for i, item in pairs(h.items) do t[i] = item.Id .. 'x' .. item.Value end return table.unpack(t)",
         "201x0 202x9"},
        {"h:ReplaceItems(2) h.items = {h.items[2], new('Pb.PlayerItem')} return #h.items, h.items[1].Id",
         "2 202"},
        {"h:ReplaceItems(3) h.gifts.Items = h.items return h.gifts.Items[3].Id", "303"},
        {"h:ReplaceGifts(3) h.plainItems = h.gifts.Items return h.plainItems[2].Id", "302"},
        {"h.items = {new('Pb.PlayerItems')}", "error: expected Pb::PlayerItem"},
    });
}

// A null reads as nil but keeps its place, so goods[4] is still found behind it and null is
// written back. An empty table is written as a list. A table that holds itself is stopped by a
// limit on depth. Counts taken into a local are the same object as the member: adding b makes both
// 2, and setting the member to nil leaves the local readable.
TEST_F(ScriptValues, JsonIsTables) {
    Expect({
        {"local j = h.json return j.on, j.big, j.goods[1], j.goods[2], j.goods[3], j.goods[4]",
         "true 5000000000 7 2.5 nil x"},
        {"h.json = {b = {1, 2.5, 'x'}, a = false, c = {}} return h:Written()",
         R"({"a":false,"b":[1,2.5,"x"],"c":[]})"},
        {"h.json = h.json.goods return h:Written()", R"([7,2.5,null,"x"])"},
        {"h.json = nil return h.json, h:Written()", "nil none"},
        {"return class('Corvane.Tidewire.Common.Util').ToIntList({4, 5})[2]", "5"},
        {"local t = {} t[1] = t h.json = t", "error: too deep"},
        {"h.json = {print}", "error: a function"},
        {"h.counts = {a = 1} local kept = h.counts kept.b = 2 local both = #h.counts h.counts = nil "
         "return both, kept.a",
         "2 1"},
    });
}

// A second call must not overwrite what the first one returned, so found still has the parts of
// record 3. An empty result reads as nil.
TEST_F(ScriptValues, ResultsAreMovedToTheScript) {
    Expect({
        {"local found = h:FindRecord(3) h:FindRecord(4) return found.parts[1], #found.name, h:FindRecord(0)",
         "3 40 nil"},
        {"return h:FindTicket(3):Number(), h:FindTicket(0)", "3 nil"},
        {"local all = h:Tickets(3) return #all, all[2]:Number()", "3 2"},
    });
    // Now the results go the other way as well, from the C++ body through the script and back to a
    // C++ caller.
    Execute(R"(for _, name in ipairs({"FindTicket", "Tickets"}) do
        local body = original("Client.UI.Common.Holder", name)
        patch("Client.UI.Common.Holder", name, function(self, number) return body(self, number + 1) end)
    end)");
    const Holder holder;
    // The patch adds 1 to the number: 1 finds ticket 2, -1 becomes 0 and finds none, and
    // Tickets(1) holds two tickets, so at(1) exists.
    EXPECT_EQ(holder.FindTicket(1).value().Number(), 2);
    EXPECT_FALSE(holder.FindTicket(-1));
    EXPECT_EQ(holder.Tickets(1).at(1).Number(), 2);
}

// Turning a value into text gives the name of its type, even when the list it came from has been
// emptied since.
TEST_F(ScriptValues, HaveNames) {
    Expect({
        {"h:ReplaceItems(1) local kept = h.items[1] h:ReplaceItems(0) return h.gifts, kept",
         "Pb.PlayerItems Pb.PlayerItem"},
        {"return new('Pb.LoginResponse')", "Pb.LoginResponse"}, // too long to lie inside its std::string
        {"return new('Client.UI.Common.Odd'):GivesTuple()", "std::tuple<int, float>"},
    });
}

// A part taken from a list stands for its place, not for the element once found there. After
// ReplaceGifts(3) the second place reads 302 instead of 202; with one gift left there is no second
// place, and reading is an error.
TEST_F(ScriptValues, PartsOfMessagesFollowTheirPlace) {
    Expect({
        {"h:ReplaceGifts(2) local kept = h.gifts.Items[2] h:ReplaceGifts(3) return kept.Id", "302"},
        {"h:ReplaceGifts(2) local kept = h.gifts.Items[2] h:ReplaceGifts(1) return kept.Id",
         "error: the object is gone"},
        {"h:ReplaceGifts(2) local kept = h.gifts.Items[2] h.gifts.Items = {} return kept.Id",
         "error: the object is gone"},
        {"h:ReplaceItems(2) local kept = h.items[1] h:ReplaceItems(1) h.plainItems = {kept} "
         "return h.plainItems[1].Id",
         "101"},
        {"local m = new('Pb.LoginResponse') m.PlayerData = new('Pb.PbPlayerData') local kept = m.PlayerData "
         "m.PlayerData = nil return kept.Info",
         "error: the object is gone"},
    });
}

// The program holds parts of messages by their addresses.
TEST_F(ScriptValues, ANewListLeavesTheOldPartsOfAMessageInMemory) {
    Holder holder;
    holder.ReplaceGifts(2);
    // Refers straight to the element's memory, as C++ code does, and is read again after the list
    // was replaced.
    const Pb::PlayerItem& second = holder.gifts.items(1);
    // Forget only serves as a way into the script. The new list is made from the second element of
    // the old one.
    Execute(
        "patch('Client.UI.Common.Holder', 'Forget', function(self) self.gifts.Items = {self.gifts.Items[2]} "
        "end)");
    holder.Forget();
    EXPECT_EQ(holder.gifts.items(0).id(), 202);
    // The old element was emptied, so its id is 0, but its memory is still there to be read.
    EXPECT_EQ(second.id(), 0);
}

TEST_F(ScriptValues, ThatAFinalizerBringsBackAreGone) {
    // Lua calls finalizers in reverse order of their marking. The object is made before the table
    // around it, so the table stores it in Back before the object itself is finalized. Each
    // collection runs apart, which fixes the order in Back: first the function, then the record.
    Execute(R"(
        local function Revive(make)
            setmetatable({make()}, {__gc = function(self) Back[#Back + 1] = self[1] end})
        end
        Back = {}
        Revive(function() return original("Client.UI.Common.Sample", "Twice") end)
        collectgarbage()
        Revive(function() return new("Client.UI.Common.SampleRecord") end)
        collectgarbage()
    )");
    // The function needs no object and still works, 4 giving 8. The record has been released
    // although the script can reach it again.
    Expect({
        {"return Back[1](4)", "8"},
        {"return Back[2].id", "error: the object is gone"},
    });
}

TEST_F(ScriptValues, WhatTheEngineKeepsToItselfIsReadOnly) {
    Engine::World world;
    const Engine::Ref<Engine::Object> object = world.Create("box");
    // A global, as the cases run as separate pieces of code and share it. The sixth one renames
    // the object, so later code could no longer find it as "box".
    Execute("o = class('Engine.World').Current():Find('box')");
    // Read-only also covers what is reached through a member, such as the scale inside worldPose
    // or an entry of a constant table. Methods like SetName may still change the object.
    Expect({
        {"o.parent = o", "error: Engine.Object.parent is read-only"},
        {"o.world = nil", "error: read-only"},
        {"o.watchers[1] = nil", "error: read-only"},
        {"o.worldPose.scale = {2, 2, 2}", "error: read-only"},
        {"class('Client.UI.Common.Odd').kTable.a = 2", "error: read-only"},
        {"o:SetName('crate') return o.name, #o.watchers", "crate 0"},
        {"local text = addComponent(o, 'Engine.Animator') text.first = 'Idle' return text.first", "Idle"},
    });
}

} // namespace
