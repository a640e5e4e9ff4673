#pragma once

#include <cstdint>

namespace Client::UI::Chat {

// Pages of the chat window.
enum class ChatBtnType : std::int32_t { OnLinePlayer = 1 };

class ChatUIController {
public:
    static inline bool isOpen = false;

    // Opens the window on a page, when the server has opened the chat.
    static void ShowChatUI(ChatBtnType page);
};

} // namespace Client::UI::Chat
