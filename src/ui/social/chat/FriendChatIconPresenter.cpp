/*
 * Draws a chat line in one of its three looks and measures texts for the controller. Each of the
 * two Set methods gives the cell the size it is told and switches the other looks off.
 * SetFriendChatData keeps the side in isSelf, which then picks the widgets for the content, for
 * the age that is renewed every second and for the place that a click reports.
 */
#include "ui/social/chat/FriendChatIconPresenter.h"

#include "ui/helpers/ClientUtil.h"

using Engine::Vector2;

namespace Client::UI::Chat {

float FriendChatIconPresenter::GetContentSize(const std::string& text) {
    widestContent->SetText(text);
    return widestContent->PreferredHeight();
}

void FriendChatIconPresenter::SetSysChatData(const std::string& text, const std::string& background,
                                             const Vector2& size) {
    txtSysContent->SetText(text);
    imgSys->SetSprite(ClientUtil::GetSprite(sysAtlas, background));
    rectTran->SetSize(size);
    sysObj->SetActive(true);
    friendObj->SetActive(false);
    selfObj->SetActive(false);
}

void FriendChatIconPresenter::SetFriendChatData(const ChatInfo& line, bool isOwn,
                                                const Ptr<Engine::Sprite>& avatar, const Vector2& size) {
    rectTran->SetSize(size);
    isSelf = isOwn;
    sysObj->SetActive(false);
    friendObj->SetActive(!isSelf);
    selfObj->SetActive(isSelf);
    (isSelf ? selfIcon : friendIcon)->SetSprite(avatar);
    (isSelf ? selfContent : friendContent)->SetText(line.SenderContent);
    if (!isSelf) friendNameTxt->SetText(line.SenderName);
    // The time is copied because the repeated call goes on after the reference to the line has
    // ended.
    const auto showAge = [this, time = line.SenderTime] {
        (isSelf ? selfTimeTxt : friendTimeTxt)->SetText(ClientUtil::GetChatTimeDescribe(time));
    };
    showAge();
    CancelCalls("ShowAge"); // of the line that stood here before
    CallRepeatedly("ShowAge", 1, 1, showAge, Engine::WhenInactive::Rest);
}

void FriendChatIconPresenter::OnFriendChatClick() {
    Send("iconclick", (isSelf ? selfPos : friendPos)->Position());
}

} // namespace Client::UI::Chat
