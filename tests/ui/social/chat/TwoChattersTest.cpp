#include "localworld/world/Residents.h"
#include "startup/fixture/TwoPhones.h"

namespace {

// They do nothing but touch and type, and are friends and in one army group.
class TwoChatters : public TwoPhones {
protected:
    TwoChatters() {
        services->world.service.Run([this] {
            LocalWorld::World& world = services->world;
            for (const Player* player : {&ann, &bob}) {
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
    bob.client->Input(R"(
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
    ann.client->Input(R"(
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
    PlayToTheEnd();
}
