/*
 * Supplies the team tab's widgets and state to the shared presenter code, and answers a click on
 * the unread notice.
 */
#include "ui/social/chat/TeamChatPresenter.h"

namespace Client::UI::Chat {

ConversationPresenter::Parts TeamChatPresenter::Tab() {
    return {teamInputFiled, teamSendImg,       teamSendTime,    &curTeamTime,
            &isSendTeamMsg, teamChatScroll,    teamnotReadObj,  teamNotReadNumTxt,
            &teamProcess,   teambottomReadObj, &teamisCanActive};
}

void TeamChatPresenter::OnNotReadChatClick() {
    Send("TeamNotRead");
    // Resets the notice at once, without waiting for the controller.
    ShowUnread({});
}

} // namespace Client::UI::Chat
