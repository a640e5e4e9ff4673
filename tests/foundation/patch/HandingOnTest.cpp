// Patches that only hand on what they get, by the registry and in a battle.

#include <algorithm>
#include <array>
#include <cstddef>
#include <deque>
#include <fstream>
#include <set>
#include <tuple>

#include <gmock/gmock.h>

#include "battle/session/BattleManager.h"
#include "engine/core/Format.h"
#include "engine/reflect/Lookup.h"
#include "engine/reflect/Registration.h"
#include "fixtures/ScriptRunner.h"
#include "fixtures/WatchedBattle.h"
#include "proto/hotfix.pb.h"
#include "tank/GameTank.h"
#include "tank/fire/TankBaseFireController.h"

namespace {

using namespace Engine::Reflect;

// A class with a method for each signature that can be patched.
class Echo {};
// Registered without methods: the first test assigns them at run time, after walking the registry,
// so the array can't be const.
constinit Class echoes[] = {ClassOf<Echo, false, false>("Echo", {}, {}, {}, true)};
constinit Module echoModule{echoes, {}};
const bool isListed = List(echoModule);

// These three kinds hold something else, so Make has to build an element for them as well.
bool IsHandle(const Type& type) {
    return type.kind == Kind::Pointer || type.kind == Kind::Ptr || type.kind == Kind::Ref;
}
// Types that every script deals with.
bool IsKnown(const Type& type) {
    // An object or a handle counts as known only if the registry finds a class or a message for
    // it. Numbers, for instance, are never known in this sense.
    return (type.kind == Kind::Object || IsHandle(type)) && (type.FindClass() || type.FindMessage());
}

struct Signature {
    // Makes one argument for each parameter it keeps, and a result if there is one. The running
    // count gives the names m0, m1 and so on, so no two signatures share a name.
    explicit Signature(const Method& first) : first(first), name("m" + std::to_string(count++)) {
        for (const Parameter& parameter : first.parameters)
            if (!IsKnown(*parameter.type)) parameters.push_back(parameter);
        // Goes over the filtered list, not the method's own, so that arguments[i] belongs to
        // parameters[i], as Receive relies on.
        for (const Parameter& parameter : parameters)
            arguments.push_back(Make(*parameter.type));
        // A result of a known type is treated like void: AsMethod then declares void and Receive
        // hands on null.
        hasResult = first.result->kind != Kind::Void && !IsKnown(*first.result);
        if (hasResult) result = Make(*first.result);
    }

    // Makes a value that isn't none. Nobody looks into types that the registry doesn't know.
    void* Make(const Type& type) {
        // Messages come first, whatever access they have. A type without access gets a zeroed
        // block that merely has an address to compare.
        if (IsAnyMessage(type))
            values.push_back(std::make_shared<Pb::HotfixCode>());
        else if (!type.access)
            values.push_back(std::make_shared<std::array<std::max_align_t, 16>>());
        else
            values.push_back(Room::Shared(type));
        // A copy of the pointer, because the nested call below appends to the vector and may move
        // its elements.
        const std::shared_ptr<void> value = values.back();
        // Receive checks later that an integer of this type is still inside.
        if (type.kind == Kind::Value) *static_cast<Value*>(value.get()) = std::int64_t{5};
        if (IsHandle(type)) {
            // The handle needs something to point to, so its element is made by the same method
            // and then set with its owner.
            Make(*type.element);
            const std::shared_ptr<void> target = values.back();
            static_cast<const HandleAccess*>(type.access)->set(value.get(), target.get(), target, nullptr);
        }
        return value.get();
    }

    // Copies the original description and replaces what ties it to its class. The method then
    // points to this object through target and slot, so the object must not move or die while the
    // method is registered.
    Method AsMethod() {
        Method method = first;
        method.name = name;
        method.overload = 0;
        method.owner = &echoes[0];
        if (!hasResult) method.result = &typeOf<void>;
        method.parameters = parameters;
        method.isStatic = true;
        method.isVirtual = false;
        method.invoke = Receive;
        method.target = this;
        method.slot = &slot;
        return method;
    }

    // Begins like a method to which the build has added the way into its patches.
    static void Receive(const void* target, void*, void* const* arguments, Method::Sink sink, void* context) {
        // The target is the pointer that AsMethod stored.
        auto& self = *static_cast<Signature*>(const_cast<void*>(target));
        // The script calls this as the original while its patch is running, so Enter has to say no
        // here. A yes would mean the patch went round in a circle.
        if (Enter(self.slot, nullptr, arguments)) throw ReflectError("the patch runs again");
        self.isReceived = true;
        for (std::size_t i = 0; i < self.parameters.size(); ++i) {
            const Type& type = *self.parameters[i].type;
            // A value may be rebuilt on its way through the script, so its type is compared and
            // not its address. Pointers are compared by what they point to, objects by their own
            // address.
            if (type.kind == Kind::Value)
                self.isReceived &= static_cast<const Value*>(arguments[i])->Is<std::int64_t>();
            if (type.kind == Kind::Pointer)
                self.isReceived &=
                    *static_cast<void**>(arguments[i]) == *static_cast<void**>(self.arguments[i]);
            if (type.kind == Kind::Object) self.isReceived &= arguments[i] == self.arguments[i];
        }
        // The result is null where the signature has none.
        sink(context, self.result);
    }

