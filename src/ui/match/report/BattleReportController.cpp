/*
 * Shows the player's battle reports, from what the client already holds and then from the server's
 * answer. Refresh draws the known reports at once and sends a request if one is needed; the
 * GetBattleReportsSuccess notification draws the list again. Both ways pass through the same
 * filter, so a report whose battle isn't in the tables gets no cell.
 */
#include "ui/match/report/BattleReportController.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "session/player/BattleReportData.h"
#include "session/player/PlayerData.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/match/report/ReportIconController.h"

namespace Client::UI::BattleReport {

void BattleReportController::Initialize() {
    NotificationCenter::DefaultCenter().AddObserver(this, "GetBattleReportsSuccess",
                                                    &BattleReportController::GetBattleReportsSuccess);
}

void BattleReportController::Refresh(Arguments&) {
    BattleReportData& reports = *PlayerData::Instance().ReportData;
    if (reports.GetPlayerBattleReport().empty())
        Presenter().ShowNothing(); // only the answer tells whether he has fought
    else
        GetBattleReportsSuccess();
    // Having asked before is enough only if there are reports to show. With IsSendMsg set and 3
    // reports held this returns; with none it asks again each time the menu opens.
    if (reports.IsSendMsg && !reports.GetPlayerBattleReport().empty()) return;
    // The list of known ids goes along with the request.
    ServiceUtil::RequestBattleReports(reports.GetInstanceIdList());
    reports.IsSendMsg = true;
}

void BattleReportController::GetBattleReportsSuccess() {
    RecordList<Pb::PbBattleReport> shown;
    std::ranges::copy_if(PlayerData::Instance().ReportData->GetPlayerBattleReport(),
                         std::back_inserter(shown), [](const auto& report) { return IsOwnModel(*report); });
    CreateBattleReport(shown);
}

bool BattleReportController::IsOwnModel(const Pb::PbBattleReport& report) {
    return ConfigManager::Instance()->GetBattle(report.channel().battle_id()) != nullptr;
}

void BattleReportController::CreateBattleReport(const RecordList<Pb::PbBattleReport>& reports) {
    // The filter may have left nothing although reports are held, in which case the notice for an
    // empty list appears.
    Presenter().ShowList(!reports.empty());
    if (reports.empty()) return;
    listView->SetData(QRVListView::MakeListData(reports),
                      [this](const auto& cell, const Value& data) { OnItemRefresh(cell, data); });
}

void BattleReportController::OnItemRefresh(const Engine::Ref<QRVListView::IUListItemView>& cell,
                                           const Value& data) {
    cell->Get<ReportIconController>()->SetReportData(data.As<Ptr<Pb::PbBattleReport>>());
}

void BattleReportController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<BattleReportController> commands{{"close", &BattleReportController::Close}};
    commands.Run(*this, command, args);
}

void BattleReportController::Close() { MainUIMenuManager::Instance().Back(true); }

} // namespace Client::UI::BattleReport
