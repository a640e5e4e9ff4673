/*
 * Loads the game tables from a database that tests may alter by SQL, and checks loading, lookups,
 * texts, options and patches. A patch is built as a message, handed by Push to the ConfigManager,
 * put in force from a timer and stored in the preferences, from which the next Load applies it
 * again. All this goes through one shared ConfigManager instance, which exists only after a
 * successful Load, so tests load first and fetch the instance anew after loading again.
 */
#include "data/config/ConfigManager.h"

#include <fstream>
#include <thread>

#include "data/db/DB.h"
#include "data/records/ErrorCode.h"
#include "engine/core/Clock.h"
#include "engine/core/EngineLog.h"
#include "fixtures/Becomes.h"
#include "fixtures/GameTables.h"
#include "foundation/timing/TimerManager.h"
#include "foundation/util/Protobuf.h"
#include "foundation/util/StringUtils.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Turns success into text as well, so that both outcomes can be compared in the same way.
std::string FailureOf(GameTables& tables) {
    try {
        tables.Load();
    } catch (const std::exception& error) {
        return error.what();
    }
    return "loaded";
}

// Pushes a patch as the server does, and waits until it is in force or refused.
void Push(const Pb::PbUpdatePrototypes& patch, const std::string& version) {
    Pb::PbHotfixConfig config;
    config.set_version(version);
    config.set_prototypes(Protobuf::Serialize(patch));
    // Opened before the patch is handed over, so that an early refusal is not missed. Any line in
    // the error channel counts as a refusal.
    const Engine::LogCapture log;
    ConfigManager::Instance()->SetHotfixConfig(config);
    // The patch arrives by a timer, and timers run only when Check is called, so the wait has to
    // drive them itself. The version must differ from the one in force, or the wait would end
    // before the patch is applied.
    Becomes(
        [&] {
            return ConfigManager::Instance()->HotfixConfigVersion == version ||
                   !log.Lines(Engine::LogChannel::Error).empty();
        },
        [] { TimerManager::Instance().Check(); });
}

// The good always goes into shop 4 and costs diamonds. The result refers into the patch, so a
// caller can set more fields on it, as with set_push_type.
Pb::PbGoodPrototype& AddGood(Pb::PbUpdatePrototypes& patch, std::int32_t id, std::int32_t price) {
    Pb::PbGoodPrototype& good = *patch.add_goods();
    good.set_good_id(id);
    good.set_type(1);
    good.set_shop_id(4);
    Pb::PlayerItem& cost = *good.add_price();
    cost.set_id(ItemId::Diamonds);
    cost.set_value(price);
    return good;
}

TEST(GameTablesLoad, GoesThroughItsStepsInOrderOnce) {
    GameTables tables;
    const Engine::LogCapture log;
    const ConfigManager& config = tables.Load();
    std::vector<std::string> steps;
    // Cuts the step's name out of lines that hold "load " and a later " time:". The end is sought
    // from 12 characters on, so a short name keeps some of what follows: "load Player time:" gives
    // "Player time". That is why the steps are compared by their beginning.
    for (const std::string& line : log.Lines(Engine::LogChannel::Normal))
        if (const auto begin = line.find("load "), end = line.find(" time:"); begin < end && end != line.npos)
            steps.push_back(line.substr(begin + 5, line.find_first_of(": ", begin + 12) - begin - 5));
    // Only moves forward, so the steps must appear in this order, with others allowed between
    // them. Once one is lacking, those after it are reported too.
    std::size_t at = 0;
    for (const char* step : {"Player", "Military", "TankHonorRank", "Familiy", "item", "tank", "sub",
                             "ItemConfigMgr", "BattleConfigMgr", "SeasonConfigMgr", "GrowthConfig",
                             "RankConfigMgr", "ShopConfigMgr", "MarqueeConfigMgr", "all"}) {
        while (at < steps.size() && !steps[at].starts_with(step))
            ++at;
        EXPECT_LT(at, steps.size()) << step << " is missing or late";
    }
    // A further Init must leave the loaded instance in place.
    ConfigManager::Init();
    EXPECT_EQ(ConfigManager::Instance().Get(), &config);
}

