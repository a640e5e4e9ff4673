#pragma once

#include <cstdint>

#include "session/player/chat/ChatInfo.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListItemView.h"
#include "ui/social/chat/ChatItemPresenter.h"

namespace Client::UI::Chat {

// A chat line that is as high as its text needs. Lists that have such cells fill them by SetChatItem.
class ChatItemController : public PanelController<ChatItemPresenter, QRVListView::IUListItemView> {
public:
    void SetChatItem(const Ptr<ChatInfo>& line);
    // Ignores the data. The size is that of an own line with the present text or, if chatType isn't 0, of a
    // system line.
    Engine::Vector2 GetItemSize(const Value& data) override;

    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void OnButtonClick(Engine::Vector3 position);
    Engine::Routine Resize(bool isOwn); // once the text has been laid out

    Ptr<ChatInfo> mytextInfo;
    std::int32_t chatType = 0;
};

} // namespace Client::UI::Chat
