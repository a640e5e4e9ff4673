/*
 * Checks how the text columns of the game tables become records, and how those records compute
 * levels, prices, draws and times. The ReadRecords suite first rewrites chosen rows with telling
 * texts, then loads the tables once, and its tests share the result through config. Many expected
 * numbers there go back to an UPDATE in SetUpTestSuite, and a further change has to be made before
 * Load. The remaining tests fill their records by hand and need no tables.
 */
#include "data/config/ConfigReader.h"
#include "data/records/crews/DecorationPrototype.h"
#include "engine/core/Clock.h"
#include "engine/core/EngineLog.h"
#include "engine/core/RandomSource.h"
#include "engine/reflect/Registry.h"
#include "fixtures/GameTables.h"
#include "foundation/timing/Date.h"
#include "foundation/util/Protobuf.h"
#include "foundation/util/Util.h"
#include "rules/buffs/BuffManager.h"
#include "rules/records/GameTool.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Tables with rows that show how their texts are read.
class ReadRecords : public testing::Test {
protected:
    static void SetUpTestSuite() {
        tables.emplace();
        for (
            const char* change : {
                "UPDATE sub_tanks SET unlock_skills = '[1,200302,2,230302]' WHERE tank_id = 2502 AND level = "
                "12",
                "UPDATE sub_tanks SET unlock_skills = '[1,200302,2]' WHERE tank_id = 2502 AND level = 13",
                R"(UPDATE battles SET battle_parameters = '{"resource": {"count": 1, "max_drop": 1, "radius": 4.5,
                    "locations": [[1, 2, 3]], "properties": [[3,5,1,0.2],[4,6,0,7]],
                    "buffs": [[1021,1,0,5000,300]]}}' WHERE id = 101)",
                R"(UPDATE battles SET battle_parameters = '{"alliance1": {"radius": 3, "bossId": 1, "location": []},
                    "alliance2": {"radius": 3}}' WHERE id = 102)",
                R"(UPDATE battles SET battle_parameters = '{"storm_circle": {"start_delay": "5s", "init_radius": 9.5,
                    "speed": 1, "duration": "1m", "pause_time": "2s", "final_radius": 120, "damage": 0.5},
                    "rebirth_timeout": 5000, "total_point": 10, "interval": 2, "point": 1,
                    "capture_circles": [{"number": 1, "x": 1, "y": 2, "z": 3, "r": 4}]}' WHERE id = 201)",
                R"(UPDATE battles SET battle_parameters = '{"pve": [
                    {"hard": 4, "rebirth_timeout": "10s", "robots": [
                     {"refresh_at": 30, "robot": [{"robotId": 8, "level": 1, "location": [0,0,0,0,0,0], "ismainboss": 1}]},
                     {"refresh_at": 0, "robot": [{"robotId": 6, "level": 1, "location": [0,0,0,0,0,0]},
                       {"robotId": 7, "level": 1, "location": [0,0,0,0,0,0], "ismainboss": 1}]}]},
                    {"hard": 4, "rebirth_timeout": "1s", "robots": []}]}' WHERE id = 603)",
                "UPDATE battle_mode_slots SET team_battle_list = '[]' WHERE rowid = 1",
                "UPDATE effects SET parameters = '[3,1,1005,5000,1.5]', conditions = '[[3,50,2]]' WHERE "
                "rowid = 1",
                "UPDATE effects SET parameters = '[4,1.5,20000001]', conditions = '[]' WHERE rowid = 2",
                "UPDATE skills SET effects = '[101,102]|35.5', i18n_description_val = ' [10,20%] ', cd = 12 "
                "WHERE rowid = 1",
                "UPDATE battle_robots SET robot_tank_id = 0 WHERE id = 5011",
                "UPDATE item_upgrade_costs SET upgrade_item_count = '[2,3]', "
                "upgrade_cost = '[[3,100],[3,20000001]]' WHERE rowid = 1",
                "UPDATE random_chests SET gold_weights = '50-30-20', gold_counts = '100-200-500', "
                "white_crew_material = '1-2,70-30', exclude = ' 2003, 2001' WHERE rowid = 1",
            })
            tables->Change(change);
        config = &tables->Load();
    }
    static void TearDownTestSuite() { tables.reset(); }

    inline static std::optional<GameTables> tables;
    inline static ConfigManager* config;
};

