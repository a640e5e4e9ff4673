#include <future>

#include "localworld/world/Residents.h"
#include "startup/fixture/WholeProgram.h"

namespace {

// Two whole clients, whose players do nothing but touch and type. They are friends and in one army group.
class TwoChatters : public WholeProgram {
protected:
    TwoChatters() {
        services->world.service.Run([this] {
            LocalWorld::World& world = services->world;
            world.newPlayers = LocalWorld::PlayerKind::Veteran;
            for (const auto& [player, other] : {std::pair(10'001, 10'002), std::pair(10'002, 10'001)}) {
                world.Of(player).friends.mutable_friends()->Clear();
                world.Of(player).friends.add_friends(other);
            }
            // Nobody else is there to be asked.
            for (auto& [id, group] : world.groups)
                std::erase_if(group.members, LocalWorld::IsResident);
        });
    }

    static constexpr const char* kStart = "tap accepted\ntap enter\nwait battle within 120\n";
};

} // namespace

TEST_F(TwoChatters, TalkOnEveryChannelByTouchesAlone) {
    const std::vector<std::string> options{"--gate", services->web.Host(), "--play", "-"};
    ClientProgram ann(options);
    ann.Input(kStart);
    ASSERT_TRUE(ann.WaitFor("Scene MainUIScene"));
    ClientProgram bob(options);
    // Each waits for what the other says.
    bob.Input(std::string(kStart) + R"(
        tap Agree within 120
        wait leave within 120
        tap chat
        tap Team
        wait "Team here" within 60
        type teamTalk/input "Team there"
        tap teamTalk/send
        tap ChatUI/window/close
        wait "Hello *Bob" within 60 # in the hall
        tap chat
        tap Friends
        type friends/input "Hello Ann 😀"
        tap friends/send
        wait "*To all 坦克*" within 60
        tap Group
        wait "Group here" within 60
        type groupTalk/input "Group there"
        tap groupTalk/send
        wait "Bye" within 60
        quit
    )");
    ASSERT_TRUE(bob.WaitFor("Scene MainUIScene"));
    ann.Input(R"(
        tap chat
        wait "Player10002"
        tap ask
        wait leave within 120
        tap chat
        tap Team
        type teamTalk/input "Team here"
        tap teamTalk/send
        wait "Team there" within 60
        tap Friends
        type friends/input "Hello <b>Bob"
        tap friends/send
        wait "Hello Ann 😀" within 60
        tap World
        type worldInput "To all 坦克"
        tap worldSend
        tap Group
        type groupTalk/input "Group here"
        tap groupTalk/send
        wait "Group there" within 60
        wait 4
        type groupTalk/input "Bye"
        tap groupTalk/send
        quit
    )");
    auto ends = std::async(std::launch::async, [&] { return std::pair(ann.WaitForEnd(), bob.WaitForEnd()); });
    while (ends.wait_for(std::chrono::milliseconds(30)) != std::future_status::ready)
        services->Tick();
    EXPECT_EQ(ends.get(), std::pair(0, 0)) << ann.Log() << bob.Log();
}
