#pragma once

#include <cstdint>

namespace Client::UI::Chat {

// Tabs of the chat window.
enum class ChatBtnType : std::int32_t {
    None = 0,
    OnLinePlayer = 1,
    TeamChat = 2,
    GroupChat = 3,
    WorldChat = 4,
    FriendChat = 5
};

} // namespace Client::UI::Chat
