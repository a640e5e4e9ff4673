/*
 * Keeps battle reports in one list, told apart by the battle's instance id. Stored reports and
 * single new ones both pass through RemoveMoreBattleReport after they are added, which restores
 * the order and the length limit.
 */
#include "session/player/BattleReportData.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "foundation/logging/Log.h"
#include "rules/records/GameTool.h"

std::int32_t BattleReportData::maxReportNum() const {
    return ConfigManager::Instance()->GetOption("battle_report_limit", 0);
}

std::vector<std::int64_t> BattleReportData::GetInstanceIdList() const {
    std::vector<std::int64_t> ids;
    for (const Ptr<Pb::PbBattleReport>& report : battleReports)
        ids.push_back(report->channel().battle_instance_id());
    return ids;
}

bool BattleReportData::BattleReportExist(std::int64_t battleInstanceId) const {
    return std::ranges::any_of(battleReports, [&](const auto& report) {
        return report->channel().battle_instance_id() == battleInstanceId;
    });
}

void BattleReportData::SetPlayerBattleReports(const Ptr<Pb::GetBattleReportsResponse>& battleReport) {
    if (!battleReport) return;
    for (const Pb::PbData& data : battleReport->reports()) {
        // Caught for each report, so that an unreadable entry costs only itself and the rest still
        // load.
        try {
            const auto report = GameTool::Deserialize<Pb::PbBattleReport>(data);
            if (!BattleReportExist(report->channel().battle_instance_id())) battleReports.push_back(report);
        } catch (const std::exception& e) {
            logger->Error("A battle report can't be read", e);
        }
    }
    RemoveMoreBattleReport();
}

void BattleReportData::AddPlayerBattleReport(const Ptr<Pb::PbBattleReport>& battleReport) {
    battleReports.insert(battleReports.begin(), battleReport);
    RemoveMoreBattleReport();
}

void BattleReportData::RemoveMoreBattleReport() {
    // Sorted before the cut, so that the oldest go: with a limit of 2, end times 5, 9 and 7 leave
    // 9 and 7.
    std::ranges::stable_sort(battleReports, std::greater(),
                             [](const auto& report) { return report->channel().end_at(); });
    // A negative limit counts as 0. Cast directly, -1 would become the largest size and nothing
    // would be cut.
    const auto limit = static_cast<std::size_t>(std::max(maxReportNum(), 0));
    if (battleReports.size() > limit) battleReports.resize(limit);
}
