#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/records/activities/ActivityRecords.h"
#include "engine/scene/Object.h"
#include "foundation/effects/ParticleFX.h"
#include "session/player/season/ActivityData.h"

namespace Client::UI::Activity {

// What the rewards of all activities' pages have in common.

// Everything that a task brings.
ItemList AllRewards(const ActivityTaskPrototype& task);

// The task's text in the player's language, with its parameters filled in.
std::string TaskText(const ActivityTaskPrototype& task);

// The share of a bar: 0 to 1, also for a target of 0.
float Progress(std::int32_t value, std::int32_t target);

// Shows what a reward is, when a tap on it can't claim it.
void ShowItemTip(const Pb::PlayerItem& item, const Engine::Vector3& position);

// Plays the effect, which is made at first use.
void PlayEffect(Engine::Ref<ParticleFX>& effect, const std::string& name,
                const Engine::Ref<Engine::Object>& parent);

// Shows an icon for each item, and hides those that are left over.
template <class Icon, class Click>
void ShowRewards(std::vector<Engine::Ref<Icon>>& icons, const Engine::Ref<Engine::Object>& parent,
                 const ItemList& items, ActivityState state, const Click& onClick) {
    while (icons.size() < static_cast<std::size_t>(items.size()))
        icons.push_back(Icon::CreateActivityBaseIcon(parent));
    for (std::size_t i = 0; i < icons.size(); ++i) {
        const auto place = static_cast<int>(i);
        icons[i]->GetObject()->SetActive(place < items.size());
        if (place < items.size()) icons[i]->FlushItemData(items.at(place), state, onClick);
    }
}

} // namespace Client::UI::Activity
