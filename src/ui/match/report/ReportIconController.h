#pragma once

#include <vector>

#include "proto/battle_report.pb.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListItemView.h"
#include "ui/match/report/AccountIconController.h"
#include "ui/match/report/ReportIconPresenter.h"

namespace Client::UI::BattleReport {

// One battle in the list of reports, with all who fought it.
class ReportIconController : public PanelController<ReportIconPresenter, QRVListView::IUListItemView> {
public:
    Engine::Vector2 GetItemSize(const Value& data) override;
    void SetReportData(const Ptr<Pb::PbBattleReport>& report);
    void ProcessUserInput(const std::string&, Arguments&) override {}

private:
    void SetBattleNameInfo(const Pb::PbBattleReport& report);
    void CreateBattleIcon(const Pb::PbBattleReport& report);
    // First the player himself, then his side, then the others. Players whose tank is unknown are left out.
    static std::vector<VS::BattleData> Rows(const Pb::PbBattleReport& report);

    std::vector<Engine::Ref<AccountIconController>> accountList;
};

} // namespace Client::UI::BattleReport
