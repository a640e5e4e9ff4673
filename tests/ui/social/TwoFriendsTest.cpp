/*
 * Takes two players through a friendship, a shared battle and back to the hall by scripted
 * touches. The scripts run side by side, because each waits for what the other brings about: Bob's
 * first one cannot end before Ann has accepted him. Between the stages the logs are checked for
 * the last press of both. Only the world's settings and the end of the battle are changed
 * directly, and that inside the service's Run.
 */
#include "data/config/BaseConfigManager.h"
#include "data/records/battles/BattleModePrototype.h"
#include "localworld/battle/Battle.h"
#include "startup/fixture/TwoPhones.h"

namespace {

// Both players do nothing but touch, and each waits for what the other does.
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
    Play(bob, R"(
        tap Friend
        tap search
        type query "Player10001"
        tap find
        tap onlyName
        tap SendRequest
        wait gone SendRequest
        tap panel/button
        wait friendList
        tap "Player10001"
        tap PlayerInfo
        wait "player10001"
        tap panel/home
    )");
    // Bob's request stands behind that of somebody who has asked before.
    Play(ann, R"(
        tap Friend
        tap requests
        tap accept[2]
        tap friends
        tap "Player10002"
        tap PlayerInfo
        wait "player10002"
        tap panel/home
    )");
    for (Player* const player : {&ann, &bob})
        ASSERT_TRUE(Logs(*player, "Pressed panel/home")) << player->client->Log();
    // Agree answers Ann's request to join, for she refuses the invitation below; Bob's script
    // stands still there until hers has got that far.
    Play(bob, R"(
        tap free0
        tap ask
        tap Agree
        wait title0
        tap battle
        tap expression
        tap expressions/oneExpression
        wait ownExpression
        tap MainGunFireButton
    )");
    // Ann refuses Bob's invitation, and asks to join his team instead.
    Play(ann, R"(
        tap Refuse
        tap free0
        tap "Join team"
        wait title0
        tap battle
        tap expression
        tap expressions/oneExpression
        wait ownExpression
        tap MainGunFireButton
    )");
    for (Player* const player : {&ann, &bob})
        ASSERT_TRUE(Logs(*player, "Pressed MainGunFireButton")) << player->client->Log();
    services->world.service.Run([&] {
        LocalWorld::Battle* const battle = services->battles.BattleOf(ann.id);
        EXPECT_EQ(battle, services->battles.BattleOf(bob.id));
        // Moves the end to 3 seconds from now, so that both reach the result soon after firing.
        if (battle) battle->Field().endAt = LocalWorld::BattleField::Now() + 3000;
    });
    constexpr char kToTheHall[] = R"(
        tap continue
        wait emblem
        tap continue
        tap exit
        wait battle
    )";
    // Only Bob taps leave; Ann's button has to go without her doing anything.
    Play(bob, kToTheHall + std::string("tap leave\nwait gone leave\nquit\n"));
    Play(ann, kToTheHall + std::string("wait gone leave\nquit\n"));
    PlayToTheEnd();
}

} // namespace
