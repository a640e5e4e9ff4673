/*
 * Listens for notifications about the own tank and turns them into calls on the panel's presenter.
 * On a hit, a buff's tick or a heal the bar reads the tank's health anew, while the amounts in the
 * notification feed the numbers. The buff sets decide when the number of a lasting buff goes away,
 * and RefreshMainWeapon caches the gun's values for later ammunition notices. InitPlayerHp has to
 * come before the points are refreshed, since the mode it stores picks which ones are shown.
 */
#include "ui/battle/own/PlayerInfoController.h"

#include "battle/session/BattleManager.h"
#include "data/records/battles/Survival.h"
#include "rules/SkillManager.h"
#include "rules/buffs/Buff.h"
#include "rules/buffs/BuffManager.h"
#include "rules/hits/BuffDamagePacket.h"
#include "tank/fire/Cannon_Fire_CS.h"
#include "ui/battle/own/BuffGather.h"
#include "ui/battle/panels/StarRow.h"

using Corvane::Ironvale::Common::BuffManager;
using Corvane::Ironvale::Common::LoadingType;
using Corvane::Ironvale::Common::WeaponType;
using Engine::Ref;
using Engine::Tweens;
using Engine::Vector3;

namespace Client::UI::Battle {

namespace {

constexpr BuffId kStorm = BuffId::DebuffBloodLoss; // acts on tanks outside the storm's circle

BattlePlayer& Own() { return *BattleManager::Instance->Player(); }

// The background of a hit's number.
int GetHurtBgImdex(std::int32_t breakdown, std::int32_t weapon) {
    // The result is an index into the presenter's hurtBgImgArr. The weapon is tested first, so a
    // collision gives 0 whatever its breakdown is.
    if (weapon == static_cast<std::int32_t>(WeaponType::Collision) || breakdown == Pb::Breakdwon) return 0;
    return breakdown == Pb::JumpBomb ? 1 : 2;
}

void TellStorm(bool on) { NotificationCenter::DefaultCenter().PostNotification("StromCircleActive", on); }

} // namespace

void PlayerInfoController::Initialize() {
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    using This = PlayerInfoController;
    center.AddObserver(this, "RefreshPlayerBuffIcon", &This::RefreshPlayerBuffIcon);
    center.AddObserver(this, "FlushPlayerData", &This::FlushPlayerData);
    center.AddObserver(this, "InitPlayerData", &This::InitPlayerHp);
    center.AddObserver(this, "FlushBattleStar", &This::FlushBattleStar);
    center.AddObserver(this, "FlushPlayerBattleData", &This::FlushPlayerBattleData);
    center.AddObserver(this, "FlushPlayerHp", &This::FlushPlayerHp);
    center.AddObserver(this, "FlushPlayerBuffData", &This::FlushPlayerBuffData);
    center.AddObserver(this, "RemovePlayerBuffData", &This::RemovePlayerBuffData);
    center.AddObserver(this, "SkillAddBlood", &This::SkillAddBlood);
    center.AddObserver(this, "RefreshVelocity", &This::RefreshVelocity);
    center.AddObserver(this, "RefreshMainWeapon", &This::RefreshMainWeapon);
    center.AddObserver(this, "PlayerFreshBombLoadNum", &This::PlayerFreshBombLoadNum);
    center.AddObserver(this, "OnPlayerReloadTimeChanged", &This::OnPlayerReloadTimeChanged);
    center.AddObserver(this, "OnPlayerReduceReloadTimeOnce",
                       [this](NotificationArgs&) { OnPlayerReduceReloadTimeOnce(); });
}

void PlayerInfoController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<PlayerInfoController> commands{
        {"manualReload", &PlayerInfoController::ManualReload}};
    commands.Run(*this, command, args);
}

void PlayerInfoController::ManualReload() {
    // Only a request: the ammunition shown changes when a notice about the gun arrives.
    NotificationCenter::DefaultCenter().PostNotification("ManualReload");
}

void PlayerInfoController::InitPlayerHp() {
    Presenter().InitPlayerHp();
    // Stored before FlushPlayerBattleData, which reads it. SetPlayerActive hides both the battery
    // and the stars, so it has to come before the refresh that may show one of them.
    modeType = BattleManager::Instance->GetModeId();
    Presenter().SetPlayerActive(modeType);
    curStarNum = Own().Point; // the stars that he has already don't pop
    FlushPlayerBattleData();
}

