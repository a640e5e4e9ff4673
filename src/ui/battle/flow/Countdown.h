#pragma once

#include <cstdint>

namespace Client::UI::Battle {

// The seconds until a moment are counted down in several places. All of them step together, just after a
// whole second, so that they agree and leave no number out.
class Countdown {
public:
    static float NextStep(std::int64_t end); // seconds until ClientUtil::GetEndSecond tells another number
};

} // namespace Client::UI::Battle
