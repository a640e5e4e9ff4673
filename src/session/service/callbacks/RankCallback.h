/*
 * Hands leaderboard answers to the player's rank data and to the screens. An answered and a
 * refused GetRank both end in TellRanks, so the waiting screen hears of either.
 */
#pragma once

#include "proto/rank.pb.h"
#include "session/service/callbacks/HandlerBase.h"

namespace Assets::Scripts::Service::Callbacks {

// Answers of the service "Rank".
class RankCallback : public HandlerBase {
public:
    void GetRank(const Ptr<Pb::RankResponse>& response);
    void GetItemRank(const Ptr<Pb::GetItemRankResponse>& response);
    void Refused(const std::string& command) override;

private:
    void TellRanks(const Ptr<Pb::RankRequest>& request, bool isPartake);
};

} // namespace Assets::Scripts::Service::Callbacks
