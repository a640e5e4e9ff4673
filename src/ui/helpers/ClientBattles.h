#pragma once

#include <cstdint>
#include <string>

#include "data/records/battles/BattlePrototype.h"
#include "data/records/tanks/TankTypes.h"
#include "engine/draw/Sprite.h"

namespace Corvane::Ironvale::Common {
class BattlePlayer;
}

namespace Client {

enum class AttackKillType : std::int32_t { None = 0, MySelf = 1, Teammate = 2, Opponent = 3 };

// Questions about battles, their modes and who takes part; a part of ClientUtil.
class ClientBattles {
public:
    static std::int32_t GetModeSeceneId(const Ptr<BattlePrototype>& battle) { return battle->SceneId; }
    static std::int32_t GetModelType(std::int32_t battleId);             // its BattleModeId
    static std::int32_t GetSpproximateBattleModeId(std::int32_t modeId); // one for both modes of survival
    static std::string GetBattleTips(); // a random one, for a screen that waits

    // The fight against bosses that the player is heading for, alone or with his team.
    static Ptr<BattlePrototype> GetBossModeBattlePrototype(); // of his own mode slots; none without one
    static std::int32_t GetBossModeDifficulty();              // Pb::BossDifficulty, 0 without a battle
    static std::string GetBossModeTypeLocalization();

    // Whose hit it was, as seen by the player.
    static AttackKillType GetAttackKillType(std::int64_t playerId, std::int64_t alliance);
    // The tank that a computer player drives, the avatar of everybody else.
    static Ptr<Engine::Sprite> GetBattleTankAvatar(const Corvane::Ironvale::Common::BattlePlayer& player);
    static std::string GetPlayerName(const Corvane::Ironvale::Common::BattlePlayer& player);
    static bool IsJoystickNoInput();

    static bool Is89Tank(std::int32_t tankId) { return tankId == 2502; }
    static bool IsSummonType(TankType type);
    static bool IsSkillLaserBlinding(std::int32_t skillId) { return skillId == 200302; }
    static bool IsWeaknessUfunc(std::int32_t skillId) { return skillId == 230302; }
};

} // namespace Client
