/*
 * Turns battle events into queued notices and plays their sounds on the way. AddBattleTipsInQuene
 * passes an event to EnQuene, which reads the untyped data by position, as its type demands, fills
 * a TipData through AddQuene and reports whether the queue needs sorting. AddQuene computes the
 * rank and trims a full queue; the sort afterwards puts the lowest rank in front, where Peek reads
 * it and DeQuene removes it. A direct call of EnQuene or AddQuene leaves the new notice at the
 * back until the next sort.
 */
#include "ui/battle/tips/BattleTipsManager.h"

#include <algorithm>
#include <array>
#include <utility>

#include "battle/objects/GameBaseObject.h"
#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "data/records/skills/SkillPrototype.h"
#include "engine/core/Format.h"
#include "engine/core/Sandbox.h"
#include "engine/scene/World.h"
#include "engine/sound/Sounds.h"
#include "rules/SkillManager.h"
#include "rules/buffs/Buff.h"
#include "rules/records/PlayerSkills.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Battle {

using WeaponKind = Corvane::Ironvale::Common::WeaponType;

namespace {

// What a hit looks and sounds like. Rockets have pictures of their own.
struct HitLook {
    const char *background, *text, *icon, *rocketIcon;
    const char *gunSound, *rocketSound, *machineGunSound;
};
constexpr HitLook kStruck{"mingzhongbg",
                          "L194-mingzhong",
                          "mingzhong",
                          "huo-mingzhong",
                          "Tips_GunHit_NotArmor",
                          "Tips_RocketHit_NotArmor",
                          "Tips_MachineGunHit_NotArmor"};
constexpr HitLook kPenetrated{"jichuanBg",
                              "L196-jichuan",
                              "tiaodan",
                              "huo-jichuan",
                              "Tips_GunHit_Armor",
                              "Tips_RocketHit_Armor",
                              "Tips_MachineGunHit_Armor"};
constexpr HitLook kRicochet{"tiaodanBg",
                            "L195-tiaodan",
                            "tiaodan",
                            "tiaodan",
                            "Tips_GunHit_Ricochet",
                            "",
                            "Tips_MachineGunHit_Ricochet"};

void Play(std::string_view sound) {
    if (!sound.empty() && BattleManager::Instance)
        BattleManager::Instance->GetWorld().Part<Engine::Sounds>().Play(sound);
}

std::string Text(const std::string& key) { return ConfigManager::Instance()->GetLocalization(key); }
// Texts of buffs and skills go through the special lookup, the other keys here through the plain
// one.
std::string RawText(const std::string& key) { return ConfigManager::Instance()->GetSpecialLocalization(key); }

} // namespace

BattleTipsManager& BattleTipsManager::Instance() {
    static BattleTipsManager instance;
    return Engine::Sandbox::Own(instance);
}

void BattleTipsManager::AddBattleTipsInQuene(TipType priority, const std::vector<Value>& data) {
    // The sort is stable, so notices of equal rank keep the order in which they came. It runs once
    // after EnQuene, which may have added several notices for one list of buffs.
    if (EnQuene(priority, data))
        std::ranges::stable_sort(tipsQueues, {}, [](const auto& tip) { return tip->order; });
}

bool BattleTipsManager::EnQuene(TipType priority, const std::vector<Value>& data) {
    switch (priority) {
    case TipType::None: return false;
    case TipType::DeadReson: {
        // at() throws when the data is shorter than its type needs, so callers must keep to the
        // layout given beside TipType.
        const bool blownUp = data.at(0).As<Pb::DeadReason>() == Pb::AmmobaysBreakdown;
        AddQuene(priority, 0, blownUp ? "xunbao" : "jihui", "", Text(blownUp ? "L200-XunBao" : "L199-JinHui"),
                 "", IconType::IconText, data);
        Play(blownUp ? "Tips_Kill_02" : "Tips_Kill_01");
        return true;
    }
    case TipType::WeaponType: {
        const auto weapon = static_cast<WeaponKind>(data.at(1).As<std::int32_t>());
        // A collision leaves before the look is chosen, because that step already plays a sound.
        if (weapon == WeaponKind::Collision) return false;
        std::string background, text;
        std::string icon =
            GetAttackTypeSpriteName(data.at(0).As<Pb::BreakdownType>(), weapon, background, text);
        // The weapon number ranks hits among themselves: a weapon value of 1 gives 1 + 2 * 1000 =
        // 2001.
        AddQuene(priority, static_cast<std::int32_t>(weapon), std::move(icon), std::move(background),
                 std::move(text), "", IconType::TextIconNum, data);
        return true;
    }
    case TipType::LockTank: return AddLock(data);
    case TipType::BuffBegin: return AddBuffs(data);
    case TipType::ReleaseSkill: return AddSkill(data);
    // Among these plain texts only the end of a buff has a sound. Its text is then queued like the
    // others, from position 0 of the data.
    case TipType::BuffEnd: Play("Tips_DebuffEnd"); [[fallthrough]];
    case TipType::SkillError:
    case TipType::SelfBaseOpen:
    case TipType::EnemyBaseOpen:
    case TipType::GenerealText:
    case TipType::KillTips:
    case TipType::SurvivalModel:
    case TipType::BaseMode:
    case TipType::FinalityKill:
        AddQuene(priority, 0, "", "", data.at(0).As<std::string>(), "", IconType::Text, data);
        return true;
    }
    return true; // nothing to show
}

