/*
 * Leads the player from the match queue into a battle and takes in its result. Match statistics
 * are only handed on to the screens as events. NotifyGo stores the assignment in PlayerData, and
 * NotifySummarize compares a later report with it to decide whether the battle on screen is the
 * one to end. What a report brings is written to the player's ReportData and to the tank he used.
 */
#include "session/service/callbacks/GameCallback.h"

#include <algorithm>
#include <utility>

#include "battle/session/BattleManager.h"
#include "data/records/items/ItemIds.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "foundation/logging/Log.h"
#include "foundation/util/Numbers.h"
#include "foundation/util/Protobuf.h"
#include "program/GameManager.h"
#include "session/net/ErrorCodes.h"
#include "session/player/BattleReportData.h"
#include "session/player/team/TeamData.h"
#include "session/service/OnlineManager.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/hall/guide/GameTutorialManager.h"

using Client::GameManager;
using Client::GameTutorialManager;
using Client::Battle::BattleManager;
using Client::UI::MainUIMenuManager;

namespace Assets::Scripts::Service::Callbacks {

void GameCallback::Queue(const Ptr<Pb::QueueResponse>& response) {
    logger->Debug("Queue Return");
    // The statistics travel as serialized bytes inside the answer. OrEmpty keeps an answer without
    // a body from being dereferenced as null, and the screen gets the same event as from the push
    // below.
    const auto statistics =
        Protobuf::Deserialize<Pb::BattleMatchStatistics>(OrEmpty(response)->match_statistics_bytes());
    Post("UpdateMatchStatistics", statistics);
}

void GameCallback::NotifyMatchStatistics(const Ptr<Pb::BattleMatchStatistics>& push) {
    if (!Has(push)) return;
    logger->DebugFormat("NotifyMatchStatistics PlayerCount:{0}", push->player_count());
    Post("UpdateMatchStatistics", push);
}

void GameCallback::NotifyGo(const Ptr<Pb::GameGo>& push) {
    if (!Has(push)) return;
    const auto battleOf = [](const Pb::GameGo& go) { return go.channel().battle_instance_id(); };
    // The new push is stored before it is compared, so even a repeat that is dropped below leaves
    // its content here for NotifySummarize. On the first push known is null and the test lets it
    // through.
    const Ptr<Pb::GameGo> known = std::exchange(Player().GameGo, push);
    // The push may come again while the player is on his way into the battle.
    if (known && battleOf(*known) == battleOf(*push) && !IsInHall()) return;
    Player().TeamData->isQueued = false;
    // The program may have been restarted since it entered the queue, and not know the battle.
    Player().BattleId = push->channel().battle_id();
    MainUIMenuManager& menus = MainUIMenuManager::Instance();
    menus.CloseAllUI(MenuType::MatchUI);
    // If the match screen is still active, it gets the event and nothing is loaded here. Otherwise
    // the battle is entered at once, the newbie battle through a loading scene of its own.
    if (menus.CheckUIActive(MenuType::MatchUI))
        Post("MatchSuccess");
    else if (push->channel().battle_id() == GameTutorialManager::Constants::NewbieBattleId)
        Engine::World::Current().GetScenes().Load("BattleTutorialLoadingScene");
    else
        GameManager::Instance()->EnterBattle();
}

void GameCallback::NotifySummarize(const Ptr<Pb::PbBattleReport>& report) {
    if (!Has(report)) return;
    const std::int64_t battle = report->channel().battle_instance_id();
    // The acknowledgement goes out before the test for repeats: a report that comes again shows
    // that the earlier one may not have arrived.
    ServiceUtil::AckSummarize(battle);
    BattleReportData& reports = *Player().ReportData;
    // Nothing may be counted before this line, because CountCups adds to the tank's present number
    // and a second pass would add the same cups twice.
    if (!reports.BeginResult(battle) || reports.BattleReportExist(battle)) return;
    CountCups(*report);
    reports.AddPlayerBattleReport(report);
    const Ptr<Pb::GameGo>& assigned = Player().GameGo;
    // A report of battle 7 that arrives while the player is assigned to battle 8 is counted, but
    // doesn't end battle 8.
    if (GameManager::IsInGameScene() && assigned && assigned->channel().battle_instance_id() == battle) {
        logger->ErrorFormat("BattleManager {0} End Battle", battle);
        BattleManager::Instance->EndBattle();
        Post("BattleEnd", report);
    }
    CountItems(report->personal().rewards());
    if (IsInHall()) Post("FlushTeamMember"); // his team card in the hall shows the tank's cups
}

void GameCallback::CountCups(const Pb::PbBattleReport& report) {
    const std::int64_t own = Player().Info()->id();
    const auto& members = report.channel().members();
    const auto member =
        std::ranges::find_if(members, [own](const auto& each) { return each.player_id() == own; });
    // Without the player among the members his tank is unknown, and the cups in ReportData stay as
    // they were too.
    if (member == members.end()) return;
    const std::int32_t cups = report.personal().rewards().cups();
    // If the battle ended before the last sign-in, the tank's cups include its result already.
    const std::int64_t end = report.channel().end_at();
    // With an end at 100 and a sign-in at 200 the cups are left alone; with a sign-in at 50 they
    // are added. An end of 0 counts as unknown, so they are added then as well. ReportData gets
    // the battle's cups in either case.
    const bool hasThem = end > 0 && end < Player().Info()->last_login_at();
    if (const Ptr<TankEntity> tank = Player().ItemEntities->GetTank(member->tank_id()); tank && !hasThem)
        tank->Cups(SaturatingSum(tank->Cups(), cups));
    Player().ReportData->SetTankCups(cups);
}

void GameCallback::CountItems(const Pb::PbBattleRewards& rewards) {
    const auto countOf = [&](std::int32_t id) {
        const auto found =
            std::ranges::find_if(rewards.items(), [id](const auto& item) { return item.id() == id; });
        // An item that isn't listed gives 0, so both setters below overwrite the numbers of the
        // battle before. Of several entries with the same id, the first is taken.
        return found == rewards.items().end() ? 0 : found->value();
    };
    Player().ReportData->SetPlayerAwardCups(countOf(ItemId::Tokens));
    Player().ReportData->SetPlayerStarTokensCups(countOf(ItemId::StarTokens));
}

void GameCallback::GetBattleReports(const Ptr<Pb::GetBattleReportsResponse>& response) {
    Player().ReportData->SetPlayerBattleReports(response);
    Post("GetBattleReportsSuccess");
}

void GameCallback::Refused(const std::string& command) {
    if (command != "Queue") return;
    // Even without an answer the player may be in the queue, and would be called from the hall into a battle.
    if (Packet->Error == Tidewire::Common::Net::RequestTimeout && OnlineManager::IsConnected())
        ServiceUtil::Dequeue();
    Post("QueueRefused");
}

} // namespace Assets::Scripts::Service::Callbacks
