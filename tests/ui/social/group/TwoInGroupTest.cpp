/*
 * Plays two clients in one shared world, from the founding of an army group until both players are
 * out of it. Each script waits for texts that the other player's taps bring about, so the two keep
 * in step without a clock. Take one of these waits away and a tap may come before the thing that
 * it is meant for.
 */
#include "startup/fixture/TwoPhones.h"

namespace {

// Both players do nothing but touch and type. Neither is in an army group yet.
class TwoInGroup : public TwoPhones {
protected:
    TwoInGroup() {
        services->world.service.Run([this] {
            LocalWorld::World& world = services->world;
            // Membership stands in two places, the player's own record and the group's list of
            // members, and both are cleared.
            for (const std::int64_t player : {ann.id, bob.id}) {
                world.Of(player).Info().clear_joined_group();
                for (auto& [id, group] : world.groups)
                    std::erase(group.members, player);
            }
        });
    }
};

} // namespace

// Each waits for what the other one does.
TEST_F(TwoInGroup, FoundItFillItRunItAndLeaveIt) {
    Enter(ann);
    Play(ann, R"(
        tap Social
        tap create
        type name/field "Night Owls"
        tap badge
        tap 120003
        tap rule/more
        tap create
        wait dot
        tap notice
        tap accept
        tap member
        wait "Members 2/30"
        tap "Player10002"
        tap Promote
        tap action
        wait "Veteran"
        tap write
        type input "Tonight at eight!"
        tap send
        tap setting
        tap cups/more
        tap save
        tap setting
        tap rename
        type input "Night Bats"
        tap sure
        wait gone sure
        tap panel/button
        wait "Night Bats"
    )");
    ASSERT_TRUE(Logs(ann, "B:(PbGroup)")) << ann.client->Log();
    Enter(bob);
    // Bob can still search for "Owls", because ann renames the group only after she has seen
    // "Members 2/30", which takes him to join.
    Play(bob, R"(
        tap Social
        tap search
        type name/field "Owls"
        tap search
        tap "Night Owls"
        tap enter
        tap send
        wait "Members 2/30"
        wait "Veteran"
        wait "200"
        wait "Night Bats"
        tap member
        wait setting
        tap notice
        wait "Tonight at eight!"
        wait "*handed the lead*"
        tap member
        tap "Player10001"
        tap DeleteFriend
        tap action
        wait "Veteran"
        tap "Player10001"
        tap DeleteFriend
        tap action
        wait "Member"
        tap "Player10001"
        tap Leave
        tap action
        wait "Members 1/30"
        tap exit
        tap action
        wait "Found an army group"
        quit
    )");
    ASSERT_TRUE(Logs(bob, "Pressed member")) << bob.client->Log(); // he has seen his role so far
    // Bob is a Veteran here. One promotion makes him Deputy and the next hands him the lead; his
    // script waits for that before it demotes ann twice and puts her out, which ends her last
    // wait.
    Play(ann, R"(
        tap "Player10002"
        tap Promote
        tap action
        wait "Deputy"
        tap "Player10002"
        tap Promote
        tap action
        wait "Found an army group"
        quit
    )");
    PlayToTheEnd();
}