bool BattleTipsManager::AddLock(const std::vector<Value>& data) {
    const bool locked = data.at(0).As<bool>();
    const auto target = BattleManager::Instance->GetGameObject(data.at(1).As<std::int64_t>());
    // When the target cannot be found, there is neither a sound nor a notice.
    if (!target) return false;
    const auto& tank = *target->TankObject()->TankPrototype;
    const std::string word =
        ClientUtil::SetTextColor(locked ? "00ffff" : "fff3a1", Text(locked ? "L202-Lock" : "L201-DeLock"));
    AddQuene(TipType::LockTank, 0, locked ? "suoding" : "jiechu", tank.SubFamily->Keyname,
             Engine::Format(" {0}   ", word),
             Engine::Format(" {0} ", Text(tank.GetI18NName(target->TankObject()->Tank->level()))),
             IconType::TextIcon, data);
    Play(locked ? "Target_Lock" : "Target_Unlock");
    return true;
}

bool BattleTipsManager::AddBuffs(const std::vector<Value>& data) {
    const auto* begun = data.empty() ? nullptr : data[0].Find<std::vector<Ptr<Buff>>>();
    if (!begun || begun->empty()) return false;
    // Each buff is heard, even one that has no prototype or no text and therefore gets no notice.
    for (const Ptr<Buff>& buff : *begun) {
        Play(SkillManager::IsDebuff(static_cast<std::int32_t>(buff->Id())) ? "Tips_DebuffBegin"
                                                                           : "Tips_BuffBegin");
        const std::string text = buff->Prototype ? RawText(buff->Prototype->I18NBeginTips()) : "";
        // The data holds the single buff and not the whole list, because IconTextTipsController
        // reads position 0 as one Ptr<Buff>.
        if (!text.empty())
            AddQuene(TipType::BuffBegin, buff->Prototype->TipsOrder, buff->Prototype->Icon, "", text, "",
                     IconType::TextIcon, {buff});
    }
    return true;
}

bool BattleTipsManager::AddSkill(const std::vector<Value>& data) {
    const std::int32_t id = data.at(0).As<std::int32_t>();
    const Ptr<BattlePlayer> own = BattleManager::Instance->Player();
    const auto skill = own && own->Skills ? own->Skills->GetSkill(id) : nullptr;
    // Active skills are not announced. A missing player, a player without skills and an id without
    // a skill end here too.
    if (!skill || skill->Prototype->Type == SkillType::Active) return false;
    const std::string text = RawText(skill->Prototype->I18NReleasedTips());
    if (text.empty()) return false;
    AddQuene(TipType::ReleaseSkill, skill->Prototype->TipsOrder, skill->Prototype->Icon, "", text, "",
             IconType::TextIcon, {id});
    return true;
}

std::string BattleTipsManager::GetAttackTypeSpriteName(Pb::BreakdownType breakdown, WeaponKind weapon,
                                                       std::string& background, std::string& text) {
    constexpr std::array kLooks{&kStruck, &kPenetrated, &kRicochet}; // by BreakdownType
    const auto index = static_cast<std::size_t>(breakdown);
    // A breakdown outside the table returns before background and text are written, so the caller
    // keeps what it had in them.
    if (breakdown < 0 || index >= kLooks.size()) return "";
    const HitLook& look = *kLooks.at(index);
    background = look.background;
    text = Text(look.text);
    // At breakdown 1 a rocket plays Tips_RocketHit_Armor and returns huo-jichuan. Weapons other
    // than these three make no sound.
    if (weapon == WeaponKind::Gun) Play(look.gunSound);
    if (weapon == WeaponKind::Rocket) Play(look.rocketSound);
    if (weapon == WeaponKind::MachineGun) Play(look.machineGunSound);
    return weapon == WeaponKind::Rocket ? look.rocketIcon : look.icon;
}

// When the queue is too long, the new notice removes all that are less urgent.
void BattleTipsManager::AddQuene(TipType type, std::int32_t secondaryOrder, std::string iconName,
                                 std::string iconName2, std::string describe, std::string describe2,
                                 IconType iconType, std::vector<Value> data) {
    // The type weighs a thousand times more than the secondary order, so types stay apart while
    // that lies between 0 and 999: a buff with order 5 gets 11005 and ranks behind a lock at
    // 10000.
    const std::int32_t order = secondaryOrder + static_cast<std::int32_t>(type) * 1000;
    // TipData is filled by position, so this list must follow the order of its fields.
    tipsQueues.push_back(
        MakePtr<TipData>(TipData{type, std::move(data), order, std::move(iconName), std::move(iconName2),
                                 std::move(describe), std::move(describe2), iconType}));
    // With a limit of 2, a new 10000 beside 2001 and 11005 makes three, and 11005 goes. Equal
    // ranks and the new notice itself stay, so a less urgent arrival removes nothing and the queue
    // may then hold more than the limit.
    if (tipsQueues.size() > maxTipCnt)
        std::erase_if(tipsQueues, [&](const Ptr<TipData>& tip) { return tip->order > order; });
}

void BattleTipsManager::DeQuene() {
    if (!tipsQueues.empty()) tipsQueues.erase(tipsQueues.begin());
}

} // namespace Client::UI::Battle
