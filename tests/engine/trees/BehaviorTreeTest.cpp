/*
 * Checks behavior trees by growing them from XML strings, ticking the world's BehaviorTrees part
 * by hand and comparing what the Sample tasks write down. The tasks append their hooks and updates
 * to the shared list Sample::notes, which is emptied before a tick, so an expectation covers one
 * tick and its order. Tests that steer a running tree do it through Sample::Share::latest, whose
 * fields are bound to the tree's variables. The last two tests leave ticking aside and look at
 * reading and finding trees.
 */
#include "engine/trees/BehaviorTree.h"

#include <algorithm>

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/trees/TreeAsset.h"
#include "engine/trees/fixture/Tasks.h"
#include "fixtures/Paths.h"

using namespace Engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class Trees : public testing::Test {
protected:
    // The notes are static, so without this a test would begin with what the one before it left
    // behind.
    Trees() { Sample::notes.clear(); }

    static Ptr<TreeAsset> Read(const std::string& text) { return MakePtr<TreeAsset>(text, "sample.xml"); }
    Ref<BehaviorTree> Grow(const std::string& text) {
        const Ref<BehaviorTree> tree = world.Create("owner")->Add<BehaviorTree>();
        tree->SetTree(Read(text));
        return tree;
    }
    // Returns a copy, and leaves the same notes in Sample::notes until the next call. Whatever was
    // written between ticks is dropped here, so a test that wants it has to read Sample::notes
    // first.
    std::vector<std::string> Tick() {
        Sample::notes.clear();
        world.Part<BehaviorTrees>().Tick();
        return Sample::notes;
    }

    LogCapture log;
    World world;
};

std::string Act(const std::string& label, const std::string& more = "") {
    return "<task class='Sample.Act' label='" + label + "' " + more + "/>";
}
// The label doubles as the name of the variable that holds the answer, so the tree must declare
// one called the same.
std::string Ask(const std::string& label) {
    return "<task class='Sample.Ask' label='" + label + "' answer='$" + label + "'/>";
}

} // namespace

TEST_F(Trees, ATaskLivesThroughItsHooks) {
    const Ref<BehaviorTree> tree = Grow("<tree>" + Act("a", "ticks='2'") + "</tree>");
    EXPECT_THAT(Tick(), ElementsAre("a load", "a start", "a"));
    EXPECT_THAT(Tick(), ElementsAre("a", "a end"));
    EXPECT_THAT(Tick(), ElementsAre("a start", "a")); // a finished tree begins again

    Sample::notes.clear();
    tree->SetEnabled(false);
    EXPECT_THAT(Sample::notes, ElementsAre("a end"));
    EXPECT_THAT(Tick(), IsEmpty());
    tree->SetEnabled(true);
    EXPECT_THAT(Tick(), ElementsAre("a start", "a")); // not loaded again
    Sample::notes.clear();
    world.Part<BehaviorTrees>().Release();
    world.Step();
    EXPECT_THAT(Sample::notes, ElementsAre("a end", "a gone"));
    EXPECT_FALSE(tree);
}

TEST_F(Trees, NodesRunTheirChildrenInTheirOwnWay) {
    const std::string failing = "result='Failure'";
    // Holds the updates expected in two ticks in a row. The second shows what a node remembers: a
    // sequence whose b needs two ticks goes on with b and c, while one that has failed begins
    // again at a.
    const struct {
        std::string tree;
        std::vector<std::string> first, second;
    } cases[] = {
        {"<sequence>" + Act("a") + Act("b", failing) + Act("c") + "</sequence>", {"a", "b"}, {"a", "b"}},
        {"<sequence>" + Act("a") + Act("b", "ticks='2'") + Act("c") + "</sequence>", {"a", "b"}, {"b", "c"}},
        {"<selector>" + Act("a", failing) + Act("b") + Act("c") + "</selector>", {"a", "b"}, {"a", "b"}},
        {"<parallel>" + Act("a", "ticks='2'") + Act("b") + "</parallel>", {"a", "b"}, {"a"}},
        {"<parallel>" + Act("a", "ticks='9'") + Act("b", failing) + Act("c") + "</parallel>",
         {"a", "b"},
         {"a", "b"}},
        {"<sequence><invert>" + Act("a", failing) + "</invert>" + Act("b") + "</sequence>",
         {"a", "b"},
         {"a", "b"}},
        {"<sequence><succeed>" + Act("a", failing) + "</succeed>" + Act("b") + "</sequence>",
         {"a", "b"},
         {"a", "b"}},
        {"<sequence><repeat>" + Act("a", failing) + "</repeat>" + Act("b") + "</sequence>", {"a"}, {"a"}},
    };
    const auto updates = [](std::vector<std::string> notes) {
        // Drops notes like "a start" and keeps the bare label of an update, which works only while
        // labels are one character long.
        std::erase_if(notes, [](const std::string& note) { return note.size() > 1; });
        return notes;
    };
    for (const auto& one : cases) {
        const Ref<BehaviorTree> tree = Grow("<tree>" + one.tree + "</tree>");
        EXPECT_EQ(updates(Tick()), one.first) << one.tree;
        EXPECT_EQ(updates(Tick()), one.second) << one.tree;
        // The next tree shares the world, and its ticks would otherwise contain the notes of this
        // one too.
        tree->GetObject()->DestroyNow();
    }
}

