#include "battle/session/BattleManager.h"
#include "data/records/items/ItemIds.h"
#include "engine/physics/Physics.h"
#include "fixtures/WholeBattle.h"
#include "foundation/timing/TimerManager.h"
#include "session/player/BattleReportData.h"
#include "session/player/PlayerData.h"
#include "ui/framework/MainUIMenuManager.h"

namespace {

constexpr const char* kQuick = "UPDATE mode_rooms SET timeout = 1000";

// The player's side has destroyed somebody when the time is over.
void Win(WholeClient& game, std::int32_t battle) {
    WholeBattle::Begin(game, battle);
    WholeBattle::Destroy(game, *WholeBattle::AnyEnemy(), *BattleManager::Instance->PlayerGameTank());
    WholeBattle::EndNow(game);
}

struct Phone {
    std::string language;
    int width, notch;
};

class WholeRound : public testing::TestWithParam<Phone> {};

INSTANTIATE_TEST_SUITE_P(Phones, WholeRound,
                         testing::Values(Phone{"en_US", 1280, 0}, Phone{"zh_CN", 1560, 70}),
                         [](const auto& each) { return each.param.language.substr(0, 2); });

TEST_P(WholeRound, LeadsFromTheBattleThroughItsResultsToTheHall) {
    const Phone& phone = GetParam();
    WholeClient game({.language = phone.language, .width = phone.width, .notch = phone.notch, .sql = kQuick});
    const std::string name = "picture Round-" + phone.language.substr(0, 2);
    game.EnterHall();
    Win(game, 201);
    game.Play("wait MVPUI/first/WinerIcon \n wait 1");
    game.Play(name + "-best.png \n tap continue");
    game.Play("wait emblem \n wait 2.5");
    game.Play(name + "-end.png \n tap continue");
    game.Play("wait exit \n wait 0.5");
    game.Play(name + "-settlement.png");
    const auto& reports = PlayerData::Instance().ReportData->GetPlayerBattleReport();
    ASSERT_FALSE(reports.empty());
    const std::int64_t battle = reports.front()->channel().battle_instance_id();
    game.Play("tap exit \n wait log \"Scene MainUIScene\" \n wait 1");
    game.Play(name + "-hall.png");
    EXPECT_FALSE(BattleManager::Instance);

    Client::UI::MainUIMenuManager::Instance().ChangeToMainTabMenu(Client::UI::MainTabMenu::Info,
                                                                  MenuType::BattleReport);
    game.Play("wait emblem \n wait 0.5");
    game.Play(name + "-reports.png");
    EXPECT_EQ(
        PlayerData::Instance().ReportData->GetPlayerBattleReport().front()->channel().battle_instance_id(),
        battle);
}

} // namespace
