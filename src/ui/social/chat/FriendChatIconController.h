#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <unordered_map>

#include "engine/core/Ptr.h"
#include "session/player/chat/ChatInfo.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListItemView.h"
#include "ui/social/chat/FriendChatIconPresenter.h"

namespace Client::UI::Chat {

// A line in the conversations of friends, army group and team.
class FriendChatIconController
    : public PanelController<FriendChatIconPresenter, QRVListView::IUListItemView> {
public:
    // Gets the line and where a menu about its sender may stand.
    using LineClick = std::function<void(const Ptr<ChatInfo>& line, const Engine::Vector3& position)>;

    // About how high a line gets, without laying it out.
    static float GetChatHight(const ChatInfo& line);
    static std::int32_t CalculateCharLine(std::int32_t length); // rows of a text of that display length

    Engine::Vector2 GetItemSize(const Value& data) override;
    // Shows the line with the avatar that it carries.
    void RefreshFriendChat(const Ptr<ChatInfo>& line, LineClick callback);
    // Shows the line with the avatar that the friend has now.
    void FlushFriendChatIconData(const Ptr<ChatInfo>& line, LineClick callback);
    void SetData(const Ptr<ChatInfo>& line, LineClick callback, std::int32_t avatarId); // 0: that of the line
    using IUListItemView::SetData;

    void ProcessUserInput(const std::string& command, Arguments& args) override;

    static inline std::int32_t cellLength = 50; // display length of a row
    static inline float slefInitY = 150;        // height of an own line without its text
    static inline float friendInitY = 170;      // the same for a line of somebody else
    static inline float cellHight = 36;         // height of a row

private:
    Engine::Vector2 SizeOf(const ChatInfo& line);
    void OnIconClick(Engine::Vector3 position);

    float cellXSize = 1385;
    Ptr<ChatInfo> chatInfo;
    LineClick clickBackFunc;
    // Heights of texts, shared by all cells: a list asks for those of all its lines whenever one is added,
    // and the window is made anew with each scene.
    static inline std::unordered_map<std::string, float> measured;
};

} // namespace Client::UI::Chat
