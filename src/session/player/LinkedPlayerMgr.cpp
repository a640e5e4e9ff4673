/*
 * Keeps the records of online friends and group members in OnlinePlayers and refreshes them by
 * timer. Ask requests records for the listed ids, and Update applies such records, dropping
 * players who went offline and handing the rest of the news to FriendData and GroupData. A player
 * may be listed as a friend and as a member at once, so the end of one tie removes him only if the
 * other doesn't hold.
 */
#include "session/player/LinkedPlayerMgr.h"

#include <cstdlib>

#include "data/records/Enumerations.h"
#include "foundation/events/NotificationCenter.h"
#include "foundation/logging/Log.h"
#include "foundation/timing/TimerManager.h"
#include "foundation/util/Util.h"
#include "session/player/FriendData.h"
#include "session/player/PlayerData.h"
#include "session/player/PlayerRecords.h"
#include "session/player/group/GroupData.h"
#include "session/player/team/TeamData.h"
#include "session/service/OnlineManager.h"
#include "session/service/ServiceUtil.h"

namespace {

// Away counts as offline too, so such players leave the list.
bool IsOffline(const Pb::PlayerInfo& info) {
    const auto status = static_cast<PlayerStatus>(info.status());
    return status == PlayerStatus::Away || status == PlayerStatus::Offline;
}

bool IsOwn(const Pb::PlayerInfo& info) { return info.id() == PlayerData::OwnId(); }

bool IsInGroup(const Pb::PlayerInfo& info, std::int64_t groupId) {
    // Without the first test, a record with no group would read as group 0 and match that id.
    return info.has_joined_group() && info.joined_group().group_id() == groupId;
}

void PostChange() { NotificationCenter::DefaultCenter().PostNotification("UpdateLinkedPlayers"); }

} // namespace

// The timer's callback holds "this", so it must not outlive the object.
LinkedPlayerMgr::~LinkedPlayerMgr() { CancelInvoke(); }

std::vector<std::int64_t> LinkedPlayerMgr::OnlinePlayersIds() const {
    std::vector<std::int64_t> ids;
    for (const auto& [id, info] : OnlinePlayers)
        ids.push_back(id);
    return ids;
}

bool LinkedPlayerMgr::Apply(const Ptr<Pb::PlayerInfo>& info) {
    PlayerData::Instance().SetCups(*info);
    if (IsOffline(*info)) {
        OnlinePlayers.Erase(info->id());
        return false;
    }
    OnlinePlayers.Set(info->id(), info);
    return true;
}

void LinkedPlayerMgr::Update(const Ptr<Pb::Binaries>& bytes) {
    if (!bytes || bytes->items().empty()) return;
    PlayerData& player = PlayerData::Instance();
    RecordList<Pb::PlayerInfo> friends, members;
    for (const Ptr<Pb::PlayerInfo>& info : ReadPlayers(bytes->items())) {
        if (IsOwn(*info)) continue;
        // Apply does its work inside the argument of this log call. Taking the log line out would
        // stop the list from being updated.
        logger->DebugFormat(Apply(info) ? "report player {0} Online" : "report player {0} Offline",
                            info->name());
        // Offline players are passed on as well, so that their new status reaches both lists. A
        // friend in the same group goes into both.
        if (player.FriendData->IsFriend(info->id())) friends.push_back(info);
        if (IsInGroup(*info, player.GroupId())) members.push_back(info);
    }
    if (!friends.empty()) player.FriendData->UpdateFriendInfos(friends);
    if (!members.empty()) player.GroupData->UpdateMemberInfos(members);
    // Posted once, after all lists are updated, so that listeners see them in agreement.
    PostChange();
}

// Posts no event, unlike the overload above.
void LinkedPlayerMgr::Update(const RecordList<Pb::PlayerInfo>& list) {
    for (const Ptr<Pb::PlayerInfo>& info : list)
        if (!IsOwn(*info)) Apply(info);
}

