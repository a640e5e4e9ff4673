#include "engine/scene/World.h"

#include "engine/core/EngineLog.h"

using namespace Engine;
using testing::ElementsAre;

namespace {

std::vector<std::string> calls;

// Notes its hooks and lets a test act inside one of them.
class Probe : public Component {
public:
    std::string label;
    std::string actIn;
    std::function<void(Probe&)> act;
    int order = 0;

protected:
    void OnCreate() override { Note("create"); }
    void OnEnable() override { Note("enable"); }
    void OnStart() override { Note("start"); }
    void OnPhysicsStep() override { Note("physics"); }
    void OnFrame() override { Note("frame"); }
    void OnLateFrame() override { Note("late"); }
    void OnDisable() override { Note("disable"); }
    void OnDestroy() override { Note("destroy"); }
    int StageOrder() const override { return order; }

private:
    void Note(const char* hook) {
        calls.push_back(label + " " + hook);
        if (actIn == hook && act) std::exchange(act, nullptr)(*this);
    }
};

class Scene : public testing::Test {
protected:
    Scene() { calls.clear(); }

    Ref<Probe> Make(const char* name, Ref<Object> parent = nullptr, int order = 0) {
        Ref<Probe> probe;
        world.Together([&] {
            probe = world.Create(name, parent)->Add<Probe>();
            probe->label = name;
            probe->order = order;
        });
        return probe;
    }
    std::vector<std::string> Step(float seconds = 1.0f / 30) {
        calls.clear();
        world.Step(seconds);
        return calls;
    }

    LogCapture log;
    World world;
};

} // namespace

TEST_F(Scene, AComponentLivesThroughItsHooksInOrder) {
    const Ref<Probe> a = Make("a");
    EXPECT_THAT(calls, ElementsAre("a create", "a enable"));
    EXPECT_THAT(Step(), ElementsAre("a start", "a physics", "a frame", "a late"));
    EXPECT_THAT(Step(0.04f), ElementsAre("a physics", "a physics", "a frame", "a late"));
    a->GetObject()->SetActive(false);
    a->GetObject()->SetActive(true);
    EXPECT_THAT(Step(0.001f), ElementsAre("a frame", "a late"));
    Probe* raw = a.Get();
    a->GetObject()->Destroy();
    EXPECT_FALSE(a);
    EXPECT_TRUE(raw->IsDestroyed());
    EXPECT_THAT(Step(), ElementsAre("a disable", "a destroy"));
}

TEST_F(Scene, APartOfATreeSeesTheWholeTreeBeforeItsFirstHook) {
    world.Together([&] {
        const Ref<Object> panel = world.Create("panel");
        const Ref<Probe> first = panel->Add<Probe>();
        first->label = "first";
        first->actIn = "create";
        first->act = [](Probe& self) {
            EXPECT_TRUE(self.GetObject()->ChildByName("child")->Get<Probe>());
            EXPECT_TRUE(self.GetWorld().Find("child"));
        };
        world.Create("child", panel)->Add<Probe>()->label = "second";
        EXPECT_TRUE(calls.empty());
    });
    EXPECT_THAT(calls, ElementsAre("first create", "second create", "first enable", "second enable"));
}

TEST_F(Scene, AnInactiveObjectIsCreatedAtItsFirstActivation) {
    const Ref<Object> hidden = world.Create("hidden");
    hidden->SetActive(false);
    const Ref<Probe> a = Make("a", hidden);
    Step();
    EXPECT_TRUE(calls.empty());
    hidden->SetActive(true);
    EXPECT_THAT(calls, ElementsAre("a create", "a enable"));
    hidden->SetActive(false); // again before its first frame: the start waits for the next showing
    Step();
    hidden->SetActive(true);
    EXPECT_THAT(Step(0.001f), ElementsAre("a start", "a frame", "a late"));
}

// Whatever a hook does to itself, its neighbour and a newcomer, nothing crashes and the rest goes on.
TEST_F(Scene, HooksMayCreateAndDestroyInsideEveryHook) {
    for (const char* hook : {"create", "enable", "start", "physics", "frame", "late", "disable", "destroy"}) {
        for (const bool now : {false, true}) {
            SCOPED_TRACE(std::string(hook) + (now ? ", at once" : ""));
            World own;
            calls.clear();
            Ref<Probe> actor, neighbour, made, witness;
            own.Together([&] {
                for (Ref<Probe>* probe : {&actor, &neighbour, &witness})
                    *probe = own.Create()->Add<Probe>();
                actor->label = "actor", neighbour->label = "neighbour", witness->label = "witness";
                actor->actIn = hook;
                actor->act = [&](Probe&) {
                    made = own.Create()->Add<Probe>();
                    made->label = "made";
                    for (const Ref<Probe>& probe : {neighbour, actor}) {
                        if (!probe) continue;
                        const Ref<Object> object = probe->GetObject();
                        now ? object->DestroyNow() : object->Destroy();
                        EXPECT_FALSE(object);
                    }
                };
            });
            own.Step();
            if (actor) actor->GetObject()->Destroy();
            own.Step();
            calls.clear();
            own.Step();
            EXPECT_FALSE(actor);
            EXPECT_FALSE(neighbour);
            EXPECT_TRUE(made);
            EXPECT_THAT(calls, testing::Contains("witness frame"));
            EXPECT_THAT(calls, testing::Contains("made frame"));
            EXPECT_THAT(calls, testing::Not(testing::Contains("neighbour frame")));
        }
    }
    EXPECT_TRUE(log.Lines().empty());
}

