/*
 * Places and finds scene objects, reads numbers out of skill effects, works out levels of detail
 * and turns loose values into integers. The skill methods search the skill's effects by type and
 * read ids and levels from the parameters; the summon methods follow the NPC id on through the
 * robot table to the tank table. For the level of detail, an object's scale and size give its
 * world size, the camera turns that into a share of the screen's height, and the share is matched
 * against the group's thresholds.
 */
#include "ui/helpers/ClientExtensions.h"

#include <algorithm>
#include <cmath>

#include "data/config/ConfigManager.h"
#include "data/records/robots/RobotRecords.h"
#include "data/records/tanks/SubTankPrototype.h"
#include "data/records/tanks/TankTables.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Format.h"
#include "engine/ui/Phrases.h"
#include "foundation/util/NamedValues.h"

using Engine::EngineLog;
using Engine::Phrases;
using Engine::Ref;

namespace {

// The order of the skill's effects decides which one is found, not the order of the types. The
// pointer is borrowed from the skill and must not outlive its effect.
const EffectPrototype* FindEffect(const Skill& skill, std::initializer_list<EffectType> types) {
    for (const Ptr<EffectPrototype>& effect : skill.Effects)
        if (std::find(types.begin(), types.end(), effect->Type) != types.end()) return effect.Get();
    return nullptr;
}

// A parameter of the first effect of one of the types; -1 without it.
std::int32_t Parameter(const Skill& skill, std::initializer_list<EffectType> types, std::size_t index) {
    const EffectPrototype* effect = FindEffect(skill, types);
    // Just the first matching effect is asked. If its parameter list is too short, later effects
    // of the same type are not tried.
    if (!effect || effect->Parameters.DParams.size() <= index) return -1;
    const double number = effect->Parameters.DParams[index];
    // The range is tested before the cast, since casting a double that doesn't fit is undefined
    // behaviour. NaN fails the comparison as well and gives -1. Fractions are cut off, so 3.9
    // gives 3.
    return std::abs(number) < 2'147'483'648.0 ? static_cast<std::int32_t>(number) : -1;
}

Ptr<RobotTank> SummonedTank(const Skill& skill) {
    return ConfigManager::Instance()
        ->RobotConfig->GetRobot(ClientExtensions::GetSummonNpcId(skill))
        ->RobotTank;
}

} // namespace

void ClientExtensions::ResetUI(const Node& trans, const Node& parent) {
    if (!trans) {
        EngineLog::Error("trans Is  Null");
        return;
    }
    if (parent) trans->SetParent(parent);
    // Local values are relative to the parent, so they are set after the move and hold for the new
    // parent.
    trans->SetLocalPosition({0, 0, 0});
    trans->SetLocalScale({1, 1, 1});
    trans->SetLocalRotation(Engine::kNoRotation);
}

Ref<Engine::Object> ClientExtensions::FindChild(const Node& object, std::string_view name) {
    return object->ActiveDescendant(name);
}

Ref<Engine::Object> ClientExtensions::FindDeepChild(const Node& object, std::string_view name) {
    return object->Descendant(name);
}

Ref<Engine::Object> ClientExtensions::GetChildByName(const Node& object, std::string_view name) {
    return object->ChildByName(name);
}

std::string ClientExtensions::GetDecorationProperty(const DecorationPrototype& decoration) {
    const ConfigManager& tables = *ConfigManager::Instance();
    std::string text;
    for (const PropertyModifier& modifier : decoration.Modifiers) {
        if (tables.BattleConfigMgr->TankPropertyDict.At(modifier.PropertyId)->Hide) continue;
        // The value is a share: 0.05 becomes "+5%". A negative number brings its own minus, so
        // -0.1 becomes "-10%" without a sign being added.
        const float value = modifier.Value.Value;
        const std::string gain =
            Engine::Format(Phrases::Get("Text_Beside"),
                           tables.GetModelPropertyName(modifier.ComponentId, modifier.PropertyId),
                           Engine::Format("{0}{1}%", value > 0 ? "+" : "", std::lround(value * 100)));
        text = text.empty() ? gain : Engine::Format(Phrases::Get("Text_Listed"), text, gain);
    }
    return text;
}

std::int32_t ClientExtensions::GetEffectParams0(const Skill& skill, EffectType type) {
    return Parameter(skill, {type}, 0);
}

std::int32_t ClientExtensions::GetSkillWeaponId(const Skill& skill) {
    return Parameter(skill, {EffectType::LaunchWeapon, EffectType::LaunchSmokeBomb}, 0);
}

