#pragma once

#include <string_view>
#include <utility>

#include "foundation/events/NotificationCenter.h"

namespace Client::Battle {

// Tells the battle's screen; Events.md lists what.
template <class... Arguments>
void Post(std::string_view key, Arguments&&... arguments) {
    NotificationCenter::DefaultCenter().PostNotification(key, std::forward<Arguments>(arguments)...);
}

} // namespace Client::Battle
