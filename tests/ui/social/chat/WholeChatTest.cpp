// The chat in the real client, with the local services' residents.

#include "engine/core/Format.h"
#include "fixtures/WholeClient.h"

namespace {

TEST(WholeChat, ReachesFriendsGroupTeamAndEverybody) {
    for (const char* const language : {"en_US", "zh_CN"})
        for (const int width : {1280, 1560}) {
            WholeClient game({.language = language, .width = width});
            game.EnterHall();
            const std::string name = Engine::Format("Chat-{0}-{1}", language, width);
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
