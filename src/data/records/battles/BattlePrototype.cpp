/*
 * Parses the JSON parameter text of a battle into typed configs and answers questions about its
 * bosses. InitBattleParameters looks for each optional part by its key and passes it to the reader
 * for that part. GetBossConfig picks the boss config for this battle from Bosses, and GetBossHard
 * and GetMainBossId rest on it, so Bosses must be filled before they can find anything.
 */
#include "data/records/battles/BattlePrototype.h"

#include <stdexcept>

#include "data/config/JsonReading.h"
#include "data/config/Locations.h"
#include "data/records/battles/BattleModePrototype.h"
#include "data/records/skills/BuffId.h"
#include "foundation/util/StringUtils.h"
#include "foundation/util/Util.h"

namespace Corvane::Ironvale::Common::Prototype {

namespace {

std::int32_t Int(const Json& object, const char* member) {
    return static_cast<std::int32_t>(JsonInteger(JsonAt(object, member)));
}

float Float(const Json& object, const char* member) { return JsonFloat(JsonAt(object, member)); }

std::int64_t Duration(const Json& object, const char* member) {
    return StringUtils::ParseDuration(JsonText(JsonAt(object, member)));
}

Ptr<ResourceConfig> ReadResource(const Json& value) {
    const Ptr<ResourceConfig> resource = MakePtr<ResourceConfig>();
    resource->Count = Int(value, "count");
    resource->MaxDrop = Int(value, "max_drop");
    resource->Radius = Float(value, "radius");
    for (const Json& place : JsonAt(value, "locations"))
        *resource->Locations.emplace_back().mutable_location() = ReadPoint(place);
    const Json& properties = JsonAt(value, "properties");
    if (!properties.empty()) {
        // One buff list gathers all properties: three head numbers, then four for each property,
        // so two properties make 11 numbers. The reference holds only until Buffs grows, so this
        // list is finished before the next loop adds more.
        std::vector<float>& buff = resource->Buffs.emplace_back();
        buff = {static_cast<float>(BuffId::BuffResourceEffect), -1, 0};
        for (const Json& property : properties) {
            for (std::size_t i = 0; i < 3; ++i)
                buff.push_back(static_cast<float>(JsonInteger(JsonAt(property, i))));
            buff.push_back(JsonFloat(JsonAt(property, 3)));
        }
    }
    for (const Json& buff : JsonAt(value, "buffs")) {
        // Called only to check that a fifth number exists; without it, resize below would fill a
        // short list up with zeros. Longer lists are cut to five.
        JsonAt(buff, 4);
        resource->Buffs.push_back(Util::ToFloatList(buff));
        resource->Buffs.back().resize(5);
    }
    return resource;
}

Ptr<StormCircleConfig> ReadStormCircle(const Json& value) {
    const Ptr<StormCircleConfig> circle = MakePtr<StormCircleConfig>();
    circle->StartDelay = Duration(value, "start_delay");
    circle->InitRadius = Float(value, "init_radius");
    circle->Speed = Float(value, "speed");
    circle->Duration = Duration(value, "duration");
    circle->PauseTime = Duration(value, "pause_time");
    circle->FinalRadius = static_cast<float>(Int(value, "final_radius"));
    // Without this key the damage type stays Numerical.
    if (value.contains("damage_type")) circle->DamageType = static_cast<ValueType>(Int(value, "damage_type"));
    circle->Damage = Float(value, "damage");
    return circle;
}

// Most values stand beside the list of circles, not in it.
Ptr<CaptureConfig> ReadCapture(const Json& parameters) {
    const Ptr<CaptureConfig> capture = MakePtr<CaptureConfig>();
    capture->TotalPoint = Int(parameters, "total_point");
    capture->Interval = Int(parameters, "interval");
    capture->Point = Int(parameters, "point");
    capture->RebirthTime = JsonInteger(JsonAt(parameters, "rebirth_timeout")); // ms here, no duration text
    // The braces below fill CaptureCircle by position, so their order must follow its fields.
    for (const Json& circle : JsonAt(parameters, "capture_circles"))
        capture->Circles.push_back({Int(circle, "number"), Float(circle, "x"), Float(circle, "y"),
                                    Float(circle, "z"), Float(circle, "r")});
    return capture;
}

BossRobot ReadBossRobot(const Json& value) {
    BossRobot robot;
    robot.BossId = Int(value, "robotId");
    robot.Location = ReadLocation(JsonAt(value, "location"));
    // A robot without the flag, or with a number other than 1, is no main boss.
    robot.IsMainBoss = value.contains("ismainboss") && Int(value, "ismainboss") == 1;
    robot.Level = Int(value, "level");
    return robot;
}

} // namespace

std::int32_t BattlePrototype::ModeId() const { return ModePrototype->Id; }

const std::string& BattlePrototype::ModeKeyMame() const { return ModePrototype->KeyName; }

void BattlePrototype::InitBattleParameters() {
    // An empty text counts as an empty object, so none of the parts below is found.
    const Ptr<Json> parameters =
        MakePtr<Json>(BattleParameterStr.empty() ? Json::object() : ParseJsonObject(BattleParameterStr));
    // The parts go into a copy that replaces this object only at the end, so a throw on the way
    // leaves the object unchanged. The copy starts with the current values, so a second call would
    // add the bases again.
    BattlePrototype parsed = *this;
    if (parameters->contains("ai_enmity_factor"))
        parsed.AiEnmityFactors = Util::ToFloatList((*parameters)["ai_enmity_factor"]);
    if (parameters->contains("resource")) parsed.ResourceConfig = ReadResource((*parameters)["resource"]);
    if (parameters->contains("storm_circle"))
        parsed.StormCircleConfig = ReadStormCircle((*parameters)["storm_circle"]);
    if (parameters->contains("capture_circles")) parsed.CaptureConfig = ReadCapture(*parameters);
    if (parameters->contains("alliance1"))
        parsed.BaseConfigs.push_back(GetBaseAllianceConfig(*parameters, "alliance1", 1));
    if (parameters->contains("alliance2")) {
        // Side 1 has to be added first, which puts it at index 0 and side 2 at index 1.
        if (parsed.BaseConfigs.empty())
            throw std::invalid_argument("\"alliance2\" stands without \"alliance1\"");
        parsed.BaseConfigs.push_back(GetBaseAllianceConfig(*parameters, "alliance2", 2));
    }
    GetBosseConfig(parsed.Bosses, *parameters);
    parsed.BattleParameters = parameters;
    *this = std::move(parsed);
}

Ptr<BaseConfig> BattlePrototype::GetBaseAllianceConfig(const Json& parameters, const char* key,
                                                       std::int32_t alliance) {
    const Json& value = JsonAt(parameters, key);
    const Ptr<BaseConfig> base = MakePtr<BaseConfig>();
    base->Radius = Int(value, "radius");
    base->BossId = Int(value, "bossId");
    base->SceneRespawnOrder = alliance;
    // An empty location is allowed and leaves CenterPoint at none.
    if (const Json& location = JsonAt(value, "location"); !location.empty())
        base->CenterPoint = MakePtr<Pb::PbLocation>(ReadLocation(location));
    return base;
}

void BattlePrototype::GetBosseConfig(BossesByHard& bosses, const Json& parameters) {
    if (!parameters.contains("pve")) return;
    for (const Json& entry : parameters["pve"]) {
        const Ptr<BossConfig> config = MakePtr<BossConfig>();
        config->Hard = Int(entry, "hard");
        // 200 ms are added to the duration in the text, so 5 seconds become 5200.
        config->rebirthTime = Duration(entry, "rebirth_timeout") + 200;
        const Json& waves = JsonAt(entry, "robots");
        // The first entry for a difficulty wins, and the waves of a later one aren't read. The map
        // shares config with this loop, so waves added below show up in it.
        if (!bosses.Add(config->Hard, config)) continue;
        for (const Json& wave : waves) {
            BossRobotRefresh& refresh = config->RobotRefreshs.emplace_back();
            // The text has seconds: 30 becomes 30000.
            refresh.RefreshAt = Int(wave, "refresh_at") * 1000;
            for (const Json& robot : JsonAt(wave, "robot"))
                refresh.Robots.push_back(ReadBossRobot(robot));
        }
    }
}

Ptr<BossConfig> BattlePrototype::GetBossConfig() const {
    // The last digit of the battle's Id picks the difficulty: 1203 gives 3 + 1 = 4, and an Id
    // ending in 0 gives 1.
    const Ptr<BossConfig>* config = Bosses.Find(Id % 10 + 1);
    return config ? *config : nullptr;
}

std::int32_t BattlePrototype::GetBossHard() const {
    const Ptr<BossConfig> config = GetBossConfig();
    return config ? config->Hard : 0;
}

std::int32_t BattlePrototype::GetMainBossId() const {
    const Ptr<BossConfig> config = GetBossConfig();
    if (!config) return 0;
    for (const BossRobotRefresh& wave : config->RobotRefreshs) {
        // Waves that come later are passed over: with waves at 30000 and 0, the second is
        // searched.
        if (wave.RefreshAt != 0) continue;
        for (const BossRobot& robot : wave.Robots)
            if (robot.IsMainBoss) return robot.BossId;
        break; // only the first wave that is there from the start counts
    }
    return 0;
}

} // namespace Corvane::Ironvale::Common::Prototype
