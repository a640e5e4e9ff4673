/*
 * Answers questions about battles from the config tables and the player's live state, and keeps no
 * state of its own. The boss methods build on each other: the text for the boss type comes from
 * the difficulty, and the difficulty comes from the current or team battle, with the player's mode
 * slots as the fallback. The methods about fighters tell the player's own units, robots and
 * everybody else apart.
 */
#include "ui/helpers/ClientBattles.h"

#include <algorithm>
#include <array>

#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Format.h"
#include "engine/scene/World.h"
#include "engine/ui/Phrases.h"
#include "engine/ui/TouchInput.h"
#include "foundation/util/EnumText.h"
#include "foundation/util/Util.h"
#include "rules/BattlePlayer.h"
#include "session/player/PlayerData.h"
#include "session/player/team/TeamData.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientPictures.h"

using Client::Battle::BattleManager;

namespace Client {

std::int32_t ClientBattles::GetModelType(std::int32_t battleId) {
    return ConfigManager::Instance()->GetBattle(battleId)->ModeId();
}

std::int32_t ClientBattles::GetSpproximateBattleModeId(std::int32_t modeId) {
    return modeId == BattleModeId::SurvivalSolo ? BattleModeId::Survival : modeId;
}

std::string ClientBattles::GetBattleTips() {
    // An option of 0 or less is raised to 1, so the range never ends before it starts.
    const std::int32_t count = std::max(ConfigManager::Instance()->GetOption("matching_tips_cnt", 0), 1);
    return ConfigManager::Instance()->GetLocalization(
        Engine::Format("MatchingTips_{0}", Util::RandomIntRange(1, count)));
}

Ptr<BattlePrototype> ClientBattles::GetBossModeBattlePrototype() {
    // Slots are tried in their order and the first boss battle wins. A slot whose id yields no
    // battle is passed over.
    for (const Pb::PlayerModeSlot& slot : PlayerData::Instance().ExtraData->mode_slots().slots())
        if (const Ptr<BattlePrototype> battle = ConfigManager::Instance()->GetBattle(slot.team_battle_id());
            battle && battle->ModeId() == BattleModeId::Boss)
            return battle;
    return nullptr;
}

std::int32_t ClientBattles::GetBossModeDifficulty() {
    // The battle that the player is in counts first, as his mode slots may have got other battles since. Then
    // the team's counts, if it is one against bosses.
    const PlayerData& player = PlayerData::Instance();
    Ptr<BattlePrototype> battle = ConfigManager::Instance()->GetBattle(
        player.GameGo ? player.GameGo->channel().battle_id() : player.TeamData->BattleId());
    // A battle of another mode is dropped just like a missing one, so a player whose team is set
    // to survival still gets the difficulty of his boss slot.
    if (!battle || battle->ModeId() != BattleModeId::Boss) battle = GetBossModeBattlePrototype();
    if (battle) return battle->GetBossHard();
    Engine::EngineLog::Error("boss模式数值获取失败");
    return 0;
}

std::string ClientBattles::GetBossModeTypeLocalization() {
    return Engine::Phrases::Get("bossType_" +
                                EnumText(static_cast<Pb::BossDifficulty>(GetBossModeDifficulty())));
}

AttackKillType ClientBattles::GetAttackKillType(std::int64_t playerId, std::int64_t alliance) {
    const std::int64_t own = PlayerData::OwnId();
    const BattleManager& battle = *BattleManager::Instance;
    const Ptr<BattlePlayer> player = battle.GetPlayerData(playerId);
    // Tested before the alliance, because the player's own hits would otherwise come out as
    // Teammate. NPCs whose master is the player count as his own; without a record for the id,
    // just the id and the alliance decide.
    if (playerId == own || (player && player->IsNpc && battle.GetNpcMasterId(playerId) == own))
        return AttackKillType::MySelf;
    return alliance == battle.PlayerAlliacne() ? AttackKillType::Teammate : AttackKillType::Opponent;
}

// A robot that has no tank falls through to its avatar.
Ptr<Engine::Sprite> ClientBattles::GetBattleTankAvatar(const BattlePlayer& player) {
    if (player.IsRobot && player.Tank)
        return ClientExtensions::GetTankSprite(*player.Tank->TankPrototype, player.Tank->Tank->level());
    return ClientPictures::GetAvatarSprite(player.Info->avatar());
}

std::string ClientBattles::GetPlayerName(const BattlePlayer& player) {
    // A robot's name is a localization key, so it has to be looked up before it can be shown.
    return player.IsRobot ? ConfigManager::Instance()->GetLocalization(player.Info->name())
                          : player.Info->name();
}

bool ClientBattles::IsJoystickNoInput() {
    const Engine::TouchInput& input = Engine::World::Current().Part<Engine::TouchInput>();
    static constexpr std::array kAxes{"JHorizontal", "JVertical", "JHorizontal1", "JVertical1"};
    // The comparison with 0 is exact, so the slightest value on one axis already counts as input.
    return std::ranges::all_of(kAxes, [&](const char* axis) { return input.Axis(axis) == 0; });
}

bool ClientBattles::IsSummonType(TankType type) {
    return type == TankType::Dropmark || type == TankType::Bunker || type == TankType::Drone ||
           type == TankType::SummonTurret;
}

} // namespace Client
