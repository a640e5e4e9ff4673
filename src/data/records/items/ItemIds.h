/*
 * Names the numbers by which items are sorted and found: families, finer sub-families, single
 * items, qualities and origins. The lists overlap, so a number means something only together with
 * its list: 5 is the family Material, the item TokenDoublers and the quality Orange. Families,
 * sub-families and items are all plain std::int32_t, so the compiler doesn't notice when one is
 * passed for another. Some values are repeated in enums elsewhere, which have to change along with
 * them.
 */
#pragma once

#include <cstdint>

namespace Corvane::Ironvale::Common::Prototype {

// For families 2 to 14, the matching sub-families start at ten times the family's number:
// Decoration is 6, its sub-families are 60 and 61.
struct ItemFamilyId {
    using Id = std::int32_t;
    static constexpr Id Property = 1;
    static constexpr Id Tank = 2;
    static constexpr Id Component = 3;
    static constexpr Id Module = 4;
    static constexpr Id Material = 5;
    static constexpr Id Decoration = 6;
    static constexpr Id Crew = 7;
    static constexpr Id Chest = 8;
    static constexpr Id Skill = 9;
    static constexpr Id Equipment = 10;
    static constexpr Id Avatar = 11;
    static constexpr Id Badge = 12;
    static constexpr Id SceneItem = 13;
    static constexpr Id BattleExpression = 14;
    static constexpr Id Drop = 15;
};

// The types of tanks, components, modules, decorations and crew members use these numbers too.
struct ItemSubFamilyId {
    using Id = std::int32_t;
    static constexpr Id Normal = 1;
    static constexpr Id Attribute = 2;
    static constexpr Id Etc = 3;

    // 17 to 19 don't fit the pattern of tens: 17 / 10 gives 1, the number of Property, so dividing
    // by ten is no general way from a sub-family to its family.
    static constexpr Id Dropmark = 17;
    static constexpr Id Bunker = 18;
    static constexpr Id Drone = 19;
    static constexpr Id MainTank = 20;
    static constexpr Id LightTank = 21;
    static constexpr Id InfantryTank = 22;
    static constexpr Id TankDestroyer = 23;
    static constexpr Id Helicopter = 24;
    static constexpr Id MissileTruck = 25;
    static constexpr Id RocketTank = 26;
    static constexpr Id SummonTurret = 27;
    static constexpr Id Boss = 28;
    static constexpr Id BuilderBoss = 29;

    static constexpr Id General = 30;
    static constexpr Id Hull = 31;
    static constexpr Id Suspension = 32;
    static constexpr Id Turret = 33;
    static constexpr Id Gun = 34;
    static constexpr Id Engine = 35;
    static constexpr Id HullAmmobays = 40;
    static constexpr Id HullFuel = 41;
    static constexpr Id TurretRotator = 42;
    static constexpr Id TurretDevice = 43;
    static constexpr Id LeftSuspension = 44;
    static constexpr Id RightSuspension = 45;
    static constexpr Id TurretAmmobays = 46;

    static constexpr Id TankMaterial = 50;
    static constexpr Id SkillMaterial = 51;
    static constexpr Id CrewMaterial = 52;
    // DecorationType repeats these two values, and DecorationPrototype::Type casts the
    // sub-family's id to it.
    static constexpr Id TankSkin = 60;
    static constexpr Id TankAppearance = 61;
    // CrewType repeats 70 to 73 for the same kind of cast in CrewPrototype::Type; a number changed
    // in one place only would give crew members the wrong seat.
    static constexpr Id CrewConductor = 70;
    static constexpr Id CrewGunner = 71;
    static constexpr Id CrewDriver = 72;
    static constexpr Id CrewLoader = 73;
    static constexpr Id FixedChest = 80;
    static constexpr Id RandomChest = 81;
    static constexpr Id VantaroChest = 82;
    static constexpr Id Repair = 90;

    static constexpr Id DamageControl = 100;
    static constexpr Id Battery = 101;
    static constexpr Id FuelFilter = 102;
    static constexpr Id FireControlRadar = 103;
    static constexpr Id Loader = 104;
    static constexpr Id ArmorPiercing = 105;
    static constexpr Id ExtraArmor = 106;

    static constexpr Id HeadPortrait = 110;
    static constexpr Id GroupBadge = 120;
    static constexpr Id HallScene = 130;
    static constexpr Id BattleExpression = 140;
};

// Items that the program knows by id. Currencies and counters are items like any other.
struct ItemId {
    using Id = std::int32_t;
    static constexpr Id Credits = 1;
    static constexpr Id Diamonds = 2;
    static constexpr Id Golds = 3;
    static constexpr Id Tokens = 4;
    static constexpr Id TokenDoublers = 5;
    static constexpr Id StarTokens = 6;
    static constexpr Id Trumpet = 7;
    static constexpr Id BattlePassExp = 8;
    static constexpr Id HonorPoint = 9;
    static constexpr Id Cups = 10;
    static constexpr Id Experience = 11;
    static constexpr Id VipExperience = 12;
    static constexpr Id RenamedCard = 20;
    static constexpr Id FleetRenamedCard = 21;
    static constexpr Id BattleCount = 30;
    static constexpr Id TokenChestOpenCount = 33;
    static constexpr Id StartTokenChestOpenCount = 34;
    // These counters don't keep step with BattleModeId. Survival is mode 4 and counter 43, an
    // offset of 39, but Boss is mode 6 and counter 44, an offset of 38, because Newbie is mode 5
    // yet comes last here. A mode therefore needs a case of its own, not a sum.
    static constexpr Id BaseNewbieBattleCount = 40;
    static constexpr Id HuntNewbieBattleCount = 41;
    static constexpr Id SurvivalSoloNewbieBattleCount = 42;
    static constexpr Id SurvivalNewbieBattleCount = 43;
    static constexpr Id BossNewbieBattleCount = 44;
    static constexpr Id CaptureNewbieBattleCount = 45;
    static constexpr Id NewbieBattleCount = 46;
    // Starts with 60, the number of TankSkin; DecorationPrototype::TankId makes 2000 of it.
    static constexpr Id BetaAccountDecoration = 60022000;
};

// ChestOutputType runs through the qualities in this order, so quality + 1 is the tank output and
// quality + 6 the crew output: Purple, 4, gives PurpleTank, 5, and PurpleCrew, 10.
struct Quality {
    static constexpr std::int32_t White = 1;
    static constexpr std::int32_t Green = 2;
    static constexpr std::int32_t Blue = 3;
    static constexpr std::int32_t Purple = 4;
    static constexpr std::int32_t Orange = 5;
};

// Where an item comes from.
enum class OriginType : std::int32_t {
    // Not family numbers, despite the shared names: Tank is 6 here and 2 in ItemFamilyId, Chest is
    // 3 here and 8 there.
    None = 0,
    Init = 1,
    Growth = 2,
    Chest = 3,
    Cups = 4,
    Rank = 5,
    Tank = 6,
    Crew = 7,
    Buy = 8,
    Shop = 9,
    Season = 10,
    Activity = 11,
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::ItemFamilyId;
using Corvane::Ironvale::Common::Prototype::ItemId;
using Corvane::Ironvale::Common::Prototype::ItemSubFamilyId;
using Corvane::Ironvale::Common::Prototype::OriginType;
using Corvane::Ironvale::Common::Prototype::Quality;
