#include "engine/reflect/Registry.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>

#include <gmock/gmock.h>

#include "engine/core/Format.h"
#include "engine/core/Math.h"
#include "engine/reflect/fixture/Other.h"
#include "engine/reflect/fixture/Sample.h"
#include "fixtures/Paths.h"
#include "proto/hotfix.pb.h"

namespace {

using namespace Engine::Reflect;
using namespace Client::UI::Common;
using testing::ElementsAre;
using testing::HasSubstr;

const Class& Type() { return *FindClass("Client.UI.Common.Sample"); }

TEST(Registry, FindsClassesByNameAndType) {
    const Class* sample = FindClass("Client.UI.Common.Sample");
    ASSERT_TRUE(sample);
    EXPECT_EQ(sample, FindClass("Client::UI::Common::Sample"));
    EXPECT_EQ(sample, FindClass(typeid(Sample)));
    EXPECT_TRUE(FindClass("Client.UI.Common.Sample.Inner"));
    EXPECT_FALSE(FindClass("Sample"));
    std::vector<std::string_view> names;
    for (const Class* one : Subclasses(*FindClass("Client.UI.Common.SampleBase")))
        names.push_back(one->name);
    EXPECT_THAT(names, ElementsAre("Client.UI.Common.Sample"));
}

// The linker would take two classes of one name for the same without a word, and mix up their destructors.
TEST(Registry, KnowsNoTwoClassesOfOneName) {
    std::set<std::string_view> names;
    for (const Class* one : Classes())
        EXPECT_TRUE(names.insert(one->name).second) << one->name;
}

TEST(Registry, CreatesAndFillsObjectsFromTexts) {
    const std::unique_ptr<Engine::Component> made(
        static_cast<Engine::Component*>(Type().Cast(Type().Create(), *FindClass(typeid(Engine::Component)))));
    auto* sample = dynamic_cast<Sample*>(made.get());
    ASSERT_TRUE(sample);
    const Instance self = Instance::Of(made.get());
    EXPECT_EQ(self.Type(), &Type()) << "by way of its base";

    Other other;
    const auto resolve = [&](std::string_view text, const Engine::Reflect::Type& wanted) {
        EXPECT_EQ(text, "#other");
        EXPECT_TRUE(wanted.FindClass());
        return Instance::Of(&other);
    };
    const auto set = [&](const char* name, const char* text) {
        const Field* field = Type().FindField(name);
        ASSERT_TRUE(field) << name;
        Parse(*field->type, field->In(self.As(*field->owner)), text, resolve);
    };
    set("value", "12");
    set("title", "plain {0} text ");
    set("baseField", "-3");
    set("mode", "Slow | Fast");
    set("marks", "1, 2 ,3");
    set("at", "4 -80.5");
    set("limit", "0.5");
    set("other", "#other");
    set("parts", "#other,#other");
    EXPECT_EQ(sample->GetValue(), 12);
    EXPECT_EQ(sample->mode, static_cast<SampleMode>(3 | 200));
    EXPECT_EQ(sample->at, glm::vec2(4, -80.5));
    EXPECT_EQ(sample->limit, 0.5F);
    EXPECT_EQ(sample->other.Get(), &other);
    EXPECT_EQ(sample->parts.size(), 2U);

    const std::pair<const char*, const char*> wrong[] = {{"value", "12x"},   {"value", "3000000000"},
                                                         {"mode", "Faster"}, {"at", "4"},
                                                         {"marks", "1,,2"},  {"onClick", "x"}};
    for (const auto& [name, text] : wrong) {
        const Field* field = Type().FindField(name);
        EXPECT_THROW(Parse(*field->type, field->In(self.As(*field->owner)), text, resolve), ReflectError)
            << name << "=" << text;
    }
    EXPECT_EQ(sample->GetValue(), 12) << "as it was";
}

TEST(Registry, CallsMethodsWithBoxes) {
    Sample sample(4);
    const Instance self = Instance::Of(static_cast<SampleBase*>(&sample));
    EXPECT_EQ(CallMethod(self, "Add", {1, 2}).As<int>(), 7);
    EXPECT_EQ(CallMethod(self, "Add", {"a", "b"}).As<std::string>(), "nobodyab}");
    EXPECT_EQ(CallMethod(self, "Secret", {2}).As<int>(), 8) << "private, and a number made into a float";
    EXPECT_EQ(CallMethod(self, "IsEnabled").As<bool>(), true) << "of a base class";
    EXPECT_EQ(CallStatic(Type(), "Twice", std::vector<Value>{4}).As<int>(), 8);
    const Ptr<SampleRecord> record = MakePtr<SampleRecord>();
    EXPECT_EQ(CallMethod(self, "Share", {record}).As<Ptr<SampleRecord>>(), record);
    EXPECT_EQ(CallMethod(self, "MakeRecord", {3, std::vector<int>{1}}).As<Instance>().As<SampleRecord>()->id,
              3);
    EXPECT_THROW(CallMethod(self, "Describe", {-1}), std::invalid_argument) << "the method's own error";
    for (const std::vector<Value>& arguments : {std::vector<Value>{1}, {"text"}, {3000000000L}})
        EXPECT_THROW(CallMethod(self, arguments.size() == 1 && arguments[0].Is<int>() ? "Swap" : "Describe",
                                arguments),
                     ReflectError);
    EXPECT_THROW(CallMethod(self, "NobodyWroteThis"), ReflectError);
}

TEST(Registry, MakesTheMessageThatAMethodTakes) {
    const Class* manager = FindClass("Client.Manager.QuillManager");
    const Method* update = manager->FindMethod("UpdateLocalLuaCodes");
    ASSERT_TRUE(update);
    const Ptr<google::protobuf::Message> message = NewMessage(*update->parameters[0].type);
    EXPECT_TRUE(message.As<Pb::HotfixCodes>()) << "though the header only declares it";
}

// What the build has left out, with the kind of its reason.
std::map<std::string, std::string> Omissions() {
    std::map<std::string, std::string> reasons;
    for (const auto& file : std::filesystem::recursive_directory_iterator(BuildDir() / "refl")) {
        if (file.path().extension() != ".omitted") continue;
        std::ifstream lines(file.path());
        for (std::string name, reason; std::getline(lines, name, '\t') && std::getline(lines, reason);)
            reasons[name] = reason.substr(0, reason.find(':'));
    }
    return reasons;
}

TEST(Slots, AreInEveryMethodWithABodyThatHasNoReasonAgainst) {
    const std::map<std::string, std::string> omissions = Omissions();
    int slots = 0;
    std::vector<std::string> silent;
    for (const Class* type : Classes()) {
        for (const Method& method : type->methods) {
            const std::string name = Engine::Format("{0}.{1}#{2}", type->name, method.name, method.overload);
            if (method.FindSlot())
                slots += type->isPatchable;
            else if (type->isPatchable && method.HasBody() && !omissions.contains(name))
                silent.push_back(name);
        }
    }
    EXPECT_THAT(silent, testing::IsEmpty());
    EXPECT_GT(slots, 1000);
}

TEST(Slots, AreInWhatAPatchableClassInheritsOutsideTheEngine) {
    for (const Class* base : Classes()) {
        const std::vector<const Class*> heirs = Subclasses(*base);
        if (base->name.starts_with("Engine.") || std::ranges::none_of(heirs, &Class::isPatchable)) continue;
        EXPECT_TRUE(base->isPatchable) << base->name << " belongs into tools/reflect/patchable.txt";
        EXPECT_TRUE(base->identify || std::ranges::all_of(base->methods, &Method::isStatic))
            << base->name << " needs a virtual destructor, or a patch can't tell its heirs apart";
    }
}

// Every method without a slot has a reason that can't be helped. A new kind of reason means that the build
// tool has met something it doesn't know, and scripts can't mend that method.
TEST(Slots, AreMissingForKnownReasonsOnly) {
    const std::set<std::string> known = {"not in the registry",
                                         "can't be created by name",
                                         "constructor without a body",
                                         "destructor",
                                         "operator",
                                         "template",
                                         "plain accessor",
                                         "constexpr",
                                         "deduced result",
                                         "constexpr or deduced result",
                                         "marked",
                                         "its body is a try block",
                                         "class without a name or in a namespace without one"};
    for (const auto& [name, reason] : Omissions())
        EXPECT_TRUE(known.contains(reason)) << name << ": " << reason;
}

} // namespace
