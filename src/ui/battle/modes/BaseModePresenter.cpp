/*
 * Draws the bars, percentages and glow of both bases, and a damage number that adds up hits. The
 * maxima from SetMaxHp are stored per side and used whenever a bar is redrawn. The glow effects
 * are made once in Initialize and only played or stopped afterwards.
 */
#include "ui/battle/modes/BaseModePresenter.h"

#include "battle/objects/GameBuilder.h"
#include "battle/session/BattleManager.h"
#include "engine/core/Format.h"
#include "engine/tween/Tweens.h"
#include "foundation/effects/FXManager.h"
#include "foundation/util/Numbers.h"
#include "ui/battle/modes/ShareBar.h"

using Engine::Ref;
using Engine::Tweens;
using Engine::Vector3;

namespace Client::UI::Battle {

void BaseModePresenter::Initialize() {
    // The resting place is noted before any tween moves the number, since SetReduceBlood puts it
    // back there.
    reducePos = reduceHp->GetObject()->LocalPosition();
    // The checks keep a repeated Initialize from making a second effect. The two sides get
    // opposite x scales, -1 and 1, so their effects mirror each other.
    if (!selfEff) selfEff = CreateEffect(selfEffName, selfEffTran, -1);
    if (!enemyEff) enemyEff = CreateEffect(enemyEffName, enemyEffTran, 1);
    InitReduceBlood();
}

Ref<ParticleFX> BaseModePresenter::CreateEffect(const std::string& name, const Ref<Engine::Object>& parent,
                                                float side) {
    const Ref<ParticleFX> effect = FXManager::Instance().CreateUIFX(name, parent);
    // The member then stays empty, and SetBloodFlicker does nothing for that side.
    if (!effect) return nullptr;
    effect->GetObject()->SetLocalScale({side, -1, 1});
    effect->Hide();
    return effect;
}

// --- health

void BaseModePresenter::InitProcess() {
    selfProImg->SetFill(1);
    enemyProImg->SetFill(1);
}

void BaseModePresenter::SetMaxHp(bool isOwnSide, std::int32_t health) {
    (isOwnSide ? selfMaxHp : enemyMaxHp) = health;
    selfKillTxt->SetText("100%");
    enemyKillTxt->SetText("100%");
}

void BaseModePresenter::FlushSelfHp(std::int32_t health) {
    ShareBar::Show(selfProImg, selfKillTxt, health, selfMaxHp);
}

void BaseModePresenter::FlushEnemyHp(std::int32_t health) {
    ShareBar::Show(enemyProImg, enemyKillTxt, health, enemyMaxHp);
}

// Finds the side by the base's own alliance. One player in the list is enough to play the effect,
// and an empty list stops it; an unknown base is ignored.
void BaseModePresenter::SetBloodFlicker(std::int64_t baseId, const std::vector<std::int64_t>& playerIds) {
    const Ref<GameBuilder> base = BattleManager::Instance->GetGameBuilder(baseId);
    if (!base) return;
    const Ref<ParticleFX>& effect = base->isAlliance() ? selfEff : enemyEff;
    if (!effect) return;
    if (playerIds.empty())
        effect->Stop();
    else
        effect->Play();
}

// --- the number

void BaseModePresenter::InitReduceBlood() {
    reduceNum = 0;
    reduceHp->SetText("");
}

void BaseModePresenter::SetReduceBlood(std::int32_t damage) {
    const Ref<Engine::Object> number = reduceHp->GetObject();
    // A number still moving from the last hit is halted and put back, or the new animation would
    // start from halfway up. The sum is kept: 300 followed by 200 while it is shown gives 500.
    Tweens::Stop(number);
    number->SetLocalPosition(reducePos);
    reduceNum = SaturatingSum(reduceNum, damage);
    reduceHp->SetText(Engine::Format("{0}", reduceNum));
    const auto rise = [this, number] {
        Tweens::Move(
            number, reducePos + Vector3(0, 100, 0),
            {.seconds = 0.2f, .delay = 0.3f, .unscaled = true, .atEnd = [this] { InitReduceBlood(); }});
    };
    // Grows to five times its size, shrinks back, waits 0.3 seconds and rises by 100.
    // InitReduceBlood runs only at the end of the rise, about 0.7 seconds after the hit, and the
    // next hit then counts from zero.
    Tweens::Scale(number, Vector3(5), {.seconds = 0.1f, .atEnd = [number, rise] {
                                           Tweens::Scale(number, Vector3(1),
                                                         {.seconds = 0.1f, .atEnd = rise});
                                       }});
}

} // namespace Client::UI::Battle
