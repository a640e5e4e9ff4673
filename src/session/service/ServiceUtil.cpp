/*
 * Turns what the client wants from the service into requests: most methods fill one message and
 * send it under a command name without waiting for the answer. Purchases are entered with
 * OpenPurchase before they are sent, and CatchUp follows them up after a reconnect. CatchUp also
 * fetches the player's record, profile and social data, and the helpers at the top bring the local
 * state into line with them. The server clock needs two steps: ServerTimestamp notes when it asks,
 * and SeverTimestampResp uses that moment to work out the difference from the device.
 */
#include "session/service/ServiceUtil.h"

#include <memory>

#include "data/config/ConfigManager.h"
#include "engine/core/Clock.h"
#include "foundation/events/NotificationCenter.h"
#include "foundation/logging/Log.h"
#include "foundation/timing/Date.h"
#include "foundation/util/Protobuf.h"
#include "proto/battle_report.pb.h"
#include "proto/chest.pb.h"
#include "proto/match.pb.h"
#include "proto/mode_slot.pb.h"
#include "proto/profile.pb.h"
#include "proto/reward.pb.h"
#include "proto/shop.pb.h"
#include "session/player/FriendData.h"
#include "session/player/MailData.h"
#include "session/player/PlayerData.h"
#include "session/player/PlayerRecords.h"
#include "session/player/UiNoticeData.h"
#include "session/player/chat/ChatData.h"
#include "session/player/group/GroupData.h"
#include "session/player/shop/ShopData.h"
#include "session/player/team/TeamData.h"
#include "session/service/ModeSlotRequests.h"
#include "session/service/OpenPurchase.h"
#include "session/service/SendRequest.h"
#include "session/service/callbacks/GroupCallback.h"
#include "session/service/callbacks/PlayerCallback.h"
#include "session/service/callbacks/TeamCallback.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/framework/tips/KeyTips.h"

using Client::UI::MainUIMenuManager;

