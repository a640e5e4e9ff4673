#pragma once

#include <cstdint>
#include <vector>

#include "data/config/RecordLists.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ptr.h"
#include "proto/common.pb.h"
#include "proto/player.pb.h"

// Which friends and members of the army group are online. Changes are posted as "UpdateLinkedPlayers". Main
// thread only.
class LinkedPlayerMgr {
public:
    LinkedPlayerMgr() = default;
    LinkedPlayerMgr(const LinkedPlayerMgr&) = delete;
    LinkedPlayerMgr& operator=(const LinkedPlayerMgr&) = delete;
    ~LinkedPlayerMgr();

    std::vector<std::int64_t> OnlinePlayersIds() const;
    std::int32_t OnlinePlayerCount() const { return static_cast<std::int32_t>(OnlinePlayers.size()); }

    void Update(const Ptr<Pb::Binaries>& bytes);
    void Update(const RecordList<Pb::PlayerInfo>& list);
    void AddFriend(const Ptr<Pb::PlayerInfo>& info);
    void RemoveFriend(std::int64_t playerId);
    void AddGroupPlayer(const Ptr<Pb::PlayerInfo>& player);
    void RemoveGroupPlayer(std::int64_t playerId);
    void RemoveGroupPlayers(std::int64_t myGroupId);

    // Somebody online who can be invited into the team, or none.
    Ptr<Pb::PlayerInfo> SelectRecommendPlayer() const;

    // Asks for fresh records, "repeatTime" times (-1: until cancelled), every "interval" ms.
    void InvokeRepeating(std::int32_t repeatTime, std::int64_t interval);
    void CancelInvoke();
    void ResetPlayerTeamInfo() {} // for scripts to replace

    OrderedMap<std::int64_t, Ptr<Pb::PlayerInfo>> OnlinePlayers; // never the player himself

private:
    bool Apply(const Ptr<Pb::PlayerInfo>& info); // gives whether that player is online

    void Ask(std::int64_t interval);

    std::int64_t timerId = 0;
    std::int64_t askedAt = 0; // ms since 1970 on the server's clock
};
