#include "battle/session/BattleManager.h"
#include "fixtures/WholeBattle.h"
#include "session/player/PlayerData.h"
#include "session/player/team/TeamData.h"

TEST(WholeTeam, FightsABattleWithExpressionsAndParts) {
    WholeClient game({.language = "zh_CN", .width = 1560, .sql = "UPDATE mode_rooms SET timeout = 1000"});
    game.EnterHall();
    WholeBattle::FormTeam(game, 201);
    game.Play("wait 1 \n picture Team-hall.png \n tap battle");
    game.Until([] { return BattleManager::Instance && BattleManager::Instance->GameStart; }, 90s);
    game.Play(R"(
        tap expression within 30
        wait 0.3
        picture Team-expressions.png
        tap expressions/oneExpression
        wait ownExpression
        wait 0.3
        picture Team-expression.png)");
    WholeBattle::EndNow(game);
    game.Play("tap continue within 60 \n wait emblem \n tap continue \n tap exit \n wait log \"Scene "
              "MainUIScene\"");
    game.Play("tap leave within 20");
    game.Until([] { return PlayerData::Instance().TeamData->TeamId() == 0; });
    game.Play("wait gone leave \n wait free0");
}

TEST(WholeTeam, IsJoinedByAskingSomebodyInIt) {
    WholeClient game;
    game.EnterHall();
    game.Play(R"(
        tap Friend
        tap search
        type query "Ilka"
        tap find
        tap onlyName
        tap SendRequest
        wait 3
        tap panel/home
        tap free0
        drag onlineList by 0,0.6
        tap "Join team"
        wait title1
        wait 1
        picture Team-joined.png)");
    EXPECT_EQ(PlayerData::Instance().TeamData->teamMembers().size(), 3u);
    EXPECT_FALSE(PlayerData::Instance().TeamData->IsLeader());
}
