/*
 * Binds one chat tab to the behaviour it inherits. The handlers for clicks and scrolling send a
 * command, empty the input field or call a method of the base class, while Tab and Channel tell
 * that class which widgets and state to work on.
 */
#pragma once

#include "ui/social/chat/ChannelPresenter.h"

namespace Client::UI::Chat {

// The tab of the army group's chat.
class GroupChatPresenter : public ChannelPresenter {
public:
    void SetChannel(bool isMember) override;

    void OnButtonClickSendGroupMessage() { SendTyped("SendGroupMessage"); }
    void OnButtonClickClearGroupInput() { groupInputFiled->SetText(""); }
    void OnButtonClickJoinGroup();
    void OnNotReadChatClick();
    void OnBottomReadGroupClick() { SlideToEnd(); }
    // Only the vertical position counts; sideways movement is dropped.
    void OnGroupScrollChanged(const Engine::Vector2& position) { Scrolled(position.y); }

private:
    Parts Tab() override;
    Roots Channel() override { return {ObjNoGroup, ObjHaveGroup, groupChatDotObj, groupDotTxt}; }

    Engine::Ref<Engine::Object> ObjNoGroup, ObjHaveGroup;
    Engine::Ref<Engine::Image> requestGroupImg;

    Engine::Ref<Engine::TextInput> groupInputFiled;
    Engine::Ref<Engine::Image> groupSendImg;
    Engine::Ref<Engine::Text> groupSendTime;
    // Tab gives out the address of this field and of the other plain values below, so the state
    // lives here though the base class is handed the means to change it.
    float curGroupTime = 0;
    bool isSendGroupMsg = true;

    Engine::Ref<Engine::ScrollView> groupChatScroll;
    Engine::Ref<Engine::Object> groupnotReadObj;
    Engine::Ref<Engine::Text> groupNotReadNumTxt;
    float groupProcess = 0;
    Engine::Ref<Engine::Object> groupbottomReadObj;
    bool groupisCanActive = false;

    Engine::Ref<Engine::Object> groupChatDotObj;
    Engine::Ref<Engine::Text> groupDotTxt;
};

} // namespace Client::UI::Chat
