/*
 * Checks what a player owns, as ItemEntityData builds it from server messages. The helpers make
 * the messages and pass most of them through bytes before InitItems, InitTanks, InitCrews or
 * OnItemChanged take them in; the records are then read back by prototype id or entity id. The
 * game tables are loaded once and shared by the suite, because records depend on the prototypes in
 * them, while each test has its own empty inventory.
 */
#include "data/inventory/ItemEntityData.h"

#include "fixtures/GameTables.h"
#include "foundation/util/Protobuf.h"
#include "rules/records/GameTool.h"

using testing::ElementsAre;

namespace {

constexpr std::int32_t kQuiver = 2502; // a tank that players own

// Messages arrive as bytes.
template <class T>
T Sent(const T& message) {
    return *Protobuf::Deserialize<T>(Protobuf::Serialize(message));
}

Pb::PbItemEntity Entity(std::int64_t id, std::int32_t prototypeId, std::int32_t count,
                        std::int32_t level = 1) {
    Pb::PbItemEntity entity;
    entity.set_id(id);
    entity.set_prototype_id(prototypeId);
    entity.set_count(count);
    entity.set_level(level);
    entity.set_created_at(5);
    return entity;
}

Pb::ItemChanged Change(const Pb::PbItemEntity& item) {
    Pb::ItemChanged changed;
    *changed.add_items()->mutable_item() = item;
    return Sent(changed);
}

Pb::PlayerTanks OneTank(const Pb::PlayerTank& tank) {
    Pb::PlayerTanks tanks;
    *tanks.add_tanks() = tank;
    return Sent(tanks);
}

// Skills, crew and expressions stay empty, so TankEntity has to supply them.
Pb::PlayerTank Tank(std::int64_t id, std::int32_t level) {
    Pb::PlayerTank tank;
    tank.set_id(id);
    tank.set_prototype_id(kQuiver);
    tank.set_count(1);
    tank.set_level(level);
    return tank;
}

class Inventory : public testing::Test {
protected:
    static void SetUpTestSuite() {
        tables.emplace();
        // Removes the rows of one tank and one crew member but leaves their items, which gives the
        // push test items it can't turn into records. This must come before Load.
        tables->Change("DELETE FROM tanks WHERE id = 2000");
        tables->Change("DELETE FROM crews WHERE rowid = 2");
        tables->Load();
    }
    static void TearDownTestSuite() { tables.reset(); }

