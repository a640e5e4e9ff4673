/*
 * Fits the shared channel presenter to one chat tab by handing over its widgets and state, greying
 * the request image while chat operations aren't allowed, and passing clicks on as commands.
 */
#include "ui/social/chat/GroupChatPresenter.h"

#include "session/player/PlayerData.h"
#include "ui/helpers/ClientExtensions.h"

namespace Client::UI::Chat {

ConversationPresenter::Parts GroupChatPresenter::Tab() {
    // Filled by position, so the order has to stay that of the fields of Parts.
    return {groupInputFiled, groupSendImg,       groupSendTime,    &curGroupTime,
            &isSendGroupMsg, groupChatScroll,    groupnotReadObj,  groupNotReadNumTxt,
            &groupProcess,   groupbottomReadObj, &groupisCanActive};
}

void GroupChatPresenter::SetChannel(bool isMember) {
    ChannelPresenter::SetChannel(isMember);
    ClientExtensions::ChangeImageGray(requestGroupImg, !PlayerData::Instance().ChatData->IsCanOperation());
}

void GroupChatPresenter::OnButtonClickJoinGroup() {
    // The same test that greys the image in SetChannel, so a click on the grey image sends
    // nothing.
    if (PlayerData::Instance().ChatData->IsCanOperation()) Send("JoinGroup");
}

void GroupChatPresenter::OnNotReadChatClick() {
    Send("GroupNotRead");
    ShowUnread({});
}

} // namespace Client::UI::Chat
