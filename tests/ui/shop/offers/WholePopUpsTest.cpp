#include "data/records/items/ItemIds.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Phrases.h"
#include "fixtures/Reveal.h"
#include "fixtures/WholeClient.h"
#include "localworld/world/NewPlayer.h"
#include "session/player/PlayerData.h"
#include "session/player/team/TeamData.h"
#include "ui/framework/MainUIMenuManager.h"

using Client::UI::MainUIMenuManager;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Makes all pop-ups due at once. In the tables they take turns.
const std::string kAll =
    "DELETE FROM popups; INSERT INTO popups (begin_at, end_at, popup_property_id, popup_way, priority) "
    "SELECT 0, 4070908800000, id, 1, id FROM popup_properties WHERE id < 6;"; // one of each template

bool IsOpen(const MenuType& menu) { return &MainUIMenuManager::Instance().CurrentMenu() == &menu; }

// The pop-up that lies over the hall, by its layout. Empty for none.
std::string Shown(WholeClient& game) {
    game.Frames(30);
    return game.Sees("closePopUp") ? game.Find("room")->Child(0)->Name() : "";
}

// Closes them all. Their pictures are named after the way that they were seen.
std::vector<std::string> CloseAll(WholeClient& game, const std::string& look = "") {
    std::vector<std::string> closed;
    for (std::string name = Shown(game); !name.empty(); name = Shown(game)) {
        closed.push_back(name);
        if (!look.empty()) game.Play("picture " + name + "-" + look + ".png");
        game.Play("tap closePopUp");
    }
    return closed;
}

} // namespace

TEST(WholePopUps, ComeInTheirOrderAndKeepTheirDay) {
    // The week's signing in, which is for veterans too.
    WholeClient game(
        {.sql = kAll + "UPDATE popup_properties SET condition1 = '1' WHERE type = 3", .popUps = true});
    game.EnterHall();
    EXPECT_THAT(CloseAll(game, "en"),
                ElementsAre("PopUpSeason", "NewbieLogin", "PopUpShop", "PopUpTankGift", "PopUpShopGift"));
    game.Play("tap Shop \n wait gone battle \n tap panel/button \n wait battle");
    EXPECT_EQ(Shown(game), "") << "once a login";
    game.Restart();
    game.EnterHall();
    EXPECT_THAT(CloseAll(game), IsEmpty()) << "each comes once a day";
    game.Skip(24h);
    game.Restart();
    game.EnterHall();
    EXPECT_EQ(Shown(game), "PopUpSeason");
}

TEST(WholePopUps, LeadToSeasonAndShop) {
    WholeClient game({.language = "zh_CN", .width = 1560, .sql = kAll, .popUps = true});
    game.EnterHall();
    EXPECT_EQ(Shown(game), "PopUpSeason");
    game.Play("tap go \n wait SeasonAward \n wait 0.5 \n picture PopUp-ToSeason.png");
    EXPECT_TRUE(IsOpen(MenuType::Season));
    game.Play("tap panel/button");
    EXPECT_EQ(Shown(game), "PopUpShop") << "the others go on in the hall";
    game.Play("tap go \n wait content/103 \n wait 0.5 \n picture PopUp-ToShop.png");
    EXPECT_TRUE(IsOpen(MenuType::Shop));
    game.Restart();
    game.EnterHall();
    EXPECT_THAT(CloseAll(game, "zh"),
                ElementsAre("PopUpSeason", "PopUpShop", "PopUpTankGift", "PopUpShopGift"))
        << "whoever has followed one sees it again";
}

// The team has gone on while he was on his way to the hall.
TEST(WholePopUps, LeaveTheQueueAlone) {
    WholeClient game({.sql = kAll, .popUps = true});
    game.EnterHall();
    EXPECT_EQ(Shown(game), "PopUpSeason");
    game.Play("tap go \n wait SeasonAward"); // the others still wait
    PlayerData::Instance().TeamData->isQueued = true;
    game.World().GetScenes().Load("MainUIScene");
    game.Play("wait MatchUI/members");
    EXPECT_EQ(Shown(game), "");
    game.Play("tap panel/button \n tap action");
    EXPECT_EQ(Shown(game), "PopUpShop");
}

TEST(WholePopUps, WaitForTheGuide) {
    WholeClient game({.player = PlayerKind::Trained, .popUps = true});
    game.EnterHall();
    game.Frames(60);
    game.Play("picture PopUp-Trained.png");
    EXPECT_TRUE(game.Sees("mask"));
    EXPECT_FALSE(game.Sees("closePopUp"));
}

// Between two steps of the guide the hall is free for a moment.
TEST(WholePopUps, WaitUntilTheGuideHasNothingMoreToSay) {
    WholeClient game({.player = PlayerKind::Trained, .sql = kAll, .popUps = true});
    game.EnterHall();
    game.OnServer([own = PlayerData::OwnId()](LocalWorld::World& world) {
        LocalWorld::Own(world, world.Of(own), ItemId::HuntNewbieBattleCount, 1);
    });
    game.Restart();
    game.EnterHall();
    game.Play("tap GameTutorialManager/bluechest");
    LeaveReveal(game);
    game.Play("wait dialogue/bubble");
    EXPECT_EQ(game.TextOf("dialogue/bubble/text"), Engine::Phrases::Get("Guide_Battle2"));
    EXPECT_EQ(Shown(game), "");
}

TEST(WholePopUps, LeaveAVeteranInPeaceAfterTheFirst) {
    WholeClient game({.popUps = true});
    game.EnterHall();
    EXPECT_THAT(CloseAll(game), ElementsAre("PopUpTankGift"));
}
