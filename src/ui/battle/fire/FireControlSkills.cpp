// The buttons of the own tank's skills, a part of FireControlController.

#include "battle/cameras/CameraManager.h"
#include "battle/session/BattleManager.h"
#include "engine/core/EngineLog.h"
#include "engine/scene/World.h"
#include "session/service/OnlineManager.h"
#include "tank/GameTank.h"
#include "tank/fire/TankPlayerFireController.h"
#include "ui/battle/fire/ActiveSkillIcon.h"
#include "ui/battle/fire/FireControlController.h"
#include "ui/helpers/ClientExtensions.h"

using Corvane::Ironvale::Common::WeaponType;
using Engine::Ref;

namespace Client::UI::Battle {

namespace {

// Compared with skill->Type, so the numbers must match that field. Whether a skill is active or
// passive is a different question, answered by Prototype->Type.
enum Source { TankSkill = 1, CrewSkill = 2 };

} // namespace

// Gives each skill its icon and fills skillDic, through which later events find it. If the skills
// don't exist yet, isSkillInit stays false and the next RefreshMainWeapon tries again.
void FireControlController::InitPlayerTankSkill() {
    const Ptr<PlayerSkills>& skills = BattleManager::Instance->Player()->Skills;
    if (isSkillInit || !skills) return;
    skillDic.Clear();
    const FireControlPresenter::SkillIcons &tankIcons = Presenter().SkillBaseArr(),
                                           &crewSigns = Presenter().CrewSkillBaseArr(),
                                           &crewButtons = Presenter().CrewButtons();
    std::vector<bool> used(tankIcons.size());
    std::size_t crew = 0;
    for (const auto& [id, skill] : skills->SkillById) {
        if (skill->Type == TankSkill) {
            PlaceTankSkill(skill, used);
        } else if (skill->Type == CrewSkill && crew < crewSigns.size()) {
            // Signs and buttons share one index, and each place shows only one of them. If the
            // first crew skill is passive and the second active, they take crewSigns[0] and
            // crewButtons[1], while crewButtons[0] and crewSigns[1] are hidden. The loop checks
            // only the size of crewSigns, so crewButtons must be at least as long.
            const bool isReleased = skill->Prototype->Type == SkillType::Active;
            (isReleased ? crewSigns : crewButtons)[crew]->GetObject()->SetActive(false);
            const Ref<SkillBaseIcon>& icon = (isReleased ? crewButtons : crewSigns)[crew++];
            icon->InitSkillData(skill);
            skillDic.Set(id, icon);
        }
    }
    // A skill in the second place moves the sniper button to its other position.
    Presenter().SetSniperButtonPosition(used.size() > 1 && used[1]);
    for (std::size_t i = 0; i < used.size(); ++i)
        if (!used[i]) tankIcons[i]->GetObject()->SetActive(false);
    // Places left without a crew skill lose both their sign and their button.
    for (; crew < crewSigns.size(); ++crew)
        for (const auto* icons : {&crewSigns, &crewButtons})
            (*icons)[crew]->GetObject()->SetActive(false);
    isSkillInit = true;
}

void FireControlController::PlaceTankSkill(const Ptr<Skill>& skill, std::vector<bool>& used) {
    // Pos counts from 1: with four icons, 3 means index 2 and 5 is skipped silently. Values below
    // 1 must be caught before the subtraction, since 0 would wrap to a huge index. Two skills with
    // the same Pos share an icon, which shows the later one.
    if (skill->Pos > static_cast<std::int32_t>(used.size())) return;
    if (skill->Pos < 1) {
        Engine::EngineLog::Error("技能位置配置错误：{0}", skill->Pos);
        return;
    }
    const auto place = static_cast<std::size_t>(skill->Pos - 1);
    const Ref<SkillBaseIcon>& icon = Presenter().SkillBaseArr()[place];
    used[place] = true;
    icon->InitSkillData(skill);
    skillDic.Set(skill->Id(), icon);
    // Kept apart because the events for fury and laser blinding carry no skill id to look up. It
    // stays empty if the icon is of another class, so the handlers check it.
    if (ClientExtensions::IsAngerSkill(*skill)) angerSkillIcon = icon.As<ActiveSkillIcon>();
}

Ref<SkillBaseIcon> FireControlController::IconOf(std::int32_t skillId) const {
    const Ref<SkillBaseIcon>* icon = skillDic.Find(skillId);
    return icon ? *icon : nullptr;
}

// Runs after a death, a respawn and a reconnect. Passive skills stay lit as long as the tank lives.
void FireControlController::RefreshSkills() {
    const Ptr<PlayerSkills>& skills = BattleManager::Instance->Player()->Skills;
    for (const auto& [id, icon] : skillDic) {
        const Ptr<Skill> skill = skills->GetSkill(id);
        // InitSkillData would turn off the highlight of a passive icon and grey it unless the
        // skill is permanent, so a living player's passive icons are left out.
        if (skill && icon && (isDead || icon.As<ActiveSkillIcon>())) icon->InitSkillData(skill);
    }
    ShowChosenSkill();
}

// The tank knows which skill's weapon is in its gun, and for which summon the player is choosing a place.
void FireControlController::ShowChosenSkill() {
    const BattleManager& battle = *BattleManager::Instance;
    const auto tank = battle.PlayerGameTank();
    // Without a tank or a fire controller this is null, and every active icon is deselected.
    const auto fire = tank ? tank->FireCtrl().As<TankPlayerFireController>() : nullptr;
    for (const auto& [id, icon] : skillDic) {
        const auto active = icon.As<ActiveSkillIcon>();
        const Ptr<Skill> skill = battle.Player()->Skills->GetSkill(id);
        if (active && skill) active->Select(fire && fire->IsChosen(skill));
    }
}

void FireControlController::RefreshSkillIcon(Arguments& args) {
    const BattlePlayer& own = *BattleManager::Instance->Player();
    const Ptr<Skill> skill = own.Skills->GetSkill(args.at(0).As<Ptr<Pb::ReleasedSkill>>()->skill_id());
    const Ref<SkillBaseIcon> icon = skill ? IconOf(skill->Id()) : nullptr;
    if (!icon) return;
    const bool usable = skill->HasUsageTimes();
    if (skill->Prototype->Type != SkillType::Active) {
        icon->ShowSkillHighlight(true); // a passive skill acts now, even if for the last time
        return;
    }
    // A fury skill has no cooldown to show; OnPlayerAngerChanged keeps its icon up to date.
    if (ClientExtensions::IsAngerSkill(*skill)) return;
    // Whole seconds only: the integer division turns 7900 into 7. The value is used only if the
    // skill has uses left; otherwise the icon just loses its highlight.
    const std::int64_t seconds = skill->GetCdTime(OnlineManager::ServerNowTimestamp()) / 1000;
    if (usable)
        icon->SetSkillDownTime(static_cast<float>(seconds));
    else
        icon->ShowSkillHighlight(false);
    icon.As<ActiveSkillIcon>()->ShowGun();
}

void FireControlController::RemovePassivitySkill(Arguments& args) {
    if (const Ref<SkillBaseIcon> icon = IconOf(args.at(0).As<std::int32_t>()))
        icon->ShowSkillHighlight(false);
}

// The next press on the fire button switches back to the main gun. A press that began before the skill was
// chosen mustn't do so, and ends here.
void FireControlController::SwitchToSkillWeapon(Arguments& args) {
    EndPress();
    ShowChosenSkill();
    // Set before ShowLockButton, which hides the lock if this is true.
    Presenter().HideLock = args.at(1).As<WeaponType>() == WeaponType::AntiTankMissileAllShot;
    Presenter().ShowLockButton();
}

void FireControlController::ResetToMainWeapon() {
    ShowChosenSkill();
    Presenter().HideLock = false;
    Presenter().ShowLockButton();
    // The click is a toggle, so it closes the aiming view only while the presenter's sniper flag
    // is set, as PrepareSummonSkill leaves it. A rocket as main weapon keeps its view.
    if (mainWeaponType != WeaponType::Rocket && CameraManager::Instance->RocketAim())
        Presenter().OnSniperButtonClicked();
}

void FireControlController::OnPlayerAngerChanged(Arguments& args) {
    if (angerSkillIcon) angerSkillIcon->SetAnger(args.at(0).As<std::int32_t>());
}

void FireControlController::PlayerLaserBlindingDebuffChanged(Arguments& args) {
    if (angerSkillIcon) angerSkillIcon->SetForbid(args.at(0).As<bool>());
}

void FireControlController::PrepareSummonSkill(Arguments& args) {
    ShowChosenSkill();
    // False means that the choice of a place is over, true that it begins.
    if (!args.at(0).As<bool>()) {
        if (Presenter().Sniper()) {
            // Posted directly rather than through CloseSniper, so the Sniper command and its
            // telescope sound are left out. LeaveSniper then brings the flag and the icon in line,
            // before ShowLockButton reads the flag.
            NotificationCenter::DefaultCenter().PostNotification("OnSnierButtonClicked", false);
            Presenter().LeaveSniper();
        }
        Presenter().ShowLockButton();
        return;
    }
    EndPress();
    const auto& skill = args.at(1).As<Ptr<Skill>>();
    // Other summons need no view from above; for them it is enough that the icon is selected and
    // the press has ended.
    if (!ClientExtensions::IsSummonNpcSkill(*skill) ||
        ClientExtensions::GetSummonType(*skill) != TankType::Dropmark)
        return;
    if (Presenter().Sniper()) Presenter().CloseSniper(); // one looks either through the sight or from above
    // Must follow CloseSniper, which clears the flag. Setting it without a command hides the lock
    // button and lets the end of the choice, or a click on the sniper button, find a view to
    // close.
    Presenter().UnsafeSetSniperFlag(true);
    Presenter().ShowLockButton();
    CameraManager::Instance->OpenRocketAim(true);
}

} // namespace Client::UI::Battle
