// When a phone changes its network, nothing tells it that its connections are dead: the next tap finds out.
// The player still gets what he has asked for, and pays only once.

#include <algorithm>
#include <cctype>
#include <cmath>
#include <map>
#include <set>

#include "battle/session/BattleManager.h"
#include "data/inventory/ItemEntityData.h"
#include "data/records/items/ItemIds.h"
#include "engine/core/Format.h"
#include "engine/scene/Object.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "fixtures/WholeClient.h"
#include "localworld/world/World.h"
#include "session/player/PlayerData.h"
#include "session/player/season/SeasonData.h"
#include "session/player/shop/ShopData.h"
#include "session/service/ServiceUtil.h"

namespace {

// All that is read on the screen and where, by the widgets that show it. Clocks go on, so it leaves out
// numbers.
std::map<std::string, std::string> Look(WholeClient& game) {
    // Keyed by the widget's path in a sorted map, so two looks compare equal whatever order the
    // roots come in. Texts that share a path are appended to one entry, hence the += below.
    std::map<std::string, std::string> view;
    for (const auto& root : game.World().Roots())
        for (const auto& text : root->GetAllInChildren<Engine::Text>()) {
            // Only the digits go: "Upgrade to level 14" is kept as "Upgrade to level ", and a text
            // of nothing but digits becomes empty and is left out. The letter is taken as unsigned
            // char because std::isdigit is undefined for negative values, which the bytes of
            // non-English texts would be where char is signed.
            std::string words = text->GetText();
            std::erase_if(words, [](unsigned char letter) { return std::isdigit(letter); });
            const Engine::Rect area = Engine::Rectangle::Need(*text->GetObject()).ScreenArea();
            if (!words.empty())
                view[text->GetObject()->Path()] +=
                    Engine::Format("{0} at {1},{2} ", words, std::lround(area.x), std::lround(area.y));
        }
    return view;
}

// The steps in way are played while the line is still good; tap is the target of the one step that
// has to find out that it is dead. The name also ends up in the name of the test and of its
// pictures.
struct Page {
    const char *name, *way, *tap;
};

// Found by GoogleTest through the argument's namespace; without it a failing test would print the
// bytes of the struct, which are mere pointers.
void PrintTo(const Page& page, std::ostream* out) { *out << page.name; }

// Ends with a tap on home, so that Social is tapped from the hall. GroupCard below takes the same
// steps but stops at the list, because its tap is on an entry there.
constexpr const char* kWithoutGroup =
    "tap Social \n tap notice \n wait 1 \n tap exit \n tap action \n wait \"Iron Badgers\" \n tap home";

// An empty way means that the page is opened straight from the hall. Names must be unique and made
// of letters and digits, since GoogleTest builds the tests' names from them.
const Page kPages[] = {
    {"Shop", "", "Shop"},
    {"Mail", "", "mail"},
    {"Reports", "tap buttonmenue", "ReportBtn"},
    {"Activities", "", "Activity"},
    {"Figures", "tap player \n wait figures", "figures"},
    {"OwnProfile", "tap player \n wait profile", "profile"},
    {"Recommended", "tap Friend \n wait friendList", "recommended"},
    {"FoundFriend", "tap Friend \n tap search \n type query \"Juno\"", "find"},
    {"Groups", kWithoutGroup, "Social"},
    {"GroupCard", "tap Social \n tap notice \n wait 1 \n tap exit \n tap action \n wait \"Iron Badgers\"",
     "\"Iron Badgers\""},
    {"FoundGroup", "tap Social \n tap notice \n tap search \n wait SearchGroupUI \n type name \"Iron\"",
     "search"},
    {"Leaderboard", "", "Rank"},
    {"TanksPlace", "tap Garage \n wait 2000", "2000"},
};

class LostLine : public testing::TestWithParam<Page> {};

INSTANTIATE_TEST_SUITE_P(, LostLine, testing::ValuesIn(kPages),
                         [](const auto& each) { return std::string(each.param.name); });

} // namespace