TEST(GameTablesLoad, NamesWhatIsBrokenAndCanBeTriedAgain) {
    const struct {
        const char* change;
        const char* undo;
        std::string failure;
    } faults[] = {
        {"UPDATE tanks SET nation_id = 'x' WHERE id = 2502", "UPDATE tanks SET nation_id = 3 WHERE id = 2502",
         "SelectTanks, row 7 (2502), column \"nation_id\""},
        {"ALTER TABLE seasons RENAME TO gone", "ALTER TABLE gone RENAME TO seasons",
         "SelectSeasonPrototypes: Error with prepare query! error:no such table: seasons"},
        {"UPDATE battles SET battle_mode_id = 99 WHERE id = 201",
         "UPDATE battles SET battle_mode_id = 2 WHERE id = 201",
         "column \"battle_mode_id\": there is no mode 99"},
    };
    GameTables tables;
    // Each fault is undone before the next, so every failure has a single cause. After a failed
    // load neither instance may be left behind half filled.
    for (const auto& fault : faults) {
        tables.Change(fault.change);
        EXPECT_THAT(FailureOf(tables), HasSubstr(fault.failure));
        EXPECT_FALSE(ConfigManager::Instance());
        EXPECT_FALSE(BaseConfigManager::Instance());
        tables.Change(fault.undo);
    }
    // The databases are let go first, because the file is now copied, damaged and replaced
    // underneath them.
    DB::ReleaseAllDb();
    const std::filesystem::path whole = tables.File().string() + ".whole";
    std::filesystem::copy(tables.File(), whole);
    // Opening with ios::in keeps the file from being emptied: only its first 18 bytes are
    // overwritten and the rest stays.
    std::ofstream(tables.File(), std::ios::in | std::ios::binary) << "no database at all";
    EXPECT_THAT(FailureOf(tables), HasSubstr("SelectI18NLanguages"));
    std::filesystem::rename(whole, tables.File()); // as the next download would
    EXPECT_EQ(FailureOf(tables), "loaded");
}

TEST(GameTablesLookups, FollowTheRankTablesInTheirOrder) {
    BaseConfigManager config;
    std::int32_t number = 0;
    // The third rank needs fewer cups than the second on purpose. With 60 cups the search stops at
    // 100 and gives rank 1, although rank 3 needs only 50; with 100 cups it passes all three and
    // gives rank 3.
    for (const std::int32_t cups : {0, 100, 50, 300})
        config.TankHonorRanks.push_back(MakePtr<TankHonorPrototype>(TankHonorPrototype{++number, cups}));
    const std::pair<std::int32_t, std::int32_t> ranks[] = {{-1, 0},  {0, 1},   {60, 1},
                                                           {100, 3}, {299, 3}, {300, 4}};
    for (const auto& [cups, rank] : ranks)
        EXPECT_EQ(config.GetTankHonorRank(cups), rank) << cups;
    // A rank beyond the table gives the cups of the last one, and rank 0 gives 0.
    EXPECT_EQ(config.GetTankHonorRankCups(99), 300);
    EXPECT_EQ(config.GetTankHonorRankCups(0), 0);
}

TEST(GameTablesLookups, TellTheProgressWithinAnHonourRank) {
    ConfigManager config;
    std::int32_t number = 0;
    for (const std::int32_t cups : {0, 100, 300})
        config.TankHonorRanks.push_back(MakePtr<TankHonorPrototype>(TankHonorPrototype{++number, cups}));
    // The share is counted from the rank's own threshold to the next: 250 cups are 150 of the 200
    // between 100 and 300, hence 0.75. The last rank has no next one and gives 1.
    for (const auto& [cups, progress] :
         {std::pair(0, 0.0F), {50, 0.5F}, {100, 0.0F}, {250, 0.75F}, {300, 1.0F}})
        EXPECT_EQ(config.GetHonorProcess(cups), progress) << cups;
}

TEST(GameTexts, BecomeWhatThePlayerReads) {
    GameTables tables;
    tables.Change(
        "UPDATE i18n_translations SET translation = 'a\\nb\\\nc\\d' WHERE sentence = 'ERROR_CODE_1110'");
    ConfigManager& config = tables.Load();
    // The stored text holds a backslash with an n, a backslash before a real line break, and a
    // backslash before d. The first becomes a line break, and the other two merely lose the
    // backslash. GetSpecialLocalization returns the text untouched.
    EXPECT_EQ(config.GetErrorLocalization(ErrorCode::ErrCreditsInsufficient), "a\nb\ncd");
    EXPECT_EQ(config.GetSpecialLocalization("ERROR_CODE_1110"), "a\\nb\\\nc\\d");
    // An unknown key comes back as itself here, but as an empty text from GetSpecialLocalization.
    EXPECT_EQ(config.GetLocalization("NoSuchKey"), "NoSuchKey");
    EXPECT_EQ(config.GetSpecialLocalization("NoSuchKey"), "");
    EXPECT_EQ(config.GetLocalization(""), "");
    // The code is compared with its case, so "zh_tw" is not found and gives language 1.
    EXPECT_EQ(config.GetClientLanguageId("zh_TW"), 2);
    EXPECT_EQ(config.GetClientLanguageId("zh_tw"), 1);
}

