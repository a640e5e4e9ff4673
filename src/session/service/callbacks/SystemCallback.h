/*
 * Declares the handlers for the clock, the newbie steps, cheats, feedback and the hotfix
 * configuration. The configuration can come as an answer or as a push, with the same message type
 * for both.
 */
#pragma once

#include "proto/common.pb.h"
#include "proto/hotfix.pb.h"
#include "proto/system.pb.h"
#include "session/service/callbacks/HandlerBase.h"

namespace Assets::Scripts::Service::Callbacks {

// Answers and pushes of the service "System".
class SystemCallback : public HandlerBase {
public:
    void Timestamp(const Ptr<Pb::TimestampResponse>& response);
    void DoNewbieStep(const Ptr<Pb::DoNewbieStepResponse>& response);
    void Cheat(const Ptr<Pb::CheatResponse>& response);
    void Feedback(const Ptr<Pb::SimpleResponse>& response);
    void GetHotfixConfig(const Ptr<Pb::PbHotfixConfig>& config);
    void NotifyHotfixConfigChanged(const Ptr<Pb::PbHotfixConfig>& config);
    void Refused(const std::string& command) override;
};

} // namespace Assets::Scripts::Service::Callbacks