// --- points

void PlayerInfoController::FlushPlayerBattleData() {
    if (IsSurvival(modeType))
        FlushPlayerBattery();
    else if (modeType == BattleModeId::Hunt)
        FlushPlayerStarNum();
}

void PlayerInfoController::FlushPlayerBattery() { Presenter().SetBatteryNum(Own().Point); }

// New stars pop.
void PlayerInfoController::FlushPlayerStarNum() {
    const Ref<Engine::Object>& row = Presenter().StarParentTran();
    const std::int32_t count = StarRow::Show(starObjList, Own().Point, Presenter().StarObj(), row);
    row->SetActive(count > 0);
    for (std::int32_t i = 0; i < count; ++i) {
        const Ref<Engine::Object>& star = starObjList[static_cast<std::size_t>(i)];
        // A star may still be popping from the last call; without the stop and the reset it could
        // stay enlarged.
        Tweens::Stop(star);
        star->SetLocalScale(Vector3(1));
        // With 2 stars before and 3 now, only index 2 pops: up to 1.5 in 0.3 seconds and back in
        // another 0.3.
        if (i >= curStarNum)
            Tweens::Scale(star, Vector3(1.5f), {.seconds = 0.3f, .atEnd = [star] {
                                                    Tweens::Scale(star, Vector3(1), {.seconds = 0.3f});
                                                }});
    }
    // Follows a falling count too, so a star won back pops again.
    curStarNum = count;
}

// --- hits and buffs

void PlayerInfoController::FlushPlayerData(Arguments& args) {
    const auto& hit = args.at(0).As<Ptr<Pb::DamagePacket>>();
    Presenter().FlushPlayerHp();
    Presenter().SetHurtData(GetHurtBgImdex(hit->breakdown_type(), hit->weapon_type()), *hit);
    SetPlayerBuffIcon(*hit);
}

void PlayerInfoController::SetPlayerBuffIcon(const Pb::DamagePacket& hit) {
    // Only the first buff of a hit is looked at, and it is shown only if it is a debuff with an
    // icon.
    if (hit.buffs().empty()) return;
    const std::int32_t id = hit.buffs(0).id();
    const Ptr<BuffPrototype> buff = BuffManager::GetBuffPrototype(id);
    if (buff && SkillManager::IsDebuff(id) && !buff->Icon.empty()) Presenter().SetBuffIconImage(buff->Icon);
}

void PlayerInfoController::FlushPlayerBuffData(Arguments& args) {
    const auto& tick = args.at(0).As<Ptr<BuffDamagePacket>>();
    const auto id = static_cast<std::int32_t>(tick->buff->Id());
    Presenter().FlushPlayerHp();
    if (SkillManager::IsDebuff(id)) {
        // In a set, repeated ticks of a buff count once. The number is not hidden here, because it
        // grows until RemovePlayerBuffData has removed the last debuff.
        debuffIdList.insert(id);
        Presenter().SetReduceBlood(tick->Damage, 0, false);
    } else {
        buffIdList.insert(id);
        Presenter().SetIncrBlood(tick->Damage);
    }
    // Posted again with each tick of the storm; the matching false comes from
    // RemovePlayerBuffData.
    if (tick->buff->Id() == kStorm) TellStorm(true);
}

void PlayerInfoController::RemovePlayerBuffData(Arguments& args) {
    const BuffId ended = args.at(0).As<Ptr<Buff>>()->Id();
    const auto id = static_cast<std::int32_t>(ended);
    if (SkillManager::IsDebuff(id)) {
        debuffIdList.erase(id);
        // With two debuffs ticking, the end of the first leaves the number up and the end of the
        // second hides it.
        if (debuffIdList.empty()) Presenter().HideReduceBlood();
    } else {
        buffIdList.erase(id);
        if (buffIdList.empty()) Presenter().HideIncrBlood();
    }
    if (ended == kStorm) TellStorm(false);
}

void PlayerInfoController::SkillAddBlood(Arguments& args) {
    Presenter().FlushPlayerHp();
    Presenter().SetIncrBlood(args.at(0).As<std::int32_t>());
    Tweens::Later(
        this, 2,
        [this] {
            // A skill has no buff whose end would hide the number, hence the delay. If a healing
            // buff is ticking by then, its removal hides the number instead.
            if (buffIdList.empty()) Presenter().HideIncrBlood();
        },
        true);
}

