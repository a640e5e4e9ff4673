// What the chat window offers about the sender of a line in the chats of army group and team.

#include "session/player/PlayerData.h"
#include "session/player/group/GroupData.h"
#include "session/service/OnlineManager.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/tips/KeyTips.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/social/chat/ChatUIController.h"
#include "ui/social/friend/OperationUIController.h"
#include "ui/social/group/GroupOffice.h"

using Engine::Vector3;

namespace Client::UI::Chat {

namespace {

constexpr std::int32_t kDeputy = 1, kMember = 3; // roles; 0 is the leader

} // namespace

// Takes the position first and the sender's id second, the order in which the chat lines post
// them. The position, and the id if GroupData knows the sender, are kept in the object because the
// kick and block actions need them after this call has ended.
void ChatUIController::ShowChatInfo(NotificationArgs& args) {
    using Friend::OperationUIController;
    pos = args.at(0).As<Vector3>();
    const auto id = args.at(1).As<std::int64_t>();
    const Pb::PlayerInfo& own = *PlayerData::Instance().Info();
    if (id == own.id()) {
        ShowTip("L401-Self");
        return;
    }
    Presenter().HidePingBi();
    std::string requestKey, kickKey = "L255-Leave";
    // Also fills requestKey, the text of the request button, so it has to run before the texts are
    // set below.
    const bool canRequest = ClientUtil::GetSendFriendType(id, requestKey) == SendFriendType::NotFriend;
    // Both stay empty, and are passed on so, unless the sender is found in GroupData.
    std::function<void()> kick;
    std::function<void(const Vector3&)> block;
    if (const auto member = PlayerData::Instance().GroupData->GetPlayerInfobyId(id)) {
        operatePlayerId = id;
        // A smaller role ranks higher. A deputy (1) can remove a member (3), but not another
        // deputy or the leader (0). A plain member gets the other label and no kick action.
        const std::int32_t role = own.has_joined_group() ? own.joined_group().role() : kMember;
        if (role > kDeputy)
            kickKey = "L149-Delete";
        else if (member->joined_group().role() > role)
            kick = [this] { OnKickClick(); };
        block = [this](const Vector3&) { Presenter().ShowPingBi(pos); };
    }
    // The lambdas hold id and canRequest by value, since they run after this function's variables
    // are gone.
    OperationUIController::ShowOperationUIPosition(
        pos, [this, id] { OnPlayerInfoClick(id); },
        [this, id, canRequest] {
            Presenter().HidePingBi();
            if (canRequest) ServiceUtil::SendInvitation(id, Pb::Team);
        },
        kick, nullptr, nullptr, block);
    OperationUIController::SetOperationUIBtnText(requestKey, kickKey, "L371-shield");
    OperationUIController::SetOperationUIBtnGray(!canRequest);
}

void ChatUIController::OnPlayerInfoClick(std::int64_t id) {
    ServiceUtil::RequestFriendInfo(id);
    Presenter().HidePingBi();
    Close();
}

void ChatUIController::OnKickClick() {
    Presenter().HidePingBi();
    // The member may have left meanwhile.
    const Ptr<Pb::PlayerInfo> member = PlayerData::Instance().GroupData->GetPlayerInfobyId(operatePlayerId);
    if (member) ArmyGroup::GroupOffice::Kick(*member);
}

// The length comes in seconds and is turned into milliseconds to match the server's time: 60 adds
// 60000. It applies to the player stored when the menu was opened.
void ChatUIController::PingBi(std::int64_t seconds) {
    PlayerData::Instance().ChatData->Block(operatePlayerId,
                                           OnlineManager::ServerNowTimestamp() + seconds * 1000);
    // Runs after Block, so that what is shown takes the new block into account.
    ReciveChat();
    Presenter().HidePingBi();
}

} // namespace Client::UI::Chat
