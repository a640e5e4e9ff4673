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
    std::int32_t count = 0; // 0 while they don't fill more than the view
    float position = 0;     // normalised: from here on up the oldest one has been seen
};

// What the tabs of friends, army group and team do alike: a list of lines that is longer than its view, a
// mark that leads to those not read yet, a way back to the newest, and a pause after each line that was sent.
// The widgets and numbers stand in the tabs, under the names that scripts know them by.
class ConversationPresenter : public PanelPresenter {
public:
    void Initialize() override;

    // Of the lines that the list shows now. "unread" may be none.
    UnreadLines FindUnread(QRVListView::IUListView& list, const ChatData::Lines& lines,
                           const ChatData::Lines* unread) const;
    // The first line that holds it, or -1. A joined line is as old as the newest text in it.
    static std::int32_t IndexOf(const ChatData::Lines& lines, const ChatInfo& unread);

    void ShowUnread(const UnreadLines& unread);
    void ShowLength(float contentHeight);
    // Of the list's scroll view. Lines that don't fill it are at their end, too.
    bool IsAtEnd(const Engine::ScrollView& lines) const;
    void JumpToEnd(Engine::ScrollView& lines);
    // The line is on its way: makes room for the next one, which has to wait a little.
    void LineSent();

protected:
    struct Parts {
        Engine::Ref<Engine::TextInput> input;
        Engine::Ref<Engine::Image> sendImg;
        Engine::Ref<Engine::Text> sendTime;
        float* pause; // seconds, and one more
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