void PlayerInfoController::RefreshPlayerBuffIcon() {
    const Ref<Engine::Object>& row = Presenter().BuffParentTran();
    std::vector<Ptr<Buff>> buffs;
    // Buffs without an icon are left out, so BuffGather does not announce them either.
    for (const auto& [id, buff] : Own().HitBuffs())
        if (buff->Prototype && !buff->Prototype->Icon.empty()) buffs.push_back(buff);
    row->SetActive(!buffs.empty());
    // The row is created with the first buff. Once it exists, an empty list is passed on too, or
    // the end of the last buff would go unnoticed.
    if (!gater && buffs.empty()) return;
    if (!gater) gater = BuffGather::ShowBuffGather(row, Engine::Vector2(0.5f), Vector3(1));
    gater->SetBuff(buffs, true);
}

// --- the gun

void PlayerInfoController::RefreshMainWeapon(Arguments& args) {
    const auto launcher = args.at(0).Or(Ref<Tank::Cannon_Fire_CS>());
    if (!launcher) return;
    mainWeapon = launcher;
    // These copies must be set before RefreshCurrentAmmuniton, which reads them.
    totoalAmmunition = launcher->AmmoCapacity;
    reloadTime = launcher->Reload_Time;
    loadingType = launcher->loadingType;
    Presenter().SetAmmunitionCount(launcher->Ammunition(), totoalAmmunition);
    Presenter().SetManulReloadButtonActive(launcher->HasMagazine());
    RefreshCurrentAmmuniton(*launcher);
}

void PlayerInfoController::RefreshCurrentAmmuniton(const Tank::Cannon_Fire_CS& launcher) {
    const std::int32_t loaded = launcher.Ammunition();
    // With a reload of 8 seconds and 6 remaining, 2 have passed, and the animation starts from
    // there.
    const float passed = reloadTime - launcher.RestReloadTime();
    PlayerInfoPresenter& view = Presenter();
    view.RefreshAmmunitionCount(loaded, totoalAmmunition);
    view.StopAmmunitionReloadAnimation();
    // Timely loading adds one round at a time; otherwise a reload is shown only for an empty
    // magazine, and then up to full capacity.
    if (loadingType == LoadingType::TimelyLoading)
        view.SetTimelyLoadAmmunitionReloadAnimation(loaded, loaded + 1, totoalAmmunition, reloadTime, passed);
    else if (loaded == 0)
        view.SetAmmunitionReloadAnimation(0, totoalAmmunition, totoalAmmunition, reloadTime, passed);
}

void PlayerInfoController::PlayerFreshBombLoadNum(Arguments& args) {
    const auto loaded = args.at(0).As<std::int32_t>();
    PlayerInfoPresenter& view = Presenter();
    view.RefreshAmmunitionCount(loaded, totoalAmmunition);
    if (loadingType == LoadingType::TimelyLoading) {
        // The optional second argument is the time already spent on the next round; without it
        // that round starts from 0.
        view.SetTimelyLoadAmmunitionReloadAnimation(loaded, loaded + 1, totoalAmmunition, reloadTime,
                                                    args.size() > 1 ? args[1].As<float>() : 0);
    } else if (loaded == 0) {
        view.SetAmmunitionReloadAnimation(0, totoalAmmunition, totoalAmmunition, reloadTime);
    } else {
        view.StopAmmunitionReloadAnimation();
        view.RefreshAmmunitionCount(loaded, totoalAmmunition);
    }
}

void PlayerInfoController::OnPlayerReloadTimeChanged(Arguments& args) {
    // Kept for later reloads; the presenter adapts the one that is running.
    reloadTime = args.at(0).As<float>();
    Presenter().OnReloadTimeChanged(reloadTime);
}

void PlayerInfoController::OnPlayerReduceReloadTimeOnce() {
    // The reload time stays as it is; only the launcher's remaining time is read anew, and the
    // animation restarts from there. Before RefreshMainWeapon there is no gun to ask.
    if (mainWeapon) RefreshCurrentAmmuniton(*mainWeapon);
}

} // namespace Client::UI::Battle
