/*
 * Turns a snapshot of a tank's buffs into a row of icons and, for the own tank, into messages
 * about buffs that begin or end. SetBuff sorts the snapshot, announces what is new and then fills
 * the icons, which report back through OnBuffHide when their countdown is over. curBuffList holds
 * what was announced and has not ended yet; countedDown keeps a buff whose countdown is over from
 * being announced again while snapshots still contain it.
 */
#include "ui/battle/own/BuffGather.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "engine/ui/Rectangle.h"
#include "foundation/events/NotificationCenter.h"
#include "rules/BattlePlayer.h"
#include "rules/SkillManager.h"
#include "ui/battle/own/BuffIconController.h"
#include "ui/battle/tips/BattleTipsManager.h"
#include "ui/helpers/ClientUtil.h"

using Client::ClientUtil;
using Client::UI::Battle::BattleTipsManager;
using Client::UI::Battle::BuffIconController;
using Engine::Ref;

namespace {

bool IsDebuff(const Ptr<Buff>& buff) { return SkillManager::IsDebuff(static_cast<std::int32_t>(buff->Id())); }

void Tell(BattleTipsManager::TipType type, const Value& what) {
    BattleTipsManager::Instance().AddBattleTipsInQuene(type, {what});
}

} // namespace

Ref<BuffGather> BuffGather::ShowBuffGather(const Ref<Engine::Object>& parent, const Engine::Vector2& pivot,
                                           const Engine::Vector3& scale) {
    const Ref<Engine::Object> row = ClientUtil::Create("UI/GameScene/BuffGather", parent);
    if (!row) return nullptr;
    Engine::Rectangle::Need(*row).SetPivot(pivot);
    row->SetLocalScale(scale);
    return row->Get<BuffGather>();
}

void BuffGather::OnStart() {
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    center.AddObserver(this, "PlayerDead", &BuffGather::PlayerDead);
    center.AddObserver(this, "PlayerRebirth", &BuffGather::PlayerRebirth);
}

void BuffGather::OnDestroy() { NotificationCenter::DefaultCenter().RemoveObserver(this); }

void BuffGather::SetBuff(const std::vector<Ptr<Buff>>& buffs, bool self) {
    isSelf = self;
    std::vector<Ptr<Buff>> shown = buffs;
    // Debuffs come last, since false sorts before true. Within a group the earliest expiry leads,
    // after the buffs without an end, whose expiry is negative.
    std::ranges::stable_sort(
        shown, {}, [](const Ptr<Buff>& buff) { return std::pair(IsDebuff(buff), buff->ExpiredAt()); });
    if (isSelf) {
        // Has to come before the icons are filled: an icon whose buff is nearly over calls
        // OnBuffHide at once, and that does nothing for an id that is not yet in curBuffList.
        SetAddBuffData(buffs);
        // Delayed, because a snapshot removes all buffs before it adds them again.
        CancelCalls("TellGone");
        CallLater("TellGone", 0, [this, buffs] { TellGone(buffs); });
    }
    while (buffIconList.size() < shown.size()) {
        const Ref<Engine::Object> icon = ClientUtil::Create("UI/GameScene/BuffIcon", GetObject());
        if (!icon) return;
        buffIconList.push_back(icon->Get<BuffIconController>());
    }
    for (std::size_t i = 0; i < buffIconList.size(); ++i)
        if (i < shown.size())
            buffIconList[i]->FlushBuffIcon(shown[i], isSelf,
                                           [this](const Ptr<Buff>& buff) { OnBuffHide(buff); });
        else
            buffIconList[i]->Hide();
}

// Tells of the buffs that ended without a countdown: some end early, and some have none.
void BuffGather::TellGone(const std::vector<Ptr<Buff>>& left) {
    const auto isGone = [&](const auto& entry) {
        return std::ranges::none_of(left, [&](const Ptr<Buff>& buff) {
            return static_cast<std::int32_t>(buff->Id()) == entry.first;
        });
    };
    // A copy, because OnBuffHide erases from curBuffList during the loop.
    const std::map<std::int32_t, Ptr<Buff>> told = curBuffList;
    for (const auto& entry : told)
        if (isGone(entry)) OnBuffHide(entry.second);
    // Done after the loop, because OnBuffHide has just entered the ended buffs here. Once they are
    // out, the same id can be announced again.
    std::erase_if(countedDown, isGone);
}

void BuffGather::SetAddBuffData(const std::vector<Ptr<Buff>>& buffs) {
    std::vector<Ptr<Buff>> added;
    for (const Ptr<Buff>& buff : buffs) {
        const auto id = static_cast<std::int32_t>(buff->Id());
        const auto over = countedDown.find(id);
        // The same expiry means that the buff is in its last second; a different one means that it
        // was renewed and counts as new.
        if (over != countedDown.end() && over->second == buff->ExpiredAt()) continue;
        if (curBuffList.try_emplace(id, buff).second) added.push_back(buff);
    }
    if (!added.empty()) Tell(BattleTipsManager::TipType::BuffBegin, added);
}

void BuffGather::OnBuffHide(const Ptr<Buff>& buff) {
    const auto id = static_cast<std::int32_t>(buff->Id());
    // Erasing comes first: a second report of the same buff ends here, and a dead tank's buff is
    // forgotten without a message.
    if (curBuffList.erase(id) == 0 || isDead || buff->Owner->Tank->Destroyed) return;
    countedDown[id] = buff->ExpiredAt();
    if (!IsDebuff(buff)) return;
    const std::string text =
        ConfigManager::Instance()->GetSpecialLocalization(buff->Prototype->I18NEndTips());
    if (!text.empty()) Tell(BattleTipsManager::TipType::BuffEnd, text);
}

void BuffGather::PlayerDead(std::vector<Value>&) {
    if (!isSelf) return;
    // Set before the icons are ended, so that OnBuffHide stays silent about buffs lost by dying.
    isDead = true;
    for (const Ref<BuffIconController>& icon : buffIconList)
        if (icon->GetObject()->IsActive()) icon->DoBuffBackFunc();
}