// Runs the same steps in two fresh clients, first with a good line and then with a dead one, so
// that nothing loaded in the first round can fill the page in the second.
TEST_P(LostLine, ThePageFillsAllTheSame) {
    const auto& [name, way, tap] = GetParam();
    std::map<std::string, std::string> views[2];
    // isDead is also the index into views: false is 0, the good line, and true is 1.
    for (const bool isDead : {false, true}) {
        WholeClient game;
        game.EnterHall();
        game.Play(Engine::Format("wait 1 \n {0} \n wait 0.5", way));
        // Cut after the way and right before the tap, so that the tap is what meets the dead
        // connection.
        if (isDead) game.GameService().CutUnnoticed();
        game.Play(Engine::Format("tap {0} \n wait 20 \n picture LostLine-{1}{2}.png", tap, name,
                                 isDead ? "-dead" : ""));
        views[isDead] = Look(game);
        // The views are taken only at the end, so an error that came and went during the wait
        // would show up nowhere but in the log.
        EXPECT_FALSE(game.log.Contains("OnError")) << "he has nothing to do";
    }
    EXPECT_EQ(views[true], views[false]);
}

// The answer to a purchase is lost. If its result weren't shown, the player would pay once more.
TEST(ShortLoss, WhatHeHasPaidForIsThere) {
    // way leads up to the button, buy is the button, and sign goes behind "wait" to prove the
    // result. A sign may also be something that vanishes: "gone CrewInfo" becomes "wait gone
    // CrewInfo within 5".
    const struct {
        const char *way, *buy, *sign;
    } purchases[] = {
        {"tap Garage \n tap 2000 \n wait 1 \n tap upgrade \n wait levelUp \n wait 0.5",
         "levelUp/panel/upgrade", "\"Upgrade to level 14\""},
        {"tap Garage \n tap \"Crew\" \n tap 70101 \n wait CrewInfo \n tap levelUp \n wait 0.3", "levelUp",
         "gone CrewInfo"},
        {"tap Season \n tap levels \n wait SeasonLevelUp \n wait 0.5", "SeasonLevelUp/*/cost",
         "SeasonUnLock"},
        {"tap Season \n tap \"Tasks\" \n tap levels \n tap many \n wait 0.5", "SeasonLevelUp/*/cost",
         "\"New rewards*\""},
        {"tap Season \n tap premium \n wait BuyUI \n wait 0.5", "window/buy", "SeasonUnLock"},
        {"tap Shop \n tap tabs/4 \n wait 1 \n tap 301/cells/ShopAwardIcon \n wait ConfirmBuy \n wait 0.5",
         "window/buy", "\"Bought\""},
        {"tap player \n tap rename \n type ChangeNamePanel/*/input \"Somebody\"", "sure", "\"Somebody\""},
        {"tap Social \n tap notice \n wait 1 \n tap exit \n tap action \n wait \"Iron Badgers\""
         " \n tap create \n type name/field \"Owls\"",
         "create", "\"Owls\""},
    };
    for (const auto& [way, buy, sign] : purchases) {
        SCOPED_TRACE(way);
        WholeClient game;
        game.EnterHall();
        game.Play(way);
        // The order makes the loss hit the answer and not the request: answers are held back for a
        // second, the tap sends the purchase, and the cut comes six frames later, which is 0.2 s
        // even at 30 frames a second.
        game.GameService().Delay(1s);
        game.Play(Engine::Format("tap {0}", buy));
        game.Frames(6);
        game.GameService().Cut();
        // Without this the answers after the cut would still be a second late and eat into the 5
        // allowed for the sign. The further wait of 15 gives a late error time to reach the log.
        game.GameService().Delay(0ms);
        game.Play(Engine::Format("wait {0} within 5 \n wait 15", sign));
        EXPECT_FALSE(game.log.Contains("OnError")) << "nobody tells him to try again";
    }
}

