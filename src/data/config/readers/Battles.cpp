// Battles with their modes, maps and places.
#include <algorithm>

#include "data/config/BattleConfig.h"
#include "data/config/ConfigReader.h"
#include "data/config/JsonReading.h"
#include "data/config/Locations.h"
#include "foundation/logging/Log.h"
#include "foundation/util/Util.h"

namespace Corvane::Ironvale::Common::Prototype {

namespace {

// Keeps the order of the elements, on which ReadSections and the sink scores rely. An empty list
// gives an empty vector.
std::vector<std::int32_t> WholeNumbers(const Json& list) {
    std::vector<std::int32_t> numbers;
    for (const Json& number : list)
        numbers.push_back(JsonWhole(number));
    return numbers;
}

// The ranges of cups between the limits of "match_section", numbered from 1; the last has no end.
std::vector<MatchSection> ReadSections(const Json& parameters) {
    // With limits [100, 300] this gives {1, 0, 100}, {2, 101, 300} and {3, 301, INT32_MAX}.
    // Without "match_section" there is the one section {1, 0, INT32_MAX}.
    std::vector<MatchSection> sections;
    std::int32_t from = 0;
    // The number is taken from the size before the section is added, so it starts at 1 and has no
    // gaps.
    const auto add = [&](std::int32_t to) {
        sections.push_back({static_cast<std::int32_t>(sections.size()) + 1, from, to});
    };
    if (parameters.contains("match_section"))
        for (const std::int32_t limit : WholeNumbers(parameters["match_section"])) {
            add(limit);
            // Both ends belong to a section, so the next one starts one higher. The limits have to
            // ascend: [300, 100] would make a second section from 301 to 100.
            from = limit + 1;
        }
    add(INT32_MAX);
    return sections;
}

Ptr<CaptureAreaConfig> ReadCaptureArea(const Json& value) {
    const auto whole = [&](const char* member) { return JsonWhole(JsonAt(value, member)); };
    const Ptr<CaptureAreaConfig> area = MakePtr<CaptureAreaConfig>();
    area->Number = whole("number");
    area->X = whole("x");
    area->Y = whole("y");
    area->R = whole("r");
    area->InitOwner = whole("init_owner");
    area->TotalPoint = whole("total_point");
    area->CapturedScore = whole("captured_score");
    area->CapturingScore = whole("capturing_score");
    // Holds for the JSON value true alone; a 1 or the text "true" counts as false.
    area->IsDisposable = JsonAt(value, "is_disposable") == true;
    area->IncrementPoints = WholeNumbers(JsonAt(value, "increment_points"));
    return area;
}

} // namespace

// Fills two views of the same scenes: dict by id, and the returned list in the order of the rows.
RecordList<BattleScenePrototype> ConfigReader::LoadBattleScenes(RecordsById<BattleScenePrototype>& dict) {
    return DbReadList("SelectBattleScenes", [&](Row& row) {
        const Ptr<BattleScenePrototype> scene = MakePtr<BattleScenePrototype>();
        scene->KeyName = GetString(row, "keyname");
        scene->Map = GetString(row, "map");
        scene->Name = GetString(row, "name");
        scene->RangeX = GetInt(row, "range_x");
        scene->RangeZ = GetInt(row, "range_z");
        scene->I18NName = GetString(row, "i18n_name");
        scene->I18NDetail = GetString(row, "i18n_detail");
        scene->Icon = GetString(row, "icon");
        scene->Center =
            ToPoint(Getfloat(row, "center_x"), Getfloat(row, "center_y"), Getfloat(row, "center_z"));
        scene->FullRangeX = GetInt(row, "full_range_x");
        scene->FullRangeZ = GetInt(row, "full_range_z");
        // An empty cell becomes an empty array, which contains none of the keys asked for below:
        // the four places are then null and Angle keeps its initial value.
        const Json summary = ParseJson(GetString(row, "summarize_position", "[]"));
        // Null both for a missing key and for a point that GetPbLocation doesn't accept, so a
        // scene may lack any of its places.
        const auto place = [&](const char* key) {
            return summary.contains(key) ? GetPbLocation(summary[key]) : nullptr;
        };
        scene->Camera = place("camera");
        scene->First = place("first");
        scene->Second = place("second");
        scene->Third = place("third");
        if (summary.contains("angle")) scene->Angle = JsonWhole(summary["angle"]);
        // Read last on purpose of the error below: Row names the column that was asked for last,
        // so a duplicate is reported under "id". The other loaders here do the same.
        scene->Id = GetInt(row, "id");
        if (!dict.Add(scene->Id, scene)) throw std::invalid_argument("the id is there already");
        return scene;
    });
}

RecordsById<BattleSceneCapture> ConfigReader::LoadSceneCatpures() {
    RecordsById<BattleSceneCapture> captures;
    DbWhileRead("SelectBattleCapturePrototypes", [&](Row& row) {
        const Ptr<BattleSceneCapture> capture = MakePtr<BattleSceneCapture>();
        capture->TotalScore = GetInt(row, "total_score");
        capture->InitScore = GetInt(row, "init_score");
        // The scores are for this type and the following ones.
        std::int64_t type = static_cast<std::int64_t>(TankType::MainTank);
        // The position in the list decides the type: [50, 30] gives MainTank 50 and the type with
        // the next number 30. Types past the end of the list get no entry.
        for (const std::int32_t score : WholeNumbers(GetGivenList(row, "sink_score")))
            capture->SinkScore.Set(type++, score);
        // Area numbers have to be unique within a battle; the same number in another battle is
        // fine.
        for (const Json& value : GetGivenList(row, "capture_area")) {
            const Ptr<CaptureAreaConfig> area = ReadCaptureArea(value);
            if (!capture->CaptureAreas.Add(area->Number, area))
                throw std::invalid_argument("two areas have the number " + std::to_string(area->Number));
        }
        // One row per battle: a second one with this id stops the load instead of replacing the
        // first.
        capture->BattleId = GetInt(row, "battle_id");
        if (!captures.Add(capture->BattleId, capture))
            throw std::invalid_argument("the battle is there already");
    });
    return captures;
}

// Zones are grouped by battle, in the order of the rows. A battle without rows has no entry at
// all, which LoadBattles allows for.
OrderedMap<std::int32_t, std::vector<CombatZone>> ConfigReader::GetCombatZones() {
    OrderedMap<std::int32_t, std::vector<CombatZone>> zones;
    DbWhileRead("SelectCombatZones", [&](Row& row) {
        zones[GetInt(row, "battle_id")].push_back(
            {GetInt(row, "number"), ToPoint(Getfloat(row, "x"), Getfloat(row, "y"), Getfloat(row, "z"))});
    });
    return zones;
}

// Grouped like the combat zones. The numbers aren't checked for duplicates.
OrderedMap<std::int32_t, std::vector<AiSearchLocation>> ConfigReader::GetAiSearchLocations() {
    OrderedMap<std::int32_t, std::vector<AiSearchLocation>> places;
    DbWhileRead("SelectAiSearchLocations", [&](Row& row) {
        places[GetInt(row, "battle_id")].push_back(
            {GetInt(row, "number"), ToPoint(Getfloat(row, "x"), Getfloat(row, "y"), Getfloat(row, "z"))});
    });
    return places;
}

// Several rows may belong to one battle: each makes a group, and the groups are gathered under
// their battle_id.
RecordsById<RespawnLocations> ConfigReader::GetRepawnLocations() {
    RecordsById<RespawnLocations> battles;
    DbWhileRead("SelectRespawnLocations", [&](Row& row) {
        const Ptr<RespawnGroup> group = MakePtr<RespawnGroup>();
        group->Id = GetInt(row, "id");
        group->Order = GetInt(row, "order");
        group->ShipType = GetInt(row, "tank_type");
        for (const Json& place : GetGivenList(row, "locations")) {
            // A place is written as [x, y, z, angle]; the location is created in the group first
            // and then filled through the reference.
            Pb::SenceLocation& location = group->Locations.emplace_back();
            location.set_location_x(JsonFloat(JsonAt(place, 0)));
            location.set_location_y(JsonFloat(JsonAt(place, 1)));
            location.set_location_z(JsonFloat(JsonAt(place, 2)));
            location.set_angle(JsonFloat(JsonAt(place, 3)));
        }
        // A reference to the entry itself: for the first row of a battle the entry is a new null
        // pointer, and the next line stores the object in the map through it.
        Ptr<RespawnLocations>& battle = battles[GetInt(row, "battle_id")];
        if (!battle) battle = MakePtr<RespawnLocations>();
        battle->Add(group);
    });
    return battles;
}

// A point needs at least six elements. Anything shorter, or no array, gives null and no error, so
// callers have to check.
Ptr<Pb::PbLocation> ConfigReader::GetPbLocation(const Json& point) {
    return point.is_array() && point.size() >= 6 ? MakePtr<Pb::PbLocation>(ReadLocation(point)) : nullptr;
}

// Rooms are read first and grouped by mode, since every mode picks up its own below. A room whose
// mode isn't among the rows of the second query is dropped with the local map.
RecordList<BattleModePrototype> ConfigReader::LoadBattleModes() {
    RecordGroups<ModeRoomPrototype> rooms; // by mode
    DbWhileRead("SelectModeRooms", [&](Row& row) {
        constexpr std::int32_t kNoEnd = 100'000;
        const Ptr<ModeRoomPrototype> room = MakePtr<ModeRoomPrototype>();
        room->ModeId = GetInt(row, "mode_id");
        room->RoomLevel = GetInt(row, "room_level");
        room->Timeout = GetLong(row, "timeout");
        room->MinTankCups = room->MinAiTankCups = GetInt(row, "min_tank_cups");
        room->MaxTankCups = GetInt(row, "max_tank_cups");
        // An upper limit of kNoEnd or more is open, and the AI gets a bounded range instead. With
        // a minimum of 3000, a maximum of 5000 is taken over as 5000, while 100000 gives 4000.
        room->MaxAiTankCups = room->MaxTankCups < kNoEnd ? room->MaxTankCups : room->MinTankCups + 1000;
        room->MinRealPlayer = GetInt(row, "min_real_player");
        room->MaxRealPlayer = GetInt(row, "max_real_player");
        room->MinAiLevel = GetInt(row, "min_ai_level");
        room->MaxAiLevel = GetInt(row, "max_ai_level");
        room->IsVsAi = GetInt(row, "is_vs_ai") != 0;
        room->CustomizeAi = GetInt(row, "customize_ai") != 0;
        room->ExtendLevels = Util::ToIntList(GetGivenList(row, "extend_level_range"));
        rooms[room->ModeId].push_back(room);
    });
    return DbReadList("SelectBattleModes", [&](Row& row) {
        const Ptr<BattleModePrototype> mode = MakePtr<BattleModePrototype>();
        mode->KeyName = GetString(row, "keyname");
        mode->Name = GetString(row, "name");
        mode->Order = GetInt(row, "order");
        mode->Icon = GetString(row, "icon");
        mode->IconBackground = GetString(row, "icon_background");
        mode->MatchMode = GetString(row, "match_mode");
        mode->I18NName = GetString(row, "i18n_name");
        mode->I18NDetail = GetString(row, "i18n_detail");
        mode->I18NTitle = GetString(row, "i18n_title");
        mode->I18NGoal = GetString(row, "i18n_goal");
        mode->NewbieBattleCount = GetInt(row, "newbie_battle_count");

        const Json matching = ParseJsonObject(GetString(row, "match_parameters"));
        mode->MatchSections = ReadSections(matching);
        // Each element is a pair, so [[1, 2], [3, 1]] gives the two limits {1, 2} and {3, 1}.
        for (const Json& limit : JsonAt(matching, "tank_type_limit"))
            mode->TypeLimits.push_back({JsonWhole(limit, 0), JsonWhole(limit, 1)});
        mode->AiTankTypes = Util::ToIntList(JsonAt(matching, "ai_tank_types"));

        // The default makes an empty cell an empty object, so BattleParametersObj is set and there
        // are no options.
        mode->BattleParameters = GetString(row, "battle_parameters", "{}");
        if (!mode->BattleParameters.empty()) {
            mode->BattleParametersObj = MakePtr<Json>(ParseJsonObject(mode->BattleParameters));
            // Options hold JSON text, not plain values: the number 5 becomes 5, but the string a
            // keeps its quotes and becomes "a".
            for (const auto& [key, value] : mode->BattleParametersObj->items())
                mode->Options.Set(key, value.dump());
        }

        mode->Id = GetInt(row, "id");
        // Points into the local map, which is enough: DbReadList has run through all rows before
        // this method returns.
        const RecordList<ModeRoomPrototype>* ofMode = rooms.Find(mode->Id);
        if (!ofMode) throw std::invalid_argument("the mode has no rooms");
        // Levels have to be unique within a mode, because Rooms is keyed by them.
        for (const Ptr<ModeRoomPrototype>& room : *ofMode)
            if (!mode->Rooms.Add(room->RoomLevel, room))
                throw std::invalid_argument("the mode has two rooms of level " +
                                            std::to_string(room->RoomLevel));
        return mode;
    });
}

// Returns the slots by id and also appends them to BattleModeSlotList, in the order of the rows.
// Both hold the same records.
RecordsById<BattleModeSlotPrototype> ConfigReader::LoadBattleModeSlots(BattleConfig& cfgMgr) {
    RecordsById<BattleModeSlotPrototype> slots;
    DbWhileRead("SelectBattleModeSlots", [&](Row& row) {
        // Comes before the other columns are read, so a closed slot is in neither collection, and
        // a wrong value in its row does no harm.
        if (GetString(row, "status") == "close") return;
        const Ptr<BattleModeSlotPrototype> slot = MakePtr<BattleModeSlotPrototype>();
        slot->Order = GetInt(row, "order");
        slot->UnlockCups = GetInt(row, "unlock_cups");
        slot->RefreshBeginAt = GetLong(row, "refresh_begin_at");
        slot->RefreshInterval = GetLong(row, "refresh_interval");
        slot->I18NName = GetString(row, "i18n_name");
        slot->I18NDetail = GetString(row, "i18n_detail");
        slot->I18NTitle = GetString(row, "i18n_title");
        slot->Icon = GetString(row, "icon");
        slot->TeamBattleIds = WholeNumbers(GetGivenList(row, "team_battle_list"));
        slot->SoloBattleIds = WholeNumbers(GetGivenList(row, "solo_battle_list"));
        // The reward is optional: RefreshReward stays unset for an empty cell. Otherwise the cell
        // is a pair of item id and amount, as in [3, 100].
        if (const std::string reward = GetString(row, "refresh_rewards"); !reward.empty()) {
            const Json pair = ParseJson(reward);
            slot->RefreshReward = MakePtr<Pb::PlayerItem>();
            slot->RefreshReward->set_id(JsonWhole(pair, 0));
            slot->RefreshReward->set_value(JsonWhole(pair, 1));
        }
        slot->Id = GetInt(row, "id");
        if (!slots.Add(slot->Id, slot)) throw std::invalid_argument("the id is there already");
        // Reached only when the id was new, so the list has no duplicates either.
        cfgMgr.BattleModeSlotList.push_back(slot);
    });
    return slots;
}

// BattleModes has to be filled before this runs: a battle whose mode isn't found there is an
// error. The three lookups are read once up front, and each battle takes its part from them by id.
RecordList<BattlePrototype> ConfigReader::LoadBattles(BattleConfig& cfgMgr) {
    const RecordsById<RespawnLocations> respawns = GetRepawnLocations();
    const auto searchLocations = GetAiSearchLocations();
    const auto combatZones = GetCombatZones();
    return DbReadList("SelectBattles", [&](Row& row) {
        const Ptr<BattlePrototype> battle = MakePtr<BattlePrototype>();
        battle->Id = GetInt(row, "id");
        battle->SceneId = GetInt(row, "scene_id");
        battle->Background = GetString(row, "background");
        battle->MaxPlayer = GetInt(row, "max_player");
        // Milliseconds, cut down to 32 bits: "1h30m" is 5400000, and the largest value that fits
        // is 2147483647, a little under 25 days.
        battle->BattleTime = static_cast<std::int32_t>(GetDuration(row, "battle_time"));
        battle->Timeout = static_cast<std::int32_t>(GetDuration(row, "timeout"));
        battle->MatchRange = ParseIntTuple(GetGivenList(row, "match_range"));
        battle->BattleParameterStr = GetString(row, "battle_parameters");
        const std::int32_t modeId = GetInt(row, "battle_mode_id");
        // Searches the list of modes by id. The mode's column is the last one asked for here, so
        // the error below is reported under it.
        const auto mode = std::ranges::find(cfgMgr.BattleModes, modeId, [](const auto& m) { return m->Id; });
        if (mode == cfgMgr.BattleModes.end())
            throw std::invalid_argument("there is no mode " + std::to_string(modeId));
        battle->ModePrototype = *mode;
        // Unlike a missing mode, missing respawn places are only logged, and the battle is loaded
        // without them.
        if (const Ptr<RespawnLocations>* respawn = respawns.Find(battle->Id))
            battle->RespawnLocations = *respawn;
        else
            logger->ErrorFormat("Load Battles {0} cannot found locations", battle->Id);
        // Search places and combat zones are optional: a battle that has none gets the default,
        // without a line in the log.
        battle->AiSearchLocations = Util::GetValueOrDefault(searchLocations, battle->Id);
        battle->CombatZones = Util::GetValueOrDefault(combatZones, battle->Id);
        // The finished battle is entered by id here and in its mode on the next line, and the
        // returned list has it as well. A change to the record shows in all of them.
        cfgMgr.BattleDict.Set(battle->Id, battle);
        (*mode)->Battles.push_back(Borrowed(battle));
        return battle;
    });
}

} // namespace Corvane::Ironvale::Common::Prototype
