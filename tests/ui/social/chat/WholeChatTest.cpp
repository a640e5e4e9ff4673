// The chat in the real client, with the local services' residents.

#include "engine/core/Format.h"
#include "fixtures/WholeClient.h"
#include "localworld/world/Residents.h"
#include "session/player/PlayerData.h"

namespace {

// The chat is open when the connection is lost, and what is said meanwhile comes with the next one.
TEST(WholeChat, MissesNothingOfACut) {
    WholeClient game;
    game.EnterHall();
    // Waiting for both input fields makes sure that the friends' and the group's page have been
    // opened before the cut. The group's page stays in front.
    game.Play("tap chat \n tap Friends \n wait friends/input \n tap Group \n wait groupTalk/input");
    // The cut comes before anything is said, so neither line can arrive over the old connection.
    game.GameService().Cut();
    const std::int64_t own = PlayerData::OwnId();
    game.OnServer([&](LocalWorld::World& world) {
        const LocalWorld::Player& player = world.Of(own);
        const std::int64_t group = player.data.info().joined_group().group_id();
        const std::int64_t leader = world.groups.at(group).info.leader_id();
        // The first friend writes, so the player needs at least one in his list.
        const std::int64_t writer = player.friends.friends(0);
        Pb::ChatChannel channel;
        channel.set_channel(static_cast<std::int32_t>(ChannelKind::Group));
        // For the group the key is the group's id and the receiver is 0; for P2P below, the key is
        // the writer and the receiver is the player.
        channel.set_channel_key(group);
        LocalWorld::Chat(world, leader, channel, 0, "We begin at eight.");
        channel.set_channel(static_cast<std::int32_t>(ChannelKind::P2P));
        channel.set_channel_key(writer);
        LocalWorld::Chat(world, writer, channel, own, "Where are you?");
    });
    // The group's line must appear on the page already open, without a tap; the friend's line
    // needs a change of page.
    game.Play(R"(
        wait "We begin at eight."
        tap Friends
        wait "*Where are you?*")");
}

TEST(WholeChat, LinesGrowOlderWhileTheyAreRead) {
    WholeClient game;
    game.EnterHall();
    // The wait for a resident's line makes sure there is a time to read before age() is first
    // called.
    game.Play("tap chat \n tap Group \n wait \"Who is in for a battle tonight?\"");
    const auto age = [&] { return game.TextOf("groupTalk/*/time"); };
    const std::string before = age();
    // The text has to change without a touch or a new line.
    game.Until([&] { return age() != before; }, 3s);
}

TEST(WholeChat, ReachesFriendsGroupTeamAndEverybody) {
    // Two languages and two widths make four runs, each with a client of its own.
    for (const char* const language : {"en_US", "zh_CN"})
        for (const int width : {1280, 1560}) {
            WholeClient game({.language = language, .width = width});
            game.EnterHall();
            // The pictures are told apart by this name, for example "Chat-en_US-1280-online.png".
            const std::string name = Engine::Format("Chat-{0}-{1}", language, width);
            // Format turns {0} into the name and the doubled braces into single ones, so what is
            // typed to the friend ends in a literal "{0}". Together with the tags this shows that
            // a chat text is neither formatted nor broken by markup. At the end the world's line
            // is sent just before the chat closes, so that the band in the hall has something to
            // run.
            game.Play(Engine::Format(R"(
                tap chat
                wait 1
                picture {0}-online.png
                tap Friends
                wait 0.5
                type friends/input "<b>你好</b> {{0}}"
                tap friends/send
                wait "*你好*"
                wait 2
                picture {0}-friends.png
                tap Group
                type groupTalk/input "Who comes along?"
                tap groupTalk/send
                wait 2
                picture {0}-group.png
                tap Team
                wait 0.5
                picture {0}-team.png
                tap World
                type worldInput "Good luck to everybody"
                wait 0.5
                picture {0}-world.png
                tap worldSend
                wait 0.5
                tap close
                wait band
                wait 5
                picture {0}-hall.png)",
                                     name));
        }
}

} // namespace
