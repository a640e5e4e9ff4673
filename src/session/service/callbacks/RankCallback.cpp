#include "session/service/callbacks/RankCallback.h"

#include "session/player/rank/PlayerRankData.h"

namespace Assets::Scripts::Service::Callbacks {

void RankCallback::GetRank(const Ptr<Pb::RankResponse>& response) {
    const auto request = Request<Pb::RankRequest>();
    if (request) Player().RankData->SetRankData(response, *request);
    TellRanks(request, response && response->r_infos().is_partake());
}

void RankCallback::TellRanks(const Ptr<Pb::RankRequest>& request, bool isPartake) {
    // The tank is the second parameter, after the season.
    const std::int64_t tankId = request && request->params_size() > 1 ? request->params(1) : 0;
    Post("GetRankDataSuccess", isPartake, request ? request->rank_id() : 0, tankId);
}

void RankCallback::GetItemRank(const Ptr<Pb::GetItemRankResponse>& response) {
    if (Has(response)) Post("SetTankRank", response->rank());
}

// Ends the waiting of a screen, which then shows no leaderboard. It doesn't say that the player isn't on it,
// since that isn't known.
void RankCallback::Refused(const std::string& command) {
    if (command == "GetRank") TellRanks(Request<Pb::RankRequest>(), true);
}

} // namespace Assets::Scripts::Service::Callbacks
