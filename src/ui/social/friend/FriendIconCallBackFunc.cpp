#include "ui/social/friend/FriendIconCallBackFunc.h"

#include <algorithm>
#include <string>

#include "data/config/ConfigManager.h"
#include "engine/core/Sandbox.h"
#include "engine/ui/Phrases.h"
#include "proto/friend.pb.h"
#include "proto/group.pb.h"
#include "session/player/FriendData.h"
#include "session/player/PlayerData.h"
#include "session/player/group/GroupData.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/FormatLiteral.h"
#include "ui/framework/tips/ConfirmPanelController.h"
#include "ui/framework/tips/TipsUIController.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/social/friend/OperationUIController.h"

using Engine::Object;
using Engine::Ref;
using Menu = Client::UI::Friend::OperationUIController;

namespace Client::UI::Friend {

namespace {

constexpr std::int32_t kLeader = 0, kDeputy = 1, kMember = 3;

Menu::Action ShowCard(std::int64_t playerId) {
    return [playerId] { ServiceUtil::RequestFriendInfo(playerId); };
}

template <class... Args>
void ShowGroupTip(const char* key, const Args&... args) {
    TipsUIController::ShowTips(FormatLiteral(ConfigManager::Instance()->GetLocalization(key), args...));
}

} // namespace

FriendIconCallBackFunc& FriendIconCallBackFunc::Instance() {
    static FriendIconCallBackFunc instance;
    return instance;
}

Engine::Vector3 FriendIconCallBackFunc::MenuPlace(const Object& clickPoint) {
    return clickPoint.Position() + Engine::Vector3(0, 0.3f, 0);
}

void FriendIconCallBackFunc::OnFullServiceIconClick(std::int64_t playerId, const Ref<Object>& clickPoint) {
    const Engine::Vector3 place = MenuPlace(*clickPoint);
    if (playerId == PlayerData::OwnId())
        Menu::ShowOperationPlayerInfo(place, ShowCard(playerId));
    else
        Menu::ShowOperationAddFriend(place, playerId);
}

void FriendIconCallBackFunc::OnFriendIconClick(std::int64_t playerId, const Ref<Object>& clickPoint) {
    const Engine::Vector3 place = MenuPlace(*clickPoint);
    if (playerId == PlayerData::OwnId())
        Menu::ShowOperationPlayerInfo(place, ShowCard(playerId));
    else
        Menu::ShowOperationUIPosition(place, ShowCard(playerId), nullptr,
                                      [this, playerId] { RemoveFriend(playerId); });
    Menu::SetOperationUIBtnText("L148-SendRequest", "L149-Delete", "L255-Leave");
}

void FriendIconCallBackFunc::RemoveFriend(std::int64_t playerId) {
    const Ptr<Pb::PlayerInfo> player = PlayerData::Instance().FriendData->GetPlayerInfoByPlayerId(playerId);
    if (!player) return;
    ConfirmPanelController::ShowWithoutWorning(
        "L191-RemoveFriend", FormatLiteral(Engine::Phrases::Get("L190-RemoveFriendDes"), player->name()),
        "L204-Delete", [playerId] { ServiceUtil::SendRemoveFriend(playerId); });
}

void FriendIconCallBackFunc::OnGroupIconClick(std::int64_t playerId, const Ref<Object>& clickPoint) {
    const Engine::Vector3 place = MenuPlace(*clickPoint);
    if (playerId == PlayerData::OwnId()) {
        Menu::ShowOperationPlayerInfo(place, ShowCard(playerId));
        return;
    }
    const Ptr<Pb::PlayerInfo> target = PlayerData::Instance().GroupData->GetPlayerInfobyId(playerId);
    if (!target) return;
    operatePlayerId = playerId;

    const std::int32_t own = PlayerData::Instance().Info()->joined_group().role();
    const std::int32_t role = target->joined_group().role();
    const bool isOfficer = own <= kDeputy && role > own;
    Menu::Action demote, promote, kick;
    if (isOfficer) {
        promote = [this] { OnPromotionClick(); };
        kick = [this] { OnKickClick(); };
        if (role != kMember) demote = [this] { OnDemotionClick(); };
    }
    std::string label;
    const bool canAsk = ClientUtil::GetSendFriendType(playerId, label) == 1;
    Menu::ShowOperationUIPosition(
        place, ShowCard(playerId),
        [playerId, canAsk] {
            if (canAsk) ServiceUtil::SendInvitation(playerId, Pb::Group);
        },
        demote, promote, kick);
    Menu::SetOperationUIBtnText(label, isOfficer ? "L256-Demotion" : "L149-Delete", "L255-Leave");
    Menu::SetOperationUIBtnGray(!canAsk);
}

Ptr<Pb::PlayerInfo> FriendIconCallBackFunc::Target() const {
    return PlayerData::Instance().GroupData->GetPlayerInfobyId(operatePlayerId);
}

void FriendIconCallBackFunc::OnKickClick() {
    const Ptr<Pb::PlayerInfo> target = Target();
    if (target && ServiceUtil::KickGroupMember(target->id())) ShowGroupTip("GroupTips_8", target->name());
}

void FriendIconCallBackFunc::OnPromotionClick() {
    const Ptr<Pb::PlayerInfo> target = Target();
    if (!target) return;
    const PlayerData& player = PlayerData::Instance();
    const std::int32_t role = target->joined_group().role();
    const bool isTransfer = player.Info()->joined_group().role() == kLeader && role == kDeputy;
    const std::int32_t newRole = std::max(role - 1, kLeader);
    if (!ServiceUtil::AppointGroupMember(isTransfer ? Pb::Transfer : Pb::Promotion, player.GroupId(),
                                         target->id(), newRole))
        return;
    if (isTransfer)
        ShowGroupTip("GroupTips_11", target->name());
    else
        ShowGroupTip("GroupTips_9", target->name(), ClientUtil::GetGroupPost(newRole));
}

void FriendIconCallBackFunc::OnDemotionClick() {
    const Ptr<Pb::PlayerInfo> target = Target();
    if (!target) return;
    const std::int32_t newRole = std::min(target->joined_group().role() + 1, kMember);
    if (ServiceUtil::AppointGroupMember(Pb::Demotion, PlayerData::Instance().GroupId(), target->id(),
                                        newRole))
        ShowGroupTip("GroupTips_10", target->name(), ClientUtil::GetGroupPost(newRole));
}

} // namespace Client::UI::Friend
