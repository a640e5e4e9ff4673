#include "session/service/callbacks/RankCallback.h"

#include "session/player/rank/PlayerRankData.h"

namespace Assets::Scripts::Service::Callbacks {

void RankCallback::GetRank(const Ptr<Pb::RankResponse>& response) {
    const auto request = Request<Pb::RankRequest>();
    if (request) Player().RankData->SetRankData(response, *request);
    // After the season comes the tank.
    const std::int64_t tankId = request && request->params_size() > 1 ? request->params(1) : 0;
    Post("GetRankDataSuccess", response && response->r_infos().is_partake(), request ? request->rank_id() : 0,
         tankId);
}

void RankCallback::GetItemRank(const Ptr<Pb::GetItemRankResponse>& response) {
    if (Has(response)) Post("SetTankRank", response->rank());
}

} // namespace Assets::Scripts::Service::Callbacks
