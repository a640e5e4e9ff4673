/*
 * Builds one line of text for a reported hit: when it happened, who hit whom with what and where,
 * and what came of it. The constructor opens the notes that the rules fill, and either ending
 * hands its outcome to a shared writer that joins it with them. So the object must exist before
 * the hit is judged, and must not outlive the report, which it keeps by reference.
 */
#include "localworld/battle/HitTrace.h"

#include "engine/core/Format.h"
#include "foundation/util/EnumText.h"

namespace LocalWorld {

namespace {

std::string NameOf(BattleField& field, std::int64_t id) {
    const Fighter* const fighter = field.Find(id);
    // An id that the field doesn't know gets "?" for a name, so the line can still be printed.
    return Engine::Format("{0} ({1})", fighter ? fighter->player->PlayerName() : "?", id);
}

std::string ModuleName(std::int32_t module) { return EnumText(static_cast<ModuleType>(module)); }

// Such as "Hull Side at 38 degrees, Engine".
std::string PlaceOf(const Pb::UnderAttackPacket& report) {
    const Pb::AttackInfo& info = report.attack_info();
    std::string place;
    if (info.component() != 0)
        place = Engine::Format(
            "{0} {1} at {2:F0} degrees", EnumText(static_cast<ComponentType>(info.component())),
            EnumText(static_cast<ArmorDirection>(info.armor_direction())), info.incidence_angle());
    if (info.distance() > 0) place += Engine::Format(", {0:F1} m from the blast", info.distance());
    for (const std::int32_t module : report.hit_modules())
        place += (place.empty() ? "" : ", ") + ModuleName(module);
    return place;
}

} // namespace

HitTrace::HitTrace(BattleField& field, const Pb::UnderAttackPacket& report) : field(field), report(report) {
    // Empty notes are the sign that nobody listens. Write reads them unchecked, so its callers
    // have to test them first.
    if (field.numbers.traceHits) notes.emplace();
}

void HitTrace::Nothing(const char* reason) const {
    if (!notes) return;
    if (reason) HitNotes::Because(reason);
    Write("nothing");
}

void HitTrace::Result(const Pb::DamagePacket& result) const {
    if (!notes) return;
    std::string outcome = Engine::Format("{0} damage, {1} left", result.damage(), result.health());
    // Replaces the damage and health only: damaged modules and buffs are still appended after it.
    if (result.breakdown_type() == Pb::JumpBomb) outcome = "ricochet";
    for (const Pb::PbModuleDamage& entry : result.module_damages())
        if (entry.damage() > 0)
            outcome += Engine::Format(", {0} -{1}{2}", ModuleName(entry.module()), entry.damage(),
                                      entry.health() == 0 ? " and broken" : "");
    for (const Pb::PbBuff& buff : result.buffs())
        outcome += ", " + EnumText(static_cast<BuffId>(buff.id()));
    Write(outcome + (result.destroyed() ? ", destroyed" : ""));
}

void HitTrace::Write(const std::string& outcome) const {
    // 0 before the start. Later it is in ms: 12,345 is printed as 12.3.
    const std::int64_t begun = field.startAt == 0 ? 0 : BattleField::Now() - field.startAt;
    const std::string armor =
        notes->Armor > 0 ? Engine::Format(", {0:F0} against {1:F0}", notes->Penetration, notes->Armor) : "";
    const std::string reasons = notes->Reasons.empty() ? "" : ": " + notes->Reasons;
    field.numbers.traceHits(Engine::Format(
        "{0,6:F1} {1} > {2}: {3} {4}, {5}{6}: {7}{8}", static_cast<double>(begun) / 1000,
        NameOf(field, report.attack_player_id()), NameOf(field, report.under_attack_player_id()),
        EnumText(static_cast<WeaponType>(report.weapon_type())), report.weapon_id(), PlaceOf(report), armor,
        outcome, reasons));
}

} // namespace LocalWorld
