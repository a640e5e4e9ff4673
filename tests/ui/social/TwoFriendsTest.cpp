#include "data/config/BaseConfigManager.h"
#include "data/records/battles/BattleModePrototype.h"
#include "localworld/battle/Battle.h"
#include "startup/fixture/TwoPhones.h"

namespace {

// They do nothing but touch, and each waits for what the other does.
class TwoFriends : public TwoPhones {
protected:
    TwoFriends() {
        services->TakeOverRules();
        services->world.service.Run([&] {
            // Nobody else is online, and robots take the other seats of a battle soon.
            for (auto& [id, player] : services->world.players)
                player.Info().set_status(static_cast<std::int32_t>(PlayerStatus::Offline));
            for (const auto& [level, room] :
                 BaseConfigManager::Instance()->GetMode(BattleModeId::Hunt)->Rooms)
                room->Timeout = 2000; // ms
        });
    }
};

TEST_F(TwoFriends, MeetFightTogetherAndPart) {
    Enter(ann);
    Enter(bob);
    bob.client->Input(R"(
        tap Friend
        tap search
        type query "Player10001"
        tap find
        tap onlyName
        tap SendRequest
        wait gone SendRequest
        tap panel/button
        wait friendList
        tap "Player10001" within 90
        tap PlayerInfo
        wait "player10001"
        tap panel/home
    )");
    // He stands behind somebody who has asked before.
    ann.client->Input(R"(
        tap Friend
        tap requests
        tap accept[2] within 90
        tap friends
        tap "Player10002" within 90
        tap PlayerInfo
        wait "player10002"
        tap panel/home
    )");
    for (Player* const player : {&ann, &bob})
        ASSERT_TRUE(Logs(*player, "Pressed panel/home")) << player->client->Log();
    bob.client->Input(R"(
        tap free0 within 60
        tap ask within 60
        tap Agree within 120
        wait title0 within 90
        tap battle
        tap expression within 120
        tap expressions/oneExpression
        wait ownExpression
    )");
    // She would rather ask him than be asked.
    ann.client->Input(R"(
        tap Refuse within 120
        tap free0
        tap "Join team" within 60
        wait title0 within 120
        tap battle
        tap expression within 120
        tap expressions/oneExpression
        wait ownExpression
    )");
    for (Player* const player : {&ann, &bob})
        ASSERT_TRUE(Logs(*player, "Pressed expressions/oneExpression")) << player->client->Log();
    services->world.service.Run([&] {
        LocalWorld::Battle* const battle = services->battles.BattleOf(ann.id);
        EXPECT_EQ(battle, services->battles.BattleOf(bob.id));
        if (battle) battle->Field().endAt = LocalWorld::BattleField::Now() + 3000;
    });
    constexpr char kToTheHall[] = R"(
        tap continue within 90
        wait emblem
        tap continue
        tap exit within 30
        wait battle within 60
    )";
    bob.client->Input(kToTheHall + std::string("tap leave within 30\nwait gone leave\nquit\n"));
    ann.client->Input(kToTheHall + std::string("wait gone leave within 90\nquit\n"));
    PlayToTheEnd();
}

} // namespace
