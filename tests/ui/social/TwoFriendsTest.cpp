// Two players on phones of their own, who do nothing but touch. Each waits for what the other does.

#include "data/config/BaseConfigManager.h"
#include "data/records/battles/BattleModePrototype.h"
#include "localworld/battle/Battle.h"
#include "startup/fixture/WholeProgram.h"

namespace {

class TwoFriends : public WholeProgram {
protected:
    TwoFriends() {
        services->TakeOverRules();
        services->world.service.Run([&] {
            services->world.newPlayers = LocalWorld::PlayerKind::Veteran;
            // Nobody else is online, and robots take the other seats of a battle soon.
            for (auto& [id, player] : services->world.players)
                player.Info().set_status(static_cast<std::int32_t>(PlayerStatus::Offline));
            for (const auto& [level, room] :
                 BaseConfigManager::Instance()->GetMode(BattleModeId::Hunt)->Rooms)
                room->Timeout = 2000; // ms
        });
    }

    // Up to the hall. Ids and names follow the order in which they come.
    void Enter(std::optional<ClientProgram>& player) {
        player.emplace(std::vector<std::string>{"--gate", services->web.Host(), "--play", "-"});
        player->Input("tap accepted within 120\ntap \"Play\"\nwait battle within 120\n");
        ASSERT_TRUE(player->WaitFor("Scene MainUIScene")) << player->Log();
    }
    // Whether the line comes into the log of the player, while the services go on.
    bool Hears(ClientProgram& player, const std::string& line) {
        for (int i = 0; i < 4000; ++i) {
            services->Tick();
            if (player.WaitFor(line, 0.03)) return true;
        }
        return false;
    }
    // Whether the player comes to the end of what he was told.
    bool HasPlayed(ClientProgram& player) {
        for (int i = 0; i < 4000; ++i) {
            services->Tick();
            if (const int status = player.WaitForEnd(0.03); status >= 0) return status == 0;
        }
        return false;
    }

    std::optional<ClientProgram> bob, ann; // Player10001 and Player10002
};

TEST_F(TwoFriends, MeetFightTogetherAndPart) {
    Enter(bob);
    Enter(ann);
    ann->Input(R"(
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
    // She stands behind somebody who has asked before.
    bob->Input(R"(
        tap Friend
        tap requests
        tap accept[2] within 90
        tap friends
        tap "Player10002" within 90
        tap PlayerInfo
        wait "player10002"
        tap panel/home
    )");
    for (ClientProgram* const player : {&*ann, &*bob})
        ASSERT_TRUE(Hears(*player, "Pressed panel/home")) << player->Log();
    ann->Input(R"(
        tap free0 within 60
        tap ask within 60
        tap Agree within 120
        wait title0 within 90
        tap battle
        tap expression within 120
        tap expressions/oneExpression
        wait ownExpression
    )");
    // He would rather ask her than be asked.
    bob->Input(R"(
        tap Refuse within 120
        tap free0
        tap "Join team" within 60
        wait title0 within 120
        tap battle
        tap expression within 120
        tap expressions/oneExpression
        wait ownExpression
    )");
    for (ClientProgram* const player : {&*ann, &*bob})
        ASSERT_TRUE(Hears(*player, "Pressed expressions/oneExpression")) << player->Log();
    services->world.service.Run([&] {
        LocalWorld::Battle* const battle = services->battles.BattleOf(10001);
        EXPECT_EQ(battle, services->battles.BattleOf(10002));
        if (battle) battle->Field().endAt = LocalWorld::BattleField::Now() + 3000;
    });
    constexpr char toTheHall[] = R"(
        tap continue within 90
        wait emblem
        tap continue
        tap exit within 30
        wait battle within 60
    )";
    ann->Input(toTheHall + std::string("tap leave within 30\nwait gone leave\nquit\n"));
    bob->Input(toTheHall + std::string("wait gone leave within 90\nquit\n"));
    EXPECT_TRUE(HasPlayed(*ann)) << ann->Log();
    EXPECT_TRUE(HasPlayed(*bob)) << bob->Log();
}

} // namespace
