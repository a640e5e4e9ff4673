/*
 * Draws a chat line in one of three layouts: system, other player or own. Each filling switches
 * all three, so a reused cell shows nothing of its earlier line. The heights are measured from the
 * text that is set, so they are asked for after ShowPlayerLine.
 */
#include "ui/social/chat/ChatItemPresenter.h"

#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Chat {

namespace {

constexpr float kOwnBubble = 788.4f, kOtherBubble = 1054.19f;
constexpr float kBubbleMargin = 60, kOwnMargin = 140, kOtherMargin = 160; // added to the text's height

} // namespace

void ChatItemPresenter::ShowSystemLine(const ChatInfo& line) {
    objSys->SetActive(true);
    objOtherPlayer->SetActive(false);
    objMe->SetActive(false);
    txtSysContent->SetText(line.SenderContent);
    imgSys->SetSprite(ClientUtil::GetSprite(sysAtlas, line.ImgBgName));
}

void ChatItemPresenter::ShowPlayerLine(const ChatInfo& line, bool isOwn) {
    objSys->SetActive(false);
    objOtherPlayer->SetActive(!isOwn);
    objMe->SetActive(isOwn);
    (isOwn ? txtMeContent : txtOtherContent)->SetText(line.SenderContent);
    (isOwn ? txtMeTime : txtOtherTime)->SetText(ClientUtil::GetChatTimeDescribe(line.SenderTime));
    (isOwn ? imgMeAvatar : imgOtherAvatar)->SetSprite(ClientUtil::GetAvatarSprite(line.SenderAvatar));
    // The own layout has no text for a name.
    if (!isOwn) txtOtherName->SetText(line.SenderName);
}

float ChatItemPresenter::OwnHeight() {
    const float text = txtMeContent->PreferredHeight();
    rectMe->SetSize({kOwnBubble, text + kBubbleMargin});
    // A text 100 high gives a bubble of 160 and a line of 240, which leaves 80 outside the bubble.
    return text + kOwnMargin;
}

float ChatItemPresenter::OtherHeight() {
    const float text = txtOtherContent->PreferredHeight();
    rectOther->SetSize({kOtherBubble, text + kBubbleMargin});
    return text + kOtherMargin;
}

} // namespace Client::UI::Chat
