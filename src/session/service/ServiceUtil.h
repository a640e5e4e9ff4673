#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "data/records/Enumerations.h"
#include "data/records/items/ItemList.h"
#include "data/records/items/ItemPrototype.h"
#include "engine/core/Ptr.h"
#include "proto/player.pb.h"
#include "proto/season.pb.h"
#include "proto/system.pb.h"
#include "proto/team.pb.h"
#include "session/net/ServiceConnection.h"

namespace Pb {
class MailIds;
class TextMessage;
} // namespace Pb

namespace Assets::Scripts::Service {

// One operation for each command of the game service; screens send nothing on their own. The answer reaches
// the method of that name in the callback class of its service. Operations that return a bool give false when
// the connection is down, after telling the player. Requests of a closed feature aren't sent. Main thread
// only. Numbers named like an enumeration of the messages take its values. Mail, chat, friends, groups and
// teams stand in SocialRequests.cpp; seasons, tasks, leaderboards and activities in SeasonRequests.cpp.
class ServiceUtil {
public:
    // --- Player
    static void SendReady(); // does nothing once it was answered; also fetches what the red dots depend on
    static void CatchUp(); // fetches what has changed while the connection was lost, and updates open screens
    static void UpgradeItem(std::int32_t itemId);
    static void UpgradeItem(const ItemPrototype& data);
    static void SetEquippedTank(std::int32_t tankId);
    static void UpdateNickName(const std::string& myname);
    static void EquipEquipment(std::int32_t shipId, std::int32_t index, std::int32_t itemId);
    static void SetCrewOffice(std::int32_t tankid, std::int32_t crewid);
    static void ReceiveGrowthReward(std::int32_t Id);
    static void SetBattleExpression(std::int32_t tankId, const std::vector<std::int32_t>& expressionList);
    static void ShareSuccess();
    static void OpenNewModel(std::int32_t slotModelId);
    static void ModeSlotRewardRequest(std::int32_t slotModelId);
    static void ChangePlayerAvatar(std::int32_t avatarId);
    static void OpenBattleBox(std::int32_t chestid);
    static void OpenTokenBox(std::int32_t index);
    static void GetPlayersStatistics();
    static void SendSearchFriend(const std::string& Query);
    static void RequestFriendInfo(std::int64_t playerId);
    // Screens ask every few seconds, so the player sees no sign of it, not even without a connection.
    static void GetPlayersInfo(const std::vector<std::int64_t>& playerIdList);
    static void EquipDecoration(std::int32_t id, std::int32_t tankid);
    static void BuyGoods(std::int32_t goodsId, std::int32_t goodNum);
    // The service refuses this when the price of one piece has changed.
    static void BuyGoods(std::int32_t goodsId, std::int32_t goodNum, const ItemList& price);
    static void ChangeHallScene(std::int32_t iconId);
    static void SendGiftCode(const std::string& code);
    static void GetShopInfo(const std::vector<std::int32_t>& ids);
    static void GetInviteCodeAward(const std::string& code);

    // --- System
    using TimestampFunction = std::function<void(const Ptr<Pb::TimestampResponse>&)>;
    // False when it can't be sent; then neither function is called.
    static bool ServerTimestamp(TimestampFunction success = nullptr,
                                ServiceConnection::ErrorFunction error = nullptr);
    // For screens that wait for a push: has the connection replaced if it has died unnoticed.
    static void ProbeConnection();
    // Sets the server's clock from the answer to the last ServerTimestamp, unless the time is impossible.
    // Asks again when the answer is too old.
    static void SeverTimestampResp(const Pb::TimestampInfo& time);
    static void HotfixConfig();
    static void DoNewbieStep(std::int32_t step, const Ptr<google::protobuf::Message>& data = nullptr);
    static void Cheat(const std::string& command, const std::string& data);
    static void SendGameFeedBack(std::int32_t questionType, const std::string& content);

    // --- Game
    static void Queue(std::int32_t modeSlotId, std::int32_t battleId);
    static void Dequeue();
    static void AckSummarize(std::int64_t battleInstanceId);
    static void RequestBattleReports(const std::vector<std::int64_t>& instanceIdList);

    // --- Mail and Notice
    static void GetMailHeadList();
    static void GetMailBodyList(const std::vector<std::string>& mailids);
    static void DeleteMail(const std::string& id);
    static void OpenMailEnclosure(const std::string& id);
    static void ReceivedMail(const Ptr<Pb::MailIds>& mailids);
    static void GetAllNoticeList();