TEST_F(Trees, APlanIsHeldForSomeTicksAndLongerWhileThereIsNoTimeForAnother) {
    Grow("<tree><bool name='busy'/><parallel><task class='Sample.Share' flag='$busy' other='$busy'/>"
         "<repeat><hold ticks='3'>" +
         Ask("busy") + Act("plan", "ticks='9'") + "</hold></repeat></parallel></tree>");
    const auto plans = [this](int ticks) {
        std::string found;
        for (int i = 0; i < ticks; ++i)
            found += std::ranges::count(Tick(), "plan") > 0 ? '!' : '.';
        return found;
    };
    // The plan runs in ticks 1 and 4, three apart. The next would fall into tick 7, but busy is
    // set for ticks 6 to 9 and none comes. Once busy is cleared, it runs in the second tick.
    EXPECT_EQ(plans(5), "!..!.");
    Sample::Share::latest->flag.Set(true);
    EXPECT_EQ(plans(4), "....");
    Sample::Share::latest->flag.Set(false);
    EXPECT_EQ(plans(3), ".!.");
}

TEST_F(Trees, ConditionsAbortWhatTheyNoLongerAllow) {
    Grow("<tree><bool name='go' value='true'/><bool name='urgent'/><selector>"
         "<sequence abort='lower'>" +
         Ask("urgent") + Act("flee", "ticks='9'") +
         "</sequence>"
         "<sequence abort='self'>" +
         Ask("go") + Act("drive", "ticks='99'") +
         "</sequence>"
         "<task class='Sample.Share' flag='$go' other='$urgent'/></selector></tree>");
    EXPECT_THAT(Tick(), ElementsAre("flee load", "drive load", "urgent? start", "urgent?", "go? start", "go?",
                                    "drive start", "drive"));
    EXPECT_THAT(Tick(), ElementsAre("urgent?", "go?", "drive")); // the conditions weren't ended

    Sample::Share::latest->other.Set(true); // a branch above takes over
    // The watched condition turns true, so the lower branch is ended in the same tick before flee
    // starts, and go is not asked any more.
    EXPECT_THAT(Tick(), ElementsAre("urgent?", "go? end", "drive end", "flee start", "flee"));
    Sample::Share::latest->other.Set(false); // and isn't held back by its own condition
    EXPECT_THAT(Tick(), ElementsAre("flee"));
    // flee has had two of its nine ticks, so the last of these seven is its ninth.
    for (int i = 0; i < 7; ++i)
        Tick();
    EXPECT_THAT(Sample::notes, ElementsAre("flee", "flee end", "urgent? end"));

    Tick();
    Sample::Share::latest->flag.Set(false);
    EXPECT_THAT(Tick(), ElementsAre("urgent?", "go?", "go? end", "drive end", "urgent? end"));
}

TEST_F(Trees, ABranchWhoseWorkFailedDoesNotTakeOverUntilItsConditionsChange) {
    Grow("<tree><bool name='seen' value='true'/><selector>"
         "<sequence abort='lower'>" +
         Ask("seen") + Act("hunt", "result='Failure'") +
         "</sequence>"
         "<parallel><task class='Sample.Share' flag='$seen'/>" +
         Act("wait", "ticks='99'") +
         "</parallel>"
         "</selector></tree>");
    Tick();
    EXPECT_THAT(Tick(), ElementsAre("seen?", "wait"));
    Sample::Share::latest->flag.Set(false);
    EXPECT_THAT(Tick(), ElementsAre("seen?", "wait"));
    Sample::Share::latest->flag.Set(true);
    // Going from false to true gives the branch another try. It fails again at once, and wait
    // starts afresh within the same tick.
    EXPECT_THAT(Tick(),
                ElementsAre("seen?", "wait end", "hunt start", "hunt", "hunt end", "wait start", "wait"));
}

