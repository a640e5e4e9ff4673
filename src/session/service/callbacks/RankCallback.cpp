#include "session/service/callbacks/RankCallback.h"

#include "session/player/rank/PlayerRankData.h"

namespace Assets::Scripts::Service::Callbacks {

void RankCallback::GetRank(const Ptr<Pb::RankResponse>& response) {
    if (const auto request = Request<Pb::RankRequest>()) Player().RankData->SetRankData(response, *request);
    Post("GetRankDataSuccess", response && response->r_infos().is_partake());
}

void RankCallback::GetItemRank(const Ptr<Pb::GetItemRankResponse>& response) {
    if (Has(response)) Post("SetTankRank", response->rank());
}

} // namespace Assets::Scripts::Service::Callbacks
