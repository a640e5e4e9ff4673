/*
 * Marks unread lines, offers the way back to the end and enforces the pause between sent lines,
 * all on the widgets and numbers that a subclass hands over through Tab(). Scroll positions run
 * from 1 at the top to 0 at the newest line. FindUnread works out what ShowUnread displays, and
 * Scrolled hides it once the oldest unread line is reached. LineSent locks sending until CountDown
 * has run out. The view's height and the interval have to be set by OnCreate and Initialize before
 * that.
 */
#include "ui/social/chat/ConversationPresenter.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Phrases.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/social/chat/FriendChatIconController.h"

using namespace Engine;

namespace Client::UI::Chat {

namespace {

constexpr float kNearEnd = 0.05f;  // of the normalised position
constexpr float kUnreadRoom = 150; // by which unread lines have to be higher than the view to be marked
constexpr float kScrollRoom = 100; // the same for the way back to the end
constexpr float kSlideSeconds = 0.5f;

} // namespace

void ConversationPresenter::OnCreate() {
    chatViewHight = Rectangle::Need(*Tab().scroll->GetObject()).Height();
}

void ConversationPresenter::Initialize() {
    constexpr float kMillisecond = 0.001f;
    // The option is in milliseconds. The pause gets one second more, because CountDown subtracts
    // before it displays: 5000 gives a pause of 6, which the first count turns into 5.
    sendInterval =
        static_cast<float>(BaseConfigManager::Instance()->GetOption("sendmsg_dur", 0)) * kMillisecond;
    *Tab().pause = sendInterval + 1;
}

// --- What is unread ---

std::int32_t ConversationPresenter::IndexOf(const ChatData::Lines& lines, const ChatInfo& unread) {
    // This needs the lines in order of time, oldest first. With lines of the times 100 and 130, an
    // unread text of 110 gives index 1, as it was joined into the line of 130.
    const auto line = std::ranges::find_if(
        lines, [&](const Ptr<ChatInfo>& each) { return each->SenderTime >= unread.SenderTime; });
    return line == lines.end() ? -1 : static_cast<std::int32_t>(line - lines.begin());
}

UnreadLines ConversationPresenter::FindUnread(QRVListView::IUListView& list, const ChatData::Lines& lines,
                                              const ChatData::Lines* unread) const {
    if (!unread || unread->empty()) return {};
    UnreadLines found{.oldest = unread->front()};
    float height = 0;
    for (const Ptr<ChatInfo>& line : *unread)
        height += FriendChatIconController::GetChatHight(*line);
    if (height >= chatViewHight + kUnreadRoom) found.count = static_cast<std::int32_t>(unread->size());
    const std::int32_t index = IndexOf(lines, *found.oldest);
    // The unread text may be the first one of a joined line, which has to be seen from its top then.
    const bool isJoined =
        index >= 0 && lines[static_cast<std::size_t>(index)]->SenderTime != found.oldest->SenderTime;
    // This is the share of the content that lies below the start of the unread lines. In a content
    // 2000 high, 0.25 means 500, which a view of 600 holds, so the count goes back to 0.
    found.position = 1 - list.GetItemProcess(isJoined ? index - 1 : index);
    // The heights are estimates: they take notices for lines, and joined lines for single ones.
    if (list.GetContentSize().y * found.position < chatViewHight) found.count = 0;
    // The oldest line and the position are filled in even if the count is 0.
    return found;
}

void ConversationPresenter::ShowUnread(const UnreadLines& unread) {
    const Parts tab = Tab();
    *tab.notReadAt = unread.position;
    tab.notRead->SetActive(unread.count > 0);
    tab.notReadNumber->SetText(std::to_string(unread.count));
}

// --- Where the lines stand ---

void ConversationPresenter::ShowLength(float contentHeight) {
    const Parts tab = Tab();
    *tab.isLong = contentHeight > chatViewHight + kScrollRoom;
    // This can just hide the button. Showing it is left to Scrolled, which knows the position.
    if (!*tab.isLong) tab.toEnd->SetActive(false);
}

bool ConversationPresenter::IsAtEnd(const ScrollView& lines) const {
    return lines.VerticalPosition() <= kNearEnd || !lines.Content() ||
           lines.Content()->Height() <= chatViewHight;
}

void ConversationPresenter::JumpToEnd(ScrollView& lines) {
    lines.SetVerticalPosition(0);
    Tab().toEnd->SetActive(false);
}

void ConversationPresenter::SlideToEnd() {
    const Parts tab = Tab();
    // Movement left over from a drag would pull against the slide.
    tab.scroll->StopMovement();
    Tweens::Value(tab.scroll, tab.scroll->VerticalPosition(), 0,
                  [scroll = tab.scroll](float position) { scroll->SetVerticalPosition(position); },
                  {.seconds = kSlideSeconds});
    tab.toEnd->SetActive(false);
}

void ConversationPresenter::Scrolled(float position) {
    const Parts tab = Tab();
    // ShowUnread({}) sets the mark's position to 0, so from then on this test merely hides a
    // hidden mark again.
    if (position >= *tab.notReadAt) ShowUnread({});
    tab.toEnd->SetActive(position > kNearEnd && *tab.isLong);
}

// --- The pause between two lines ---

void ConversationPresenter::LineSent() {
    *Tab().canSend = false;
    Tab().input->SetText("");
    // A count that is still running would subtract too, and the pause would pass twice as fast.
    CancelCalls("CountDown");
    CallRepeatedly("CountDown", 0, 1, [this] { CountDown(); }, WhenInactive::Rest);
}

void ConversationPresenter::CountDown() {
    const Parts tab = Tab();
    *tab.pause -= 1;
    ClientExtensions::ChangeImageGray(tab.sendImg, *tab.pause > 0);
    // With an interval of 2 the pause goes from 3 to 2 and 1, which are displayed, and at 0
    // sending is unlocked and the 3 restored for the next line. With an interval of 0 the first
    // count unlocks it.
    if (*tab.pause > 0) {
        tab.sendTime->SetText(Format(Phrases::Get("L394-Second"), *tab.pause));
        return;
    }
    CancelCalls("CountDown");
    *tab.canSend = true;
    *tab.pause = sendInterval + 1;
    tab.sendTime->SetText(Phrases::Get("L226-GroupSend"));
}

} // namespace Client::UI::Chat