TEST(GameSettings, SurviveWrongAndMissingOptions) {
    GameTables tables;
    // Five entries, three of them faulty: an unknown name, a second entry for Chat and one without
    // a value. Each leaves one error in the log, the first entry for Chat counts, and "lock" is
    // understood in lower case.
    tables.Change(
        R"(UPDATE common_string_options SET value = '[["shop", "lock"], ["Nothing", "On"], ["Chat", "Off"],
                  ["Chat", "On"], ["Mail"]]' WHERE keyname = 'model_switch')");
    tables.Change("DELETE FROM common_string_options WHERE keyname = 'crew_material_to_gold_factor'");
    tables.Change("INSERT INTO common_options (keyname, value) VALUES ('big', 4294967297)");
    const ConfigManager& config = tables.Load();
    // Opened after Load and still sees the errors, so the switches are read at the first question
    // about them and not while loading.
    const Engine::LogCapture log;
    EXPECT_EQ(config.GetSwitchStatus(SystemSwitch::Shop), SwitchStatus::Lock);
    EXPECT_FALSE(config.IsSystemModelOpen(SystemSwitch::Chat));
    EXPECT_TRUE(config.IsSystemModelOpen(SystemSwitch::Garage));
    EXPECT_EQ(log.Lines(Engine::LogChannel::Error).size(), 3u);
    EXPECT_THAT(*config.CrewMaterialToGoldFactor, ElementsAre(1));
    // 4294967297 is 2^32 + 1, and its lower 32 bits leave 1.
    EXPECT_EQ(config.GetOption("big", 5), 1);
    EXPECT_EQ(config.GetOption("none", 5), 5);
    // Prices rise in steps and stay at the last one: the third and the fifth change cost the same,
    // and from 5 earlier changes on it is 500.
    for (const auto& [changes, cost] : {std::pair(0, 100), {1, 100}, {2, 200}, {4, 200}, {5, 500}, {50, 500}})
        EXPECT_EQ(config.GetChanageGroupNameCost(changes), cost) << changes;
    EXPECT_EQ(config.AdConfig->Cd, 1'800'000);
}

TEST(GameSettings, CountAsMissingWhenTheirTextIsNone) {
    GameTables tables;
    tables.Change("UPDATE common_string_options SET value = 'on' WHERE keyname IN "
                  "('model_switch', 'fcm', 'group_member_cups_setting', 'skill_to_gold_factor')");
    const ConfigManager& config = tables.Load();
    const Engine::LogCapture log;
    // This has to come before the look into the log, since the question is what makes the option
    // be read. A text that is no JSON then leaves the system open, as if the option were absent.
    EXPECT_TRUE(config.IsSystemModelOpen(SystemSwitch::Shop));
    EXPECT_TRUE(log.Contains("option model_switch: on is no JSON"));
    EXPECT_EQ(config.FcmConfig->ShopRandomChestLimit, 0);
    EXPECT_THAT(*config.GroupMemberCups, testing::IsEmpty());
    EXPECT_THAT(*config.SkillToGoldFactor, ElementsAre(1, 1.5f, 3, 12, 60));
}

TEST(TablePatch, GivesTextsInTheLanguageOfThePlayer) {
    GameTables tables;
    ConfigManager* config = &tables.Load();
    config->CurrentLanguageId = 2;
    // Texts already read are dropped, as they belong to the language chosen before.
    config->I18NTranslations.Forget();
    const auto patch = Protobuf::DeserializeFromHexString<Pb::PbUpdatePrototypes>(
        "2A140A024B3112050801120141120708021203E4B999");
    Push(*patch, "7");
    EXPECT_EQ(config->GetLocalization("K1"), "乙");
    // The order counts: the language is set first, then the old texts are dropped, and then those
    // of the patch are read in the new language.
    const auto speakEnglish = [&] {
        config->CurrentLanguageId = 1;
        config->I18NTranslations.Forget();
        config->LoadUpdateTranslations();
    };
    speakEnglish();
    EXPECT_EQ(config->GetLocalization("K1"), "A");
    // The pointer is set anew because Load gives a new instance. The version and the text now come
    // from the stored patch.
    config = &tables.Load();
    EXPECT_EQ(config->HotfixConfigVersion, "7");
    EXPECT_EQ(config->GetLocalization("K1"), "A");
}

