/*
 * Moves one line of text through the band at a constant speed. Play puts the text in at the start
 * position, and Run starts the movement a moment later, when the width is known. OnFrame moves the
 * band between its two places and hides it when a run has ended and no other has begun.
 */
#include "ui/social/chat/ChatRidingLanternPresenter.h"

#include <algorithm>

#include "engine/ui/Rectangle.h"
#include "foundation/logging/Log.h"
#include "ui/framework/FormatLiteral.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Chat {

namespace {

constexpr float kSpeed = 250; // units a second
constexpr float kEnd = -980;  // where the end of the text has left the band

// A running text has one line.
std::string OnOneLine(std::string text) {
    std::ranges::replace_if(text, [](char letter) { return letter == '\n' || letter == '\r'; }, ' ');
    return text;
}

} // namespace

void ChatRidingLanternPresenter::PlayPlayerLine(const WorldChatInfo& line) {
    Avatar->SetSprite(ClientUtil::GetAvatarSprite(line.SenderAvatar));
    Play(FormatLiteral("<color=#feea56>{0}：</color>{1}", line.SenderName, line.SenderContent), true);
}

void ChatRidingLanternPresenter::PlaySystemLine(const std::string& text) { Play(text, false); }

void ChatRidingLanternPresenter::Play(const std::string& text, bool hasHead) {
    tweenPos->ResetToStart();
    objRidingLantern->SetActive(true);
    objHead->SetActive(hasHead);
    txtContent->SetText(OnOneLine(text));
    // Makes IsPlaying true until Run has started the tween. Otherwise OnFrame would hide the band
    // during the wait, and the controller could put another line over this one.
    isWaiting = true;
    StartRoutine(Run());
}

Engine::Routine ChatRidingLanternPresenter::Run() {
    co_await Engine::Seconds{0.1f};
    co_await Engine::EndOfFrame{};
    const Engine::Vector3 start = tweenPos->From();
    // The way grows with the text, so that its end leaves the band too, and the duration grows
    // with the way. A text 500 wide ends at -980 - 500 = -1480; from a start at 980 that is 2460
    // units, or 9.84 seconds.
    const float end = kEnd - txtContent->GetRectangle().Width();
    tweenPos->SetEnds(start, {end, 0, 0});
    tweenPos->SetDuration((start.x - end) / kSpeed);
    tweenPos->Restart();
    isWaiting = false;
}

void ChatRidingLanternPresenter::OnFrame() {
    const auto& place = MainUIMenuManager::Instance().CheckUIActive(MenuType::Main) ? hallPlace : pagePlace;
    if (objRidingLantern->Parent() != place) {
        objRidingLantern->SetParent(place, false);
        Send("PlayOnce"); // shows lines that have waited for the main menu
    }
    // Reached with an active band when the controller held the next line back, as it does outside
    // the main menu.
    if (IsPlaying() || !objRidingLantern->IsActive()) return;
    logger->Debug("!!!!!!!!");
    Hide();
}

} // namespace Client::UI::Chat
