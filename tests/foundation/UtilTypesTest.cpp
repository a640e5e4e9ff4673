#include <string_view>
#include <vector>

#include <gmock/gmock.h>

#include "engine/reflect/Registry.h"
#include "engine/reflect/fixture/Holder.h"
#include "engine/reflect/fixture/Other.h"
#include "fixtures/ScriptRunner.h"
#include "foundation/util/NamedValues.h"
#include "foundation/util/Util.h"

namespace {

using namespace Client::UI::Common;
using Engine::Reflect::Class;
using Engine::Reflect::Instance;

TEST(Types, AreFoundAsNamedAndThenInEachNamespace) {
    const struct {
        const char* name;
        std::vector<std::string> namespaces;
        std::string_view found;
    } cases[] = {
        {" SqlFile ", {"Client", "Corvane.Common", "Corvane.Tidewire.Common"}, "Corvane.Common.SqlFile"},
        {"SqlFile", {"Corvane.Tidewire.Common", "Corvane.Common"}, "Corvane.Tidewire.Common.SqlFile"},
        {"PlayerData", {"Client"}, "PlayerData"},
        {"SqlFile", {}, "none"},
        {" ", {"Client"}, "none"},
    };
    for (const auto& [name, namespaces, found] : cases) {
        const Class* type = Util::GetType(name, namespaces);
        EXPECT_EQ(type ? type->name : "none", found) << name;
    }
    EXPECT_FALSE(Util::GetType(" PlayerData")) << "alone, the name has to be exact";
    EXPECT_TRUE(Util::IsAnonymousType(Value(NamedValues{{"id", 5}}).Type()));
    EXPECT_FALSE(Util::IsAnonymousType(typeid(SampleRecord)));
}

TEST(Types, ServeScripts) {
    ScriptRunner scripts;
    scripts.Execute("Util = class('Corvane.Tidewire.Common.Util')");
    const std::pair<const char*, const char*> cases[] = {
        {"return Util.GetType('Sample', {'Client.UI.Common'}).Twice(4), Util.GetType('')", "8 nil"},
        {"return table.unpack(Util.GetSubClasses('Client.UI.Common.Knot'))", "Client.UI.Common.LongKnot"},
        {"for _, heir in pairs(Util.GetSubClasses(class('Engine.Component'))) do "
         "if heir == class('Client.UI.Common.Sample') then return 'over two steps' end end",
         "over two steps"},
        {"local item = new('Pb.PlayerItem') item.Id = 4 local copy = Util.CloneObject(item) item.Id = 5 "
         "return copy.Id",
         "4"},
    };
    for (const auto& [code, expected] : cases)
        EXPECT_EQ(scripts.Answer(code), expected) << code;
}

TEST(Clones, ShareNoRecordWithTheOriginalAndKeepItsShape) {
    Other user;
    const auto record = MakePtr<SampleRecord>(SampleRecord{1, "one", {}});
    const auto second = MakePtr<LongKnot>();
    const auto first = MakePtr<Knot>();
    first->next = second;
    first->records = {record, nullptr};
    first->user = &user;
    second->next = first;
    second->length = 3;
    second->boxes.Set(1, record);
    second->item = MakePtr<Pb::PlayerItem>();
    second->item->set_id(9);

    const Ptr<Knot> copy = Util::CloneObject(first).As<Ptr<Knot>>();
    record->id = 2;
    second->item->set_id(0);
    EXPECT_NE(copy, first);
    EXPECT_EQ(copy->records[0]->id, 1);
    EXPECT_FALSE(copy->records[1]);
    EXPECT_EQ(copy->user.Get(), &user) << "what lives in a scene is only referred to";
    EXPECT_EQ(copy->next.As<LongKnot>()->length, 3);
    EXPECT_EQ(copy->next->item->id(), 9);
    EXPECT_EQ(copy->next->next, copy) << "a ring stays one";
    EXPECT_EQ(copy->next->boxes.At(1).As<Ptr<SampleRecord>>(), copy->records[0]);
    first->next = copy->next = nullptr; // or the rings would stay for ever

    EXPECT_TRUE(Util::CloneObject({}).IsNone());
    EXPECT_THROW(Util::CloneObject(Instance::Of(&user)), Engine::Reflect::ReflectError);
}

} // namespace
