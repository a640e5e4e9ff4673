/*
 * Helpers that activity pages share for rewards, task texts, bars and effects. They keep no state:
 * the reference to an effect belongs to the caller.
 */
#include "ui/season/activity/RewardIcons.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "foundation/effects/FXManager.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/items/CommonItemTipUi.h"

namespace Client::UI::Activity {

ItemList AllRewards(const ActivityTaskPrototype& task) {
    ItemList all;
    // Equal items of different rewards stay separate entries; nothing is summed.
    for (const Ptr<TaskReward>& reward : task.Rewards)
        for (const Pb::PlayerItem& item : reward->Items)
            *all.Add() = item;
    return all;
}

std::string TaskText(const ActivityTaskPrototype& task) {
    const std::vector<Engine::FormatArg> places(task.I18NDetailParams.begin(), task.I18NDetailParams.end());
    return Engine::FormatList(ClientUtil::GetActivityLocalization(&task.TaskI18NDetail), places);
}

float Progress(std::int32_t value, std::int32_t target) {
    // 3 of 4 gives 0.75, and 6 of 4 is cut to 1. Without the casts, 3 / 4 would be 0.
    return target > 0 ? std::clamp(static_cast<float>(value) / static_cast<float>(target), 0.0f, 1.0f) : 1;
}

void ShowItemTip(const Pb::PlayerItem& item, const Engine::Vector3& position) {
    Common::CommonItemTipUi::ShowCommonItemTip(item.id(), position, 0);
}

void PlayEffect(Engine::Ref<ParticleFX>& effect, const std::string& name,
                const Engine::Ref<Engine::Object>& parent) {
    // The caller's reference lets later calls replay the same effect. If none could be made, the
    // next call tries again.
    if (!effect) effect = FXManager::Instance().CreateUIFX(name, parent);
    if (effect) effect->Play();
}

} // namespace Client::UI::Activity
