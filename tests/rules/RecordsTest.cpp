/*
 * Checks the rule records against worked numbers: changes of properties, health and its limits,
 * lists of modules and items as text, cups and base 36. A minimal concrete BaseObject, built from
 * a property text alone, serves for the properties and the health. The last test passes a message
 * through Serialize and Deserialize, whose results arrive in callbacks while the timers are
 * checked.
 */
#include "fixtures/Becomes.h"
#include "foundation/timing/TimerManager.h"
#include "foundation/util/Util.h"
#include "rules/records/BaseObject.h"
#include "rules/records/GameTool.h"

using testing::ElementsAre;

namespace {

class Part : public BaseObject {
public:
    using BaseObject::BaseObject;
    std::int32_t MaxHealth() const override { return most; }
    void ModifyMaxHealth(const ModifyValue&) override {}

    // A field and not a constant, so that a test can raise the limit of an existing part and see
    // Restore follow it.
    std::int32_t most = 200;
};

Part MakePart(std::string properties = "[[3, 100], [24, 2.5]]") {
    const Ptr<TankModulePrototype> prototype = MakePtr<TankModulePrototype>();
    prototype->PropertieSrc = std::move(properties);
    return Part(prototype, 200, true);
}

TEST(BattlePart, UndoesChangesOfItsProperties) {
    Part part = MakePart();
    part.OverridedProperty(3, 130);
    part.ModifyProperty(3, {ValueType::Ratio, 0.2F}); // of the initial 100
    EXPECT_FLOAT_EQ(part.GetProperty(3), 150);
    // From 150 the value runs over 155 and 135 back to 130. A ratio is taken from the initial
    // value, so opposite changes cancel out even with others in between.
    part.ModifyProperty(3, {ValueType::Numerical, 5});
    part.ModifyProperty(3, {ValueType::Ratio, -0.2F});
    part.ModifyProperty(3, {ValueType::Numerical, -5});
    EXPECT_FLOAT_EQ(part.GetProperty(3), 130);
    // GetProperty includes what a hit adds, GetCurrentProperty leaves it out.
    part.ModifyHitProperty(3, {ValueType::Numerical, 20});
    EXPECT_FLOAT_EQ(part.GetProperty(3), 150);
    EXPECT_FLOAT_EQ(part.GetCurrentProperty(3), 130);
    EXPECT_EQ(part.GetProperty(99), 0);
}

TEST(BattlePart, IsDestroyedOnlyByHealthThatIsSet) {
    Part part = MakePart();
    // This damage stops one point short of destruction: 200 loses 199, and the last point can't be
    // taken this way.
    EXPECT_EQ(part.DecrHealth(500, 1), 199);
    EXPECT_EQ(part.DecrHealth(5, 1), 0);
    EXPECT_FALSE(part.Destroyed);
    EXPECT_EQ(part.IncrHealth(500), 199);
    // 200 - 199.1 leaves 0.9, which counts as no health. Healing then does nothing until health is
    // set anew.
    part.ModifyHealth({ValueType::Numerical, -199.1F}, 7);
    EXPECT_TRUE(part.Destroyed);
    EXPECT_EQ(part.DestroyedAt, 7);
    EXPECT_EQ(part.IncrHealth(10), 0);
    part.ModifyHealth({ValueType::Override, 999}, 8);
    EXPECT_EQ(part.Health, 200);
    EXPECT_FALSE(part.Destroyed);
    part.SetHealth(0, 9);
    part.most = 300;
    part.Restore();
    EXPECT_EQ(part.Health, 300);
    part.Health = 0;
    EXPECT_EQ(part.DecrHealth(5, 1), 0) << "no damage heals";
}

TEST(RuleRecords, ChangePropertiesInTheOrderOfTheTypes) {
    for (const auto& [first, result] :
         {std::pair(ValueType::Numerical, 1650.0F), {ValueType::Ratio, 1600.0F}}) {
        const bool isNumberFirst = first == ValueType::Numerical;
        // The order of insertion decides: (1000 + 100) * 1.5 is 1650, but 1000 * 1.5 + 100 is
        // 1600.
        OrderedMap<ValueType, GameTool::PropertyMap> changes;
        changes.Set(first, {{3, isNumberFirst ? 100.0F : 0.5F}});
        changes.Set(isNumberFirst ? ValueType::Ratio : ValueType::Numerical,
                    {{3, isNumberFirst ? 0.5F : 100.0F}});
        GameTool::PropertyMap properties{{3, 1000.0F}};
        GameTool::ModifyProperties(properties, changes);
        EXPECT_FLOAT_EQ(properties[3], result);
    }
}

TEST(RuleRecords, ReadPartsOfTanks) {
    // Each row is module, property, value. Both rows of 44 end in one module though another stands
    // between them, and 12.9 is cut to 12.
    const auto modules = GameTool::DeserializeModules("[[44, 4, 12.9],[45, 4, 13],[44, 5, 1]]");
    ASSERT_EQ(modules.size(), 2u);
    EXPECT_EQ(modules[0]->GetProperty(4), 12);
    EXPECT_EQ(modules[0]->GetProperty(5), 1);
    EXPECT_EQ(modules[1]->Type, 45);
    EXPECT_THROW(GameTool::DeserializeModules("[[44, 4, 1],[44, 4, 2]]"), std::invalid_argument);
    EXPECT_THROW(GameTool::DeserializeTankProperties("[[4, 1],[4, 2]]"), std::invalid_argument);
    EXPECT_THROW(GameTool::DeserializeItems("[[7]]"), std::invalid_argument);
    EXPECT_EQ(GameTool::SerializeItems(GameTool::DeserializeItems("[[7,1] , [20000001,2]]")),
              "[[7, 1],[20000001, 2]]");
}

TEST(RuleRecords, CountCupsAndWriteNumbers) {
    // Half of what exceeds 500 is lost, rounded down: 1001 is 501 over, loses 250 and keeps 751.
    for (const auto& [cups, left] : {std::pair(500, 500), {501, 501}, {502, 501}, {1000, 750}, {1001, 751}})
        EXPECT_EQ(GameTool::SeasonResetTankCups(cups), left) << cups;
    for (const auto& [number, text] : {std::pair(-5, ""), {0, ""}, {35, "Z"}, {36, "10"}, {1295, "ZZ"}})
        EXPECT_EQ(GameTool::Base36(number), text) << number;
}

TEST(RuleRecords, CarryMessagesOverThreads) {
    const Ptr<Pb::PbData> message = MakePtr<Pb::PbData>();
    message->set_data(std::string(1500, 'a'));
    std::string bytes;
    const auto wait = [](const auto& isDone) { Becomes(isDone, [] { TimerManager::Instance().Check(); }); };
    GameTool::Serialize(message, [&](std::string sent) { bytes = std::move(sent); }, true);
    wait([&] { return !bytes.empty(); });
    EXPECT_LT(bytes.size(), 200u);
    Pb::PbData data;
    data.set_data(bytes);
    // Serialize hands over bare bytes, so the reader has to be told that they are compressed.
    data.set_compressed(true);
    Ptr<Pb::PbData> received;
    GameTool::Deserialize<Pb::PbData>(data, [&](Ptr<Pb::PbData> read) { received = std::move(read); });
    wait([&] { return received != nullptr; });
    ASSERT_TRUE(received);
    EXPECT_EQ(received->data(), message->data());
}

} // namespace
