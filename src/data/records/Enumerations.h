/*
 * Fixes the numbers behind the named values that several programs exchange, which is why each
 * member spells its number out. Changing or reusing a number changes the meaning of data that the
 * other sides send. As scoped enums they need an explicit cast to and from integers, and such a
 * cast doesn't check the range, so a switch needs a path for unknown numbers.
 */
#pragma once

#include <cstdint>

// Value sets that client, game service and battle rules share. A number that no member has is kept as it is.
namespace Corvane::Ironvale::Common {

// --- battle

enum class WeaponType : std::int32_t {
    Gun = 1,
    GunshotMissile = 2,
    Rocket = 3,
    MachineGun = 4,
    BallisticMissile = 5,
    AntiTankMissile = 6,
    DepletedUraniumAmmunition = 7,
    StunGrenades = 8,
    SmokeGrenade = 9,
    EMP = 10,
    Mortar = 11,
    SecondaryGun = 12,
    HESH = 13,
    AntiTankMissileAllShot = 14,
    Collision = 99, // ramming
};

// No member is 0, so a value-initialised ShellType, such as UsingShellType before the constructor
// sets it, matches none of them.
enum class ShellType : std::int32_t { KineticShell = 1, ExplosiveShell = 2, RangeShell = 3, HESHShell = 4 };

// Don't cast between this and WeaponType. Rocket, MachineGun and BallisticMissile have equal
// numbers in both, but Mortar is 10 here and 11 there, and 2 is Missile here and GunshotMissile
// there.
enum class ProjectileType : std::int32_t {
    Bullet = 1,
    Missile = 2,
    Rocket = 3,
    MachineGun = 4,
    BallisticMissile = 5,
    DepletedUraniumAmmunition = 6,
    StunGrenades = 7,
    SmokeGrenade = 8,
    EMP = 9,
    Mortar = 10,
    HESH = 11,
};

enum class ArmorType : std::int32_t { CompositeArmor = 1, GapArmor = 2 };
enum class ArmorDirection : std::int32_t { None = 0, Up = 1, Front = 2, Back = 3, Side = 4, Down = 5 };

// The same numbers as TankType.
enum class VehicleType : std::int32_t {
    MainTank = 20,
    LightTank = 21,
    InfantryTank = 22,
    TankDestroyer = 23,
    Helicopter = 24,
    MissileTruck = 25,
    RocketTank = 26,
};

enum class WeaponEventType : std::int32_t { Hit = 1, Destroy = 2, Blast = 3, Damage = 4, Breakdown = 5 };
enum class LoadingType : std::int32_t { OverallLoading = 1, TimelyLoading = 2 };

// --- players and teams

enum class ChannelKind : std::int32_t {
    P2P = 1,
    World = 2,
    Local = 3,
    Group = 4,
    Team = 5,
    Battle = 6,
    Marquee = 7,
};

enum class TeamRole : std::int32_t { None = 0, Leader = 1, Member = 2 };

enum class PlayerStatus : std::int32_t {
    Online = 1,
    Away = 2,
    Offline = 3,
    InMatching = 4,
    InLoading = 5,
    InBattling = 6,
    InSummarzing = 7,
};

// Bits that can be combined.
enum class SpecialPlayerStatus : std::int32_t { None = 0, Freeze = 1, Silence = 2, Cheat = 4 };
// Plain kinds, not bits to combine. Login is 0, so a zeroed value means Login rather than nothing.
enum class PlayerForbidType : std::int32_t { Login = 0, Chat = 1 };
enum class KickType : std::int32_t { None = 0, Player = 1, AllPlayer = 2 };

// --- notices and servers

enum class NoticeType : std::int32_t { Word = 0, Picture = 1, WordPicture = 2 };
enum class NoticeStatus : std::int32_t { Disabled = 0, Enabled = 1 };
// A value left at 0 reads as Open.
enum class ServerStatus : std::int32_t { Open = 0, Close = 1, InternalEnter = 2, Preview = 3 };
// None is 4 here, not 0 as in TeamRole and KickType; a zeroed value means Fluent.
enum class ServerRunStatus : std::int32_t { Fluent = 0, Crowding = 1, Busy = 2, Full = 3, None = 4 };

// --- the steps of a new player, in order

enum class ClientNewbieStep : std::int32_t {
    // The number in a name isn't the number of the step: Battle3 is step 8 and GrowthReward3 is
    // step 11.
    PickNickName = 1,
    NewbieBattleStart = 2,
    NewbieBattleEnd = 3,
    Battle1 = 4,
    GrowthReward1 = 5,
    Battle2 = 6,
    GrowthReward2 = 7,
    Battle3 = 8,
    OpenTokenChest = 9,
    TankUpgrade = 10,
    GrowthReward3 = 11,
    ChangeTankCrews = 12,
    GrowthReward4 = 13,
    GrowthReward5 = 14,
    GrowthReward6 = 15,
    GrowthReward7 = 16,
    GrowthReward8 = 17,
    GrowthReward9 = 18,
    GrowthReward10 = 19,
    GrowthReward11 = 20,
    CupsIntroduce = 21,
    MedalIntroduce = 22,
    DoubleMedalIntroduce = 23,
    CrewUpgrade = 24,
    ChangeDecoration = 25,
    ShopFree = 26,
    SeasonReward = 27,
    // One past the last step, SeasonReward with 27, so a real step is less than Max. A step added
    // at the end takes 28 and moves Max to 29, while one put in between renumbers all that follow.
    Max = 28,
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::ArmorDirection;
using Corvane::Ironvale::Common::ArmorType;
using Corvane::Ironvale::Common::ChannelKind;
using Corvane::Ironvale::Common::ClientNewbieStep;
using Corvane::Ironvale::Common::KickType;
using Corvane::Ironvale::Common::LoadingType;
using Corvane::Ironvale::Common::NoticeStatus;
using Corvane::Ironvale::Common::NoticeType;
using Corvane::Ironvale::Common::PlayerForbidType;
using Corvane::Ironvale::Common::PlayerStatus;
using Corvane::Ironvale::Common::ProjectileType;
using Corvane::Ironvale::Common::ServerRunStatus;
using Corvane::Ironvale::Common::ServerStatus;
using Corvane::Ironvale::Common::ShellType;
using Corvane::Ironvale::Common::SpecialPlayerStatus;
using Corvane::Ironvale::Common::TeamRole;
using Corvane::Ironvale::Common::VehicleType;
using Corvane::Ironvale::Common::WeaponEventType;
using Corvane::Ironvale::Common::WeaponType;
