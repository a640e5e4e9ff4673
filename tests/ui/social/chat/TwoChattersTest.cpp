/*
 * Lets two clients talk to each other through one local world, each driven by a script of taps,
 * typing and waits. The fixture first arranges the world, then both players enter, and the two
 * scripts run against each other until both have quit. A wait for the other's words keeps them in
 * step, so a line changed in one script must be changed in the other too.
 */
#include "localworld/world/Residents.h"
#include "startup/fixture/TwoPhones.h"

namespace {

// Both players do nothing but touch and type. They are friends and in one army group.
class TwoChatters : public TwoPhones {
protected:
    TwoChatters() {
        services->world.service.Run([this] {
            LocalWorld::World& world = services->world;
            for (const Player* player : {&ann, &bob}) {
                // Clearing first leaves the other player as the sole friend, whichever friends the
                // world began with.
                world.Of(player->id).friends.mutable_friends()->Clear();
                world.Of(player->id).friends.add_friends(player->other);
            }
            // Nobody else is there to be asked.
            for (auto& [id, group] : world.groups)
                std::erase_if(group.members, LocalWorld::IsResident);
        });
    }
};

} // namespace

TEST_F(TwoChatters, TalkOnEveryChannelByTouchesAlone) {
    Enter(ann);
    Enter(bob);
    // Each waits for what the other says.
    Play(bob, R"(
        tap Agree
        wait leave
        tap chat
        tap Team
        wait "Team here"
        type teamTalk/input "Team there"
        tap teamTalk/send
        tap ChatUI/window/close
        wait "Hello *Bob"
        tap chat
        tap Friends
        type friends/input "Hello Ann 😀"
        tap friends/send
        wait "*To all 坦克*"
        tap Group
        wait "Group here"
        type groupTalk/input "Group there"
        tap groupTalk/send
        wait "Bye"
        quit
    )");
    // Ann's tap on ask is what Bob's Agree answers, and both wait for leave before they open the
    // team's chat. Bob waits for "Hello *Bob", where the star stands for the typed "<b>".
    Play(ann, R"(
        tap chat
        wait "Player10002"
        tap ask
        wait leave
        tap chat
        tap Team
        type teamTalk/input "Team here"
        tap teamTalk/send
        wait "Team there"
        tap Friends
        type friends/input "Hello <b>Bob"
        tap friends/send
        wait "Hello Ann 😀"
        tap World
        type worldInput "To all 坦克"
        tap worldSend
        tap Group
        type groupTalk/input "Group here"
        tap groupTalk/send
        wait "Group there"
        wait 4
        type groupTalk/input "Bye"
        tap groupTalk/send
        quit
    )");
    PlayToTheEnd();
}