    static inline int count = 0;
    const Method& first;
    std::string name;
    std::vector<Parameter> parameters;
    std::vector<std::shared_ptr<void>> values;
    std::vector<void*> arguments;
    bool hasResult;
    void* result = nullptr;
    Slot slot;
    bool isReceived = false;
};

class HandingOn : public testing::Test, public ScriptRunner {};

TEST_F(HandingOn, PassesWhateverTheGameGives) {
    // A deque doesn't move its elements when it grows at the end, which the stored slots and
    // targets need.
    static std::deque<Signature> signatures; // for as long as their slots
    static std::vector<Method> methods;
    // Methods that share a parameter table, a result type and the reference flag are tested once.
    std::set<std::tuple<const Parameter*, const Type*, bool>> seen;
    for (const Class* type : Classes())
        for (const Method& method : type->methods)
            if (method.FindSlot() && method.name != "new" &&
                seen.emplace(method.parameters.data(), method.result, method.returnsReference).second)
                signatures.emplace_back(method);
    // Without this the test would pass on an empty registry.
    ASSERT_GT(signatures.size(), 500U);
    for (Signature& signature : signatures)
        methods.push_back(signature.AsMethod());
    // Assigned when the vector has stopped growing, since another push_back could move its
    // storage.
    echoes[0].methods = methods;
    for (Signature& signature : signatures) {
        const std::string name = Engine::Format("{0}.{1}", signature.first.owner->name, signature.first.name);
        // For the first signature this patches m0 with a function that returns whatever the
        // original m0 returns.
        Execute(Engine::Format("patch('Echo', '{0}', function(...) return original('Echo', '{0}')(...) end)",
                               signature.name));
        // An exception fails this one signature by name, and the loop goes on to the next.
        try {
            EXPECT_TRUE(Enter(signature.slot, nullptr, signature.arguments.data())) << name;
            EXPECT_TRUE(signature.isReceived) << name;
        } catch (const std::exception& error) {
            ADD_FAILURE() << name << ": " << error.what();
        }
    }
}

TEST(HandingOnInBattle, LeavesItsCourseAloneButForWhomTheComputerChooses) {
    WholeClient game({.sql = "UPDATE battles SET battle_time = '70s'", .robotsFight = true});
    // The stream is a temporary that closes at the end of this statement, so the patch is complete
    // on disk before the battle is made.
    std::ofstream(game.downloads / "patch.lua") << R"(
        local Battle = "Client.Battle.BattleManager"
        patch(Battle, "SetBuff", function(...) print("buffs") return original(Battle, "SetBuff")(...) end)
        patch("Tank.AI.Actions.AIIronvaleGetTarget", "CaculateHatredValue", function(self, enemy)
            return enemy:PlayerId() == class("PlayerData").OwnId() and 1000 or 0
        end))";
    WatchedBattle battle(game, 201);
    // Samples, not tanks: an enemy that keeps its target counts again in each turn.
    int atPlayer = 0, atOthers = 0;
    for (int second = 1; second < 80 && !battle.Report(); ++second) {
        battle.Run(std::chrono::seconds(second));
        const auto& manager = Client::Battle::BattleManager::Instance;
        // Null until there is a manager, and the turn is then skipped.
        const Engine::Ref<Client::Tank::GameTank> own = manager ? manager->PlayerGameTank() : nullptr;
        if (!own || own->IsDestroyed()) continue;
        for (const auto& tank : manager->AllTanks())
            if (tank->Alliance() != own->Alliance() && tank->FireCtrl() &&
                tank->FireCtrl()->TargetTransform())
                ++(tank->FireCtrl()->TargetTransform() == own->GetObject() ? atPlayer : atOthers);
    }
    ASSERT_TRUE(battle.Report());
    // Shows that the handed-on patch really ran.
    EXPECT_GT(std::ranges::count(game.log.Lines(Engine::LogChannel::Normal), "buffs"), 0);
    // The patched hatred is 1000 for the player's own tank and 0 for the others, so he should be
    // aimed at more often than everyone else together.
    EXPECT_GT(atPlayer, atOthers);
}

} // namespace
