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

// Of the text of a task, its places filled, in the player's language.
std::string TaskText(const ActivityTaskPrototype& task);

// The share of a bar: 0 to 1, also for a target of 0.
float Progress(std::int32_t value, std::int32_t target);

// What a tap on a reward shows that can't be claimed by it.
void ShowItemTip(const Pb::PlayerItem& item, const Engine::Vector3& position);

// Makes the effect at first use.
void PlayEffect(Engine::Ref<ParticleFX>& effect, const std::string& name,
                const Engine::Ref<Engine::Object>& parent);

// An icon for each item; those that are left over are hidden.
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
