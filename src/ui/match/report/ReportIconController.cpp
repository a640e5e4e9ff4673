/*
 * Draws one battle report as a cell: the title, the player's own result, the end time and a row
 * for each player. SetReportData drives it all, while GetItemSize works from the data alone. Rows
 * picks and orders the players, and CreateBattleIcon spreads them over row controllers that are
 * kept from one report to the next.
 */
#include "ui/match/report/ReportIconController.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "data/records/battles/Survival.h"
#include "session/player/PlayerData.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/match/end/BattleTitle.h"
#include "ui/match/end/ReportEntries.h"

namespace Client::UI::BattleReport {

Engine::Vector2 ReportIconController::GetItemSize(const Value& data) {
    const auto& report = *data.As<Ptr<Pb::PbBattleReport>>();
    const bool isBoss = ClientUtil::GetModelType(report.channel().battle_id()) == BattleModeId::Boss;
    // Boss battles get a lower cell, 620 against 815.
    return {2025, isBoss ? 620 : 815};
}

void ReportIconController::SetReportData(const Ptr<Pb::PbBattleReport>& report) {
    SetBattleNameInfo(*report);
    const Pb::PbPersonalBattleRecord& own = report->personal();
    Presenter().SetBattleResult(own.result(), own.rewards().cups(), own.rank());
    Presenter().ShowBattleEndTime(report->channel().end_at());
}

void ReportIconController::SetBattleNameInfo(const Pb::PbBattleReport& report) {
    const Account::BattleTitle battle(report.channel().battle_id());
    Presenter().SetBattleNameInfo(battle);
    CreateBattleIcon(report);
}

void ReportIconController::CreateBattleIcon(const Pb::PbBattleReport& report) {
    const std::int32_t mode = ClientUtil::GetModelType(report.channel().battle_id());
    const bool hasBest = !IsSurvival(mode);
    // 0 stands for no best player, which is how battles in the storm are shown; the test for 0
    // below keeps an entry with id 0 from getting the badge.
    const std::int64_t best = hasBest ? report.channel().mvp_player_id() : 0;
    const std::vector<VS::BattleData> rows = Rows(report);
    for (std::size_t i = 0; i < rows.size(); ++i) {
        // Rows are added only when the kept ones run out, one for each step of i.
        if (i == accountList.size()) accountList.push_back(Presenter().AddRow());
        accountList[i]->GetObject()->SetActive(true);
        accountList[i]->FlushTankInfoData(rows[i], best != 0 && best == rows[i].playerId,
                                          mode == BattleModeId::Hunt, [](std::int64_t, const auto&) {});
    }
    // Left from a longer report: after 6 rows, a report with 2 hides those at 2 to 5.
    for (std::size_t i = rows.size(); i < accountList.size(); ++i)
        accountList[i]->GetObject()->SetActive(false);
}

std::vector<VS::BattleData> ReportIconController::Rows(const Pb::PbBattleReport& report) {
    const std::int64_t own = PlayerData::OwnId();
    const auto& members = report.channel().members();
    const auto player = std::ranges::find(members, own, &Pb::PbBattleMember::player_id);
    // If the player isn't among the members, those with alliance 0 count as his side.
    const std::int32_t side = player == members.end() ? 0 : player->alliance();
    std::vector<VS::BattleData> rows;
    for (const Pb::PbBattleMember& member : members) {
        // A member whose tank isn't in the tables gets no row, since no card could be drawn for
        // him.
        if (!ConfigManager::Instance()->GetTank(member.tank_id())) continue;
        rows.push_back(Account::EntryOf(member));
        rows.back().isAllience = member.alliance() == side;
    }
    // Puts the player first, then his side, then the rest, and keeps the report's order within
    // each group: opponent A, ally B, player, ally C becomes player, B, C, A.
    std::ranges::stable_sort(rows, {}, [own](const VS::BattleData& row) {
        return row.playerId == own ? 0 : row.isAllience ? 1 : 2;
    });
    return rows;
}

} // namespace Client::UI::BattleReport