void LinkedPlayerMgr::AddFriend(const Ptr<Pb::PlayerInfo>& info) {
    if (IsOwn(*info) || IsOffline(*info)) return;
    Apply(info);
    PostChange();
}

void LinkedPlayerMgr::RemoveFriend(std::int64_t playerId) {
    const Ptr<Pb::PlayerInfo>* info = OnlinePlayers.Find(playerId);
    // A former friend stays listed while his stored record shows him in the player's group.
    if (!info || IsInGroup(**info, PlayerData::Instance().GroupId())) return;
    OnlinePlayers.Erase(playerId);
    PostChange();
}

void LinkedPlayerMgr::AddGroupPlayer(const Ptr<Pb::PlayerInfo>& player) {
    PlayerData::Instance().SetCups(*player);
    // Counts as online whatever the status says: the next refresh corrects it.
    if (!IsOwn(*player) && OnlinePlayers.Add(player->id(), player)) PostChange();
}

void LinkedPlayerMgr::RemoveGroupPlayer(std::int64_t playerId) {
    if (PlayerData::Instance().FriendData->IsFriend(playerId)) return;
    OnlinePlayers.Erase(playerId);
    PostChange();
}

// Judges by the group in the stored records, and friends stay. With five listed, three of them in
// the group and one of those a friend, two leave and three remain.
void LinkedPlayerMgr::RemoveGroupPlayers(std::int64_t myGroupId) {
    const std::size_t before = OnlinePlayers.size();
    for (auto entry = OnlinePlayers.begin(); entry != OnlinePlayers.end();) {
        const bool leaves = IsInGroup(*entry->second, myGroupId) &&
                            !PlayerData::Instance().FriendData->IsFriend(entry->first);
        // Erase gives the next entry, so the loop must not advance again after it.
        entry = leaves ? OnlinePlayers.Erase(entry) : std::next(entry);
    }
    if (OnlinePlayers.size() != before) PostChange();
}

Ptr<Pb::PlayerInfo> LinkedPlayerMgr::SelectRecommendPlayer() const {
    const TeamData& team = *PlayerData::Instance().TeamData;
    RecordList<Pb::PlayerInfo> candidates;
    for (const auto& [id, info] : OnlinePlayers)
        if (!team.CheckInciteIdIsInclude(id) && !team.CheckIsIncludeId(id) && !team.GetPbTeamMember(id))
            candidates.push_back(info);
    return Util::RandomItem(candidates);
}

void LinkedPlayerMgr::InvokeRepeating(std::int32_t repeatTime, std::int64_t interval) {
    // Ends an earlier timer, so that at most one runs. With askedAt at 0, the first run is far
    // from the last request and isn't held back.
    CancelInvoke();
    askedAt = 0;
    timerId = TimerManager::Instance().AddRepeatTimer(
        OnlineManager::ServerNowTimestamp(), repeatTime, interval,
        [this, interval](const Value&, const Value&) { Ask(interval); });
}

void LinkedPlayerMgr::Ask(std::int64_t interval) {
    // After the phone has slept, the timer makes up for all missed runs at once. One request is enough.
    const std::int64_t now = OnlineManager::ServerNowTimestamp();
    // Half the interval leaves room for runs that come a little early: at 10000 ms, one after 9800
    // passes and one after 20 is dropped. The absolute value matters when the server's clock is
    // set back: 60000 ms backwards still passes, where a negative difference would block requests
    // until the clock caught up.
    if (OnlinePlayers.empty() || std::abs(now - askedAt) < interval / 2) return;
    askedAt = now;
    ServiceUtil::GetPlayersInfo(OnlinePlayersIds());
}

void LinkedPlayerMgr::CancelInvoke() {
    // An id of 0 means that no timer is set, so cancelling twice does no harm.
    if (timerId != 0) TimerManager::Instance().Remove(timerId);
    timerId = 0;
}
