// How the reveal goes from reward to reward.

#include <limits>

#include "Reveal.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Rectangle.h"
#include "session/player/fixture/Requests.h"

using namespace Client::UI;
using BattleBox::BattleBoxOpeningController;
using Engine::Object;
using Engine::Ref;

namespace {

constexpr std::int32_t kGold = 3, kCredits = 1, kPartOfSickle = 502101, kDune = 60012101;

class RevealTest : public Reveal {
protected:
    // How many small cards each row has, those that are to be seen.
    std::vector<std::ptrdiff_t> Rows() {
        // Only cards active in the scene count, so a child that is hidden, or whose row is hidden,
        // adds nothing.
        std::vector<std::ptrdiff_t> rows;
        for (const char* row : {"row1", "row2"})
            rows.push_back(std::ranges::count_if(
                Find(row)->Children(), [](const Ref<Object>& card) { return card->IsActiveInScene(); }));
        return rows;
    }
};

} // namespace

// The chest has three entries but only two cards: the gold from basic_items and random_items is
// added up to 100 + 5 = 105. The parts carry a src_item, which gives them the title for a
// replacement. The summary then has one small card for each of the two.
TEST_F(RevealTest, AChestOpensCardByCardAndEndsInASummary) {
    Own(kGold, 1105);
    const auto chest = Result<Pb::ShowItem::RandomChest>(
        8101, "basic_items { " + Gives(kGold, 100) + "} basic_items { src_item { id: 2101 value: 1 } " +
                  Gives(kPartOfSickle, 30) + "} random_items { " + Gives(kGold, 5) + "} ");
    Open({chest});
    EXPECT_EQ(Shown(), "chest");
    EXPECT_TRUE(stage.world.Part<Engine::Sounds>().IsPlaying("UI_ChestOpen"));
    Tap();
    EXPECT_EQ(Shown(), "currency");
    EXPECT_EQ(Text("moneyName"), "Gold");
    EXPECT_EQ(Find("moneyGain")->Descendant("number")->Get<Engine::Text>()->GetText(), "105");
    EXPECT_EQ(Find("left")->Descendant("label")->Get<Engine::Text>()->GetText(), "1");
    Tap();
    EXPECT_EQ(Shown(), "tankPart");
    EXPECT_EQ(Text("partTitle"), "Parts instead");
    EXPECT_TRUE(Shows("partInstead"));
    Tap();
    EXPECT_EQ(Shown(), "summary");
    EXPECT_THAT(Rows(), testing::ElementsAre(2, 0));
    EXPECT_FALSE(Shows("goOn")) << "a moment later";
    // The summary offers to go on only after a while, so the test lets 20 frames pass before the
    // tap that closes it.
    stage.Step(20);
    EXPECT_TRUE(Shows("goOn"));
    Tap();
    EXPECT_EQ(Shown(), "back");
}

TEST_F(RevealTest, ATurningCardIsLeftAlone) {
    Open({Chest({kGold, kCredits, 6})});
    // Calls the presenter directly, so that the only time that passes is what the test steps. At
    // 0.29 seconds the card is still turning and the click is ignored; at 0.31 it has turned and
    // the same click leads to the next card.
    const auto presenter = Panel()->Get<BattleBox::BattleBoxOpeningPresenter>();
    presenter->OnNextClick();
    EXPECT_EQ(Text("moneyName"), "Credits") << "the commonest comes first";
    stage.world.Step(0.29f);
    presenter->OnNextClick();
    EXPECT_EQ(Text("moneyName"), "Credits");
    stage.world.Step(0.02f);
    presenter->OnNextClick();
    EXPECT_EQ(Text("moneyName"), "Gold");
}

TEST_F(RevealTest, SkippingPutsOnWhatIsPutOnByItselfOnce) {
    SignIn("tanks { tanks { id: 5 prototype_id: 2101 level: 3 } }");
    Requests requests;
    // The paint 60012101 belongs to the tank 2101, which the player owns, so revealing it puts it
    // on. The card of the paint itself is passed over by the skip, yet the request must still go
    // out, and just once.
    Open({Chest({kGold, kCredits, 4, 5, 6, 7, kDune})});
    Press("jump");
    EXPECT_EQ(Shown(), "summary");
    EXPECT_THAT(Rows(), testing::ElementsAre(5, 2));
    EXPECT_THAT(requests.Take(),
                testing::ElementsAre("Player.SetDecoration tank_id: 2101 decoration: 60012101"));
    EXPECT_FALSE(Shows("jump"));
    Tap();
    EXPECT_EQ(Shown(), "back");

    // Skips from the second card on: the first keeps its place.
    Open({Chest({kGold, kCredits, 4})});
    // The first card has been opened when the rest is skipped. The summary must still have three
    // cards: two would mean the first was lost, four that it was added again.
    Tap();
    Press("jump");
    EXPECT_THAT(Rows(), testing::ElementsAre(3, 0));
}

