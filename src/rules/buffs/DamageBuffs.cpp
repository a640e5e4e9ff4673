/*
 * Lets buffs change the hit that is being calculated, and ends debuffs when invincibility begins.
 * The two damage handlers work in place on the owner's damage packet, and their OnEffect is false
 * when the owner isn't the one being hit or the data is too short. Invincibility changes no
 * numbers here: its OnEffect just answers true.
 */
#include "rules/buffs/DamageBuffs.h"

#include "engine/core/Math.h"
#include "foundation/logging/Log.h"
#include "foundation/timing/Date.h"
#include "rules/BattlePlayer.h"
#include "rules/buffs/Buff.h"

namespace Corvane::Ironvale::Common {

namespace {

// A true answer also promises that UnderDamage is set, so the handlers may dereference it
// afterwards.
bool IsVictim(const BattlePlayer& player) { return player.Atkee == &player && player.UnderDamage; }

std::int32_t Changed(std::int32_t damage, const ModifyValue& change) {
    const auto value = static_cast<float>(damage);
    return Engine::ToInteger(change.GetModifyValue(value, value));
}

} // namespace

bool ModifyDamageHandler::OnEffect(Buff& buff, std::int64_t) {
    const BattlePlayer& owner = *buff.Owner;
    if (!IsVictim(owner) || !buff.HasData(2)) return false;
    Pb::DamagePacket& result = *owner.UnderDamage;
    result.set_damage(Changed(result.damage(), {buff.Data()[0], buff.Data()[1]}));
    return true;
}

bool BuffWaterProtectHandler::OnEffect(Buff& buff, std::int64_t) {
    const BattlePlayer& owner = *buff.Owner;
    if (!IsVictim(owner) || !buff.HasData(3)) return false;
    const auto module = buff.Data()[0];
    const ModifyValue change(buff.Data()[1], buff.Data()[2]);
    for (Pb::PbModuleDamage& entry : *owner.UnderDamage->mutable_module_damages()) {
        // A module type of 5 leaves an entry for module 7 as it was; 0 lets all entries through.
        if (module != 0 && static_cast<float>(entry.module()) != module) continue;
        logger->DebugFormat("-before--{0},damage={1}", owner.PlayerId(), entry.damage());
        entry.set_damage(Changed(entry.damage(), change));
        logger->DebugFormat("-after--{0},damage={1}", owner.PlayerId(), entry.damage());
    }
    return true;
}

void BuffInvincibleHandler::OnStart(Buff& buff, std::int64_t) {
    BattlePlayer& owner = *buff.Owner;
    logger->DebugFormat("BuffInvincibleHandler OnStart {0}|{1}  {2}|{3}", owner.PlayerId(),
                        owner.Tank->Health, buff.CreatedAt(), buff.ExpiredAt());
    // The ids are gathered first, because a removal inside the loop would change the map that it
    // walks over.
    std::vector<BuffId> ending;
    for (const auto& [id, other] : owner.HitBuffs()) {
        // Ids from MaxDebuffId up aren't debuffs, so they stay.
        if (id >= BuffId::MaxDebuffId || id == BuffId::DebuffBloodLoss) continue;
        logger->DebugFormat("BuffInvincibleHandler remove {0}|{1}  {2}|{3}|{4}", owner.PlayerId(),
                            owner.Tank->Health, id, other->CreatedAt(), other->ExpiredAt());
        ending.push_back(id);
    }
    for (const BuffId id : ending)
        owner.RemoveBuff(id, Date::NowTimestamp());
}

void BuffInvincibleHandler::OnEnd(Buff& buff, std::int64_t) {
    const BattlePlayer& owner = *buff.Owner;
    logger->DebugFormat("BuffInvincibleHandler OnEnd {0}|{1}  {2}|{3}", owner.PlayerId(), owner.Tank->Health,
                        buff.CreatedAt(), buff.ExpiredAt());
}

bool BuffInvincibleHandler::OnEffect(Buff&, std::int64_t) { return true; }

} // namespace Corvane::Ironvale::Common
