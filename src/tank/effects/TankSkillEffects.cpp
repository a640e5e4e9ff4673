// What buffs and skills show on a tank.

#include "battle/session/BattleManager.h"
#include "data/config/BaseConfigManager.h"
#include "foundation/effects/FXManager.h"
#include "foundation/util/Json.h"
#include "tank/GameTank.h"
#include "tank/effects/TankEngineSoundController.h"
#include "tank/effects/TankFXController.h"
#include "tank/fire/Cannon_Fire_CS.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/hits/TankArmor.h"
#include "tank/hits/TankArmorController.h"
#include "ui/helpers/ClientExtensions.h"

using namespace Engine;

namespace Client::Tank {

// --- effects by their names

void TankFXController::PlayGeneralFX(const std::string& name) {
    if (name.empty() || !IsSeen()) return;
    // An effect that couldn't be made leaves an empty entry, and the next call tries again.
    Effect& effect = skillEffectBuffFXs[name];
    if (!effect) effect = CreateFX(name, GetObject());
    if (effect) effect->Play();
}

void TankFXController::StopGeneralFX(const std::string& name) {
    const Effect* const effect = skillEffectBuffFXs.Find(name);
    if (effect && *effect) (*effect)->Stop();
}

void TankFXController::HideAllGeneralFXs() {
    for (const auto& [name, effect] : skillEffectBuffFXs)
        if (effect) effect->Hide();
    // For reactive armour the list of all effects is walked. modifyHitPentrationFXs holds just
    // those that are free for reuse, so the ones now playing would be missed.
    for (const auto* effects : {&allModifyHitPentrationFXs, &modifyHealthFXs, &repairModulesFXs})
        for (const Effect& effect : *effects)
            if (effect) effect->Hide();
}

// --- what a buff puts in the place of the tank's own effects

void TankFXController::ReplaceTankFXsByBuff(const Corvane::Ironvale::Common::Buff& buff) {
    // Each entry maps a kind of effect to the name of its replacement. Text that isn't an object
    // changes nothing, and values that aren't strings are passed over.
    const Json wanted = ReadForeignJson(buff.Prototype ? buff.Prototype->SpecialEffect : "");
    if (!wanted.is_object()) return;
    const Ref<Cannon_Fire_CS> gun = tank->FireCtrl() ? tank->FireCtrl()->MainWeapon : nullptr;
    for (const auto& [kind, name] : wanted.items()) {
        if (!name.is_string()) continue;
        // The gun is kept with the entry because the main weapon may be another one by the time
        // the buff ends: the muzzle effect has to come back on the gun that lost it.
        substitutions.push_back({buff.Id(), kind, name.get<std::string>(), gun});
        Substitute(kind, substitutions.back().name, gun);
    }
}

// An effect that another buff wants in the same place comes back.
void TankFXController::RevertReplaceTankFXs(const Corvane::Ironvale::Common::Buff& buff) {
    std::vector<Substitution> ended;
    // All entries of the buff are taken out before the first is undone, or the search below could
    // find the ending buff's own names again.
    std::erase_if(substitutions, [&](const Substitution& each) {
        if (each.buff == buff.Id()) ended.push_back(each);
        return each.buff == buff.Id();
    });
    for (const Substitution& one : ended) {
        std::string left;
        // Entries stand in order of arrival and the last match wins. If buff 1 sets HitTankFX to A
        // and buff 2 then sets it to B, the end of buff 2 brings back A; if buff 1 ends first, B
        // stays. With no match the name is empty.
        for (const Substitution& other : substitutions)
            if (other.kind == one.kind && other.gun == one.gun) left = other.name;
        Substitute(one.kind, left, one.gun);
    }
}

// Without a name the tank's own effect comes back.
void TankFXController::Substitute(const std::string& kind, const std::string& name,
                                  const Ref<Cannon_Fire_CS>& gun) {
    if (kind == "EngineFX") {
        ReplaceExhaust(name);
    } else if (kind == "HitGroundFX") {
        ReplaceHitGroundFX = name;
    } else if (kind == "HitTankFX") {
        ReplaceHitTankFX = name;
    } else if (kind == "MuzzleFX" && gun) {
        name.empty() ? gun->ResetMuzzleFX() : gun->ReplaceMuzzleFX(name);
        LayerParticles(*gun->GetObject(), IsSeen());
    }
}

void TankFXController::ReplaceExhaust(const std::string& name) {
    if (isExhaustReplaced == !name.empty()) return;
    isExhaustReplaced = !name.empty();
    // A reference into the map, so the assignment below changes what stands under this key. The
    // old smoke is stopped first, since the map no longer leads to it afterwards.
    Effect& smoke = tankMoveFXs["exhaust-smoke"];
    if (smoke) smoke->Stop();
    if (isExhaustReplaced && !replacedExhaustSmokeFX)
        replacedExhaustSmokeFX = CreateAt("exhaust-smoke", name);
    smoke = isExhaustReplaced ? replacedExhaustSmokeFX : initialExhaustSmokeFX;
    PlayMoveFX(showMoveFX);
    if (!tankEngineSoundController) return;
    if (isExhaustReplaced)
        tankEngineSoundController->ReplaceEngineSound("Engine_02");
    else
        tankEngineSoundController->RecoverEngnineSound();
}

// --- released skills

void TankFXController::PlayEffectFX(const EffectPrototype& effect) {
    switch (effect.Type) {
    case EffectType::RepairModules: return PlayAnchoredFX(repairModulesFXs, "repair-modules", effect.Effect);
    case EffectType::ModifyHealth: return PlayAnchoredFX(modifyHealthFXs, "welding-sparks", effect.Effect);
    case EffectType::ModifyHitPentration:
    case EffectType::ModifyMaxDamage:
        // Only this effect is placed where the shell struck. Others of these two types leave the
        // switch and play as general effects.
        if (effect.Effect == "Buff_Reactive armor_bomb") return PlayHitPentrationFX(effect.Effect);
        break;
    default: break;
    }
    PlayGeneralFX(effect.Effect);
}

// Plays one effect below each child of the anchor. They are made once, so a later skill shows the same ones.
void TankFXController::PlayAnchoredFX(std::vector<Effect>& effects, std::string_view anchor,
                                      const std::string& name) {
    const Ref<Object> places = Anchor(anchor);
    if (!places) return;
    // If none could be made, the list stays empty and the next skill tries again.
    if (effects.empty())
        for (const auto& place : places->Children())
            if (const Effect effect = CreateFX(name, place)) effects.push_back(effect);
    for (const Effect& effect : effects)
        if (effect) effect->Play();
}

// Shows reactive armour that goes off where the last hit struck.
void TankFXController::PlayHitPentrationFX(const std::string& name) {
    // The battle's last packet may concern another tank, so it counts only if it names this one, a
    // place, a plate and a component. Otherwise armour would go off here for somebody else's hit.
    const Ptr<Pb::DamagePacket> hit = BattleManager::Instance->LastDamagePacket;
    if (!hit || !hit->has_location() || hit->under_attack_player_id() != tank->PlayerId() ||
        hit->hit_armor_id() == -1 || hit->component() == 0)
        return;
    const bool onHull = hit->component() == static_cast<std::int32_t>(ComponentType::Hull);
    // The normal is relative to the part that was hit. Hull and turret can be turned differently,
    // so the armour of the same part is looked up to turn the normal into a world direction.
    const auto normal = tank->ArmorCtrl()->GetSurfaceNormal(hit->hit_armor_id(), onHull);
    const auto armors = model->GetAllInChildren<TankArmor>();
    const auto armor =
        std::ranges::find_if(armors, [&](const auto& each) { return each->IsHull() == onHull; });
    if (!normal || armor == armors.end()) return;

    Effect effect;
    // Idle effects wait in this list and are borrowed from its front. Three hits within two
    // seconds need three effects; a later hit reuses the one that was returned first.
    if (modifyHitPentrationFXs.empty()) {
        effect = CreateFX(name, GetObject());
        if (!effect) return;
        allModifyHitPentrationFXs.push_back(effect);
    } else {
        effect = modifyHitPentrationFXs.front();
        modifyHitPentrationFXs.erase(modifyHitPentrationFXs.begin());
    }
    effect->GetObject()->SetPosition(ClientExtensions::ToVector3(hit->location()));
    effect->GetObject()->SetRotation(LookRotation((*armor)->GetObject()->ToWorldDirection(*normal)));
    effect->Play();
    CallLater("RecovermodifyHitPentrationFX", 2, [this, effect] { RecovermodifyHitPentrationFX(effect); });
}

void TankFXController::RecovermodifyHitPentrationFX(const Effect& effect) {
    if (!effect) return;
    effect->Hide();
    modifyHitPentrationFXs.push_back(effect);
}

void TankFXController::ShowProtectFX() {
    if (!protectFX) protectFX = CreateFX("P_protect_00", GetObject());
    if (!protectFX) return;
    protectFX->Play();
    const int seconds = BaseConfigManager::Instance()->GetOption("rebirth_protect_time", 2);
    CallLater("HideProtectFX", static_cast<float>(seconds), [this] { HideProtectFX(); });
}

void TankFXController::HideProtectFX() {
    if (protectFX) protectFX->Hide();
}

// --- the laser that dazzles

const Ref<Object>& TankFXController::DevicePoint() {
    if (!devicePoint) devicePoint = model->Descendant("device_point");
    // Without such a point the tank's own object stands in. It is remembered too, so the search
    // isn't repeated with each laser.
    if (!devicePoint) devicePoint = GetObject();
    return devicePoint;
}

// The laser of a tank that nobody sees is shown only to the player whom it dazzles.
void TankFXController::ShowDeviceLaser(const Ref<Object>& from, bool allianceLaser) {
    Effect& laser = allianceLaser ? laserFX : laserFXEnemy;
    if (!laser)
        laser = FXManager::Instance().CreateTankFX(allianceLaser ? "P_jiguang" : "P_jiguang_red", from);
    if (!laser) return;
    const Ref<Object> beam = laser->GetObject();
    // This tank keeps one laser of each colour, but the next one may come from another tank, so
    // the beam is hung below its present source each time.
    beam->SetParent(from, false);
    beam->SetLocalPosition({0, 0, 0});
    const auto source = from->GetInParents<GameTank>();
    LayerParticles(*beam, tank->IsPlayerTank || !source || source->FXCtrl()->IsSeen());
    laser->Play();
    const Vector3 way = DevicePoint()->Position() - from->Position();
    // The beam reaches exactly from one point to the other: for an offset of (3, 0, 4) the scale
    // is -5.
    if (const auto line = beam->Descendant("line"))
        line->Get<ParticleSystem>()->lengthScale = -glm::length(way);
    beam->SetRotation(LookRotation(way));
    // Being dazzled again within half a second withdraws the pending call, so the beam stays on
    // until half a second after the last one.
    CancelCalls("HideDeviceLaser");
    CallLater("HideDeviceLaser", 0.5f, [this] { HideDeviceLaser(); });
}

void TankFXController::HideDeviceLaser() {
    // Both colours share one timer, so both go out together.
    for (const Effect& laser : {laserFX, laserFXEnemy})
        if (laser) laser->Hide();
}

} // namespace Client::Tank