    inline static std::optional<GameTables> tables;
    ItemEntityData data;
};

TEST_F(Inventory, KeepsOneRecordOfAnItem) {
    Pb::PbItemEntities items;
    *items.add_items() = Entity(9, kQuiver, 1);
    *items.add_items() = Entity(8, ItemId::Golds, 40);
    data.InitItems(Sent(items));
    data.InitTanks(OneTank(Tank(10, 1)));

    const Ptr<TankEntity> tank = data.GetTank(kQuiver);
    ASSERT_TRUE(tank);
    EXPECT_EQ(data.GetItem(kQuiver), tank);
    EXPECT_EQ(data.GetTankByEntityId(10), tank);
    EXPECT_FALSE(data.GetTankByEntityId(9));
    // A 64-bit number is an entity id and a 32-bit one a prototype id, so the cast picks the
    // overload.
    EXPECT_EQ(data.GetItem(std::int64_t{9})->PrototypeId(), kQuiver);

    // The push has another entity id, yet it raises the level of the tank already held, whose id
    // stays 10, and adds no record.
    data.OnItemChanged(Change(Entity(11, kQuiver, 1, 4)));
    EXPECT_EQ(tank->PlayerTank()->level(), 4);
    EXPECT_EQ(tank->Id(), 10);
    EXPECT_FALSE(data.GetItem(std::int64_t{11}));
    EXPECT_EQ(data.ItemDict().size(), 2u);
}

TEST_F(Inventory, MakesWhatAPushBringsByItsFamily) {
    // A tank and a crew member without a row of their own can't be read, nor can an unknown item.
    const BaseConfigManager& config = *BaseConfigManager::Instance();
    const std::int32_t crewId = config.ItemConfigMgr->Crews[0]->Id;
    std::int32_t lostCrew = 0;
    for (const Ptr<ItemPrototype>& item : config.GetItemsByFamily(ItemFamilyId::Crew))
        if (!config.GetCrew(item->Id)) lostCrew = item->Id;
    ASSERT_TRUE(config.ContainsItem(lostCrew) && config.ContainsItem(2000) && !config.GetTank(2000));
    // The first three ids make records and the last three are dropped, hence a size of 3.
    for (const std::int32_t id : {kQuiver, crewId, ItemId::Diamonds, 2000, lostCrew, 99'999'999})
        data.OnItemChanged(Change(Entity(id, id, 3, 2)));
    EXPECT_EQ(data.ItemDict().size(), 3u);
    EXPECT_EQ(data.GetTank(kQuiver)->CreatedAt(), 5);
    EXPECT_EQ(data.GetCrew(crewId)->Level(), 2);
    EXPECT_EQ(data.GetItemCount(ItemId::Diamonds), 3);
    // A count of 0 keeps the record.
    data.OnItemChanged(Change(Entity(2, ItemId::Diamonds, 0)));
    EXPECT_TRUE(data.IsHasItem(ItemId::Diamonds));
    EXPECT_EQ(data.GetItemCount(ItemId::Diamonds), 0);
}

TEST_F(Inventory, SaysWhatIsMissingFirst) {
    data.OnItemChanged(Change(Entity(1, ItemId::Credits, 5)));
    data.OnItemChanged(Change(Entity(2, ItemId::Golds, 0)));
    // Costs are pairs of item id and count. Item 3 is owned with a count of 0, so a cost of 0
    // passes; item 4 has no record and fails even at 0. Of two missing items the first in the list
    // decides: item 2 gives 1111 before item 1 is found short.
    const struct {
        const char* cost;
        ErrorCode::Code code;
    } costs[] = {
        {"[]", 0},          {"[[1, 5]]", 0},
        {"[[3, 0]]", 0},    {"[[2, 10], [1, 6]]", 1111},
        {"[[1, 6]]", 1110}, {"[[1, 5], [3, 1]]", 1112},
        {"[[4, 0]]", 1113},
    };
    for (const auto& [cost, code] : costs)
        EXPECT_EQ(data.ItemBatchEnough(GameTool::DeserializeItems(cost)), code) << cost;
}

TEST_F(Inventory, TakesNoMoreThanThereIs) {
    ItemEntity item(Entity(1, 2, 3));
    // Negative amounts are refused and leave the count at 3; a decrease takes what is there and
    // returns it, 3 of the 5 asked.
    EXPECT_EQ(item.Decrease(-1), 0);
    EXPECT_FALSE(item.Increase(-1));
    EXPECT_EQ(item.Decrease(5), 3);
    EXPECT_EQ(item.Count(), 0);
}

TEST_F(Inventory, AddsToATankWhatAllHaveFromTheStart) {
    const BaseConfigManager& config = *BaseConfigManager::Instance();
    const std::vector<std::int32_t> skills = config.GetTank(kQuiver)->GetInitSkillIds();
    ASSERT_FALSE(skills.empty());
    const TankEntity fresh(&data, MakePtr<Pb::PlayerTank>(Tank(1, 3)));
    EXPECT_EQ(fresh.Skills().size(), static_cast<int>(skills.size()));
    EXPECT_TRUE(fresh.SkillIsUnlock(skills[0]));
    EXPECT_FALSE(fresh.BattleExpressions().empty());

    // What the server has stored stays.
    Pb::PlayerTank stored = Tank(2, 3);
    stored.add_battle_expressions(140'001);
    Pb::TankCrew& seat = *stored.add_crews();
    seat.set_index(70);
    seat.set_crew_id(71'199);
    TankEntity tank(&data, MakePtr<Pb::PlayerTank>(stored));
    EXPECT_THAT(tank.BattleExpressions(), ElementsAre(140'001));
    EXPECT_EQ(tank.PlayerTank()->crews(0).crew_id(), 71'199);
    EXPECT_EQ(tank.PlayerTank()->skills(0).level(), 3); // skills follow the tank
}

TEST_F(Inventory, SeatsCrewMembersAtTheirOwnLevel) {
    const Ptr<CrewPrototype> crew = BaseConfigManager::Instance()->ItemConfigMgr->Crews[0];
    Pb::PlayerCrews crews;
    Pb::PlayerCrew& sent = *crews.add_crews();
    sent.set_id(5);
    sent.set_prototype_id(crew->Id);
    sent.set_level(3);
    data.InitCrews(Sent(crews));
    data.InitTanks(OneTank(Tank(10, 1)));
    TankEntity& tank = *data.GetTank(kQuiver);
    const auto index = static_cast<std::int32_t>(crew->Type());
    // Searches anew at each call, since changing the crew list can invalidate earlier iterators.
    const auto seat = [&] {
        return std::ranges::find(tank.PlayerTank()->crews(), index, &Pb::TankCrew::index);
    };
    tank.RemoveCrew(index);
    EXPECT_EQ(seat(), tank.PlayerTank()->crews().end());
    tank.SetCrew(index, crew->Id, 9);
    // The crew member's own level of 3 wins over the 9 passed in.
    EXPECT_EQ(seat()->level(), 3);
    EXPECT_EQ(data.GetCrew(crew->Id)->CurrentSubCrewPrototype()->Level, 3);
}

TEST_F(Inventory, KnowsTheTopLevel) {
    // Levels count from 1, so the number of upgradeable tanks is also the top level; the tank
    // starts one below it.
    const auto top =
        static_cast<std::int32_t>(BaseConfigManager::Instance()->GetTank(kQuiver)->UpgradeableTanks.size());
    TankEntity tank(&data, MakePtr<Pb::PlayerTank>(Tank(1, top - 1)));
    EXPECT_EQ(tank.NextSubTankPrototype()->Level, top);
    tank.Upgraded();
    EXPECT_FALSE(tank.NextSubTankPrototype());
    EXPECT_GT(tank.GetProperty(30, 3), tank.GetProperty(1, 30, 3)); // health
}

} // namespace
