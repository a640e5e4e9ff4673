#pragma once

#include "data/config/RecordLists.h"
#include "proto/battle_report.pb.h"
#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListView.h"
#include "ui/match/report/BattleReportPresenter.h"

namespace Client::UI::BattleReport {

// The last battles, newest first. Once a login, the server is asked for those that the client hasn't seen.
class BattleReportController : public PanelController<BattleReportPresenter, MenuBaseController> {
public:
    void Initialize() override;
    void Refresh(Arguments& args) override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void GetBattleReportsSuccess();
    static bool IsOwnModel(const Pb::PbBattleReport& report); // its battle is in the tables
    void CreateBattleReport(const RecordList<Pb::PbBattleReport>& reports);
    void OnItemRefresh(const Engine::Ref<QRVListView::IUListItemView>& cell, const Value& data);
    void Close();

    Engine::Ref<QRVListView::IUListView> listView;
};

} // namespace Client::UI::BattleReport
