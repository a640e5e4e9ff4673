/*
 * Fills a row with one player of a finished battle: texts and badges through the presenter, the
 * tank through a card of its own. FlushTankInfoData keeps the entry, from which ShowTank and Click
 * read later.
 */
#include "ui/match/report/AccountIconController.h"

#include "data/config/ConfigManager.h"
#include "engine/core/EngineLog.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/match/end/ReportEntries.h"

namespace Client::UI::BattleReport {

void AccountIconController::FlushTankInfoData(const VS::BattleData& entry, bool showMvp, bool showStars,
                                              IconClick callback) {
    // Stored first, because ShowTank below takes the tank, level and cups from it.
    battleData = entry;
    IconClickFunc = std::move(callback);
    Presenter().ShowPlayer(VS::NameOf(entry, entry.isAllience), showMvp);
    Presenter().ShowTank(entry.tankLv, entry.tankCups);
    Presenter().ShowStars(showStars, entry.starNum);
    ShowTank();
}

void AccountIconController::ShowTank() {
    // The card is made on the first fill and reused when the row gets another player.
    if (!tankCardCtrl) tankCardCtrl = ClientUtil::CreateTankCard(Presenter().TankParent());
    const Ptr<TankPrototype> tank = ConfigManager::Instance()->GetTank(battleData.tankId);
    if (!tank) {
        Engine::EngineLog::Error("tank数据查找不到：{0}", battleData.tankId);
        return;
    }
    tankCardCtrl->SetPlayerInfoTankData(tank, true, battleData.tankLv, battleData.tankCups);
    tankCardCtrl->GetObject()->SetActive(true);
}

void AccountIconController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<AccountIconController> commands{{"IconClick", &AccountIconController::Click}};
    commands.Run(*this, command, args);
}

void AccountIconController::Click() {
    // An empty callback is allowed and makes the icon inert.
    if (IconClickFunc) IconClickFunc(battleData.playerId, GetObject()->Position());
}

} // namespace Client::UI::BattleReport
