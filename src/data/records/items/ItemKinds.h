#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/records/items/ItemPrototype.h"

namespace Corvane::Ironvale::Common::Prototype {

struct SkillPrototype;

// Whether players can own it only once: in place of a second one they get something else.
bool IsOwnedOnce(const ItemPrototype& item);

class TankMaterialPrototype : public ItemPrototype {
public:
    std::int32_t TankId() const { return Id % 10'000; }
};

class CrewMaterialPrototype : public ItemPrototype {
public:
    std::int32_t CrewId() const { return Id % 100'000; }
};

// A skill, and the tank or crew member that has it.
struct LinkedSkill {
    enum class Type : std::int32_t { TankSkill = 1, CrewSkill = 2 };

    Type SourceType{};
    std::int32_t Source = 0; // id of the tank or crew member
    std::int32_t SkillId = 0;
};

class SkillMaterialPrototype : public ItemPrototype {
public:
    void InitialData() override;
    // None, and a line in the log, when there is no such skill.
    Ptr<SkillPrototype> GetLinkedSkill() const;

    LinkedSkill Linked;
};

enum class AvatarType : std::int32_t { None = 0, Basic = 1, Special = 2, Achievement = 3 };

class AvatarPrototype : public ItemPrototype {
public:
    void InitialData() override;
    bool CanPreview() const { return Extra == "1"; }

    AvatarType Type = AvatarType::None;
};

class SceneItemPrototype : public ItemPrototype {
public:
    bool CanPreview() const { return Extra == "1"; }
};

class BattleExpressionPrototype : public ItemPrototype {
public:
    bool CanPreview() const { return Extra == "1"; }
    std::int32_t TankId() const { return Id % 10'000; } // 0 for every tank
    const std::string& Sound() const { return Prefab; }
};

// Lies on the battlefield and gives buffs to the tank that picks it up.
class DropItemPrototype : public ItemPrototype {
public:
    void InitialData() override;

    std::vector<std::vector<float>> Buffs;
};

// What the player is told when an item is unlocked.
struct UnlockItemPromptPrototype {
    std::int32_t ItemId = 0;
    std::string I18NPrompt;
    std::string SpeakerIcon;
    std::string SpeakerSound;
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::AvatarPrototype;
using Corvane::Ironvale::Common::Prototype::AvatarType;
using Corvane::Ironvale::Common::Prototype::BattleExpressionPrototype;
using Corvane::Ironvale::Common::Prototype::CrewMaterialPrototype;
using Corvane::Ironvale::Common::Prototype::DropItemPrototype;
using Corvane::Ironvale::Common::Prototype::LinkedSkill;
using Corvane::Ironvale::Common::Prototype::SceneItemPrototype;
using Corvane::Ironvale::Common::Prototype::SkillMaterialPrototype;
using Corvane::Ironvale::Common::Prototype::TankMaterialPrototype;
using Corvane::Ironvale::Common::Prototype::UnlockItemPromptPrototype;
