#include "ui/social/chat/ChatUIController.h"

#include "engine/core/EngineLog.h"
#include "ui/framework/MainUIMenuManager.h"

namespace Client::UI::Chat {

void ChatUIController::ShowChatUI(ChatBtnType page) {
    if (!MainUIMenuManager::Instance().CheckUIIsOpen(&MenuType::ChatUI, true)) return;
    Engine::EngineLog::Normal("There is no chat window yet to show page {0}",
                              static_cast<std::int32_t>(page));
}

} // namespace Client::UI::Chat
