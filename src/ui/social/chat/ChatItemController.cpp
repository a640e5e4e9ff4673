/*
 * Fills a chat cell and gives it its height. A system line gets a fixed one at once, while a
 * player's line is measured by a routine at the end of the frame. A tap is passed on as a
 * notification with the sender of the line last set.
 */
#include "ui/social/chat/ChatItemController.h"

#include "foundation/logging/Log.h"
#include "session/player/PlayerData.h"

using Engine::Vector2;

namespace Client::UI::Chat {

namespace {

constexpr float kWidth = 1385.8f, kSystemHeight = 66;

} // namespace

void ChatItemController::SetChatItem(const Ptr<ChatInfo>& line) {
    mytextInfo = line;
    if (line->IsSys == 1) {
        Presenter().ShowSystemLine(*line);
        RectTransform().SetSize({kWidth, kSystemHeight});
        return;
    }
    const bool isOwn = line->SenderName == PlayerData::Instance().Info()->name();
    Presenter().ShowPlayerLine(*line, isOwn);
    // A cell that isn't running starts no routine and so keeps its present size.
    if (IsRunning()) StartRoutine(Resize(isOwn));
}

Engine::Routine ChatItemController::Resize(bool isOwn) {
    // The text was only just set, and its preferred height is read after this wait.
    co_await Engine::EndOfFrame{};
    const float ownHeight = Presenter().OwnHeight(); // also sizes the own bubble
    RectTransform().SetSize({kWidth, isOwn ? ownHeight : Presenter().OtherHeight()});
}

Vector2 ChatItemController::GetItemSize(const Value&) {
    const float height = chatType == 0 ? Presenter().OwnHeight() : kSystemHeight;
    logger->Debug(chatType == 0 ? std::to_string(height) : "!!!!!!!!");
    return {kWidth, height};
}

void ChatItemController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<ChatItemController> commands{{"OnButtonClick", &ChatItemController::OnButtonClick}};
    commands.Run(*this, command, args);
}

void ChatItemController::OnButtonClick(Engine::Vector3 position) {
    // Until a line has been set there is no sender to report, so the tap is dropped.
    if (mytextInfo)
        NotificationCenter::DefaultCenter().PostNotification("ShowChatInfo", position, mytextInfo->SenderId);
}

} // namespace Client::UI::Chat
