/*
 * Holds the steps that the reports on tanks and bases share. A caller checks WeaponOf, gets the
 * common fields from Begin, adds what it knows about the struck armour or modules, and passes the
 * result to Send.
 */
#include "tank/hits/HitReport.h"

#include "battle/session/BattleManager.h"

namespace Client::Tank {

Ptr<TankGunModule> HitReport::WeaponOf(const Battle::ProjectileBase& bullet) {
    const Ptr<BattlePlayer> shooter = BattleManager::Instance->GetPlayerData(bullet.PlayerId);
    // A known player may still have no tank, hence the second check.
    return shooter && shooter->Tank ? shooter->Tank->GetWeapon(bullet.WeaponId) : nullptr;
}

Pb::UnderAttackPacket HitReport::Begin(const Battle::ProjectileBase& bullet, std::int64_t victim,
                                       const Engine::Vector3& point) {
    // The attack info stays unset here; callers fill it in where they have it.
    Pb::UnderAttackPacket report;
    report.set_weapon_type(static_cast<std::int32_t>(bullet.WeaponType));
    report.set_under_attack_player_id(victim);
    report.set_attack_player_id(bullet.PlayerId);
    report.set_launcher_id(bullet.ProjectileId);
    report.set_weapon_id(bullet.WeaponId);
    Write(*report.mutable_location(), point);
    return report;
}

void HitReport::Send(const Pb::UnderAttackPacket& report) {
    BattleManager::SendCustomPacket(VolleyPacket::Packet::UnderAttack, report);
}

void HitReport::Write(Pb::PbPoint& point, const Engine::Vector3& value) {
    point.set_x(value.x);
    point.set_y(value.y);
    point.set_z(value.z);
}

} // namespace Client::Tank