// A player in the middle of something doesn't notice that the connection was gone for a moment.
TEST(ShortLoss, AnOpenPageStaysAsItIs) {
    // Each way leaves something that reloading the page would lose: a list that was dragged, a
    // chosen tab, an open window or a text that was typed.
    for (const char* const way : {
             "tap Shop \n wait content/103 \n wait 1 \n drag strip by -0.4,0",
             "tap Shop \n tap tabs/4 \n wait 1 \n tap 401/cells/ShopAwardIcon \n wait ConfirmBuy \n tap more",
             "tap Garage \n wait 1 \n drag content by 0,0.3",
             "tap Garage \n tap 2000 \n wait 1 \n tap groups/1",
             "tap Garage \n tap 2000 \n wait 1 \n tap upgrade \n wait levelUp",
             "tap Garage \n tap 2000 \n wait 1 \n tap seat1 \n wait CrewInfo",
             "tap Garage \n tap 2000 \n wait 1 \n tap strip/content/0 \n wait details",
             "tap Garage \n tap \"Crew\" \n wait 1 \n tap 72101 \n wait CrewInfo",
             "tap Season \n wait 1 \n drag SeasonAward/*/list by -0.5,0",
             "tap Season \n tap \"Tasks\" \n tap ofSeason \n wait 1 \n drag SeasonTask/*/list by 0,0.3",
             "tap Friend \n tap search \n type query \"Juno\"",
             "tap Friend \n wait friendList \n wait 1 \n drag friendList by 0,0.3",
             "tap Social \n tap notice \n wait 1",
             "tap Rank \n wait 1",
             "tap mail \n wait take \n wait 1 \n drag 0.5,0.4 by 0,0.2",
             "tap player \n wait 1 \n drag 0.7,0.5 by -0.4,0",
             "tap player \n tap rename",
             "tap chat \n tap Group \n type groupTalk/input \"Hello\"",
             "tap buttonmenue",
         }) {
        SCOPED_TRACE(way);
        WholeClient game;
        game.EnterHall();
        game.Play(Engine::Format("wait 1 \n {0} \n wait 3", way));
        // Two looks before the cut, with the same wait between them as after it, tell what changes
        // by itself from what the cut has changed.
        const auto first = Look(game);
        game.Play("wait 5");
        const auto before = Look(game);
        game.GameService().Cut();
        game.Play("wait 5");
        for (const auto& [widget, words] : Look(game)) {
            const auto place = before.find(widget);
            const auto earlier = first.find(widget);
            // A widget is excused only if it was there in both looks and differed: "Ready at 10,40
            // " and then "Ready at 10,52 " counts as moving. One that was missing from either look
            // isn't excused.
            const bool moves =
                earlier != first.end() && place != before.end() && earlier->second != place->second;
            // Look stores no empty texts, so a widget that has appeared since the cut is compared
            // with "" and fails.
            if (!moves) EXPECT_EQ(words, place == before.end() ? "" : place->second) << widget;
        }
    }
}

// He looks around while he queues, and the battle begins before the line is back.
TEST(LateAnswer, DoesNotCoverTheBattle) {
    WholeClient game;
    game.EnterHall();
    game.Play("tap battle \n wait members \n wait 1 \n tap mail \n wait take");
    // The delay and the cut must both be in place before the request, so that its answer has to
    // come over a new line, and late.
    game.GameService().Delay(1500ms);
    game.GameService().CutUnnoticed();
    ServiceUtil::RequestFriendInfo(PlayerData::OwnId());
    // Puts the start of everybody's wait in the queue far back, instead of letting the test sit
    // through it.
    game.OnServer([](LocalWorld::World& world) {
        for (auto& [id, place] : world.queue)
            place.since = 1;
    });
    // Instance is tested first because there may be no BattleManager until the battle is entered.
    game.Until([] { return BattleManager::Instance && BattleManager::Instance->GameStart; }, 90s);
    // Longer than the delay of 1.5 s, so that an answer still on its way has time to arrive before
    // the screen is checked.
    game.Play("wait 2");
    EXPECT_FALSE(game.Sees("PlayerInfoUI"));
}
