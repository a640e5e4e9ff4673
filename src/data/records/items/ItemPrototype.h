#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "data/records/items/ItemIds.h"
#include "engine/core/Ptr.h"

namespace Corvane::Ironvale::Common::Prototype {

struct ItemSubFamily;
struct ItemUpgradedConfig;

struct ItemFamily {
    std::int32_t Id = 0;
    std::int32_t Order = 0;
    std::string Keyname; // also the atlas of the family's pictures
    std::string Name;
    std::string I18Name;                        // no table fills it
    std::vector<Ptr<ItemSubFamily>> SubFamilys; // the item tables keep them
};

struct ItemSubFamily {
    std::int32_t Id = 0;
    std::int32_t FamilyId = 0;
    std::int32_t Order = 0;
    std::string Keyname;
    std::string Name;
    std::string I18Name;
    Ptr<Prototype::ItemFamily> ItemFamily;
};

// Whatever a player can own or spend. Each family has a kind of record of its own, derived from this one.
class ItemPrototype {
public:
    static constexpr std::int32_t QualityLevelInterval = 2;

    virtual ~ItemPrototype() = default;
    // Fills the fields of the kind from Effect and Extra, once the row has been read. Throws
    // std::invalid_argument when they don't fit the kind.
    virtual void InitialData() {}

    bool IsBelongThisFamily(std::int64_t familyId) const {
        return SubFamily && SubFamily->FamilyId == familyId;
    }
    bool IsBelongThisSubFamily(std::int64_t subFamilyId) const {
        return SubFamily && SubFamily->Id == subFamilyId;
    }

    bool IsProperty() const { return IsBelongThisSubFamily(ItemSubFamilyId::Normal); }
    bool IsEtc() const { return IsBelongThisSubFamily(ItemSubFamilyId::Etc); }
    bool IsTank() const { return IsBelongThisFamily(ItemFamilyId::Tank); }
    bool IsDecoration() const { return IsBelongThisFamily(ItemFamilyId::Decoration); }
    bool IsCrew() const { return IsBelongThisFamily(ItemFamilyId::Crew); }
    bool IsBattleExpression() const { return IsBelongThisFamily(ItemFamilyId::BattleExpression); }
    bool IsTankMaterial() const { return IsBelongThisSubFamily(ItemSubFamilyId::TankMaterial); }
    bool IsSkillMaterial() const { return IsBelongThisSubFamily(ItemSubFamilyId::SkillMaterial); }
    bool IsCrewMaterial() const { return IsBelongThisSubFamily(ItemSubFamilyId::CrewMaterial); }
    bool IsFixedChest() const { return IsBelongThisSubFamily(ItemSubFamilyId::FixedChest); }
    bool IsRandomChest() const { return IsBelongThisSubFamily(ItemSubFamilyId::RandomChest); }
    bool IsVantaroChest() const { return IsBelongThisSubFamily(ItemSubFamilyId::VantaroChest); }
    bool IsHeadPortrait() const { return IsBelongThisSubFamily(ItemSubFamilyId::HeadPortrait); }
    bool IsGroupBadge() const { return IsBelongThisSubFamily(ItemSubFamilyId::GroupBadge); }
    bool IsHallScene() const { return IsBelongThisSubFamily(ItemSubFamilyId::HallScene); }

    // The level at which an item of this quality starts.
    std::int32_t GetInitialLevel() const { return Quality * QualityLevelInterval - 2; }
    // "Chest-12" or "Chest": the name of an OriginType in any case, or its number, and a value. Throws
    // std::invalid_argument for another text.
    void SetOrigin(std::string_view text);

    std::int32_t Id = 0;
    Ptr<ItemSubFamily> SubFamily; // none for a chest that the server sent with an unknown one
    std::string Name;             // internal
    std::string Icon;
    std::int32_t Order = 0;
    std::int32_t Quality = 0;
    std::int32_t MaxLevel = 0; // 1 for what can't be upgraded
    std::string Effect;        // what it holds depends on the kind
    std::string Extra;
    std::string Prefab; // template with which it is shown
    OriginType Origin = OriginType::None;
    std::int32_t OriginValue = 0;
    std::string I18NName;
    std::string I18NDetail;
    Ptr<ItemUpgradedConfig> UpgradedConfig; // none for what can't be upgraded
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::ItemFamily;
using Corvane::Ironvale::Common::Prototype::ItemPrototype;
using Corvane::Ironvale::Common::Prototype::ItemSubFamily;
