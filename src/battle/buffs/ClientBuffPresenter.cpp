/*
 * Plays a buff's effects on its owner's tank and picks the announcer's line for a breakdown. The
 * effects come from the buff's prototype, and what OnPlayFX starts or replaces, OnEndFX stops or
 * puts back.
 */
#include "battle/buffs/ClientBuffPresenter.h"

#include "battle/buffs/BuffOwner.h"
#include "engine/core/Format.h"
#include "engine/reflect/Registry.h"
#include "rules/SkillManager.h"
#include "session/player/PlayerData.h"
#include "tank/GameTank.h"
#include "tank/effects/TankFXController.h"
#include "ui/battle/voice/BattleVoiceManager.h"

namespace Client::Battle {

using UI::Battle::BattleVoiceManager;
using UI::Battle::BattleVoiceType;

namespace {

Engine::Ref<TankFXController> EffectsOf(const Buff& buff) {
    const auto tank = BuffOwner::TankOf(buff);
    return tank && buff.Prototype ? tank->FXCtrl() : nullptr;
}

} // namespace

void ClientBuffPresenter::OnPlayFX(Buff& buff) {
    const auto effects = EffectsOf(buff);
    if (!effects) return;
    effects->PlayGeneralFX(buff.Prototype->BeginEffect);
    effects->PlayGeneralFX(buff.Prototype->SustainedEffect);
    effects->ReplaceTankFXsByBuff(buff);
}

void ClientBuffPresenter::OnEndFX(Buff& buff) {
    const auto effects = EffectsOf(buff);
    if (!effects) return;
    // Only the sustained effect is stopped; the begin effect is left to run out.
    effects->StopGeneralFX(buff.Prototype->SustainedEffect);
    effects->PlayGeneralFX(buff.Prototype->EndEffect);
    effects->RevertReplaceTankFXs(buff);
}

// The announcer speaks of the player's own tank and of those on which he broke something. Not every part has
// a line.
void ClientBuffPresenter::OnPlayVoice(Buff& buff) {
    const Engine::Ref<BattleVoiceManager> announcer = BattleVoiceManager::Instance;
    const auto id = static_cast<std::int32_t>(buff.Id());
    if (!announcer || !SkillManager::IsBreandownDebuff(id)) return;
    const bool isLocal = BuffOwner::IsLocal(buff);
    // Either the owner or the one who caused the breakdown must be the player; if he is both, the
    // line for his own tank is used.
    if (!isLocal && buff.Producer() != PlayerData::OwnId()) return;
    // The line is found by its enumerator's name: an id of 7 would give "Debuff7" for the player's
    // tank and "EnemyDebuff7" for another. A name that isn't in the enumeration gives null, and
    // nothing is said.
    const auto* const line = Engine::Reflect::FindEnumeration(typeid(BattleVoiceType))
                                 ->Find(Engine::Format(isLocal ? "Debuff{0}" : "EnemyDebuff{0}", id));
    if (line) announcer->PlayBattleVoice(static_cast<BattleVoiceType>(line->number));
}

} // namespace Client::Battle
