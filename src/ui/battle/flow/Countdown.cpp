#include "ui/battle/flow/Countdown.h"

#include <algorithm>

#include "foundation/timing/Date.h"
#include "session/service/OnlineManager.h"

namespace Client::UI::Battle {

float Countdown::NextStep(std::int64_t end) {
    constexpr std::int64_t second = 1000, margin = 50; // frames don't keep to the server's clock exactly
    const std::int64_t left = Date::WithinCalendar(end) - OnlineManager::ServerNowTimestamp();
    return static_cast<float>((std::max<std::int64_t>(left, 1) - 1) % second + 1 + margin) / second;
}

} // namespace Client::UI::Battle
