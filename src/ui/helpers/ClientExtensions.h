#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "data/records/crews/DecorationPrototype.h"
#include "data/records/items/ItemPrototype.h"
#include "data/records/tanks/TankPrototype.h"
#include "engine/core/Value.h"
#include "engine/draw/Camera.h"
#include "engine/draw/LodGroup.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "proto/battle_object.pb.h"
#include "rules/records/Skill.h"

// Small steps and questions that screens, battle and tanks have in common. Pictures and colours stand in
// ItemLooks.cpp.
class ClientExtensions {
public:
    using Node = Engine::Ref<Engine::Object>;
    using Picture = Ptr<Engine::Sprite>;

    // --- objects. Searches compare whole names and give none when there is no such object.

    // Moves the object below the parent, if one is given, and to its parent's origin, unturned and unscaled.
    static void ResetUI(const Node& trans, const Node& parent = nullptr);
    static Node FindChild(const Node& object, std::string_view name); // the object or one below it, if active
    static Node FindDeepChild(const Node& object, std::string_view name); // the same, with inactive ones
    static Node GetChildByName(const Node& object, std::string_view name);
    template <class T>
    static Engine::Ref<T> GetChildByName(const Node& object, std::string_view name) {
        for (const Node& child : object->Children())
            if (child->Name() == name)
                if (const Engine::Ref<T> component = child->Get<T>()) return component;
        return nullptr;
    }

    // --- items

    static bool IsMaterial(const ItemPrototype& item) {
        return item.IsBelongThisFamily(ItemFamilyId::Material);
    }
    static bool IsDecoration(const ItemPrototype& item) { return item.IsDecoration(); }
    static bool IsChest(const ItemPrototype& item) { return item.IsBelongThisFamily(ItemFamilyId::Chest); }
    static bool IsCrewMaterial(const ItemPrototype& item) { return item.IsCrewMaterial(); }
    // What a decoration does for its tank: "Speed+5%,Armour-10%".
    static std::string GetDecorationProperty(const DecorationPrototype& decoration);

    // A picture that is missing is none, as in ClientPictures.
    static Picture GetSprite(const ItemPrototype& item);
    static Picture GetSprite(const ItemSubFamily& subFamily);
    // Levels count from 1; -1 is the level of the player's own tank, or 1 if he hasn't got it.
    static Picture GetTankSprite(const TankPrototype& tank, std::int32_t level);
    static Picture GetBoxOpenSprite(const ItemPrototype& item);  // an opened chest
    static Picture GetCurrencySprite(const ItemPrototype& item); // as a coin
    static float GetItemProtScale(const ItemPrototype& item);    // at which its icon fits a frame

    // --- skills; ids are -1 for a skill without such an effect

    static std::int32_t GetEffectParams0(const Skill& skill, EffectType type);
    static std::int32_t GetSkillWeaponId(const Skill& skill);
    static std::int32_t GetSummonNpcId(const Skill& skill) {
        return GetEffectParams0(skill, EffectType::SummonNpc);
    }
    static std::int32_t GetSwitchWeaponId(const Skill& skill);
    static bool IsWeaponSkill(const Skill& skill) { return GetSkillWeaponId(skill) != -1; }
    static bool IsAngerSkill(const Skill& skill) { return skill.RequiredAnger() > 0; }
    static bool IsSwitchWeaponSkill(const Skill& skill);
    static bool IsSummonNpcSkill(const Skill& skill);
    // About the tank that the skill summons. All throw NoneError when the tables lack it.
    static Ptr<TankPrototype> GetSummonTank(const Skill& skill);
    static std::int32_t GetSummonLevel(const Skill& skill);
    static TankType GetSummonType(const Skill& skill);
    static float GetSummonObjectProperty(const Skill& skill, ComponentType type, std::int32_t propertyId);

    // --- levels of detail, 0 is the finest; heights are shares of the screen's height

    static std::int32_t GetCurrentLOD(const Engine::LodGroup& group); // for the main camera; 0 without one
    static std::int32_t GetCurrentLOD(const std::vector<float>& heights, std::int32_t last,
                                      float relativeHeight);
    static std::int32_t GetMaxLOD(const Engine::LodGroup& group) { return group.LevelCount() - 1; }
    static float GetRelativeHeight(const Engine::LodGroup& group, const Engine::Camera& camera);
    static float GetWorldSpaceSize(const Engine::LodGroup& group);
    static float DistanceToRelativeHeight(const Engine::Camera& camera, float distance, float size);
    static float GetWorldSpaceScale(const Engine::Object& object); // the largest of its three scales

    // --- looks

    static Engine::Color GetQualityColor(std::int32_t quality); // for texts
    static Engine::Color QualityColor(const ItemPrototype& item) { return GetQualityColor(item.Quality); }
    static void SetRankGradientColor(Engine::Text& text, std::int32_t rank);
    static void SetAlpha(Engine::Graphic& graphic, float alpha) { graphic.SetAlpha(alpha); }
    static void ChangeImageGray(const Engine::Ref<Engine::Image>& image, bool isGray); // image may be none

    // --- values

    static Engine::Vector3 ToVector3(const Pb::PbPoint& point) { return {point.x(), point.y(), point.z()}; }
    // Takes signed numbers of 16, 32 or 64 bits. Anything else is logged and gives 0.
    static std::int32_t ToInt32(const Value& value) { return static_cast<std::int32_t>(ToInt64(value)); }
    static std::int64_t ToInt64(const Value& value);
};
