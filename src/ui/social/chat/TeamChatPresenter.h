/*
 * Connects the widgets of the team's chat tab with the inherited chat behaviour. Typed text leaves
 * through SendTyped, joining through a plain command, and scrolling goes to the base class, which
 * finds the widgets concerned through Tab and Channel.
 */
#pragma once

#include "ui/social/chat/ChannelPresenter.h"

namespace Client::UI::Chat {

// The tab of the team's chat.
class TeamChatPresenter : public ChannelPresenter {
public:
    // The command name has to match a key in the table of TeamChatController, as do JoinTeam and
    // TeamNotRead.
    void OnButtonClickSendTeamMessage() { SendTyped("SendTeamMessage"); }
    void OnButtonClickClearTeamInput() { teamInputFiled->SetText(""); }
    void OnButtonClickJoinTeam() { Send("JoinTeam"); }
    void OnNotReadChatClick();
    void OnBottomReadTeamClick() { SlideToEnd(); }
    void OnTeamScrollChanged(const Engine::Vector2& position) { Scrolled(position.y); }

private:
    Parts Tab() override;
    // Filled by position: the objects for having no team and for having one come first, then the
    // dot and its text.
    Roots Channel() override { return {ObjNoTeam, ObjHaveTeam, teamChatDotObj, teamDotTxt}; }

    Engine::Ref<Engine::Object> ObjNoTeam, ObjHaveTeam;

    Engine::Ref<Engine::TextInput> teamInputFiled;
    Engine::Ref<Engine::Image> teamSendImg;
    Engine::Ref<Engine::Text> teamSendTime;
    // This and the other plain values below are handed out by address in Tab, so they must live as
    // long as the base class may use them.
    float curTeamTime = 0;
    bool isSendTeamMsg = true;

    Engine::Ref<Engine::ScrollView> teamChatScroll;
    Engine::Ref<Engine::Object> teamnotReadObj;
    Engine::Ref<Engine::Text> teamNotReadNumTxt;
    float teamProcess = 0;
    Engine::Ref<Engine::Object> teambottomReadObj;
    bool teamisCanActive = false;

    Engine::Ref<Engine::Object> teamChatDotObj;
    Engine::Ref<Engine::Text> teamDotTxt;
};

} // namespace Client::UI::Chat
