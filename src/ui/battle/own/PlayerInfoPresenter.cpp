/*
 * Draws the own tank's panel: health, the numbers for healing and damage, a hit's buff icon,
 * points and the magazine. Health has two bars, a solid one that jumps to the new value and a
 * paler one that follows. Reloads go through Load, which remembers its range so that
 * OnReloadTimeChanged can stretch the running animation. The health calls do nothing until the
 * battle has the own player with a tank.
 */
#include "ui/battle/own/PlayerInfoPresenter.h"

#include <algorithm>
#include <utility>

#include "battle/session/BattleManager.h"
#include "engine/core/Format.h"
#include "engine/templates/Template.h"
#include "foundation/timing/TimerManager.h"
#include "session/player/PlayerData.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Tweens;

namespace Client::UI::Battle {

void PlayerInfoPresenter::Initialize() {
    buffIconImg->GetObject()->SetActive(false);
    buffParentTran->SetActive(false);
    InitHurt();
}

// --- numbers

void PlayerInfoPresenter::InitHurt() {
    for (NumberBadge* badge : {&healed, &drained, &hurt})
        badge->HideNow();
}

void PlayerInfoPresenter::SetReduceBlood(std::int32_t amount, int background, bool hideNow) {
    debuffHurtImg->SetSprite(hurtBgImgArr.at(static_cast<std::size_t>(background)));
    drained.Add(amount);
    // Hide sets the sum to zero and fades, so such a number is not added to the next.
    if (hideNow) drained.Hide();
}

void PlayerInfoPresenter::SetHurtBlood(std::int32_t amount, int background) {
    enemyHurtImg->SetSprite(hurtBgImgArr.at(static_cast<std::size_t>(background)));
    hurt.Add(amount);
    // Restarted by each hit, so hits in quick succession add up in one number.
    TimerManager::Instance().Restart(hideTimer, this, 2000, [this] { HideHurtBlood(); });
}

void PlayerInfoPresenter::SetHurtData(int background, const Pb::DamagePacket& hit) {
    const Ptr<BattlePlayer> attacker = BattleManager::Instance->GetPlayerData(hit.attack_player_id());
    if (!attacker) return;
    const AttackKillType who = ClientUtil::GetAttackKillType(attacker->PlayerId(), attacker->Alliance);
    // An opponent's hit joins the hurt number. A teammate's hit goes there only while that sum is
    // 0, and otherwise to the drained number if that one is empty; with 120 in the first and 30 in
    // the second, it shows no number.
    if (who == AttackKillType::Opponent || (who == AttackKillType::Teammate && hurt.Sum() == 0))
        SetHurtBlood(hit.damage(), background);
    else if (who == AttackKillType::Teammate && drained.Sum() < 1)
        SetReduceBlood(hit.damage(), background, true);
}

void PlayerInfoPresenter::SetIncrAlpha(float alpha, float seconds, std::function<void()> atEnd) {
    healed.SetAlpha(alpha, seconds, std::move(atEnd));
}

void PlayerInfoPresenter::SetReduceAlpha(float alpha, float seconds, std::function<void()> atEnd) {
    drained.SetAlpha(alpha, seconds, std::move(atEnd));
}

void PlayerInfoPresenter::SetHurtAlpha(float alpha, float seconds, std::function<void()> atEnd) {
    hurt.SetAlpha(alpha, seconds, std::move(atEnd));
}

// --- health

bool PlayerInfoPresenter::ShowHealth(float& share) {
    // When false is returned, share is unchanged and callers must stop there.
    if (!BattleManager::Instance || !BattleManager::Instance->Players().Contains(PlayerData::OwnId()))
        return false;
    const Ptr<TankObject> tank = BattleManager::Instance->PlayerTank();
    if (!tank) return false;
    const std::int32_t most = tank->MaxHealth();
    hpTxt->SetText(Engine::Format("{0}/{1}", tank->Health, most));
    // A maximum of 0 gives an empty bar instead of a division by zero.
    share = most > 0 ? static_cast<float>(tank->Health) / static_cast<float>(most) : 0;
    return true;
}

void PlayerInfoPresenter::SetBarColor(const Engine::Color& color) {
    bloodAnimSld->SetColor({color.r, color.g, color.b, 0.58f});
    bloodSld->SetColor({color.r, color.g, color.b, 1});
}

void PlayerInfoPresenter::InitPlayerHp() {
    float share = 0;
    if (!ShowHealth(share)) return;
    Tweens::Stop(bloodAnimSld);
    bloodAnimSld->SetFill(share);
    bloodSld->SetFill(share);
    SetBarColor(normalBloodColor);
}

void PlayerInfoPresenter::FlushPlayerHp() {
    float share = 0;
    if (!ShowHealth(share)) return;
    bloodSld->SetFill(share);
    Tweens::Stop(bloodAnimSld);
    Tweens::Fill(bloodAnimSld, share, {.seconds = 0.5f});
    // The limit is inclusive: 450 of 1500 is 0.3 and already takes the low colour.
    if (share <= 0.3f) SetBarColor(lowBloodColor);
}

// --- buffs and points

void PlayerInfoPresenter::SetPlayerActive(std::int32_t) {
    // The mode is not used: both are hidden, and a later refresh shows one again once its count is
    // above 0.
    batteryObj->SetActive(false);
    starParentTran->SetActive(false);
}

void PlayerInfoPresenter::SetBuffIconImage(const std::string& icon) {
    buffIconImg->SetSprite(ClientUtil::GetSprite("buff", icon));
    buffIconImg->GetObject()->SetActive(true);
    // Full after 1 second, fading from 1.5 and gone at 2.5; the image stays active but
    // transparent.
    Tweens::Alpha(buffIconImg, 1, {.seconds = 1});
    Tweens::Later(
        buffIconImg, 1.5f, [image = buffIconImg] { Tweens::Alpha(image, 0, {.seconds = 1}); }, true);
}

void PlayerInfoPresenter::SetBatteryNum(std::int32_t count) {
    batteryNumTxt->SetText(Engine::Format("{0}", count));
    batteryObj->SetActive(count > 0);
}

// --- the magazine

void PlayerInfoPresenter::SetAmmunitionCount(std::int32_t current, std::int32_t capacity) {
    constexpr float kWidth = 368; // of the bar
    ammunitionText->SetText(Engine::Format("{0}/{1}", current, capacity));
    const std::int32_t segments = std::min(10, capacity);
    const auto lines = static_cast<std::size_t>(std::max(segments - 1, 0));
    while (ammunitionLines.size() < lines)
        ammunitionLines.push_back(Engine::Instantiate(ammunitionLine, ammunitionParent));
    for (std::size_t i = 0; i < ammunitionLines.size(); ++i) {
        ammunitionLines[i]->SetActive(i < lines);
        if (i < lines)
            ammunitionLines[i]->SetLocalPosition(
                {ammunitionLine->LocalPosition().x +
                     kWidth / static_cast<float>(segments) * static_cast<float>(i + 1),
                 0, 0});
    }
}

void PlayerInfoPresenter::RefreshAmmunitionCount(std::int32_t current, std::int32_t capacity) {
    ammunitionText->SetText(Engine::Format("{0}/{1}", current, capacity));
    const float share = capacity > 0 ? static_cast<float>(current) / static_cast<float>(capacity) : 1;
    ammunitionProgress->SetFill(share);
    ammunitionAnimationProgress->SetFill(share);
}

void PlayerInfoPresenter::Load(std::int32_t from, std::int32_t to, std::int32_t capacity, float start,
                               float seconds) {
    fromAmmunition = from;
    // The timely reload asks for one round more than is loaded, even when the magazine is full:
    // with 5 of 5, the 6 becomes 5.
    targetAmmunition = std::min(to, capacity);
    // At least 1, because OnReloadTimeChanged divides by it.
    totalAmmunition = std::max(capacity, 1);
    const float end = capacity > 0 ? static_cast<float>(targetAmmunition) / static_cast<float>(capacity) : 1;
    // Stopped before the fill is set, or the old animation would go on moving it.
    ammunitionAnimationTweener.Stop();
    ammunitionAnimationProgress->SetFill(start);
    ammunitionAnimationTweener = Tweens::Fill(
        ammunitionAnimationProgress, end, {.seconds = std::max(seconds, 0.0f), .ease = Engine::Ease::Linear});
}

void PlayerInfoPresenter::SetAmmunitionReloadAnimation(std::int32_t from, std::int32_t to,
                                                       std::int32_t capacity, float seconds, float passed) {
    // The passed time counts as a share of the whole bar, which fits a reload from 0 to full: 2 of
    // 8 seconds start at 0.25, with 6 to go.
    const float done = seconds > 0 ? passed / seconds : 1;
    Load(from, to, capacity, static_cast<float>(from) / static_cast<float>(std::max(capacity, 1)) + done,
         seconds - passed);
}

void PlayerInfoPresenter::SetTimelyLoadAmmunitionReloadAnimation(std::int32_t from, std::int32_t to,
                                                                 std::int32_t capacity, float seconds,
                                                                 float passed) {
    // Here it is a share of one round: from 2 of 5 rounds with 1 of 4 seconds passed, the bar
    // starts at 0.45 and reaches 0.6 in 3 seconds.
    const float done = seconds > 0 ? passed / seconds : 1;
    Load(from, to, capacity, (static_cast<float>(from) + done) / static_cast<float>(std::max(capacity, 1)),
         seconds - passed);
}

// What is loaded stays; the rest takes its share of the new time.
void PlayerInfoPresenter::OnReloadTimeChanged(float seconds) {
    // Without a running reload there is nothing to stretch; the next one gets its time from the
    // caller.
    if (!ammunitionAnimationTweener.IsRunning()) return;
    const auto total = static_cast<float>(totalAmmunition);
    const float now = ammunitionAnimationProgress->Fill(), end = static_cast<float>(targetAmmunition) / total;
    const float whole = end - static_cast<float>(fromAmmunition) / total;
    // For a range from 0 to 1 with 0.4 filled, a new time of 10 seconds leaves 6. An empty range
    // takes no time, which avoids dividing by zero.
    Load(fromAmmunition, targetAmmunition, totalAmmunition, now,
         whole > 0 ? (end - now) / whole * seconds : 0);
}

} // namespace Client::UI::Battle
