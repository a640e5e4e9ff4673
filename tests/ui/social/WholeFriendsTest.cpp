/*
 * Walks one player through finding, befriending, viewing and deleting another, once for each pair
 * of language and width, and takes pictures on the way. Taps drive the client, while Until watches
 * its friend data. So the steps that depend on the service's answer go on only when it has come.
 */
#include "fixtures/WholeBattle.h"
#include "fixtures/WholeClient.h"
#include "session/player/FriendData.h"
#include "session/player/PlayerData.h"
#include "session/player/team/TeamData.h"

namespace {

constexpr std::int64_t kJuno = 9027;

class WholeFriends : public testing::TestWithParam<std::pair<const char*, int>> {};

INSTANTIATE_TEST_SUITE_P(Phones, WholeFriends,
                         testing::Values(std::pair("en_US", 1280), std::pair("zh_CN", 1560)),
                         [](const auto& each) { return std::string(each.param.first, 2); });

} // namespace

TEST_P(WholeFriends, AreFoundMetAndLeft) {
    const auto& [language, width] = GetParam();
    WholeClient game({.language = language, .width = width});
    // The first two letters of the language go into the file name: "en_US" and "hall" give
    // Friends-en-hall.png.
    const auto picture = [&, shown = std::string(language)](const std::string& name) {
        game.Play("wait 0.6 \n picture Friends-" + shown.substr(0, 2) + "-" + name + ".png");
    };
    game.EnterHall();
    picture("hall");
    game.Play("tap Friend \n wait friendList");
    picture("friends");
    game.Play("tap recommended \n wait recommendedList");
    picture("recommended");

    game.Play("tap search \n type query \"Juno\" \n tap find \n tap onlyName");
    game.Play("wait SendRequest");
    picture("found");
    game.Play("tap SendRequest");
    const FriendData& friends = *PlayerData::Instance().FriendData;
    // No step here answers for Juno, so the friendship must come about from the request alone.
    game.Until([&] { return friends.IsFriend(kJuno); });
    game.Play("tap onlyName \n tap PlayerInfo \n wait PlayerInfoUI");
    picture("card");
    EXPECT_TRUE(game.Sees("\"juno\""));
    game.Play("tap crew");
    picture("crew");

    game.Play("tap panel/home \n wait ways \n tap Friend \n wait friendList");
    game.Play("drag friendList by 0,0.4 \n wait 1 \n tap \"Juno\" \n tap DeleteFriend \n wait 0.5 \n tap "
              "ConfirmPanel/*/action");
    game.Until([&] { return !friends.IsFriend(kJuno); });
}
