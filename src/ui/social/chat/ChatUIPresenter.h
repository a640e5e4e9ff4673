#pragma once

#include <cstdint>
#include <string>

#include "ui/social/chat/ChatBtnType.h"
#include "ui/social/chat/ConversationPresenter.h"
#include "ui/social/chat/GroupChatPresenter.h"
#include "ui/social/chat/TeamChatPresenter.h"

namespace Client::UI::Chat {

// The window with its five tabs. Those of army group and team are panels of their own; that of the friends'
// conversations is in ChatUIPresenterFriends.cpp.
class ChatUIPresenter : public ConversationPresenter {
public:
    void Initialize() override;

    void ShowTab(ChatBtnType tab); // marks its button and lays it out
    void SetUIActive(ChatBtnType tab);
    void Refresh(); // a line has been sent
    // If the player has joined or left since, lays the tab of group or team out again and returns true.
    bool FollowMembership();
    void ShowOnlineCount(std::int32_t count);
    void ShowOnlineList(bool hasPlayers);
    void ShowPingBi(const Engine::Vector3& position); // asks how long to block a player
    void HidePingBi() { ObjPingBi->SetActive(false); }

    void OnOnLineClick() { Send("OnLine"); }
    void OnTeamChatCLick() { Send("Team"); }
    void OnGroupChatClick() { Send("Group"); }
    void OnWorldChatClick() { Send("World"); }
    void OnFriendChatClick() { Send("Friend"); }
    void OnCloseClick();
    void OnClickBlank() { HidePingBi(); }
    void OnClickTenMin() { Send("PingBi", std::int64_t{600}); }
    void OnClickOneHour() { Send("PingBi", std::int64_t{3600}); }
    void OnClickHalfDay() { Send("PingBi", std::int64_t{43200}); }

    void OnButtonClickSendWorldMessage();
    void OnButtonClickClearWorldInput();
    void OnWorldContentChanged();
    void OnInputFiledValueChange();

    // --- friends
    void ShowFriends(std::int32_t count, bool isFresh); // the row of heads, or that there are none
    void ShowFriendDot(std::int32_t count);
    void ForgetLine() { friendIptFile->SetText(""); } // the text that isn't sent yet

    void FriendSendMessage();
    void OnFriendContentChanged();
    void OnFriendEditEnd();
    void OnFriendScrollChanged(const Engine::Vector2& position);
    void OnFriendScroChange(const Engine::Vector2& position);
    void OnFriendHeadLeftClick() { friendRect->SetHorizontalPosition(0); }
    void OnFriendHeadRightClick() { friendRect->SetHorizontalPosition(1); }
    void OnNotReadChatClick();
    void OnBottomReadClick() { SlideToEnd(); }
    void OnRequestFriendClick();

private:
    Parts Tab() override;

    ChatBtnType currentBtnType = ChatBtnType::None; // the tab laid out last

    Engine::Ref<Engine::Image> onLineImg, teamImg, groupImg, worldImg, friendImg; // light up the tabs
    Engine::Ref<Engine::Object> OnLineObj, WorldObj, friendObj;
    Engine::Ref<GroupChatPresenter> groupPresenter;
    Engine::Ref<TeamChatPresenter> teamPresenter;
    Engine::Ref<Engine::Object> NoOnLinePlayerObj, OnLineView;
    Engine::Ref<Engine::Object> onLineObj; // how many players are online, on the tab
    Engine::Ref<Engine::Text> onLineNumTxt;
    Engine::Ref<Engine::TextInput> worldInputFiled;
    Engine::Ref<Engine::Image> worldSendBtn;
    Engine::Ref<Engine::Object> worldClearBtn;
    Engine::Ref<Engine::Text> txtLaba;
    std::int32_t TrumpetCount = 0; // the trumpets when the tab was laid out
    Engine::Ref<Engine::Object> ObjPingBi;

    // --- friends
    Engine::Ref<Engine::Object> nofriendObj, friendheadObj;
    Engine::Ref<Engine::Image> requestFriendBtnImg;
    Engine::Ref<Engine::ScrollView> friendRect; // the heads
    Engine::Ref<Engine::Object> leftObj, rightObj;
    std::int32_t friendNum = 0;
    std::int32_t minHeadNum = 7; // heads that fit without scrolling

    Engine::Ref<Engine::TextInput> friendIptFile;
    std::string frindContent; // the last text that was short enough
    std::int32_t friendChatLimit = 0;
    Engine::Ref<Engine::Image> friendSendImg;
    Engine::Ref<Engine::Text> friendSendTime;
    float curFriendTime = 0;
    bool isSendFriendMsg = true;

    Engine::Ref<Engine::ScrollView> friendChatScroll;
    Engine::Ref<Engine::Object> notReadObj;
    Engine::Ref<Engine::Text> notReadNumTxt;
    float process = 0;
    Engine::Ref<Engine::Object> bottomReadObj;
    bool isCanActive = false;
    double pullTime = 0; // when stored lines were last loaded, in seconds of the game

    Engine::Ref<Engine::Object> friendChatDotObj;
    Engine::Ref<Engine::Text> friendDotTxt;
};

} // namespace Client::UI::Chat