TEST_F(Scene, ASetOrderHoldsInsideAStageAndAnErrorStopsNobody) {
    Make("c", nullptr, 5);
    Make("a", nullptr, -5);
    const Ref<Probe> b = Make("b");
    b->actIn = "frame";
    b->act = [](Probe&) { throw std::runtime_error("boom"); };
    Step(0.001f);
    EXPECT_THAT(calls, testing::IsSupersetOf({"a frame", "b frame", "c frame"}));
    EXPECT_TRUE(log.Contains("OnFrame of /b"));
    b->SetEnabled(false);
    b->SetEnabled(true);
    EXPECT_THAT(Step(0.001f), ElementsAre("a frame", "b frame", "c frame", "a late", "b late", "c late"));
}

TEST_F(Scene, NamedCallsRunByTheirMomentAndEndByName) {
    const Ref<Probe> a = Make("a");
    std::vector<std::string> ran;
    a->CallLater("once", 0, [&] {
        ran.push_back("once");
        a->CallLater("once", 0, [&] { ran.push_back("again"); });
    });
    a->CallRepeatedly("tick", 0.1f, 0.1f, [&] {
        ran.push_back("tick");
        if (ran.size() > 4) a->CancelCalls("tick");
    });
    a->CallLater("resting", 0.05f, [&] { ran.push_back("resting"); }, WhenInactive::Rest);
    a->CallLater("ending", 0.05f, [&] { ran.push_back("ending"); }, WhenInactive::End);
    EXPECT_TRUE(ran.empty());
    a->GetObject()->SetActive(false); // the others go on
    world.Step(0.21f);
    EXPECT_THAT(ran, ElementsAre("once", "tick", "tick"));
    a->GetObject()->SetActive(true);
    world.Step(0.001f);
    EXPECT_THAT(ran, ElementsAre("once", "tick", "tick", "resting", "again"));
    EXPECT_TRUE(a->IsCallPending("tick"));
    world.Step(0.1f);
    EXPECT_FALSE(a->IsCallPending("tick"));
    a->CallLater("never", 0, [&] { ran.push_back("never"); });
    a->GetObject()->Destroy();
    world.Step();
    EXPECT_EQ(ran.size(), 6u);
}

namespace {

Routine Steps(std::vector<std::string>& ran) {
    ran.push_back("begun");
    co_await NextFrame{};
    ran.push_back("frame");
    co_await NextStep{};
    ran.push_back("step");
    co_await EndOfFrame{};
    ran.push_back("drawn");
    co_await EndOfFrame{};
    ran.push_back("drawn again");
    co_await Seconds{0.1f};
    ran.push_back("seconds");
}

Routine Outer(std::vector<std::string>& ran) {
    co_await Steps(ran);
    ran.push_back("outer");
    throw std::runtime_error("boom");
}

} // namespace

TEST_F(Scene, ARoutineWaitsForEachStageOfTheFrame) {
    const Ref<Probe> a = Make("a");
    std::vector<std::string> ran;
    const RoutineHandle handle = a->StartRoutine(Outer(ran));
    EXPECT_THAT(ran, ElementsAre("begun"));
    world.Step();
    EXPECT_THAT(ran, ElementsAre("begun", "frame"));
    world.Step(0.04f);
    EXPECT_THAT(ran, ElementsAre("begun", "frame", "step", "drawn"));
    world.Step();
    EXPECT_EQ(ran.back(), "drawn again");
    world.Step(0.05f);
    EXPECT_EQ(ran.back(), "drawn again");
    world.Step(0.06f);
    world.Step();
    EXPECT_EQ(ran.back(), "outer");
    EXPECT_TRUE(handle.IsDone());
    EXPECT_TRUE(log.Contains("a routine of /a"));
}

TEST_F(Scene, ARoutineEndsWithItsComponent) {
    const Ref<Probe> a = Make("a");
    std::vector<std::string> ran;
    auto selfDestroying = [](Ref<Probe> owner, std::vector<std::string>& notes) -> Routine {
        co_await NextFrame{};
        owner->GetObject()->DestroyNow();
        notes.push_back("still here");
        co_await NextFrame{};
        notes.push_back("never");
    };
    const RoutineHandle handle = a->StartRoutine(selfDestroying(a, ran));
    for (int i = 0; i < 3; ++i)
        world.Step();
    EXPECT_THAT(ran, ElementsAre("still here"));
    EXPECT_TRUE(handle.IsDone());
}