    // --- Chat and Friend
    static void GetChatMessages(ChannelKind kind, std::int64_t key, std::int64_t time);
    static bool SendChatMessage(const Ptr<Pb::TextMessage>& message);
    static void SendGetFriends();
    // If that player has invited this one, his invitation is accepted instead.
    static bool SendInvitation(std::int64_t playerId, std::int32_t source); // InvitationSourceType
    static bool SendHandleInvitation(std::int64_t playerId, std::int32_t handleType);
    static void SendRemoveFriend(std::int64_t playerId);
    static void SendRecommendFriend();
    static void GetFrindPlayersInfo(const std::vector<std::int64_t>& playerIdList);

    // --- Group
    static void GetRecommendGroups();
    static void GetGroupApplyList();
    static void SeachGroup(const std::string& groupName);
    static void GetGroupDetail(std::int64_t groupId);
    static bool CreateGroup(const std::string& groupName, std::int32_t BadgeId, const std::string& des,
                            std::int32_t statusId, std::int64_t memberCups);
    static void ModifyGroupData(std::int64_t groupId, std::int32_t badgeId, const std::string& detail,
                                std::int32_t statusId, std::int64_t memberCups);
    static void ModifyGroupName(std::int64_t groupId, const std::string& name, std::int32_t changeTimes);
    static bool ApplyJoinGroup(std::int64_t groupId, const std::string& detail);
    static bool HandleGroupApply(std::int64_t groupId, std::int64_t groupmsgId, std::int64_t memberId,
                                 bool result);
    static bool KickGroupMember(std::int64_t memberId);
    static bool QuitGroup(std::int64_t groupId);
    static bool AppointGroupMember(std::int32_t msgType, std::int64_t groupId, std::int64_t memberId,
                                   std::int32_t roleId); // GroupMsgType, RoleId
    static void GetGroupNotices();
    static void SendGroupNotice(const std::string& des);
    static void GetGroupProfile(std::int64_t groupId);

    // --- Rank
    static void GetRank(std::int32_t rankId, std::int32_t tankId);
    static void GetItemRankRequest(std::int32_t rankId, const Pb::PlayerSeasonData& seasonId,
                                   std::int32_t tankId, std::int64_t playerid);

    // --- Season and Task
    static void GetSeasonInfo();
    static void ReceiveBattlePassReward(bool PremiumBatlePass, std::int32_t level);
    static void BuyPremiumBattlePass();
    static void BuyBattlePassLevel(std::int32_t level);
    static void GetExtraBoxAward(std::int32_t week, std::int32_t index, std::int32_t taskType);
    static void OneClickBattlePass(std::int32_t seasonId);
    static void SeasonTaskOneKeyGet();
    static void GetTaskInfo();
    static void ReceiveTaskReward(std::int32_t val);

    // --- Team
    static bool CreateTeam(const Pb::PbTeamModle& model, const Ptr<Pb::PbTeamInvitation>& pbTeam,
                           const Pb::PbTeamMember& teamMember);
    static bool SendTeamInvitation(std::int64_t playerId, const std::string& playerName,
                                   std::int64_t InvitedAt, std::int32_t avatar, std::int32_t cups);
    static void CancelTeamInvitation(std::int64_t playerId);
    static void RefuseTeamInvitation(std::int64_t playerId, bool isAdd);
    static void AgreeTeamInvitation(std::int64_t playerId, const Pb::PbEquipedTank& pbEquiped);
    static void KickTeamMember(std::int64_t playerId);
    static bool LeaveTeam();
    static bool SetTeamStatus(std::int32_t val); // 1: ready
    static void ChangeTeamModel(std::int32_t modelSoldId, std::int32_t battleId);
    static bool ApplyTeamJoin(std::int64_t playerId, const std::string& playerName, std::int64_t applyAt,
                              std::int32_t avatar, std::int32_t cups);
    static void HandleTeamApplicaton(std::int64_t playerId, bool isAgree);
    static void CancelTeamApplicaton(std::int64_t val);
    static void GetTeamInfo();
    static void TeamDequeue();
    static void ContinueQueue(std::int32_t val);

    // --- Activity
    static void GetActivityConfig();
    static void GetActivityReward(std::int32_t activityId, std::int32_t ActivitySubId);
    static void BuyGrowthFund();

private:
    static void GetRedpointData();

    static std::int64_t _timestampRequestAt; // ms since 1970, when the last request for the time was sent
};

} // namespace Assets::Scripts::Service

using Assets::Scripts::Service::ServiceUtil;