TEST(TablePatch, ReplacesTheShopsAndSurvivesARestart) {
    GameTables tables;
    tables.Load();
    EXPECT_EQ(ConfigManager::Instance()->HotfixConfigVersion, "0");
    Pb::PbUpdatePrototypes patch;
    patch.add_shops()->set_id(4);
    AddGood(patch, 900, 10);
    AddGood(patch, 901, 20).set_push_type(2);
    AddGood(patch, 900, 30); // the later one counts
    Push(patch, "8");
    // The first round looks at the patch as pushed, the second at the one read back from the
    // preferences, as Load runs at the end of each round.
    for (int start = 0; start < 2; ++start) {
        const ShopConfig& shops = *ConfigManager::Instance()->ShopConfigMgr;
        ASSERT_EQ(shops.GetShopGoods(4).size(), 2u);
        EXPECT_EQ(shops.GetGood(900).As<CoinGood>()->GetPrice()[0].value(), 30);
        EXPECT_EQ(shops.GetShop(4)->ForceGoods, RecordList<Good>{shops.GetGood(901)});
        EXPECT_EQ(shops.ShopDict.size(), 1u);
        EXPECT_EQ(shops.Shops.size(), 1u);
        EXPECT_EQ(shops.ShopGoods.size(), 1u) << "of the shops that have gone";
        // The list must be the very one that the shop holds, not an equal copy.
        EXPECT_EQ(shops.ShopGoods.At(4).Get(), &shops.GetShop(4)->Goods);
        tables.Load();
    }
}

TEST(TablePatch, GivesBackWhatTheNextOneLeavesAlone) {
    constexpr std::int32_t kChest = 8001;
    GameTables tables;
    Pb::PbUpdatePrototypes sale;
    sale.add_shops()->set_id(4);
    AddGood(sale, 900, 10);
    sale.add_popups()->set_id(77);
    sale.add_chests()->set_id(kChest);
    sale.mutable_chests(0)->set_sub_family_id(ItemSubFamilyId::FixedChest);
    Pb::PbI18NText& text = *sale.add_texts();
    text.set_text("L12-Battle");
    text.add_translations()->set_text("Sale!");
    tables.Load();
    // Can be set only now, because the current language is known once the tables are loaded. text
    // still refers into the patch.
    text.mutable_translations(0)->set_language(ConfigManager::Instance()->CurrentLanguageId);

    // Fetches the instance at each call, so the same lambda also serves after a further Load. The
    // count for the chest shows whether it was replaced or added a second time.
    const auto state = [=] {
        const ConfigManager& config = *ConfigManager::Instance();
        return std::tuple(config.ShopConfigMgr->Shops.size(), config.ShopConfigMgr->GoodsById.size(),
                          config.PopupConfigMgr->Popups.size(), config.GetItem(kChest)->Icon,
                          std::ranges::count(config.ItemConfigMgr->Items, kChest, &ItemPrototype::Id),
                          config.GetLocalization("L12-Battle"));
    };
    const auto before = state();
    const std::tuple during(std::size_t{1}, std::size_t{1}, std::size_t{1}, std::string(), 1, "Sale!");
    Push(sale, "1");
    EXPECT_EQ(state(), during);
    Push(sale, "2"); // once more, as after each cut
    EXPECT_EQ(state(), during);
    // An empty patch takes back all that the one before it changed.
    Push({}, "3");
    EXPECT_EQ(state(), before);

    Push(sale, "4");
    tables.Load(); // the client begins with the stored one
    EXPECT_EQ(state(), during);
    Pb::PbUpdatePrototypes other;
    AddGood(other, 901, 10);
    Push(other, "5");
    // The new patch has its own good, so there is one good again, while chest and text return to
    // what the tables say.
    EXPECT_EQ(std::get<1>(state()), 1u);
    EXPECT_EQ(std::get<3>(state()), std::get<3>(before));
    EXPECT_EQ(std::get<5>(state()), std::get<5>(before));
}