TEST_F(Scene, ScenesLoadInTheOrderOfTheirRequests) {
    std::vector<std::string> made;
    world.GetScenes().SetSource([&](World& target, const std::string& name) -> std::function<void()> {
        if (name == "missing") throw std::runtime_error("no such scene");
        return [&, name] {
            made.push_back(name);
            if (name == "sends on") target.GetScenes().Load("hall");
            target.Create(name)->Add<Probe>()->label = name;
        };
    });
    Make("old");
    Make("kept")->GetObject()->KeepAcrossScenes();
    calls.clear();
    world.GetScenes().Load("map");
    world.GetScenes().LoadBeside("game");
    world.GetScenes().Load("missing");
    EXPECT_TRUE(world.Find("old"));
    world.Step(0.001f);
    EXPECT_FALSE(world.Find("old"));
    EXPECT_TRUE(world.Find("kept") && world.Find("map") && world.Find("game"));
    EXPECT_EQ(world.GetScenes().ActiveName(), "map");
    EXPECT_THAT(calls, testing::IsSupersetOf({"old destroy", "map create", "game create"}));
    EXPECT_TRUE(log.Contains("no such scene"));

    const auto held = world.GetScenes().Load("held", true);
    world.Step();
    EXPECT_FLOAT_EQ(held->Progress(), 0.9f);
    EXPECT_TRUE(world.Find("map"));
    held->AllowActivation(true);
    world.Step();
    EXPECT_TRUE(held->IsDone());

    world.GetScenes().Load("sends on");
    world.Step();
    world.Step();
    EXPECT_EQ(world.GetScenes().ActiveName(), "hall");
    EXPECT_THAT(made, ElementsAre("map", "game", "held", "sends on", "hall"));
}

TEST_F(Scene, WorldPosesFollowTheParents) {
    const Ref<Object> parent = world.Create("parent");
    const Ref<Object> child = world.Create("child", parent);
    const auto near = [](const Vector3& a, const Vector3& b) { return glm::length(a - b) < 1e-4f; };
    parent->SetPosition({10, 0, 0});
    parent->SetEuler({0, 90, 0});
    parent->SetLocalScale(Vector3(2));
    child->SetLocalPosition({0, 0, 1});
    EXPECT_TRUE(near(child->Position(), {12, 0, 0})) << "yaw +90 turns forward to right";
    EXPECT_TRUE(near(parent->Forward(), kRight));
    EXPECT_TRUE(near(parent->ToLocalPoint(child->Position()), {0, 0, 1}));
    child->SetParent(nullptr);
    EXPECT_TRUE(near(child->Position(), {12, 0, 0}));
    EXPECT_TRUE(near(child->Scale(), Vector3(2)));
    parent->SetEuler({-30, 0, 0});
    EXPECT_GT(parent->Forward().y, 0.4f) << "a negative pitch lifts the nose";
    for (const Vector3& euler : {Vector3(20, 130, 340), Vector3(300, 10, 5), Vector3(0, 359, 0)}) {
        parent->SetEuler(euler);
        EXPECT_TRUE(near(parent->Euler(), euler));
    }
    EXPECT_THROW(parent->SetParent(parent), std::logic_error);
}

TEST_F(Scene, ObjectsAreFoundByNamePathAndTag) {
    const Ref<Object> root = world.Create("Root");
    const Ref<Object> a = world.Create("a", root), b = world.Create("b", a);
    b->SetTag("MainUICanvas");
    EXPECT_EQ(world.Find("/Root/a/b"), b);
    EXPECT_EQ(world.Find("b"), b);
    EXPECT_EQ(world.FindByTag("MainUICanvas"), b);
    EXPECT_EQ(b->Path(), "/Root/a/b");
    a->SetActive(false);
    EXPECT_FALSE(world.Find("/Root/a/b"));
    EXPECT_FALSE(world.FindByTag("MainUICanvas"));
    EXPECT_EQ(root->Descendant("b"), b);
    EXPECT_FALSE(root->ActiveDescendant("b"));
    b->Destroy();
    EXPECT_FALSE(root->Descendant("b")) << "destroyed objects are gone at once";
    EXPECT_THROW(b->Name(), NoneError);
}

TEST_F(Scene, DestroyedButHeldObjectsAreReported) {
    Ref<Probe> a = Make("a");
    const Ref<Probe> second = a;
    a->GetObject()->Destroy();
    world.Step();
    const auto left = Tracked::Leftovers();
    const auto found = std::ranges::find_if(left, [](const auto& one) { return *one.type == typeid(Probe); });
    ASSERT_NE(found, left.end());
    EXPECT_EQ(found->holders, 2);
}