TEST_F(RevealTest, ALongSecondRowFitsTheScreen) {
    std::vector<std::int32_t> items;
    // One upgrade material for each crew member in the tables gives a chest that grows with the
    // game's data. The assertion below stops the test if the tables ever become too short for a
    // long second row.
    for (const auto& crew : tables.Crews())
        items.push_back(crew->UpgradeMaterial);
    ASSERT_GT(items.size(), 12U);
    Open({Chest(items)});
    Press("jump");
    stage.Step(20);
    const Ref<Object> last = Find("row2")->Children().back();
    // Position is turned into the canvas's own units before it is compared. The limit is 2435 / 2
    // - 72 = 1145.5, which leaves 72 units beyond the point measured on the last card.
    const float right = stage.canvas->ToLocalPoint(last->Position()).x;
    EXPECT_LT(right, 2435 / 2.0f - 72);
}

// What can't be shown is passed over, and the next reward is shown as ever.
TEST_F(RevealTest, NothingGetsStuckOnRewardsThatCannotBeShown) {
    // A copy of a good reward whose item id stays valid, so that only the content can be the
    // reason to pass it over.
    const auto garbled = MakePtr<Pb::ShowItem>(*One(kGold));
    garbled->set_data("\xff\xff\xff");
    const std::pair<const char*, Ptr<Pb::ShowItem>> broken[] = {
        {"an unknown item", One(999'999)}, {"an unknown content", Chest({999'998})},
        {"no content", Chest({})},         {"nothing for the item", Result(kGold, "")},
        {"another message", garbled},
    };
    // Each broken reward comes alone first, where the main screen must be back without a tap. Then
    // it stands before and after a good one: the gold has to appear by itself, and one tap has to
    // end the reveal.
    for (const auto& [what, reward] : broken) {
        SCOPED_TRACE(what);
        Open({reward});
        stage.Step();
        EXPECT_EQ(Shown(), "back");
        Open({reward, One(kGold, 5), reward});
        stage.world.Step(0.35f);
        EXPECT_EQ(Shown(), "currency");
        Tap();
        EXPECT_EQ(Shown(), "back");
    }
    // An empty list must not leave an empty panel open either.
    Open({});
    stage.Step();
    EXPECT_EQ(Shown(), "back");
}

// Open adds to what is waiting while a reveal is running. The order is the chest, its gold card,
// its summary, the credits and then the mode, each left by one tap.
TEST_F(RevealTest, RewardsThatComeMeanwhileWaitForTheirTurn) {
    Open({Chest({kGold})});
    Open({One(kCredits, 7)});
    BattleBoxOpeningController::Open({std::string("2"), std::string("unlock")});
    EXPECT_EQ(Shown(), "chest");
    Tap();
    Tap();
    EXPECT_EQ(Shown(), "summary");
    Tap();
    EXPECT_EQ(Text("moneyName"), "Credits");
    Tap();
    EXPECT_EQ(Shown(), "mode");
    EXPECT_TRUE(stage.world.Part<Engine::Sounds>().IsPlaying("UI_Unlock_Mode"));
    Tap();
    EXPECT_EQ(Shown(), "back") << "and nothing is shown twice";
}

TEST_F(RevealTest, GoesOnAfterAMenuThatCameBetween) {
    Open({One(kGold), One(kCredits), One(4)});
    stage.world.Step(0.35f);
    Tap();
    // Another menu takes the place of the reveal while the second card is open. After Back that
    // same card must be there, neither skipped nor started over from the gold, and it gets time to
    // turn again before the next tap.
    menus.ChangeToMainTabMenu(MainTabMenu::Hide, MenuType::Hide);
    stage.Step();
    menus.Back();
    stage.world.Step(0.35f);
    EXPECT_EQ(Text("moneyName"), "Credits");
    Tap();
    EXPECT_EQ(Text("moneyName"), "Medals");
    Tap();
    EXPECT_EQ(Shown(), "back");
}

