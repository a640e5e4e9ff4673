// Two players on phones of their own, who do nothing but touch. Each waits for what the other does.

#include <chrono>
#include <thread>

#include "localworld/world/World.h"
#include "startup/fixture/WholeProgram.h"

namespace {

class TwoFriends : public WholeProgram {
protected:
    TwoFriends() {
        services->world.service.Run([&] { services->world.newPlayers = LocalWorld::PlayerKind::Veteran; });
    }

    // Up to the hall. Ids and names follow the order in which they come.
    void Enter(std::optional<ClientProgram>& player) {
        player.emplace(std::vector<std::string>{"--gate", services->web.Host(), "--play", "-"});
        player->Input("tap accepted within 120\ntap \"Play\"\nwait battle within 120\n");
        ASSERT_TRUE(player->WaitFor("Scene MainUIScene")) << player->Log();
    }
    // Whether the player comes to the end of what he was told.
    bool HasPlayed(ClientProgram& player) {
        for (int i = 0; i < 6000; ++i) {
            services->Tick();
            if (const int status = player.WaitForEnd(0.02); status >= 0) return status == 0;
        }
        return false;
    }

    std::optional<ClientProgram> bob, ann; // Player10001 and Player10002
};

TEST_F(TwoFriends, FindEachOther) {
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
        quit
    )");
    // Behind somebody who has asked before.
    bob->Input(R"(
        tap Friend
        tap requests
        tap accept[2] within 90
        tap friends
        tap "Player10002" within 90
        tap PlayerInfo
        wait "player10002"
        quit
    )");
    EXPECT_TRUE(HasPlayed(*ann)) << ann->Log();
    EXPECT_TRUE(HasPlayed(*bob)) << bob->Log();
}

} // namespace
