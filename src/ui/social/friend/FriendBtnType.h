#pragma once

#include <cstdint>

namespace Client::UI::Friend {

// Pages of the friends screen.
enum class FriendBtnType : std::int32_t { None = 0, Friend = 1, Recommond = 2, Request = 3 };

} // namespace Client::UI::Friend
