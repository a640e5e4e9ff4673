/*
 * Checks who is called by a NotificationCenter, in which order, and what it logs. An observer is
 * known by its address, so plain integers serve as observers, and their handlers append a name to
 * a shared list. Most tests use the fixture's own center; the last one works on the shared default
 * center. The order of calls follows the places in a key's list, and several tests depend on how
 * those places are freed and filled again.
 */
#include "engine/core/EngineLog.h"
#include "engine/scene/World.h"
#include "foundation/events/NotificationCenter.h"

using Engine::LogCapture;
using Engine::LogChannel;
using testing::ElementsAre;

namespace {

class Events : public testing::Test {
protected:
    // The form without a key takes an observer off all its keys, and it may be called for
    // observers that were never added.
    ~Events() override {
        for (int& observer : observers)
            center.RemoveObserver(&observer);
    }
    void Add(int index, const char* name, const char* key = "k") {
        center.AddObserver(&observers[index], key, [this, name] { calls.push_back(name); });
    }
    void Remove(int index, const char* key = "k") { center.RemoveObserver(&observers[index], key); }
    std::vector<std::string> Post(const char* key = "k") {
        // Cleared first, so the result holds this post's calls only. Nested posts go straight to
        // the center and therefore add to the same list.
        calls.clear();
        center.PostNotification(key);
        return calls;
    }

    NotificationCenter center;
    LogCapture log;
    int observers[8] = {};
    std::vector<std::string> calls;
};

class Panel : public Engine::Component {
public:
    void OnNews(NotificationArgs& args) { sum += args.at(0).As<std::int32_t>(); }
    int sum = 0;
};

} // namespace

TEST_F(Events, ObserversAreCalledInOrderAndFreedPlacesAreUsedAgain) {
    Add(0, "A"), Add(1, "B"), Add(2, "C"), Add(3, "D");
    EXPECT_THAT(Post(), ElementsAre("A", "B", "C", "D"));
    // The place freed last is filled first: E takes the place of C and F that of B, which gives A,
    // F, E, D.
    Remove(1), Remove(2), Add(4, "E"), Add(5, "F");
    EXPECT_THAT(Post(), ElementsAre("A", "F", "E", "D"));
}

TEST_F(Events, OnlyTheFirstHandlerOfAnObserverCounts) {
    // "second" is dropped because this observer already has a handler for "k". Under another key
    // the same observer may have one more.
    Add(0, "first"), Add(0, "second"), Add(0, "other key", "other");
    EXPECT_THAT(Post(), ElementsAre("first"));
    center.RemoveObserver(&observers[0]);
    EXPECT_EQ(center.KeyCount(), 0u);
    EXPECT_TRUE(log.Lines().empty());
    // Removal by key expects an entry and warns when there is none, unlike the removal without a
    // key above.
    Remove(0);
    EXPECT_THAT(log.Lines(LogChannel::Warning), ElementsAre("No need to remove notification not exist"));
}

TEST_F(Events, HandlersShareTheArgumentsAndUselessOnesAreReported) {
    int seen = 0;
    center.AddObserver(&observers[0], "k", [](NotificationArgs& args) { args[0] = 7; });
    center.AddObserver(&observers[1], "k", [&](NotificationArgs& args) { seen = args[0].As<int>(); });
    Add(2, "plain");
    // All handlers get the same argument list, so the second one sees the 7 written by the first
    // and not the posted 1. "plain" takes no arguments but is called all the same, and the post
    // leaves one warning.
    center.PostNotification("k", 1, "text");
    EXPECT_EQ(seen, 7);
    EXPECT_THAT(calls, ElementsAre("plain"));
    EXPECT_EQ(log.Lines(LogChannel::Warning).size(), 1u);
}

TEST_F(Events, ChangesDuringAPostCountFromTheNextOne) {
    center.AddObserver(&observers[0], "k", [this] {
        calls.push_back("A");
        Remove(1); // B hasn't had its turn: it may be gone by then
        // D fills the place that B has just left, ahead of C, but it joins only the next post. So
        // the first post gives A, N, C and the second A, N, D, C. Adding D again in the second
        // post changes nothing, as it is already registered.
        Add(3, "D");
        center.PostNotification("nested");
    });
    Add(1, "B"), Add(2, "C"), Add(4, "N", "nested");
    EXPECT_THAT(Post(), ElementsAre("A", "N", "C"));
    EXPECT_THAT(Post(), ElementsAre("A", "N", "D", "C"));

    center.RemoveObserver(&observers[0]), center.RemoveObserver(&observers[2]),
        center.RemoveObserver(&observers[3]);
    // A handler may remove its own observer while it is running, even when it is the only one
    // left.
    center.AddObserver(&observers[0], "k", [this] { center.RemoveObserver(&observers[0]); });
    EXPECT_THAT(Post(), ElementsAre());
}

TEST_F(Events, AnErrorReachesThePosterAndEndsThePost) {
    Add(0, "A");
    center.AddObserver(&observers[1], "k", [] { throw std::runtime_error("boom"); });
    Add(2, "C");
    // The error passes through the post to the caller. A was called before it, and C doesn't get
    // its turn.
    EXPECT_THROW(center.PostNotification("k"), std::runtime_error);
    EXPECT_THAT(calls, ElementsAre("A"));
}

TEST_F(Events, DestroyedComponentsAreDroppedAndMissingHandlersKept) {
    Engine::World world;
    Engine::Ref<Panel> panel = world.Create("panel")->Add<Panel>();
    Panel* raw = panel.Get();
    center.AddObserver(raw, "k", &Panel::OnNews);
    // An empty handler can be registered. It is reported at every post but keeps its place.
    center.AddObserver(&observers[0], "k", NotificationHandler0());
    center.PostNotification("k", 5);
    EXPECT_EQ(panel->sum, 5);

    panel->GetObject()->Destroy();
    // The post above has already logged the empty handler, so the log is cleared before counting.
    log.Clear();
    center.PostNotification("k", 5);
    center.PostNotification("k", 5);
    const std::string gone = "Opps! Receive notification 'k', but observer has been destroyed ";
    const std::string missing = "Opps! Receive notification 'k', but handler has been destroyed ";
    // The destroyed panel is reported once and then dropped, so the second post logs only the
    // empty handler.
    EXPECT_THAT(log.Lines(LogChannel::Error), ElementsAre(gone, missing, missing));
}

TEST_F(Events, ANewObserverIsHeardWhereAGoneOneStood) {
    std::optional<Panel> place(std::in_place);
    center.AddObserver(&*place, "k", &Panel::OnNews);
    // Destroys the first panel and builds another at the same address. The center must not take
    // the new one for the observer it already knows, or its handler would be lost. Two posts of 5
    // then give 10.
    place.emplace();
    center.AddObserver(&*place, "k", &Panel::OnNews);
    center.PostNotification("k", 5);
    center.PostNotification("k", 5);
    EXPECT_EQ(place->sum, 10);
    // The fixture's destructor knows only its integers, so the panel has to be removed here,
    // before it goes out of scope.
    center.RemoveObserver(&*place);
}

TEST_F(Events, AnObserverRemovesItsRecordedKeysTogether) {
    NotificationCenter& shared = NotificationCenter::DefaultCenter();
    // The default center is shared by the whole process, so the test compares with the count it
    // found and not with zero.
    const std::size_t before = shared.KeyCount();
    NotificationObserver observer(&observers[0]);
    observer.Add("one", [] {});
    observer.Add("two", [](NotificationArgs&) {});
    EXPECT_EQ(shared.KeyCount(), before + 2);
    observer.Remove();
    EXPECT_EQ(shared.KeyCount(), before);
}
