/*
 * Declares the handlers that bring answers about the season, its pass and its task rewards into
 * the player's season data and on to the screens.
 */
#pragma once

#include "proto/common.pb.h"
#include "proto/season.pb.h"
#include "session/service/callbacks/HandlerBase.h"

namespace Assets::Scripts::Service::Callbacks {

// Answers of the service "Season".
class SeasonCallback : public HandlerBase {
public:
    void GetSeason(const Ptr<Pb::GetSeasonResponse>& response);
    void ReceiveBattlePassReward(const Ptr<Pb::BattlePassRewardResponse>& response);
    // The response may be null here and in ReceiveTaskCountReward, because Refused calls both that
    // way.
    void BuyPremiumBattlePass(const Ptr<Pb::SimpleResponse>& response);
    void BuyBattlePassLevel(const Ptr<Pb::SimpleResponse>& response);
    void ReceiveTaskCountReward(const Ptr<Pb::TaskCountRewardResponse>& response);
    void OneClickReceive(const Ptr<Pb::SeasonOneClickResponse>& response);
    void OneClickBattlePass(const Ptr<Pb::SeasonOneClickPassResponse>& response);
    void Refused(const std::string& command) override;
};

} // namespace Assets::Scripts::Service::Callbacks
