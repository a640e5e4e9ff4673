// Hits, as the battle server rated them.

#include "battle/cameras/CameraManager.h"
#include "battle/objects/GameBuilder.h"
#include "battle/session/BattleManager.h"
#include "battle/session/Post.h"
#include "data/records/Enumerations.h"
#include "engine/core/Math.h"
#include "foundation/events/NotificationCenter.h"
#include "session/player/PlayerData.h"
#include "tank/GameTank.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/hud/TankHUDController.h"
#include "ui/battle/score/BattleFieldDataManager.h"
#include "ui/battle/tips/BattleTipsManager.h"
#include "ui/battle/tips/KillTipsManager.h"
#include "ui/battle/voice/BattleVoiceManager.h"

namespace Client::Battle {

using Corvane::Ironvale::Common::WeaponType;
using UI::Battle::BattleTipsManager;
using UI::Battle::BattleVoiceManager;
using UI::Battle::BattleVoiceType;

namespace {

// The player who gets the credit: the master for what his summon does.
std::int64_t MasterOf(const BattlePlayer& player) {
    return player.IsSlaveNpc() ? player.MasterPlayerId : player.PlayerId();
}

// Chooses the line for the player's own shot. Ramming goes before any breakdown type; a missile
// has its own lines for NoBreakdown and Breakdwon but not for JumpBomb. Any other type gives None,
// which the caller leaves silent.
BattleVoiceType VoiceOfHit(const Pb::DamagePacket& packet, bool isRamming, bool isOwn) {
    if (isRamming) return isOwn ? BattleVoiceType::Impact02 : BattleVoiceType::Impact01;
    const auto weapon = static_cast<WeaponType>(packet.weapon_type());
    const bool isMissile = weapon == WeaponType::GunshotMissile || weapon == WeaponType::AntiTankMissile;
    switch (packet.breakdown_type()) {
    case Pb::NoBreakdown:
        return isMissile ? BattleVoiceType::MissileHit : BattleVoiceType::NoBreakdownEnemyTank;
    case Pb::Breakdwon:
        return isMissile ? BattleVoiceType::MissileBreakdown : BattleVoiceType::BreakdwonEnemyTank;
    case Pb::JumpBomb: return BattleVoiceType::JumpBombEnemyTank;
    default: return BattleVoiceType::None;
    }
}

} // namespace

// Enters the hit into the victim's data first and shows it afterwards, since the display reads the
// new state. Hits of the type PlayerAttackNpc take their own path.
void BattleManager::OnDamageNotify(const Ptr<Pb::DamagePacket>& packet) {
    // Kept before the branch, because OnPlayerAttackNpcDamage gets only a reference and posts this
    // pointer at its end.
    LastDamagePacket = packet;
    if (packet->a_type() == Pb::PlayerAttackNpc) return OnPlayerAttackNpcDamage(*packet);
    const Ptr<BattlePlayer> victim = GetPlayerData(packet->under_attack_player_id());
    if (!victim) return;
    victim->UpdateUpdateBuffCb(); // first the buff updates that the server has counted in
    victim->UpdateTankByDamage(*packet);
    const auto camera = CustomCamera::CameraManager::Instance;
    if (camera && victim->PlayerId() == PlayerData::OwnId())
        camera->ShakeCamera(static_cast<WeaponType>(packet->weapon_type()),
                            static_cast<Pb::BreakdownType>(packet->breakdown_type()));
    const Ptr<BattlePlayer> attacker = GetPlayerData(packet->attack_player_id());
    NotifyAddBuffs(*victim, packet->buffs());
    // Without a known attacker the damage and the buffs still count; only the display is left out.
    if (attacker) ShowDamage(packet, victim, attacker);
}

void BattleManager::ShowDamage(const Ptr<Pb::DamagePacket>& packet, const Ptr<BattlePlayer>& victim,
                               const Ptr<BattlePlayer>& attacker) {
    const Engine::Ref<Tank::GameTank> tank = GetTankOrSummonNPC(victim->PlayerId());
    const Engine::Ref<Tank::GameTank> attackerTank = GetTankOrSummonNPC(attacker->PlayerId());
    // The data is up to date by now, so a tank that isn't there costs only the display.
    if (!tank || !attackerTank) return;
    // The tank takes in the packet before its durability is read for the HUD and the boss's bar
    // below.
    tank->ReceiveDamage(*packet);
    // Only enemies are entered as each other's attacker and target; a hit on a teammate changes
    // neither fire controller.
    if (victim->Alliance != attacker->Alliance) {
        if (const auto fire = tank->FireCtrl()) fire->AttackerTransform = attackerTank->GetObject();
        if (const auto fire = attackerTank->FireCtrl()) fire->UnderAttackTransform = tank->GetObject();
    }
    // A hit without damage ends here, with no tip, voice or score. JumpBomb goes on even at 0, as
    // it has a voice line of its own.
    if (packet->damage() == 0 && packet->breakdown_type() != Pb::JumpBomb) return;

    const std::int64_t own = PlayerData::OwnId();
    if (const auto hud = tank->Hud()) hud->SetBlood(tank->Durability(), *packet);
    if (attacker->PlayerId() == own) {
        BattleTipsManager::Instance().AddBattleTipsInQuene(
            BattleTipsManager::TipType::WeaponType,
            {static_cast<Pb::BreakdownType>(packet->breakdown_type()), packet->weapon_type()});
        Post("OnPlayerAttackEnemy", packet);
    }
    if (victim->PlayerId() == own) {
        Post("FlushPlayerData", packet);
        Post("OnDamageSource", packet);
    }
    // A destroyed tank is announced by PlayKillVoice when the report of the death comes; a second
    // line here would be spoken on top of it.
    if (!packet->destroyed()) PlayAttackVoice(*packet);
    const bool isBossMode = GetModeId() == BattleModeId::Boss;
    if (victim->IsBoss()) {
        Post("UI_FlushBossHP", tank->Durability());
        // Damage to a boss is scored only in boss mode, and a summon's share goes to its master.
        if (isBossMode)
            UI::Battle::BattleFieldDataManager::Instance().SetBattleFieldBattleReportData(
                GetModeId(), MasterOf(*attacker), packet->damage());
    }
    Post("ProjectileHitTank", packet);
    OnPlayerAngerChanged(attacker, packet->anger());
    // The victim gains anger from being hit only under this buff. The amount comes as text in the
    // first of the other parameters, so the list must not be empty.
    if (tank->HasBuff(BuffId::BuffAddAngerSpeed) && !packet->other_params().empty())
        OnPlayerAngerChanged(victim, Engine::ToInteger(packet->other_params(0)));
    if (isBossMode && victim->Alliance == PlayerAlliacne()) Post("UI_BossModeTeamHpReduce", victim);
}

// Serves NPC victims, whose hits change the building's bar and the scores rather than a tank's
// HUD.
void BattleManager::OnPlayerAttackNpcDamage(const Pb::DamagePacket& packet) {
    const Ptr<BattlePlayer> victim = GetNpcPlayer(packet.under_attack_player_id());
    if (!victim) {
        GetPlayerData(packet.under_attack_player_id()); // logs that nobody has this id
        return;
    }
    victim->UpdateTankByDamage(packet);
    // Looked up directly, since GetPlayerData would log an unknown id and a shooter outside the
    // list is allowed here: his id is then used as it came.
    const Ptr<BattlePlayer>* const shooter = players.Find(packet.attack_player_id());
    const std::int64_t attacker = shooter ? MasterOf(**shooter) : packet.attack_player_id();
    // The building may not exist yet; the victim's data has been updated all the same.
    if (const Engine::Ref<GameBuilder> builder = GetGameBuilder(victim->PlayerId()))
        builder->SetNpcReduceHp(builder->Durability(), static_cast<float>(packet.damage()));
    if (!IsPlayersTheSameAlliacne(attacker, victim->PlayerId())) { // damage to his own base is no merit
        UI::Battle::KillTipsManager::Instance().SetBaseModeHurtTips(attacker, victim->PlayerId(),
                                                                    packet.damage());
        UI::Battle::BattleFieldDataManager::Instance().SetBattleFieldBattleReportData(GetModeId(), attacker,
                                                                                      packet.damage());
    }
    Post("ProjectileHitTank", LastDamagePacket);
}

// Speaks only for hits that the player deals or takes; those between others stay silent.
void BattleManager::PlayAttackVoice(const Pb::DamagePacket& packet) const {
    const Engine::Ref<BattleVoiceManager> announcer = BattleVoiceManager::Instance;
    if (!announcer) return;
    const std::int64_t own = PlayerData::OwnId();
    const bool isVictim = packet.under_attack_player_id() == own;
    BattleVoiceType voice = isVictim ? BattleVoiceType::HitByEnemy : BattleVoiceType::None;
    // Dealing the hit outweighs taking it. If the player is both, a collision gives Impact02
    // instead of HitByEnemy; if he rams someone else, it is Impact01.
    if (packet.attack_player_id() == own)
        voice = VoiceOfHit(packet, packet.weapon_type() == static_cast<int>(WeaponType::Collision), isVictim);
    if (voice != BattleVoiceType::None) announcer->PlayBattleVoice(voice);
}

} // namespace Client::Battle
