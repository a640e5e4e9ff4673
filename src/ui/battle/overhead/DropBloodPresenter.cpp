/*
 * Runs three numbers over a tank, each through its own NumberBadge. The hits' number takes the
 * most steps: SetHurtSize lets only the player's own hits through, SetHurtBlood sets size, place
 * and amount and restarts a timer, and HideHurtBlood ends it when no hit has come for 2 seconds.
 * OnCreate has to run first, because later hits start from the places it stores.
 */
#include "ui/battle/overhead/DropBloodPresenter.h"

#include <utility>

#include "battle/session/BattleManager.h"
#include "data/records/Enumerations.h"
#include "data/records/battles/Survival.h"
#include "engine/scene/Object.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Rectangle.h"
#include "foundation/timing/TimerManager.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Tweens;
using Engine::Vector3;

namespace Client::UI::Battle {

void DropBloodPresenter::OnCreate() {
    // The places are stored before anything here moves the objects; pops and shifts are measured
    // from them, so they don't add up from hit to hit.
    flyTxtPos = hurtHpTxt->GetObject()->LocalPosition();
    hpBgInitPos = hurtBloodImg->GetObject()->LocalPosition();
    for (NumberBadge* badge : {&healed, &drained, &hurt})
        badge->HideNow();
    boumImg->SetActive(false);
}

void DropBloodPresenter::SetReduceBlood(std::int32_t amount, const Ptr<Engine::Sprite>& background,
                                        bool fromBuff) {
    reduceBloodImg->SetSprite(background);
    drained.Add(amount);
    isInBuff = fromBuff;
    // A drain by a buff is hidden from outside when the buff goes. Any other has no such end, so
    // the timer hides it 2 seconds after the last call.
    if (!fromBuff)
        TimerManager::Instance().Restart(reduceBuffTimer, this, 2000, [this] { HideReduceBlood(); });
}

void DropBloodPresenter::HideReduceBlood() {
    drained.Hide();
    isInBuff = false;
}

void DropBloodPresenter::SetHurtSize(const Pb::DamagePacket& hit, bool ammunitionExplosion) {
    const Ptr<BattlePlayer> attacker = BattleManager::Instance->GetPlayerData(hit.attack_player_id());
    // Hits by others, and hits whose attacker isn't known, show no number.
    if (attacker &&
        ClientUtil::GetAttackKillType(attacker->PlayerId(), attacker->Alliance) == AttackKillType::MySelf)
        SetHurtBlood(hit, ammunitionExplosion);
}

// The worse the hit, the larger its number.
void DropBloodPresenter::SetHurtBlood(const Pb::DamagePacket& hit, bool ammunitionExplosion) {
    const bool destroyed = hit.destroyed(), broken = hit.breakdown_type() == Pb::Breakdwon;
    // Destroyed goes before broken: a hit that is both gets 70, not 60.
    const float size = destroyed ? 70 : broken ? 60 : 50;
    const Engine::Ref<Engine::Object> ground = hurtBloodImg->GetObject();
    // A fatal hit starts the number over even when pop doesn't ask for it.
    if (pop.Begins(GetWorld().Time()) || destroyed) {
        hurtHpTxt->SetFontSize(size);
        Tweens::Stop(ground);
        ground->SetLocalScale(Vector3(1));
        ground->SetLocalPosition(hpBgInitPos);
        if (destroyed || broken) HitPop::Play(ground);
    } else if (size > hurtHpTxt->FontSize()) {
        // Without a new start the size only grows: a 50 after a 60 keeps 60.
        hurtHpTxt->SetFontSize(size);
    }
    hurtHpTxt->GetObject()->SetLocalPosition(hit.damage() < 1 ? Vector3(flyTxtPos.x + 10, flyTxtPos.y, 0)
                                                              : flyTxtPos);
    hurt.Add(hit.damage());
    boumImg->SetActive(ammunitionExplosion);
    TimerManager::Instance().Restart(hurtTimer, this, 2000, [this] { HideHurtBlood(); });
}

void DropBloodPresenter::HideHurtBlood() {
    hurt.Hide();
    curAttackType = AttackKillType::None;
    boumImg->SetActive(false);
    // Leaves the object 100 higher; a SetHurtBlood that starts over stops this move and puts it
    // back at hpBgInitPos.
    Tweens::Move(hurtBloodImg->GetObject(), hpBgInitPos + Vector3(0, 100, 0), {.seconds = 0.3f});
}

void DropBloodPresenter::SetIncrAlpha(float alpha, float seconds, std::function<void()> atEnd) {
    healed.SetAlpha(alpha, seconds, std::move(atEnd));
}

void DropBloodPresenter::SetReduceAlpha(float alpha, float seconds, std::function<void()> atEnd) {
    drained.SetAlpha(alpha, seconds, std::move(atEnd));
}

void DropBloodPresenter::SetHurtAlpha(float alpha, float seconds, std::function<void()> atEnd) {
    hurt.SetAlpha(alpha, seconds, std::move(atEnd));
    // This image isn't faded, so it goes at once whatever the seconds say.
    boumImg->SetActive(false);
}

void DropBloodPresenter::InitHurtData(AttackKillType attacker) {
    hurt.Restart();
    curAttackType = attacker;
}

void DropBloodPresenter::SetHurtPositon(const Vector3& screenPosition) {
    const Engine::Ref<Engine::Object> number = hurtBloodImg->GetObject();
    const Engine::Vector2 place =
        Engine::Rectangle::Need(*number->Parent()).ScreenToLocal(Engine::Vector2(screenPosition));
    number->SetLocalPosition(Vector3(place, 0));
}

Ptr<Engine::Sprite> DropBloodPresenter::GetHurtSprite(const Pb::DamagePacket& hit, std::int32_t mode,
                                                      AttackKillType attacker, AttackKillType victim) const {
    using Kind = AttackKillType;
    // Goes first: a collision gets this background whoever hit whom.
    if (hit.weapon_type() == static_cast<std::int32_t>(Corvane::Ironvale::Common::WeaponType::Collision))
        return GetSprite(3);
    if (attacker == Kind::MySelf && victim == Kind::Opponent) {
        switch (hit.breakdown_type()) {
        case Pb::NoBreakdown: return GetSprite(4);
        case Pb::JumpBomb: return GetSprite(0);
        case Pb::Breakdwon: return GetSprite(3);
        default: return nullptr;
        }
    }
    // An opponent's hit on another opponent counts like a teammate's only in survival; in other
    // modes it falls through to sprite 2.
    if (victim == Kind::Opponent &&
        (attacker == Kind::Teammate || (attacker == Kind::Opponent && IsSurvival(mode))))
        return GetSprite(5);
    return GetSprite(attacker == Kind::MySelf && victim == Kind::Teammate ? 1 : 2);
}

} // namespace Client::UI::Battle
