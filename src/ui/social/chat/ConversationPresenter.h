#pragma once

#include <cstdint>
#include <string>

#include "engine/core/Ptr.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "session/player/chat/ChatData.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/framework/lists/IUListView.h"

namespace Client::UI::Chat {

// Where the unread lines of a conversation begin.
struct UnreadLines {
    Ptr<ChatInfo> oldest;   // none when all were read
    std::int32_t count = 0; // 0 if they all fit into the view
    float position = 0;     // from this scroll position upwards, the oldest one counts as seen
};

// What the tabs of friends, army group and team have in common: a list of lines that is longer than its view,
// a mark that leads to the unread ones, a way back to the newest, and a pause after each line that was sent.
// The widgets and numbers stand in the tabs, under the names that scripts know them by.
class ConversationPresenter : public PanelPresenter {
public:
    void Initialize() override;

    // Finds the unread ones among the lines that the list shows now. "unread" may be null.
    UnreadLines FindUnread(QRVListView::IUListView& list, const ChatData::Lines& lines,
                           const ChatData::Lines* unread) const;
    // The index of the line that holds the unread text, or -1. A line joined from several texts has the time
    // of the newest one.
    static std::int32_t IndexOf(const ChatData::Lines& lines, const ChatInfo& unread);

    void ShowUnread(const UnreadLines& unread);
    void ShowLength(float contentHeight);
    // Whether the newest line is in sight, as it always is in a list that doesn't fill its view.
    bool IsAtEnd(const Engine::ScrollView& lines) const;
    void JumpToEnd(Engine::ScrollView& lines);
    // Call it when a line was sent: empties the input and starts the pause before the next one.
    void LineSent();

protected:
    struct Parts {
        Engine::Ref<Engine::TextInput> input;
        Engine::Ref<Engine::Image> sendImg;
        Engine::Ref<Engine::Text> sendTime;
        float* pause; // seconds left, plus one
        bool* canSend;
        Engine::Ref<Engine::ScrollView> scroll;
        Engine::Ref<Engine::Object> notRead;
        Engine::Ref<Engine::Text> notReadNumber;
        float* notReadAt;
        Engine::Ref<Engine::Object> toEnd;
        bool* isLong;
    };
    virtual Parts Tab() = 0;

    void OnCreate() override;
    void Scrolled(float position);
    void SlideToEnd();

    float chatViewHight = 0;
    float sendInterval = 0; // seconds

private:
    void CountDown();
};

} // namespace Client::UI::Chat