TEST_F(ReadRecords, GiveEachTankLevelItsGeneralPartAndSkills) {
    const Ptr<TankPrototype> tank = config->GetTank(2502);
    const Ptr<TankComponentPrototype> general = tank->GetSubTank(12)->Components[0];
    // Made of 30,000,000, the level 12 times 10,000 and the tank id 2502.
    EXPECT_EQ(general->Id, 30'122'502);
    EXPECT_EQ(general->Keyname, "Tank_General_30122502");
    EXPECT_EQ(general->ComponentType(), ComponentType::General);
    // Level 12 has [1,200302,2,230302] and level 13 the odd [1,200302,2]. Together they give the
    // two ids once each: the 1 and 2 before them are no skill ids, and the unfinished list adds
    // nothing.
    std::vector<std::int32_t> skills;
    for (const UnlockableSkillInfo& skill : tank->UnlockableSkills)
        if (skill.TankLevel == 12 || skill.TankLevel == 13) skills.push_back(skill.SkillId);
    EXPECT_THAT(skills, ElementsAre(200302, 230302));
    EXPECT_THROW(tank->GetSubTank(0), std::out_of_range);
    EXPECT_GT(tank->GetSubTank(1)->GetProperty(41, 41), 0) << "the fuel tank's durability";
    EXPECT_EQ(tank->GetSubTank(1)->GetProperty(46, 41), 0);
    for (const std::int32_t id : tank->Decorations)
        EXPECT_EQ(config->GetItem(id).As<DecorationPrototype>()->TankId(), 2502);
    EXPECT_FALSE(tank->Decorations.empty());
}