TEST_F(Trees, VariablesAreSharedInsideOneTree) {
    const std::string text =
        "<tree><int name='n' value='3'/><vector name='p' value='1 2 3'/><object name='t'/>"
        "<sequence><task class='Sample.Share' count='$n' size='2.5' place='$p' target='$t'/>"
        "<task class='Sample.Share' count='$n' target='$t' range='7'/></sequence></tree>";
    const Ptr<TreeAsset> asset = Read(text);
    Sample::Share* last[2];
    for (Sample::Share*& share : last) {
        world.Create("owner")->Add<BehaviorTree>()->SetTree(asset);
        Tick();
        // This is the second task of the sequence, as its range of 7 shows below. It sets no
        // place, so that stays unbound.
        share = Sample::Share::latest;
    }
    const Ref<Object> target = world.Create("target");
    // Both trees come from one asset, yet writing 8 into the first leaves the second at the
    // declared 3.
    last[0]->count.Set(8);
    last[0]->target.Set(target);
    EXPECT_EQ(last[0]->count.Get(), 8);
    EXPECT_EQ(last[1]->count.Get(), 3); // another instance
    EXPECT_EQ(last[0]->range, 7);
    EXPECT_TRUE(last[0]->count.IsBound());
    EXPECT_FALSE(last[0]->place.IsBound());
    last[0]->place.Set(Vector3(1)); // nobody else's
    EXPECT_EQ(last[0]->place.Get(), Vector3(1));
    EXPECT_EQ(last[0]->target.Get(), target);
    // The variable doesn't keep the object for its reader: Get is empty right after Destroy, with
    // no step between.
    target->Destroy();
    EXPECT_FALSE(last[0]->target.Get());
}

TEST_F(Trees, OneFaultyTaskHarmsNoOther) {
    Grow("<tree>" + Act("a", "breaks='true'") + "</tree>");
    const Ref<BehaviorTree> second =
        Grow("<tree><sequence>" + Act("b", "stopsTree='true'") + Act("c") + "</sequence></tree>");
    // a fails in its update and is still ended, and the other tree is ticked after it. b stops its
    // own tree, so c is loaded but never updated.
    EXPECT_THAT(Tick(),
                ElementsAre("a load", "a start", "a", "a end", "b load", "c load", "b start", "b", "b end"));
    EXPECT_TRUE(log.Contains("Sample.Act.OnUpdate"));
    EXPECT_TRUE(log.Contains("broken on purpose"));
    EXPECT_THAT(Tick(), ElementsAre("a start", "a", "a end"));
}

TEST_F(Trees, AFaultyFileIsRefusedWithItsPlace) {
    // Pairs a text with a piece of the message it must cause. The place of the empty sequence is 7
    // because the opening tree tag takes up the first six characters.
    const struct {
        const char* text;
        const char* why;
    } cases[] = {
        {"<tree><task class='Sample.Act'", "sample.xml"},
        {"<tree/>", "has no node"},
        {"<tree><task class='Sample.Nobody'/></tree>", "\"Sample.Nobody\", which is no task"},
        {"<tree><task class='Engine.Object'/></tree>", "\"Engine.Object\", which is no task"},
        {"<tree><task class='Engine.TreeVariable'/></tree>", "which is no task"},
        {"<tree><task class='Sample.Act' lable='a'/></tree>", "sets lable, which Sample.Act doesn't have"},
        {"<tree><task class='Sample.Act' ticks='many'/></tree>", "can't set ticks"},
        {"<tree><task class='Sample.Act' ticks='$n'/></tree>", "takes values only"},
        {"<tree><task class='Sample.Share' count='$n'/></tree>", "binds count to $n"},
        {"<tree><float name='n'/><task class='Sample.Share' count='$n'/></tree>", "no variable of its kind"},
        {"<tree><sequence/></tree>", "<sequence> at character 7 is empty"},
        {"<tree><loop/></tree>", "is not known"},
        {"<tree><sequence abort='lower'><task class='Sample.Act'/></sequence></tree>",
         "only inside a selector"},
        {"<tree><int name='n' value='x'/><task class='Sample.Act'/></tree>", "<int>"},
    };
    for (const auto& one : cases) {
        try {
            Read(one.text);
            ADD_FAILURE() << one.text;
        } catch (const std::invalid_argument& error) {
            EXPECT_THAT(error.what(), HasSubstr(one.why)) << one.text;
            EXPECT_THAT(error.what(), HasSubstr("sample.xml"));
        }
    }
}

TEST_F(Trees, AreFoundAmongTheAssetsAndReadOnce) {
    const TemporaryFolder folder;
    Folders::Install({folder.Path(), folder / "data", folder / "scratch"});
    Files::Write(folder / "Idle.xml", "<tree><task class='Sample.Act'/></tree>");
    const Ptr<TreeAsset> tree = TreeAsset::Find("Idle");
    ASSERT_TRUE(tree);
    // With the file gone, the second Find can only succeed from memory.
    std::filesystem::remove(folder / "Idle.xml");
    EXPECT_EQ(TreeAsset::Find("Idle"), tree);
    EXPECT_FALSE(TreeAsset::Find("AI/Nowhere"));
    EXPECT_TRUE(log.Contains("AI/Nowhere.xml"));
}