TEST(TablePatch, ThatIsReadBehindALaterOneIsDropped) {
    GameTables tables;
    ConfigManager& config = tables.Load();
    Engine::ManualClock clock;
    const Engine::ClockScope scope(clock);
    TimerManager& timers = TimerManager::Instance();
    // The first patch is handed over by the next timer. With the clock set back, that has to wait.
    const std::int64_t next = timers.AddDelay(0, [] {}) + 1;
    Pb::PbHotfixConfig first;
    first.set_version("7");
    config.SetHotfixConfig(first);
    while (!timers.IsTimerExist(next))
        std::this_thread::yield();
    // The first timer was set for the time before this step back, so the checks within Push do not
    // reach it, while the second patch gets a timer that is due at once.
    clock.SetUtc(clock.UtcMilliseconds() - 1000);
    Push({}, "8");
    // Proves that the first patch is still waiting although the second is in force; otherwise the
    // test would show nothing.
    ASSERT_TRUE(timers.IsTimerExist(next));
    clock.Advance(1000);
    timers.Check();
    EXPECT_EQ(config.HotfixConfigVersion, "8");
    // Loading again shows that the dropped patch has not taken the place of the stored one either.
    EXPECT_EQ(tables.Load().HotfixConfigVersion, "8");
}

TEST(TablePatch, ChangesNothingWhenPartOfItIsBroken) {
    GameTables tables;
    const ConfigManager& config = tables.Load();
    const std::size_t goods = config.ShopConfigMgr->GoodsById.size();
    Pb::PbUpdatePrototypes patch;
    AddGood(patch, 900, 10);
    Pb::PbChestPrototype& chest = *patch.add_chests();
    chest.set_id(8001);
    chest.set_sub_family_id(ItemSubFamilyId::FixedChest);
    // This origin is the only fault. The good before it is sound, and must still not be applied.
    chest.set_origin("Nowhere-3");
    Push(patch, "9");
    EXPECT_EQ(config.HotfixConfigVersion, "0");
    EXPECT_EQ(config.ShopConfigMgr->GoodsById.size(), goods);
    EXPECT_FALSE(config.UpdatedPrototypes);
    EXPECT_FALSE(Engine::Preferences::Current().Has("HotfixConfig"));

    // A broken patch may also be stored from an earlier start. The server then has to send it again.
    Engine::Preferences::Current().SetText("HotfixConfigVersion", "9");
    // Three ways to be unusable: a readable patch with a broken chest, a text that is no
    // hexadecimal, and a byte that is no complete message. Each must bring the version back to "0"
    // despite the stored "9".
    for (const std::string& stored :
         {Protobuf::SerializeToHexString(patch), std::string("zz"), std::string("FF")}) {
        Engine::Preferences::Current().SetText("HotfixConfig", stored);
        EXPECT_EQ(tables.Load().HotfixConfigVersion, "0") << stored;
    }
}

TEST(TablePatch, ReplacesChestsAndPopups) {
    GameTables tables;
    const ConfigManager& config = tables.Load();
    Pb::PbUpdatePrototypes patch;
    // Gives the chests 9980, 9981 and 9982. The kind 81 is expected to be left out, without the
    // other two being refused.
    for (const std::int32_t kind : {80, 81, 82}) {
        Pb::PbChestPrototype& chest = *patch.add_chests();
        chest.set_id(9900 + kind);
        chest.set_sub_family_id(kind);
        chest.set_origin("chest-3-7");
        chest.set_effect("[[3, 20000001]]");
    }
    Pb::PbPopupPrototype& popup = *patch.add_popups();
    popup.set_id(77);
    popup.set_condition1("5");
    Push(patch, "10");
    const auto chest = config.GetItem(9980).As<FixedChestPrototype>();
    ASSERT_TRUE(chest);
    EXPECT_EQ(chest->Origin, OriginType::Chest);
    EXPECT_EQ(chest->OriginValue, 3);
    // The number is odd and above 2^24, so it would not come through a float unchanged.
    EXPECT_EQ(chest->Items()[0].value(), 20'000'001);
    EXPECT_FALSE(config.ContainsItem(9981));
    EXPECT_EQ(config.ItemConfigMgr->Items.back()->Id, 9982);
    EXPECT_EQ(config.PopupConfigMgr->Popups.size(), 1u);
    EXPECT_EQ(config.PopupConfigMgr->GetPopupProperty(77)->Condition1, "5");
    // The patch names no goods, so those from the tables have to remain.
    EXPECT_FALSE(config.ShopConfigMgr->GoodsById.empty());
}

} // namespace