namespace Assets::Scripts::Service {

namespace {

// Holds for both directions, so zones from -14 to 14 are accepted.
constexpr std::int32_t kFarthestZone = 14; // hours

// By the device's own clock, not the server's.
std::int64_t DeviceNow() { return Engine::Clock::Current().UtcMilliseconds(); }
// Whole hours, cut towards zero: 330 minutes give 5, and -210 minutes give -3.
std::int32_t DeviceZone() { return Engine::Clock::Current().ZoneMinutes(DeviceNow()) / 60; }

// --- After a reconnect: makes up for answers and pushes that were lost with the connection.

// "now" is the player's own record, as the service has it.
void FollowRecord(const Ptr<Pb::PlayerInfo>& now) {
    // Compares the known record with the new one and runs the same callbacks that a lost push
    // would have run. The comparisons need the old team and group, so these must not be
    // overwritten beforehand.
    PlayerData& player = PlayerData::Instance();
    Pb::PlayerInfo& known = *player.Info();
    known.set_name(now->name());
    known.set_avatar(now->avatar());
    // A record without a team yields the default message with id 0, so having left the team counts
    // as a difference just like being in another one.
    if (known.has_joined_team() && known.joined_team().team_id() != now->joined_team().team_id())
        Callbacks::TeamCallback().NotifyTeamDismissed(nullptr);
    if (known.has_joined_group() && player.GroupId() != now->joined_group().group_id())
        player.GroupData->QuitGroup();
    // Asked anew, since QuitGroup above may have changed the answer. If the old group is gone and
    // the record names a group, the callback below treats it as newly joined.
    if (known.has_joined_group())
        *known.mutable_joined_group() = now->joined_group(); // his role may have changed
    else if (now->has_joined_group())
        Callbacks::GroupCallback().NotifyJoinedGroupOk({now, now->mutable_joined_group()});
}

// Takes over the decorations and the equipped tank from the profile. Tanks that the local store
// doesn't have are skipped, not created.
void FollowTanks(const Pb::PlayerProfile& own) {
    PlayerData& player = PlayerData::Instance();
    for (const Pb::PlayerProfile::Tank& shown : own.tanks())
        if (const Ptr<TankEntity> tank = player.ItemEntities->GetTank(shown.prototype_id()))
            tank->SetDecoration(shown.decoration());
    const std::int32_t equipped = own.basic_info().equiped_tank().tank_id();
    // The current tank changes only if the store has the equipped one; otherwise the present
    // choice stays.
    if (player.ItemEntities->GetTank(equipped)) player.CurrentTankId(equipped);
}

// A team member who is ready after a battle has said that he wants another one.
void FollowMates() {
    for (const Ptr<Pb::PbTeamMember>& member : PlayerData::Instance().TeamData->teamMembers()) {
        if (!member->is_ready()) continue;
        // Each ready member gets a message of his own, since the callback takes one player at a
        // time.
        const auto status = MakePtr<Pb::PbPlayerStatus>();
        status->set_player_id(member->id());
        status->set_status(1);
        Callbacks::TeamCallback().NotifyContinueQueue(status);
    }
}

// Compares the service's view with the local one. In a team, only a difference leads to a
// callback: waiting but not queued locally gives NotifyQueue, queued locally but not waiting gives
// NotifyDequeue. If both agree, nothing happens.
void FollowQueue(bool isWaiting) {
    const PlayerData& player = PlayerData::Instance();
    if (!player.Info()->has_joined_team()) {
        // The player has left the queue, but the service doesn't know it, and would call him from the hall
        // into a battle.
        if (isWaiting && !MainUIMenuManager::Instance().IsActiveOrBehind(MenuType::MatchUI))
            ServiceUtil::Dequeue();
    } else if (isWaiting && !player.TeamData->isQueued) {
        Callbacks::TeamCallback().NotifyQueue(nullptr);
    } else if (!isWaiting && player.TeamData->isQueued) {
        Callbacks::TeamCallback().NotifyDequeue(nullptr);
    }
}

// Shared by both forms of BuyGoods; a null price means that the caller named none. The time of
// asking is taken from the server's clock, not the device's.
void Buy(std::int32_t goodsId, std::int32_t goodNum, const ItemList* price) {
    PlayerData::Instance().ShopData->askedAt = OnlineManager::ServerNowTimestamp();
    // The numbers are captured by value, because this function can run after Buy has returned. The
    // filling function below may use references, since SendRequest calls it at once.
    OpenPurchase::Instance().Begin("Player.BuyGood", [goodsId, goodNum] {
        Callbacks::PlayerCallback::CountPurchase(goodsId, goodNum);
        Client::UI::ShowTip("L546-HaveBuy");
    });
    SendRequest<Pb::BuyGoodRequest>("Player.BuyGood", [&](auto& request) {
        request.set_good_id(goodsId);
        request.set_count(goodNum);
        // Without a price the field stays unset. An empty list would still set it, so the two
        // cases differ in the message.
        if (price) *request.mutable_price()->mutable_items() = *price;
    });
}

} // namespace

// Device time in milliseconds of the latest time request. ServerTimestamp writes it and
// SeverTimestampResp reads it.
std::int64_t ServiceUtil::_timestampRequestAt = 0;

// Includes GetRedpointData, so callers needn't ask for it as well. Once the player is ready, this
// does nothing.
void ServiceUtil::SendReady() {
    if (PlayerData::Instance().Ready) return;
    OnlineManager::RequestAsync("Player.Ready", nullptr);
    GetRedpointData();
}

// Brings the client up to date after a reconnect. The answers work together: the player's record
// tells whether he waits for a battle, and the handler of the social data acts on it. The record
// is therefore asked for first.
void ServiceUtil::CatchUp() {
    HotfixConfig();
    // Errors aren't shown, since the player didn't ask for any of this. After another lost connection,
    // CatchUp runs again.
    const auto nobodyAsked = [](std::uint16_t, const PacketBody&) {
        // Purchases are followed up even if the request failed, but only over an authenticated
        // connection. Without one they wait for the next CatchUp.
        const Ptr<ServiceConnection> connection = OnlineManager::ShareManager().Connection();
        if (connection && connection->IsAuthed()) OpenPurchase::Instance().FollowUp();
    };
    PlayerData::Instance().TeamData->ForgetRequests();
    const std::int64_t id = PlayerData::OwnId();
    // Shared by two answer functions that run after CatchUp has returned, so a local variable
    // wouldn't live long enough. It stays false if the record hasn't come, and FollowQueue then
    // takes the player as not waiting.
    const auto isWaiting = std::make_shared<bool>(false); // for a battle
    const auto own = MakePtr<Pb::GetPlayersInfoRequest>();
    own->add_player_ids(id);
    OnlineManager::RequestAsync<Pb::Binaries>(
        "Player.GetPlayersInfo", own,
        [isWaiting, id](const Ptr<Pb::Binaries>& records) {
            // Stands before the null check, so purchases are followed up even when the answer
            // brings no records.
            OpenPurchase::Instance().FollowUp();
            if (!records) return;
            for (const Ptr<Pb::PlayerInfo>& record : ReadPlayers(records->items())) {
                // Only the player's own record may be applied to his local data, so any other is
                // passed over.
                if (record->id() != id) continue;
                *isWaiting = record->status() == static_cast<std::int32_t>(PlayerStatus::InMatching);
                FollowRecord(record);
            }
        },
        nobodyAsked);
    const auto profile = MakePtr<Pb::PbInt64>();
    profile->set_value(id);
    OnlineManager::RequestAsync<Pb::PlayerProfile>(
        "Player.GetPlayerProfile", profile,
        [](const Ptr<Pb::PlayerProfile>& own) {
            if (own) FollowTanks(*own);
        },
        nobodyAsked);
    OnlineManager::RequestAsync<Pb::PbPlayerSocialData>(
        "Player.GetSocialData", nullptr,
        [isWaiting](const Ptr<Pb::PbPlayerSocialData>& data) {
            PlayerData& player = PlayerData::Instance();
            // The steps below read team, group and friends from the player's data, so the answer
            // has to go in before them.
            player.InitSocailData(data);
            player.FriendData->FetchAnew();
            const Pb::PlayerInfo& info = *player.Info();
            if (info.has_joined_group()) GetGroupDetail(info.joined_group().group_id());
            FollowMates();
            FollowQueue(*isWaiting);
            // Posted after the callbacks, so that listeners find the team and queue already
            // brought up to date.
            for (const char* const changed : {"FlushTeamMember", "FlushMainUI"})
                NotificationCenter::DefaultCenter().PostNotification(changed);
            // SendReady asks for the red point data itself. Returning here keeps that from being
            // requested twice, and the mail and notice lists aren't fetched by this path until the
            // player is ready.
            if (!player.Ready) return SendReady();
            player.MailData->GetHeadCallBack = player.NoticeData->GetHeadCallBack = false;
            GetMailHeadList();
            GetAllNoticeList();
            GetRedpointData();
        },
        nobodyAsked);
}

// Asks for the group notices and for the chat messages of each channel the player belongs to. For
// a group or team he isn't in, the stored chat is cleared instead, so that old messages don't
// linger.
void ServiceUtil::GetRedpointData() {
    GetGroupNotices();
    const PlayerData& player = PlayerData::Instance();
    const Pb::PlayerInfo& info = *player.Info();
    if (info.has_joined_group())
        GetChatMessages(ChannelKind::Group, info.joined_group().group_id(),
                        player.ChatData->HistoryStart(ChannelKind::Group));
    else
        player.ChatData->ClearGroupData();
    if (info.has_joined_team())
        GetChatMessages(ChannelKind::Team, info.joined_team().team_id(),
                        player.ChatData->HistoryStart(ChannelKind::Team));
    else
        player.ChatData->ClearTeamData();
    // Private chat is asked for under the player's own id, starting from 0, and only if he has
    // friends.
    if (!player.FriendData->GetFriendData().empty()) GetChatMessages(ChannelKind::P2P, info.id(), 0);
}

void ServiceUtil::UpgradeItem(std::int32_t itemId) {
    // The item id is copied into the function, which tells listeners what was upgraded when the
    // purchase is done.
    OpenPurchase::Instance().Begin("Player.UpgradeItem", [itemId] {
        NotificationCenter::DefaultCenter().PostNotification("UpgradeItemSuccess", itemId);
    });
    SendRequest<Pb::UpgradeItemRequest>("Player.UpgradeItem",
                                        [&](auto& request) { request.set_item_id(itemId); });
}

void ServiceUtil::UpgradeItem(const ItemPrototype& data) { UpgradeItem(data.Id); }

void ServiceUtil::SetEquippedTank(std::int32_t tankId) {
    SendRequest<Pb::SetEquippedTankRequest>("Player.SetEquippedTank",
                                            [&](auto& request) { request.set_tank_id(tankId); });
}

void ServiceUtil::UpdateNickName(const std::string& myname) {
    // The name is captured as a copy, because the caller's string may be gone by the time the
    // event is posted.
    OpenPurchase::Instance().Begin("Player.UpdateNickName", [myname] {
        NotificationCenter::DefaultCenter().PostNotification("ChangeNameSuccess", myname);
    });
    SendRequest<Pb::NameNation>("Player.UpdateNickName", [&](auto& request) {
        request.set_name(myname);
        request.set_nation("");
    });
}

// The three numbers together say which item goes into which place of which ship; they travel in
// one nested item.
void ServiceUtil::EquipEquipment(std::int32_t shipId, std::int32_t index, std::int32_t itemId) {
    SendRequest<Pb::EquipEquipmentRequest>("Player.EquipEquipment", [&](auto& request) {
        auto& item = *request.mutable_item();
        item.set_ship_id(shipId);
        item.set_index(index);
        item.set_item_id(itemId);
    });
}

void ServiceUtil::SetCrewOffice(std::int32_t tankid, std::int32_t crewid) {
    SendRequest<Pb::SetCrewRequest>("Player.SetCrewOffice", [&](auto& request) {
        request.set_tank_id(tankid);
        request.set_crew_id(crewid);
        // Fixed to true, so this method has no way to send the opposite.
        request.set_office(true);
    });
}

void ServiceUtil::ReceiveGrowthReward(std::int32_t Id) {
    SendRequest<Pb::ReceiveGrowthRewardRequest>("Player.ReceiveGrowthReward",
                                                [&](auto& request) { request.set_reward_id(Id); });
}

// Sends the complete list in the caller's order. An empty list gives a request without
// expressions.
void ServiceUtil::SetBattleExpression(std::int32_t tankId, const std::vector<std::int32_t>& expressionList) {
    SendRequest<Pb::SetBattleExpressionRequest>("Player.SetBattleExpression", [&](auto& request) {
        request.set_tank_id(tankId);
        request.mutable_expressions()->Assign(expressionList.begin(), expressionList.end());
    });
}

void ServiceUtil::ShareSuccess() { OnlineManager::RequestAsync("Player.Share", nullptr); }

void ServiceUtil::OpenNewModel(std::int32_t slotModelId) {
    // ModeSlotRequests decides whether this slot may be asked about now. If not, nothing is sent
    // and the caller gets no sign of it.
    if (!ModeSlotRequests::Instance().MayAsk(slotModelId)) return;
    SendRequest<Pb::RefreshModeSlotRequest>("Player.RefreshModeSlot",
                                            [&](auto& request) { request.set_mode_slot_id(slotModelId); });
}

void ServiceUtil::ModeSlotRewardRequest(std::int32_t slotModelId) {
    SendRequest<Pb::ModeSlotRewardRequest>("Player.ReceiveModeSlotReward",
                                           [&](auto& request) { request.set_mode_slot_id(slotModelId); });
}

void ServiceUtil::ChangePlayerAvatar(std::int32_t avatarId) {
    SendRequest<Pb::ChangeAvatarRequest>("Player.ChangeAvatar",
                                         [&](auto& request) { request.set_avatar_id(avatarId); });
}

void ServiceUtil::OpenBattleBox(std::int32_t chestid) {
    SendRequest<Pb::OpenChestRequest>("Player.OpenChest",
                                      [&](auto& request) { request.set_item_id(chestid); });
}

void ServiceUtil::OpenTokenBox(std::int32_t index) {
    SendRequest<Pb::OpenTokenChestRequest>("Player.OpenTokenChest",
                                           [&](auto& request) { request.set_index(index); });
}

void ServiceUtil::GetPlayersStatistics() {
    OnlineManager::RequestAsync("Player.GetPlayersStatistics", nullptr);
}

void ServiceUtil::SendSearchFriend(const std::string& Query) {
    SendRequest<Pb::SearchPlayerRequest>("Player.Search", [&](auto& request) { request.set_query(Query); });
}

// Uses the same command as CatchUp does for the own profile, but names no answer function of its
// own.
void ServiceUtil::RequestFriendInfo(std::int64_t playerId) {
    SendRequest<Pb::PbInt64>("Player.GetPlayerProfile", [&](auto& request) { request.set_value(playerId); });
}

// Does nothing while offline. The empty error function keeps a failure from being shown, so
// callers can't learn of it here.
void ServiceUtil::GetPlayersInfo(const std::vector<std::int64_t>& playerIdList) {
    if (!OnlineManager::IsConnected()) return;
    const auto request = MakePtr<Pb::GetPlayersInfoRequest>();
    request->mutable_player_ids()->Assign(playerIdList.begin(), playerIdList.end());
    OnlineManager::RequestAsync<Pb::Binaries>("Player.GetPlayersInfo", request, nullptr,
                                              [](std::uint16_t, const PacketBody&) {});
}

// The decoration comes first and the tank second, the reverse of the order in which the message is
// filled. Both are plain numbers, so a swap would compile unnoticed.
void ServiceUtil::EquipDecoration(std::int32_t id, std::int32_t tankid) {
    SendRequest<Pb::SetDecorationRequest>("Player.SetDecoration", [&](auto& request) {
        request.set_tank_id(tankid);
        request.set_decoration(id);
    });
}

void ServiceUtil::BuyGoods(std::int32_t goodsId, std::int32_t goodNum) { Buy(goodsId, goodNum, nullptr); }

// The address of the price is used only while Buy runs, which copies the list into the message, so
// a temporary list will do.
void ServiceUtil::BuyGoods(std::int32_t goodsId, std::int32_t goodNum, const ItemList& price) {
    Buy(goodsId, goodNum, &price);
}

void ServiceUtil::ChangeHallScene(std::int32_t iconId) {
    SendRequest<Pb::PbInt32>("Player.ChangeHallScene", [&](auto& request) { request.set_value(iconId); });
}

void ServiceUtil::SendGiftCode(const std::string& code) {
    SendRequest<Pb::GiftCodeRequest>("Player.GiftCode", [&](auto& request) { request.set_code(code); });
}

void ServiceUtil::GetShopInfo(const std::vector<std::int32_t>& ids) {
    SendRequest<Pb::GetShopInfoRequest>("Player.GetShopInfo", [&](auto& request) {
        request.mutable_shop_ids()->Assign(ids.begin(), ids.end());
    });
}

void ServiceUtil::GetInviteCodeAward(const std::string& code) {
    SendRequest<Pb::InviteCodeRequest>("Player.InviteCode", [&](auto& request) { request.set_code(code); });
}

// Sends the device's time and zone, and returns whether the request went out. Both functions may
// be null, as the callers below show.
bool ServiceUtil::ServerTimestamp(TimestampFunction success, ServiceConnection::ErrorFunction error) {
    const DateTime local = Date::ToLocalTime(DeviceNow());
    const Ptr<Pb::TimestampRequest> request = MakePtr<Pb::TimestampRequest>();
    request->mutable_time()->set_utc_offset(DeviceZone());
    request->mutable_time()->set_timestamp(Date::UnixTimestamp(local));
    // Noted just before sending, so that building the message doesn't count as travel time. A
    // further request overwrites it, so an answer is measured against the latest one.
    _timestampRequestAt = DeviceNow();
    return OnlineManager::RequestAsync<Pb::TimestampResponse>("System.Timestamp", request, std::move(success),
                                                              std::move(error));
}

// Uses the time request as a sign of life. Errors are swallowed, and the time of asking moves on
// as with any other time request.
void ServiceUtil::ProbeConnection() {
    if (OnlineManager::IsConnected()) ServerTimestamp(nullptr, [](std::uint16_t, const PacketBody&) {});
}

// Sets the server clock from an answer. A missing time, an impossible one and a late one are
// sorted out in turn, and each of them leaves the clock as it was.
void ServiceUtil::SeverTimestampResp(const Pb::TimestampInfo& time) {
    if (time.timestamp() <= 0) {
        logger->Error("The server didn't tell the time");
        return;
    }
    // The time counts as valid only if WithinCalendar gives it back unchanged.
    if (time.timestamp() != Date::WithinCalendar(time.timestamp()) || time.utc_offset() < -kFarthestZone ||
        time.utc_offset() > kFarthestZone) {
        logger->ErrorFormat("The server's time {0} in zone {1} is none", time.timestamp(), time.utc_offset());
        return;
    }
    // The server is taken to have read its clock half-way between request and answer. If the phone slept in
    // between, it is asked again.
    const std::int64_t now = DeviceNow();
    // An answer that took longer than the command's own time limit says too little about the
    // moment the server read its clock.
    if (now - _timestampRequestAt > OnlineManager::GetProtocol()->Cmd("System.Timestamp").Timeout) {
        ServerTimestamp();
        return;
    }
    // The server's time less the middle of asking and answering. Asked at 1000, answered at 1200
    // and told 5100, this gives (10200 - 1200 - 1000) / 2 = 4000, and the middle, 1100, plus 4000
    // is 5100 again. Halving comes last so that rounding happens only once.
    const std::int64_t difference = (2 * time.timestamp() - now - _timestampRequestAt) / 2;
    Date::SetServerClock(time.utc_offset(), difference);
    logger->InfoFormat("ServerTimeZone:{0} serverTimestamp:{1} loaclZone:{2}, diff:{3}", time.utc_offset(),
                       time.timestamp(), DeviceZone(), difference);
}

// Sends the version of the hotfix configuration that the client has. CatchUp starts with this, so
// a reconnect asks for it too.
void ServiceUtil::HotfixConfig() {
    OnlineManager::RequestAsync("System.GetHotfixConfig", ConfigManager::Instance()->HotfixConfigVersion);
}

void ServiceUtil::DoNewbieStep(std::int32_t step, const Ptr<google::protobuf::Message>& data) {
    SendRequest<Pb::DoNewbieStepRequest>("System.DoNewbieStep", [&](auto& request) {
        request.set_step(step);
        // The message is packed into bytes, so a step can carry any message type. Steps without
        // data pass null and send an empty field.
        request.set_data(data ? Protobuf::Serialize(*data) : "");
    });
}

void ServiceUtil::Cheat(const std::string& command, const std::string& data) {
    SendRequest<Pb::CheatRequest>("System.Cheat", [&](auto& request) {
        request.set_command(command);
        request.set_data(data);
    });
}

void ServiceUtil::SendGameFeedBack(std::int32_t questionType, const std::string& content) {
    SendRequest<Pb::FeedbackInfo>("System.Feedback", [&](auto& request) {
        // The language is added from the configuration, so callers give only the type and the
        // text.
        request.set_language(ConfigManager::Instance()->CurrentLanguageId);
        request.set_question_type(questionType);
        request.set_content(content);
    });
}

// Asks for a battle with the current tank. QueueRefused is posted here only when the request
// couldn't be sent at all; what the service answers isn't seen at this point.
void ServiceUtil::Queue(std::int32_t modeSlotId, std::int32_t battleId) {
    const bool isOnItsWay = SendRequest<Pb::QueueRequest>("Game.Queue", [&](auto& request) {
        request.set_model_slot_id(modeSlotId);
        request.set_battle_id(battleId);
        request.set_player_tank_id(PlayerData::Instance().CurrentTankEntityId());
    });
    if (!isOnItsWay) NotificationCenter::DefaultCenter().PostNotification("QueueRefused");
}

// FollowQueue calls this as well, when the service still has a player waiting who has already left
// the queue.
void ServiceUtil::Dequeue() { OnlineManager::RequestAsync("Game.Dequeue", nullptr); }

void ServiceUtil::AckSummarize(std::int64_t battleInstanceId) {
    // The id is passed as a bare number, without a message built around it.
    OnlineManager::RequestAsync("Game.AckSummarize", battleInstanceId);
}

// Asks for several reports in one request, in the order of the given ids.
void ServiceUtil::RequestBattleReports(const std::vector<std::int64_t>& instanceIdList) {
    SendRequest<Pb::GetBattleReportsRequest>("Game.GetBattleReports", [&](auto& request) {
        request.mutable_battle_instance_ids()->Assign(instanceIdList.begin(), instanceIdList.end());
    });
}

} // namespace Assets::Scripts::Service
