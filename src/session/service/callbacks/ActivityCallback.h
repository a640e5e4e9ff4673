#pragma once

#include <string>

#include "proto/activity.pb.h"
#include "proto/common.pb.h"
#include "session/service/callbacks/HandlerBase.h"

namespace Assets::Scripts::Service::Callbacks {

// Answers and pushes of the service "Activity". The device keeps the configuration by its version, so that
// the service sends it only once.
class ActivityCallback : public HandlerBase {
public:
    void GetActivityConfig(const Ptr<Pb::PbActivityConfigResponse>& response);
    void ReceiveActivityReward(const Ptr<Pb::ReceiveActivityRewardResponse>& response);
    void BuyGrowthFund(const Ptr<Pb::SimpleResponse>& response);
    void Refused(const std::string& command) override;

    void GetActivityInfo(const Ptr<Pb::PlayerActivitys>& activitys);
    void ActivityChanged(const Ptr<Pb::PlayerActivitys>& activitys);

private:
    void Install(const std::string& deflated); // throws for broken bytes, and changes nothing then
    void TakeNew(const Pb::PbActivityConfigResponse& response);
    void TakeStored();

    bool isAnalysisData = false; // a configuration was installed
};

} // namespace Assets::Scripts::Service::Callbacks