TEST_F(RevealTest, AChestThatIsShownSimplyHasNoChestAndOneList) {
    // The table is changed and loaded before the chest is opened, because the reveal takes the way
    // of showing from there.
    files.Change("UPDATE random_chests SET show_type = 2");
    files.Load();
    Open({Result<Pb::ShowItem::RandomChest>(8101, "basic_items { " + Gives(kGold) + "} random_items { " +
                                                      Gives(kCredits) + "} ")});
    stage.world.Step(0.35f);
    EXPECT_EQ(Text("moneyName"), "Gold");
    EXPECT_FALSE(Shows("jump"));
    // The credits stand in random_items and get no card here: a single tap after the gold leads
    // back to the main screen, with no summary between.
    Tap();
    EXPECT_EQ(Shown(), "back");
}

// The inventory holds everything that was granted together when the first card is shown.
TEST_F(RevealTest, CountsLeaveOutWhatLaterRewardsBring) {
    // 1030 is held once everything is granted. The chest brings 1 and the gift 29, so the first
    // card starts at 1030 - 1 - 29 = 1000 and rises to 1001, and the second goes on from there to
    // 1030.
    Own(kGold, 1030);
    Open({Chest({kGold}), One(kGold, 29)});
    Tap(0.31f);
    EXPECT_EQ(Text("moneyHave"), "1000");
    stage.Step(40);
    EXPECT_EQ(Text("moneyHave"), "1001");
    // This tap leads from the gold card to the summary, the next one to the gift.
    Tap();
    Tap(0.31f);
    EXPECT_EQ(Text("moneyHave"), "1001");
    stage.Step(40);
    EXPECT_EQ(Text("moneyHave"), "1030");
    Tap();

    // The chest brings gold, and more in place of a tank; two gifts follow. The count only ever rises.
    Own(kGold, 1100);
    // 1100 less 10, 20, 30 and 40 leaves 1000 for the first card. The 20 that replace a tank
    // aren't added to the 10, as they have a card of their own.
    Open({Result<Pb::ShowItem::RandomChest>(8101, "basic_items { " + Gives(kGold, 10) +
                                                      "} random_items { src_item { id: 2101 value: 1 } " +
                                                      Gives(kGold, 20) + "} "),
          One(kGold, 30), One(kGold, 40)});
    std::vector<std::string> counts;
    for (int card = 0; card < 4; ++card) {
        Tap(0.31f);
        if (card == 2) Tap(0.31f); // behind the summary
        // Read twice for each card, before the gain is counted and after, so each pair must begin
        // where the last one ended.
        counts.push_back(Text("moneyHave"));
        stage.Step(40);
        counts.push_back(Text("moneyHave"));
    }
    EXPECT_THAT(counts, testing::ElementsAre("1000", "1010", "1010", "1030", "1030", "1060", "1060", "1100"));
}

TEST_F(RevealTest, ItsButtonsAreNoPartOfASharedPicture) {
    Player().OpenShare = true;
    Open({One(2101)});
    stage.world.Step(0.35f);
    // Measured anew on each call, and by the area on the screen, since the events may take away
    // the button's size.
    const auto width = [&] { return Engine::Rectangle::Need(*Find("share")).ScreenArea().width; };
    ASSERT_TRUE(Shows("share"));
    EXPECT_GT(width(), 0);
    Post("OnChangeShareBigin");
    EXPECT_EQ(width(), 0);
    Post("OnChangeShareEnd");
    EXPECT_GT(width(), 0);
}

TEST_F(RevealTest, AmountsBeyondAllNumbersStayAtTheLargest) {
    constexpr std::int32_t kMost = std::numeric_limits<std::int32_t>::max();
    const std::string content =
        Engine::Format("basic_items {{ {0} }} random_items {{ {0} }}", Gives(kGold, kMost));
    // The chest alone has twice the largest number, which must stay at 2147483647 instead of
    // turning negative. The two later rewards exceed what can be held, so the count before the
    // gain stops at 0.
    Open({Result<Pb::ShowItem::RandomChest>(8101, content), One(kGold, kMost), One(kGold, kMost)});
    Tap();
    EXPECT_EQ(Find("moneyGain")->ChildByName("number")->Get<Engine::Text>()->GetText(),
              std::to_string(kMost));
    EXPECT_EQ(Text("moneyHave"), "0");
}