TEST_F(ReadRecords, ReadBattleParametersOnceAndWhole) {
    const Ptr<BattlePrototype> battle = config->GetBattle(101);
    EXPECT_EQ(battle->GetResourceRadius(), 4.5F);
    // The two properties are joined into one buff, 1002 with -1 and 0 ahead of their eight
    // numbers, which stands before the buffs listed in the text.
    EXPECT_THAT(
        battle->ResourceConfig->Buffs,
        ElementsAre(ElementsAre(1002, -1, 0, 3, 5, 1, 0.2F, 4, 6, 0, 7), ElementsAre(1021, 1, 0, 5000, 300)));
    EXPECT_FALSE(battle->StormCircleConfig);
    // The second look must fail like the first, so a failed read must not count as done.
    // BattleDict is then read without GetBattle, to see that no half-read part was kept.
    for (int look = 0; look < 2; ++look)
        EXPECT_THROW(config->GetBattle(102), std::invalid_argument);
    EXPECT_TRUE(config->BattleConfigMgr->BattleDict.At(102)->BaseConfigs.empty());

    const Ptr<BattlePrototype> storm = config->GetBattle(201);
    EXPECT_EQ(storm->StormCircleConfig->FinalRadius, 120);
    // Texts with a unit become milliseconds, 2s giving 2000, while plain numbers such as the
    // rebirth timeout of 5000 stay as they are.
    EXPECT_EQ(storm->StormCircleConfig->PauseTime, 2000);
    EXPECT_EQ(storm->StormCircleConfig->DamageType, ValueType::Numerical);
    EXPECT_EQ(storm->CaptureConfig->RebirthTime, 5000);

    const Ptr<BattlePrototype> boss = config->GetBattle(603);
    // Robot 8 is listed first, but its group comes at 30; the main boss is taken from the group at
    // 0, which has robot 7. Of the two entries with hard 4 the first one counts, and its 10s give
    // 10,200, 200 more than the text says.
    EXPECT_EQ(boss->GetBossHard(), 4);
    EXPECT_EQ(boss->GetMainBossId(), 7);
    EXPECT_EQ(boss->GetBossConfig()->rebirthTime, 10'200);
    EXPECT_EQ(config->GetBattle(101)->GetMainBossId(), 0);
    EXPECT_FALSE(config->GetBattle(5));
    // The first slot row has an empty team list and must be passed over, or index 0 below would be
    // out of range.
    const std::int32_t slot = *config->BattleConfigMgr->BossModelSlotId;
    ASSERT_NE(slot, 0) << "a slot without team battles stands before it";
    EXPECT_EQ(config->GetBattle(config->GetModeSlotPrototype(slot)->TeamBattleIds[0])->ModeId(),
              BattleModeId::Boss);
}

TEST_F(ReadRecords, ReadSkillsAndEffects) {
    const auto& effects = *config->BattleConfigMgr->EffectDict;
    // The first two effects in the dictionary are the rows changed in the setup. In
    // [3,1,1005,5000,1.5] the 3 is the type and the 1 the target; the rest are the parameters.
    const EffectPrototype& addBuff = *effects.begin()->second;
    EXPECT_EQ(addBuff.Type, EffectType::AddBuff);
    EXPECT_EQ(addBuff.Parameters.BuffTarget, EffectTarget::Self);
    EXPECT_THAT(addBuff.Parameters.Params, ElementsAre(1005, 5000, 1.5F));
    // DParams keeps whole numbers, and 1.5 becomes 0, not 1. It matters for values such as the
    // 20,000,001 of the next effect, which is above 2^24 and can't be held exactly by a float.
    EXPECT_THAT(addBuff.Parameters.DParams, ElementsAre(1005, 5000, 0));
    ASSERT_EQ(addBuff.Conditions.size(), 1u);
    EXPECT_EQ(addBuff.Conditions[0].Type, EffectConditionType::Condition_3);
    EXPECT_THAT(addBuff.Conditions[0].Params, ElementsAre(50, 2));
    const EffectPrototype& modify = *std::next(effects.begin())->second;
    EXPECT_THAT(modify.Parameters.DParams, ElementsAre(0, 20'000'001));
    EXPECT_THAT(modify.Conditions, IsEmpty());

    const SkillEffect& level = *config->BattleConfigMgr->SkillDict->begin()->second->LevelEffects[0];
    EXPECT_THAT(level.EffectIds, ElementsAre(101, 102));
    EXPECT_EQ(level.ModifyCombatPower, 35.5F);
    EXPECT_EQ(level.CdTime, 12'000);
    EXPECT_THAT(level.I18nDescParams, ElementsAre("10", "20%"));

    const Ptr<BuffHandler> handler = config->BattleConfigMgr->GetBuff(BuffId::BuffEnhanceView)->Handler;
    EXPECT_TRUE(handler && handler == BuffManager::GetHandler(BuffId::BuffEnhanceView));
    const Engine::LogCapture log;
    EXPECT_FALSE(config->BattleConfigMgr->GetBuff(BuffId::MaxBuffId));
    EXPECT_TRUE(log.Contains("GetBuff failed, invalid buffId:[MaxBuffId]"));
}

TEST_F(ReadRecords, KeepARobotWithoutTankOutOfTheTypes) {
    RobotConfig& robots = *config->RobotConfig;
    const Ptr<BattleRobot> robot = robots.GetRobot(5011);
    ASSERT_TRUE(robot);
    // A tank id of 0 leaves the robot reachable by its own id, without a tank, and keeps it out of
    // the lists that RandomRobots gives.
    EXPECT_FALSE(robot->RobotTank);
    for (const auto& [type, list] : robots.RandomRobots(robot->BattleModeId, robot->RoomLevel))
        EXPECT_EQ(std::ranges::count(list, robot), 0);
    EXPECT_EQ(robots.NewRandomRobots(robot->BattleModeId, 1000).size(),
              robots.RobotByMode.At(robot->BattleModeId).size());
    const Ptr<RobotTank> tank = robots.RobotTankById.begin()->second;
    const Ptr<Pb::PbBattleTank> made = tank->GetBattleTank(77);
    EXPECT_EQ(made->player_tank().prototype_id(), tank->TankId);
    EXPECT_EQ(tank->GetBattleTank(77), made);
}

TEST_F(ReadRecords, KeepEachRoomsRobotsUnderItsKey) {
    // The field is reached by its name through reflection. The cast below isn't checked, so its
    // type must match the field's declaration exactly.
    const auto robots = Engine::Reflect::Instance::Of(&*config->RobotConfig);
    const Engine::Reflect::Field& field = *robots.Type()->FindField("_robotsByModeBattleCnt");
    const auto& rooms = *static_cast<OrderedMap<std::string, ModelRobots>*>(field.In(robots.Address()));
    ASSERT_FALSE(rooms.empty());
    for (const auto& [key, room] : rooms)
        EXPECT_EQ(room.Key, std::to_string(room.ModelId) + "-" + std::to_string(room.RoomLevel));
}

TEST(TankPart, HasItsPropertiesByIdAndSharesThemUntilTheyAreReplaced) {
    TankModulePrototype part, twin;
    part.PropertieSrc = "[[41,80],[40,8]]";
    EXPECT_EQ(part.PropertyDict().At(40), 8);
    // After this both parts use one dictionary: 42 set on twin shows up in part, too. Giving twin
    // a dictionary of its own ends that, so part keeps 80 for 41 while twin has 5.
    twin.AddProperties(part);
    twin.AddProperty(42, 50);
    EXPECT_EQ(part.PropertyDict().At(42), 50);

    TankProperties other;
    other.Set(41, 5);
    twin.PropertyDict(other);
    EXPECT_EQ(twin.GetProperty(41), 5);
    EXPECT_EQ(part.GetProperty(41), 80);
}

TEST_F(ReadRecords, CountUpgradeCostsExactly) {
    const ItemUpgradedConfig& costs = *config->ItemConfigMgr->ItemUpgradeCosts[0];
    EXPECT_EQ(costs.GetConfig(3)->Cost.value(), 20'000'001);
    EXPECT_FALSE(costs.GetConfig(4));
    // The first copy gives level 1, two more give level 2 at 3 copies, and three more level 3 at
    // 6. So 5 copies stay at level 2, and 100 stop at the top, 3.
    for (const auto& [copies, level] : {std::pair(0, 0), {1, 1}, {2, 1}, {5, 2}, {6, 3}, {100, 3}})
        EXPECT_EQ(costs.GetLevel(copies), level) << copies;
}

TEST_F(ReadRecords, DrawFromChestsByWeight) {
    const RandomChestPrototype& chest = *config->ItemConfigMgr->RandomChests[0];
    EXPECT_THAT(chest.ExcludeTanks, ElementsAre(2003, 2001));
    EXPECT_EQ(chest.SpecialOutputs1.size(), 12u);
    const auto materials = chest.Outputs.At(ChestOutputType::GoldMaterial).As<GoldMaterialOutput>();
    Engine::ListedRandom numbers{0.495, 0.505, 0.795, 0.805}; // 50, 51, 80, 81 of 100
    const Engine::RandomScope scope(numbers);
    // The weights 50, 30 and 20 add up to limits of 50, 80 and 100. Draws 50 and 51 fall on both
    // sides of the first limit, 80 and 81 on both sides of the second, giving 100, 200, 200 and
    // 500.
    for (const std::int32_t gold : {100, 200, 200, 500})
        EXPECT_EQ(materials->GenGoldCount(), gold);
    EXPECT_EQ(materials->CrewMaterialCounts.At(1).Counts[1].AccWeight, 100);
    EXPECT_EQ(materials->GenCrewMaterialCount(6), 0);
}

TEST(ModeSlot, GoesThroughItsBattles) {
    BattleModeSlotPrototype slot;
    slot.TeamBattleIds = {11, 12, 13};
    slot.RefreshBeginAt = 1000;
    slot.RefreshInterval = 100;
    // 1350 is three whole intervals after 1000, which wraps round to the first battle. 899 is 101
    // before it, counted as one interval back, so the last battle comes up instead of a negative
    // index.
    for (const auto& [now, battle] : {std::pair(1350, 11), {1250, 13}, {1000, 11}, {899, 13}})
        EXPECT_EQ(slot.GetTeamBattleId(now), battle) << now;
    EXPECT_EQ(slot.GetSoloBattleId(1350), 0);
    EXPECT_EQ(slot.GetRefreshAt(1350), 1300);
    EXPECT_EQ(slot.GetNextRefreshAt(1350), 1400);
    // An interval of 0 must not be divided by; the slot stays with its first battle and its start.
    slot.RefreshInterval = 0;
    EXPECT_EQ(slot.GetTeamBattleId(99'999), 11);
    EXPECT_EQ(slot.GetNextRefreshAt(99'999), 1000);
}

TEST(Good, IsOnSaleInItsWindow) {
    Good good;
    EXPECT_TRUE(good.OnSale(0, 5));
    good.SaleTimeType = SaleTimeType::NaturalDays;
    good.SaleTime = 1000;
    good.SaleDuration = 50;
    good.RefreshInterval = 100;
    // A window includes its start and excludes its end: 1000 is in, 1050 is out. 1200 is two
    // intervals on, so the start moves to 1000 + 2 * 100. Before the first window the start is
    // still 1000.
    for (const auto& [now, begin, onSale] : {std::tuple(900, 1000, false),
                                             {1000, 1000, true},
                                             {1050, 1000, false},
                                             {1200, 1200, true},
                                             {1250, 1200, false}}) {
        EXPECT_EQ(good.GetCurrentBeginAt(0, now), begin) << now;
        EXPECT_EQ(good.OnSale(0, now), onSale) << now;
    }
    good.SaleTimeType = SaleTimeType::Regist;
    good.SaleTime = 2 * 86'400'000;
    // Division by whole days cuts the time to midnight UTC, and the offset, in hours, moves that
    // to the server's midnight. The sale counts from there, so registering 15 hours later in the
    // day doesn't delay it.
    const std::int64_t midnight =
        1'700'000'000'000 / 86'400'000 * 86'400'000 - Date::ServerUtcOffset() * 3'600'000;
    EXPECT_EQ(good.GetInitBeginAt(midnight + 15 * 3'600'000), midnight + good.SaleTime);
}

TEST(Season, CountsItsWeeksFromTheStart) {
    constexpr std::int64_t kWeek = 604'800'000;
    // The clock stands still, so now is the same here and in GetWeekOfSeason; one millisecond more
    // would change the week at the borders.
    Engine::ManualClock clock;
    const Engine::ClockScope scope(clock);
    Pb::Season season;
    // The age is divided by a week towards zero and 1 is added: -1 still gives 1, and -kWeek gives
    // 0.
    for (const auto& [age, number] :
         {std::pair<std::int64_t, int>(0, 1), {kWeek - 1, 1}, {kWeek, 2}, {-1, 1}, {-kWeek, 0}}) {
        season.set_start_at(Date::NowTimestamp() - age);
        EXPECT_EQ(SeasonConfig::GetWeekOfSeason(season), number) << age;
    }
}

TEST(Activity, IsBuiltFromTheMessageOfItsTables) {
    ActivityConfig tables;
    const auto add = [&](std::int32_t id, ActivityType type) {
        const Ptr<ActivityPrototype> activity = MakePtr<ActivityPrototype>();
        activity->Id = id;
        activity->AType = type;
        tables.Activitys.push_back(activity);
        tables.AddActivity(activity);
    };
    add(1, ActivityType::WeekSign);
    add(2, ActivityType::TrainingCamp);
    add(3, ActivityType::DoubleRecharge);
    const Ptr<SignTaskPrototype> sign = MakePtr<SignTaskPrototype>();
    sign->ActivityId = 1;
    sign->Id = 11;
    sign->SignDay = 4;
    sign->SetConsumes(GameTool::DeserializeItems("[[2, 5]]"));
    sign->SetReards(GameTool::DeserializeItems("[[3, 50]]"));
    EXPECT_THAT(sign->Condition->Key1, ElementsAre(0));
    tables.AddActivityTask(sign);
    for (const std::int32_t id : {21, 22}) {
        const Ptr<ActivityTaskPrototype> task = MakePtr<ActivityTaskPrototype>();
        task->ActivityId = 2;
        task->Id = id;
        task->Condition = MakePtr<EventCondition>();
        task->Condition->TriggerType = EventTriggerType::OpenChest;
        tables.AddActivityTask(task);
    }
    EXPECT_EQ(tables.GetActivitysEventType(EventTriggerType::OpenChest).size(), 1u);
    EXPECT_EQ(tables.ActivityById.At(2)->GetPreviousTaskId(22), 21);
    // Packs what was added so far into PbConfigBytes, so it comes after the tasks; the second
    // config below is built from those bytes alone.
    tables.LoadPbActivityConfig();

    const ActivityConfig sent(
        *Protobuf::Deserialize<Pb::PbActivityConfig>(Util::DecompressBytes(tables.PbConfigBytes)));
    EXPECT_EQ(tables.Version.size(), 32u);
    EXPECT_EQ(sent.GetActivitySignById(11)->SignNum, 4);
    EXPECT_EQ(sent.GetActivitySignByAId(1)[0]->Rewards[0].value(), 50);
    EXPECT_EQ(sent.GetActivityTaskByAId(2).size(), 2u);
    EXPECT_THAT(sent.GetActivityTaskByAId(1), IsEmpty());
    EXPECT_EQ(sent.IsSign(1), ActivitySign::Sign);
    EXPECT_EQ(sent.IsSign(2), ActivitySign::Other);
    EXPECT_EQ(sent.IsSign(3), ActivitySign::OneRecharge);
    EXPECT_EQ(sent.IsSign(4), ActivitySign::None);
}

TEST(Activity, BeginsAnewWithEachPeriod) {
    ActivityPrototype activity;
    activity.BeginTime = 1000;
    activity.EndTime = 9000;
    activity.ResetPeriod = 600;
    // 2500 is 1500 after the start, which holds two whole periods of 600, so the begin is 1000 +
    // 1200 = 2200. Before the start it stays 1000, and 1600 already opens a new period.
    for (const auto& [now, begin] : {std::pair(2500, 2200), {900, 1000}, {1600, 1600}})
        EXPECT_EQ(activity.GetBeginTimeAt(now, 0), begin) << now;
    activity.TimeType = ActivityTimeType::RegistrationTime;
    activity.SaleDuration = 50;
    activity.ResetPeriod = 0;
    // Registered at 100 with a duration of 50, the activity runs through 149 and is over at 150.
    EXPECT_TRUE(activity.IsProgressing(149, 100));
    EXPECT_FALSE(activity.IsProgressing(150, 100));
}

} // namespace
