/*
 * Lays out the chat window's tabs and checks the input for lines to everybody. ShowTab lights one
 * button and calls SetUIActive, which shows that tab's objects, hides the others and prepares its
 * input. SetUIActive also runs again after a line was sent and when membership has changed.
 * TrumpetCount is a snapshot from the last layout of the world tab; the button's colour and the
 * tips go by it.
 */
#include "ui/social/chat/ChatUIPresenter.h"

#include <algorithm>
#include <utility>

#include "data/config/ConfigManager.h"
#include "data/records/items/ItemIds.h"
#include "engine/core/Text.h"
#include "engine/ui/Rectangle.h"
#include "session/player/PlayerData.h"
#include "ui/framework/tips/KeyTips.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/social/friend/OperationUIController.h"

namespace Client::UI::Chat {

namespace {

constexpr Engine::Color kNoTrumpets{1, 66 / 255.0f, 0, 1};

std::int32_t Trumpets() { return PlayerData::Instance().ItemEntities->GetItemCount(ItemId::Trumpet); }

} // namespace

void ChatUIPresenter::Initialize() {
    ConversationPresenter::Initialize();
    friendChatLimit = BaseConfigManager::Instance()->GetOption("sendmsg_p2p_length", 0);
}

void ChatUIPresenter::ShowTab(ChatBtnType tab) {
    // The pairs hold pointers to the image members, so the loop needs no copies of the references.
    // One image at most is enabled, and none for a tab that isn't listed.
    for (const auto& [button, light] :
         {std::pair(ChatBtnType::OnLinePlayer, &onLineImg), std::pair(ChatBtnType::TeamChat, &teamImg),
          std::pair(ChatBtnType::GroupChat, &groupImg), std::pair(ChatBtnType::WorldChat, &worldImg),
          std::pair(ChatBtnType::FriendChat, &friendImg)})
        (*light)->SetEnabled(button == tab);
    SetUIActive(tab);
}

void ChatUIPresenter::SetUIActive(ChatBtnType tab) {
    currentBtnType = tab;
    OnLineObj->SetActive(tab == ChatBtnType::OnLinePlayer);
    WorldObj->SetActive(tab == ChatBtnType::WorldChat);
    friendObj->SetActive(tab == ChatBtnType::FriendChat);
    // SetClose gets true for the tab that is to be shown, here and in the next line.
    groupPresenter->SetClose(tab == ChatBtnType::GroupChat);
    teamPresenter->SetClose(tab == ChatBtnType::TeamChat);

    const Pb::PlayerInfo& own = *PlayerData::Instance().Info();
    if (tab == ChatBtnType::WorldChat) {
        OnButtonClickClearWorldInput();
        TrumpetCount = Trumpets();
        txtLaba->SetText(std::to_string(TrumpetCount) + "/1");
    } else if (tab == ChatBtnType::GroupChat) {
        groupPresenter->OnButtonClickClearGroupInput();
        groupPresenter->SetChannel(own.has_joined_group());
    } else if (tab == ChatBtnType::TeamChat) {
        teamPresenter->OnButtonClickClearTeamInput();
        teamPresenter->SetChannel(own.has_joined_team());
    }
    txtLaba->SetColor(TrumpetCount > 0 ? Engine::Color(1, 1, 1, 1) : kNoTrumpets);
}

// Lays only the tab of lines to everybody out again: the others have emptied their inputs already, and the
// player may be typing his next line there.
void ChatUIPresenter::Refresh() {
    if (currentBtnType == ChatBtnType::WorldChat) SetUIActive(currentBtnType);
}

bool ChatUIPresenter::FollowMembership() {
    const Pb::PlayerInfo& own = *PlayerData::Instance().Info();
    // Compares what the open tab shows with what the player's record says now. While they agree
    // nothing is laid out, which keeps a half-written line in the input.
    const bool isOutdated =
        (currentBtnType == ChatBtnType::GroupChat &&
         groupPresenter->IsChatShown() != own.has_joined_group()) ||
        (currentBtnType == ChatBtnType::TeamChat && teamPresenter->IsChatShown() != own.has_joined_team());
    if (isOutdated) SetUIActive(currentBtnType);
    return isOutdated;
}

void ChatUIPresenter::ShowOnlineCount(std::int32_t count) {
    onLineNumTxt->SetText(std::to_string(count));
    onLineObj->SetActive(false);
}

void ChatUIPresenter::ShowOnlineList(bool hasPlayers) {
    NoOnLinePlayerObj->SetActive(!hasPlayers);
    OnLineView->SetActive(hasPlayers);
}

void ChatUIPresenter::ShowPingBi(const Engine::Vector3& position) {
    constexpr float kHalfHeight = 190; // of the panel, which has to stay on the screen
    // Half the window's height less half the panel's is how far the panel's centre may be from the
    // middle. At a height of 1080 that is 540 - 190 = 350, so a click at y = 500 is moved to 350.
    // The height must be at least 380, as std::clamp needs its lower bound not to exceed the
    // upper.
    const float room = Engine::Rectangle::Need(*GetObject()).Height() / 2 - kHalfHeight;
    Engine::Vector3 place = GetObject()->ToLocalPoint(position);
    place.y = std::clamp(place.y, -room, room);
    ObjPingBi->SetLocalPosition(place);
    ObjPingBi->SetActive(true);
}

void ChatUIPresenter::OnCloseClick() {
    // The first click closes just the panel for blocking, the next one the window. While the
    // friend menu is open the click does nothing here.
    if (ObjPingBi->IsActive())
        HidePingBi();
    else if (!Friend::OperationUIController::CheckUIActive())
        Send("Close");
}

// --- Lines to everybody ---

void ChatUIPresenter::OnButtonClickSendWorldMessage() {
    const std::string text(Engine::Trimmed(worldInputFiled->GetText()));
    if (TrumpetCount < 1)
        ShowTip("L379-NeedXiaoLaba");
    else if (text.empty())
        ShowTip("L378-PleaseInput");
    else if (Trumpets() >= 1)
        Send("SendWorldMessage", text);
}

void ChatUIPresenter::OnButtonClickClearWorldInput() {
    worldInputFiled->SetText("");
    // An empty input can't be sent, so the button turns grey along with it.
    ClientExtensions::ChangeImageGray(worldSendBtn, true);
}

void ChatUIPresenter::OnWorldContentChanged() {
    worldClearBtn->SetActive(!worldInputFiled->GetText().empty());
}

void ChatUIPresenter::OnInputFiledValueChange() {
    const bool isBlank = Engine::Trimmed(worldInputFiled->GetText()).empty();
    // Grey under the same two conditions for which OnButtonClickSendWorldMessage shows a tip: a
    // text of nothing but blanks, or no trumpet at the last layout.
    ClientExtensions::ChangeImageGray(worldSendBtn, isBlank || TrumpetCount < 1);
}

} // namespace Client::UI::Chat
