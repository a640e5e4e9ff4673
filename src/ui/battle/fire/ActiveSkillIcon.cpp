/*
 * Runs the button of one skill: it shows icon, cooldown and anger, and turns presses into
 * notifications that carry the skill. InitSkillData has to come first, since the display methods
 * use skill without testing it. A press or release is dropped while the own tank is stunned or an
 * anger skill is blinded. Otherwise the kind of skill and its release type choose the event, which
 * is posted only if CanUseSkill returns 0.
 */
#include "ui/battle/fire/ActiveSkillIcon.h"

#include <algorithm>
#include <cmath>

#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "engine/scene/World.h"
#include "engine/sound/Sounds.h"
#include "engine/tween/Tweens.h"
#include "foundation/effects/FXManager.h"
#include "foundation/effects/UIAudioName.h"
#include "foundation/events/NotificationCenter.h"
#include "rules/SkillManager.h"
#include "session/service/OnlineManager.h"
#include "tank/GameTank.h"
#include "ui/battle/tips/BattleTipsManager.h"
#include "ui/helpers/ClientExtensions.h"

using Engine::Tweens;

namespace Client::UI::Battle {

namespace {

void TellError(const std::string& key) {
    BattleTipsManager::Instance().AddBattleTipsInQuene(BattleTipsManager::TipType::SkillError,
                                                       {ConfigManager::Instance()->GetLocalization(key)});
}

// Needs a BattleManager. A player without a tank counts as not stunned.
bool IsOwnTankStunned() {
    const auto own = BattleManager::Instance->PlayerGameTank();
    return own && own->IsStuned();
}

} // namespace

// --- what it shows

void ActiveSkillIcon::InitSkillData(const Ptr<Skill>& newSkill) {
    // The countdown of the previous skill would otherwise go on and write into the text.
    CancelCalls("SetDownTime");
    skillDownTimeTxt->SetText("");
    skill = newSkill;
    releaseType = skill->Prototype->ReleaseType;
    skillPos = skill->Pos;
    circle->SetEnabled(releaseType == SkillReleaseType::DragRelease);
    InitSkill(skill);
    // Milliseconds are cut to whole seconds, so 2900 counts as 2, and less than 1000 starts no
    // countdown. This must follow InitSkill, whose SetFill would stop the tween that
    // SetSkillDownTime starts.
    const std::int64_t seconds = skill->GetCdTime(OnlineManager::ServerNowTimestamp()) / 1000;
    if (seconds > 0 && skill->HasUsageTimes()) SetSkillDownTime(static_cast<float>(seconds));
    SetForbid(IsDazzled());
}

// The order matters: ShowGun may replace the icon just set, and ShowSkillHighlight fills the image
// fully before an anger skill gets its share. ShowGun reads the field skill, which must therefore
// be the same skill already.
void ActiveSkillIcon::InitSkill(const Ptr<Skill>& newSkill) {
    SetIcon(newSkill->Prototype->Icon);
    ShowGun();
    ShowSkillHighlight(newSkill->HasUsageTimes());
    const bool needsAnger = ClientExtensions::IsAngerSkill(*newSkill);
    cdImg->SetSprite(cdImgSprites.at(needsAnger ? 1 : 0));
    if (needsAnger)
        SetFill(static_cast<float>(BattleManager::Instance->Player()->Anger) /
                static_cast<float>(newSkill->RequiredAnger()));
}

void ActiveSkillIcon::SetIcon(const std::string& name) {
    imageScaleIcon->SetImageScale(SkillAtlas()->GetSprite(name));
}

// A tween still running would overwrite the new fill, so it is stopped first.
void ActiveSkillIcon::SetFill(float share) {
    Tweens::Stop(cdImg);
    cdImg->SetFill(share);
}

// Affects weapon and summon skills only. The background is sprite 0 when selected, otherwise 2
// with full anger and 1 without.
void ActiveSkillIcon::Select(bool on) {
    if (!ClientExtensions::IsWeaponSkill(*skill) && !ClientExtensions::IsSummonNpcSkill(*skill)) return;
    const bool isFull =
        ClientExtensions::IsAngerSkill(*skill) && BattleManager::Instance->Player()->AngerIsFull();
    bgImg->SetSprite(bgSprites.at(on ? 0 : isFull ? 2 : 1));
    SetIcon(skill->Prototype->Icon + (on ? "_selected" : ""));
}

void ActiveSkillIcon::SetSkillDownTime(float seconds) {
    // CdTime is in milliseconds. With 10 seconds in whole and 4 left, the fill starts at 0.6 and
    // reaches 1 after those 4 seconds.
    const float whole = static_cast<float>(skill->CdTime) / 1000;
    SetFill(whole > seconds ? 1 - seconds / whole : 0); // a cooldown that is partly over begins partly filled
    Tweens::Fill(cdImg, 1, {.seconds = seconds, .ease = Engine::Ease::Linear, .atEnd = [this] {
                                GetWorld().Part<Engine::Sounds>().Play(UIAudioName::ActiveSkillTrigger);
                            }});
    downtime = seconds;
    // Two timers would count the same downtime twice as fast, so the old one goes first. The
    // direct call at the end shows the first number without waiting for the timer.
    CancelCalls("SetDownTime");
    CallRepeatedly("SetDownTime", 1, 1, [this] { SetDownTime(); });
    SetDownTime();
}

// Writes the number before lowering it: from 3, the calls show 3, 2 and 1, and the fourth clears
// the text and ends the timer.
void ActiveSkillIcon::SetDownTime() {
    if (downtime <= 0) {
        skillDownTimeTxt->SetText("");
        CancelCalls("SetDownTime");
        return;
    }
    skillDownTimeTxt->SetText(Engine::Format("{0}", downtime));
    downtime -= 1;
}

// Leaves the image completely filled, so a partial fill has to be set afterwards.
void ActiveSkillIcon::ShowSkillHighlight(bool usable) {
    grayImg->GetObject()->SetActive(!usable);
    SetFill(1);
    ClientExtensions::ChangeImageGray(cdImg, !usable);
    ClientExtensions::ChangeImageGray(skillIconImg, !usable);
}

// 50 of 200 fills a quarter. A skill that requires no anger is shown filled, which also avoids a
// division by zero.
void ActiveSkillIcon::SetAnger(std::int32_t anger) {
    const std::int32_t required = skill->RequiredAnger();
    SetFill(required > 0 ? static_cast<float>(anger) / static_cast<float>(required) : 1);
    PlayAngerEffect(angerChangedFX, angerChangeFXName);
    const bool full = anger >= required;
    bgImg->SetSprite(bgSprites.at(full ? 2 : 0));
    if (full)
        PlayAngerEffect(angerFullFX, angerFullFXName);
    else if (angerFullFX)
        angerFullFX->Hide();
}

// The effect is made at first use and kept in the caller's field through the reference, so later
// calls replay it.
void ActiveSkillIcon::PlayAngerEffect(Engine::Ref<ParticleFX>& effect, const std::string& name) {
    if (!effect) effect = FXManager::Instance().CreateUIFX(name, GetObject());
    if (!effect) return;
    Engine::Rectangle::Need(*effect->GetObject()).SetAnchoredPosition({0, 0}); // or it would sit at a corner
    effect->Play();
}

void ActiveSkillIcon::ShowGun() {
    if (!ClientExtensions::IsSwitchWeaponSkill(*skill)) return;
    const Ptr<TankGunModule> gun = BattleManager::Instance->Player()->Tank->MainWeapon();
    // The icon ends in "-1" while the main weapon is the one this skill switches to, and in "-0"
    // otherwise.
    ChangeWeaponSwitchSkillIcon(gun->WeaponId != ClientExtensions::GetSwitchWeaponId(*skill));
}

void ActiveSkillIcon::ChangeWeaponSwitchSkillIcon(bool initialWeapon) {
    SetIcon(skill->Prototype->Icon + (initialWeapon ? "-0" : "-1"));
}

// --- what the player does

std::uint16_t ActiveSkillIcon::CanUseSkill(const Skill& wanted) const {
    return SkillManager::CanReleaseSkill(*BattleManager::Instance->Player(), wanted,
                                         OnlineManager::ServerNowTimestamp());
}

// Code 0 means usable. Any other one is told to the player through its text key, for example
// ERROR_CODE_7 for 7.
bool ActiveSkillIcon::CheckReady() const {
    const std::uint16_t code = CanUseSkill(*skill);
    if (code == 0) return true;
    GetWorld().Part<Engine::Sounds>().Play(UIAudioName::ErrorClick);
    TellError(Engine::Format("ERROR_CODE_{0}", code));
    return false;
}

void ActiveSkillIcon::UseSkill() { Press("OnPlayerUseSkill"); }

void ActiveSkillIcon::Press(const char* event) {
    if (!CheckReady()) return;
    Ask(event);
    GetWorld().Part<Engine::Sounds>().Play(UIAudioName::ActiveSkillClick);
}

void ActiveSkillIcon::Ask(const char* event) {
    NotificationCenter::DefaultCenter().PostNotification(event, skill);
}

bool ActiveSkillIcon::IsDazzled() const {
    return ClientExtensions::IsAngerSkill(*skill) &&
           BattleManager::Instance->Player()->BuffExist(BuffId::DebuffLaserBlinding);
}

// True means blocked, the opposite sense of CheckReady, and the player has then been told why.
bool ActiveSkillIcon::CheckAngerLaserBlindingCondition() const {
    if (!IsDazzled()) return false;
    TellError("L531-LaserBlindingAngerSkill");
    return true;
}

// Weapon and summon skills are tested before the release type, so they answer to the press
// whatever that type is. Other skills with DragRelease wait for OnSkillUpClick.
void ActiveSkillIcon::OnSkillDownClick() {
    if (!skill || IsOwnTankStunned() || CheckAngerLaserBlindingCondition()) return;
    if (ClientExtensions::IsWeaponSkill(*skill)) {
        Press("OnWeaponSkillButtonClicked");
    } else if (ClientExtensions::IsSummonNpcSkill(*skill)) {
        Press("OnSummonSkillButtonClicked");
    } else if (releaseType == SkillReleaseType::ClickRelease) {
        UseSkill();
    }
}

// Matters for DragRelease only. A weapon skill of that type posts the same event on the press and
// again on the release.
void ActiveSkillIcon::OnSkillUpClick() {
    if (!skill || IsOwnTankStunned() || CheckAngerLaserBlindingCondition()) return;
    if (releaseType != SkillReleaseType::DragRelease) return;
    if (!ClientExtensions::IsWeaponSkill(*skill))
        UseSkill();
    else if (CanUseSkill(*skill) == 0) // if it can't be used, OnSkillDownClick has said why
        Ask("OnWeaponSkillButtonClicked");
}

} // namespace Client::UI::Battle