std::int32_t ClientExtensions::GetSwitchWeaponId(const Skill& skill) {
    return GetEffectParams0(skill, EffectType::ChangeMainWeapon);
}

// Looks for the effect and not for its parameter, so it is true even where GetSwitchWeaponId gives
// -1 because the effect has no parameters.
bool ClientExtensions::IsSwitchWeaponSkill(const Skill& skill) {
    return FindEffect(skill, {EffectType::ChangeMainWeapon}) != nullptr;
}

bool ClientExtensions::IsSummonNpcSkill(const Skill& skill) {
    return FindEffect(skill, {EffectType::SummonNpc}) != nullptr;
}

Ptr<TankPrototype> ClientExtensions::GetSummonTank(const Skill& skill) {
    return ConfigManager::Instance()->GetTank(SummonedTank(skill)->TankId);
}

std::int32_t ClientExtensions::GetSummonLevel(const Skill& skill) {
    return Parameter(skill, {EffectType::SummonNpc}, 1);
}

TankType ClientExtensions::GetSummonType(const Skill& skill) { return SummonedTank(skill)->TankType; }

float ClientExtensions::GetSummonObjectProperty(const Skill& skill, ComponentType type,
                                                std::int32_t propertyId) {
    // The first parameter of the summon effect leads to the tank, the second picks the level whose
    // components are read.
    return GetSummonTank(skill)->GetSubTank(GetSummonLevel(skill))->GetComponentProperty(type, propertyId);
}

std::int32_t ClientExtensions::GetCurrentLOD(const Engine::LodGroup& group) {
    const Ref<Engine::Camera> camera = Engine::Camera::Main();
    return camera ? GetCurrentLOD(group.heights, GetMaxLOD(group), GetRelativeHeight(group, *camera)) : 0;
}

std::int32_t ClientExtensions::GetCurrentLOD(const std::vector<float>& heights, std::int32_t last,
                                             float relativeHeight) {
    // Expects the heights from large to small, as the first one that is reached wins. With 0.5,
    // 0.2 and 0.05, a share of 0.3 gives level 1; a share of 0.01 reaches none and gives the last
    // level.
    const auto level =
        std::find_if(heights.begin(), heights.end(), [&](float height) { return height <= relativeHeight; });
    return level == heights.end() ? last : static_cast<std::int32_t>(level - heights.begin());
}

float ClientExtensions::GetRelativeHeight(const Engine::LodGroup& group, const Engine::Camera& camera) {
    const Engine::Vector3 center = group.GetObject()->ToWorldPoint(group.center);
    return DistanceToRelativeHeight(camera, glm::distance(center, camera.GetObject()->Position()),
                                    GetWorldSpaceSize(group));
}

float ClientExtensions::GetWorldSpaceSize(const Engine::LodGroup& group) {
    return GetWorldSpaceScale(*group.GetObject()) * group.size;
}

float ClientExtensions::DistanceToRelativeHeight(const Engine::Camera& camera, float distance, float size) {
    // Distance doesn't change the size of things in an orthographic view. A size of 4 with an
    // orthographicSize of 10 gives 0.2.
    if (camera.orthographic) return size * 0.5f / camera.orthographicSize;
    // The tangent of half the view angle times the distance is half the height visible there. At
    // 90 degrees, a size of 2 at distance 10 gives 1 / 10 = 0.1.
    return size * 0.5f / (std::tan(camera.fieldOfView * Engine::kDegreesToRadians * 0.5f) * distance);
}

float ClientExtensions::GetWorldSpaceScale(const Engine::Object& object) {
    // Mirrored objects have negative scales; without the absolute value, -2, 1, 1 would count as 1
    // instead of 2.
    const Engine::Vector3 scale = glm::abs(object.Scale());
    return std::max({scale.x, scale.y, scale.z});
}

std::int64_t ClientExtensions::ToInt64(const Value& value) {
    if (const auto* number = value.Find<std::int32_t>()) return *number;
    if (const auto* number = value.Find<std::int64_t>()) return *number;
    if (const auto* number = value.Find<std::int16_t>()) return *number;
    try {
        // Thrown just to reach the handler below, so an empty value is logged and gives 0 like a
        // value of a wrong type.
        if (value.IsNone()) throw std::invalid_argument("no value where a number was expected");
        EngineLog::Error("object {0} is not a integer type", ValueText(value));
    } catch (const std::exception& error) {
        EngineLog::Error(error.what());
    }
    return 0;
}
