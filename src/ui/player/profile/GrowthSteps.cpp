/*
 * Answers what the road's cells and the award panel both ask about a step: whether it is claimed,
 * which mode it opens, and how to picture and name it.
 */
#include "ui/player/profile/GrowthSteps.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "engine/core/NumberFromText.h"
#include "engine/ui/Phrases.h"
#include "session/player/PlayerData.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::GrowthRoad {

bool IsClaimed(const GrowthPrototype& step) {
    const auto& claimed = PlayerData::Instance().ExtraData->growth_rewarded();
    // Compares reward ids, not places in the table; a confirmed claim adds its id to this list.
    return std::ranges::find(claimed, step.RewardId) != claimed.end();
}

Ptr<BattleModeSlotPrototype> ModeOf(const GrowthPrototype& step) {
    return ConfigManager::Instance()->GetModeSlotPrototype(
        Engine::NumberFromText<std::int32_t>(step.Unlock).value_or(0));
}

Ptr<Engine::Sprite> PictureOf(const GrowthPrototype& step) {
    if (!step.Unlock.empty()) {
        const Ptr<BattleModeSlotPrototype> mode = ModeOf(step);
        // A mode that isn't found gives no picture, even if the step also has rewards.
        return mode ? ClientUtil::GetSprite("modelSelect", mode->Icon) : nullptr;
    }
    return step.BasicRewards.empty() ? nullptr : ClientUtil::GetItemProtSprite(step.BasicRewards[0].id());
}

// Takes the key of a name, not the translated name, and puts its translation into the phrase.
std::string UnlockText(const std::string& nameKey) {
    return Engine::Format(Engine::Phrases::Get("L66-Lock"),
                          ConfigManager::Instance()->GetLocalization(nameKey));
}

} // namespace Client::UI::GrowthRoad
