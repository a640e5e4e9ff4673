#pragma once

#include <string>

#include "proto/battle_report.pb.h"
#include "proto/common.pb.h"
#include "proto/match.pb.h"
#include "session/service/callbacks/HandlerBase.h"

namespace Assets::Scripts::Service::Callbacks {

// The way from the hall into a battle, and what the battle brought.
class GameCallback : public HandlerBase {
public:
    void Queue(const Ptr<Pb::QueueResponse>& response);
    void Dequeue(const Pb::SimpleResponse&) {}
    void NotifyMatchStatistics(const Ptr<Pb::BattleMatchStatistics>& push);
    // The player is assigned to a battle, and taken there when no match screen is waiting for it.
    void NotifyGo(const Ptr<Pb::GameGo>& push);
    // The report comes again until it is acknowledged, and counts only once.
    void NotifySummarize(const Ptr<Pb::PbBattleReport>& report);
    void GetBattleReports(const Ptr<Pb::GetBattleReportsResponse>& response);
    void GetGo(const std::string&) {}
    void CancleNotify() {}
    void Refused(const std::string& command) override;

private:
    static void CountCups(const Pb::PbBattleReport& report);
    static void CountItems(const Pb::PbBattleRewards& rewards);
};

} // namespace Assets::Scripts::Service::Callbacks
