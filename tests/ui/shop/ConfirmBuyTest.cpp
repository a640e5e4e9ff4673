/*
 * Puts goods of many kinds before the panel that confirms a purchase and checks what it shows and
 * what it hands to its callback. Open shows a good and keeps the panel, small readers take texts,
 * cards and bars from it, and buys collects the purchases. Where the player's level matters, a
 * test signs in, gives him items and then opens the panel, in that order.
 */
#include "data/records/chests/ChestPrototypes.h"
#include "data/records/items/ItemUpgradedConfig.h"
#include "engine/core/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "fixtures/Hand.h"
#include "foundation/prefs/PreferenceKey.h"
#include "foundation/prefs/PreferenceManager.h"
#include "session/player/fixture/Market.h"
#include "ui/shop/ConfirmBuyController.h"

using namespace Client::UI::Shop;
using Engine::Object;
using Engine::Ref;

namespace {

class ConfirmBuyTest : public Market {
protected:
    void Open(const Ptr<Good>& good, const Ptr<Pb::PbGood>& offer = nullptr) {
        // The callback gets the good and the chosen count, which are written down as "9001 x 999".
        panel = ConfirmBuyController::ShowConfirmBuyUI(
                    good, offer,
                    [this](const auto& bought, std::int32_t count) {
                        buys.push_back(Engine::Format("{0} x {1}", bought->GoodId, count));
                    })
                    ->GetObject();
        stage.Step();
    }
    std::string Price() { return TextOf(panel->Descendant("cost")->ChildByName("number")); }
    std::string Count() { return panel->Descendant("number")->Get<Engine::TextInput>()->GetText(); }
    std::string Card() {
        for (const char* card : {"tankCard", "commonCard", "crewCard"})
            if (Shows(card)) return card;
        return "none";
    }
    float Bar(const char* name) { return panel->Descendant(name)->Get<Engine::Slider>()->GetValue(); }
    // The 2 is the amount that the tests give the player with Own, so a level that costs 30 would
    // read "2/30".
    std::string Need(const ItemUpgradedConfig& costs, std::int32_t level) {
        return Engine::Format("2/{0}", costs.GetConfig(level)->ItemCount);
    }

    std::vector<std::string> buys;
};

TEST_F(ConfirmBuyTest, OneToNineHundredAndNinetyNineAtOnce) {
    const Ptr<CoinGood> good = Sell(9001, "5x3", "2x3000000");
    good->MultiBuy = true;
    Open(good);
    EXPECT_EQ(Text("total"), "×3");
    EXPECT_EQ(Text("amount"), "");
    const auto isGrey = [this](const char* name) {
        return panel->Descendant(name)->Get<Engine::Image>()->IsGrey();
    };
    EXPECT_TRUE(isGrey("less"));
    Tap("less");
    EXPECT_EQ(Count(), "1");
    // From 1, three taps lead to 4: 4 times 3 pieces are 12, and 4 times 3,000,000 are 12,000,000.
    for (int i = 0; i < 3; ++i)
        Tap("more");
    EXPECT_EQ(Text("total"), "×12") << "doublers are counted one by one";
    EXPECT_EQ(Price(), "12000000");
    EXPECT_FALSE(isGrey("less"));

    // The count is kept from 1 to 999: 0 and an empty field become 1, and 1500 becomes 999. It is
    // read after FinishEditing, when the typed text has been taken over.
    for (const auto& [typed, count] :
         {std::pair{"0", "1"}, {"1", "1"}, {"1500", "999"}, {"999999", "999"}, {"", "1"}}) {
        const auto field = panel->Descendant("number")->Get<Engine::TextInput>();
        field->Focus();
        field->SetText(typed);
        field->FinishEditing();
        stage.Step(2);
        EXPECT_EQ(Count(), count) << typed;
    }
    Open(good);
    EXPECT_EQ(Count(), "1") << "begins anew";
    const auto field = panel->Descendant("number")->Get<Engine::TextInput>();
    field->Focus();
    // FinishEditing isn't called here, so the button meets a typed 999 that is still being edited
    // and must stay at the upper limit. The price is then 999 times 3,000,000, above the
    // 2,147,483,647 that a signed 32-bit number reaches.
    field->SetText("999");
    Tap("more");
    EXPECT_EQ(Count(), "999");
    EXPECT_TRUE(isGrey("more"));
    EXPECT_EQ(Price(), "2997000000") << "more than 32 bits hold";
    Tap("buy");
    EXPECT_EQ(buys, std::vector<std::string>{"9001 x 999"});
    EXPECT_FALSE(panel->IsActive());

    // Without MultiBuy the amount stands in a text of its own, and the total and the counter stay
    // away.
    const Ptr<CoinGood> single = Sell(9002, "3x5", "2x7");
    Open(single);
    EXPECT_EQ(Text("amount"), "×5");
    EXPECT_EQ(Text("total"), "");
    EXPECT_FALSE(Shows("count"));
    EXPECT_GT(PreferenceManager::Instance().GetPreferenceDic(PreferenceKey::ShopNew, 9002), 0) << "seen";
}

TEST_F(ConfirmBuyTest, NobodyBuysWhatHisFingerCouldNotRead) {
    const Ptr<CoinGood> good = Sell(9001, "3x5", "2x7");
    Open(good);
    // Measured while the panel is open, because the same point is tapped below when the panel is
    // closed.
    const Engine::Vector2 buy = stage.MiddleOf(Find("buy")), elsewhere(60, 700);
    Tap("close");
    TapByHand(stage.world, buy, 10); // the tap on the offer, before its panel comes up
    Open(good);
    // The last argument is the time of the tap. This tap comes 0.45 after one on the same spot,
    // and the next again 0.45 later, so both are refused, although the second is 0.9 after the
    // first tap of all. At 11.5 the pause is 0.6, which is enough.
    TapByHand(stage.world, buy, 10.45);
    TapByHand(stage.world, buy, 10.9);
    EXPECT_EQ(buys.size(), 0u);
    stage.Step(45);
    TapByHand(stage.world, buy, 11.5);
    EXPECT_EQ(buys.size(), 1u) << "he has had the time";

    // Here 0.3 lies between the two taps of a round, yet each round buys, because the tap before
    // hit another spot. Buying closes the panel, so each round opens it again. Five rounds and the
    // purchase above make 6.
    for (int i = 0; i < 5; ++i) { // as quick, but with taps elsewhere in between
        TapByHand(stage.world, elsewhere, 20 + i);
        Open(good);
        TapByHand(stage.world, buy, 20.3 + i);
    }
    EXPECT_EQ(buys.size(), 6u);
}

TEST_F(ConfirmBuyTest, TankPartsShowTheWayToTheNextLevel) {
    const Ptr<TankPrototype> tank = tables.GetTank(2101);
    const std::string parts = Engine::Format("{0}x4", tank->UpgradeMaterial);
    const auto shown = [&](std::int32_t level) {
        // Level 0 stands for a player without the tank. Own follows SignIn so that the parts go to
        // the player who has just signed in.
        SignIn(level == 0
                   ? ""
                   : Engine::Format("tanks {{ tanks {{ id: 2101 prototype_id: 2101 level: {0} }} }}", level));
        Own(tank->UpgradeMaterial, 2);
        Open(Sell(9001, parts, "3x5"));
        EXPECT_TRUE(Shows("parts"));
        return Text("partsHave");
    };
    // A tank that the player doesn't have counts as level 1, so the cost shown is that of level 2.
    // From level 3 it is that of level 4.
    EXPECT_EQ(shown(0), Need(*tank->UpgradedConfig, 2));
    EXPECT_EQ(Text("partsMore"), "×4");
    EXPECT_EQ(Text("partsOf"), tables.GetLocalization(tank->GetI18NName(1)));
    EXPECT_EQ(shown(3), Need(*tank->UpgradedConfig, 4));
    EXPECT_EQ(shown(tank->MaxLevel - 1), Need(*tank->UpgradedConfig, tank->MaxLevel - 1));
    EXPECT_EQ(shown(tank->MaxLevel), Need(*tank->UpgradedConfig, tank->MaxLevel)) << "there is no next one";
    Open(Sell(9001, parts + " 3x1", "3x5"));
    EXPECT_FALSE(Shows("parts")) << "there is more in it";
}

TEST_F(ConfirmBuyTest, ABundleShowsAllThatComesWithIt) {
    const auto crate = tables.GetItem(8002).As<FixedChestPrototype>();
    Open(Sell(9001, "3x4 8002x1", "3x5"));
    // One child for the 3x4 and one for each thing in the chest; the sum leaves none for the chest
    // itself. The plain good that follows must clear them again.
    EXPECT_EQ(panel->Descendant("bundle")->ChildCount(), 1 + crate->Open().size());
    Open(Sell(9002, "3x4", "3x5"));
    EXPECT_EQ(panel->Descendant("bundle")->ChildCount(), 0);
}

TEST_F(ConfirmBuyTest, CrewFilesShowTheirCrewMember) {
    const Ptr<CrewPrototype> crew = tables.GetCrew(71201);
    const auto shown = [&](std::int32_t level) {
        SignIn(level == 0 ? ""
                          : Engine::Format("crews {{ crews {{ id: 71201 prototype_id: 71201 level: {0} }} }}",
                                           level));
        Own(crew->UpgradeMaterial, 2);
        Open(Sell(9001, Engine::Format("{0}x3", crew->UpgradeMaterial), "3x5"));
        EXPECT_EQ(Card(), "crewCard");
        EXPECT_EQ(Text("filesMore"), "×3");
        return Text("filesHave");
    };
    EXPECT_EQ(shown(0), "Not in your crew yet");
    // Without the crew member there is no progress to measure, so words take the place of the
    // numbers and the bar is hidden.
    EXPECT_FALSE(Shows("filesBar"));
    EXPECT_EQ(shown(2), Need(*crew->UpgradedConfig, 3));
    EXPECT_EQ(shown(crew->MaxLevel - 1), "Top level");
    EXPECT_EQ(Bar("filesBar"), 1);
    EXPECT_NE(Text("skillName"), "");
    EXPECT_NE(Text("skillText"), "");

    const Ptr<CrewPrototype> unskilled = tables.GetCrew(72201);
    // Emptied in the loaded record, which the panel reads too. The crew member before had a skill
    // name, so one left over from him would be noticed.
    unskilled->UnlockSkillStr = "";
    Open(Sell(9001, Engine::Format("{0}x3", unskilled->UpgradeMaterial), "3x5"));
    EXPECT_EQ(Text("skillName"), "");
}

TEST_F(ConfirmBuyTest, ARandomChestTellsItsOdds) {
    Open(Sell(9001, "8102x1", "2x5"));
    EXPECT_EQ(Card(), "commonCard");
    const std::string text = Text("description");
    EXPECT_NE(text.find("%"), std::string::npos) << text;
    EXPECT_TRUE(text.ends_with("Your luck  0")) << text;
    EXPECT_TRUE(Shows("look"));
}

TEST_F(ConfirmBuyTest, TanksAndPaintsStandOnTheStage) {
    Open(Sell(9001, "2101x1", "2x5"));
    EXPECT_EQ(Card(), "tankCard");
    EXPECT_EQ(Text("tankName"), tables.GetLocalization(tables.GetTank(2101)->GetI18NName(1)));
    EXPECT_FALSE(Shows("paint"));
    // A paint is shown on its tank, here 2001, so the tank's name stays in its place and the
    // paint's name gets a text of its own.
    Open(Sell(9001, "60022001x1", "2x5"));
    EXPECT_EQ(Text("tankName"), tables.GetLocalization(tables.GetTank(2001)->GetI18NName(1)));
    EXPECT_TRUE(Shows("paint"));
    EXPECT_EQ(Text("paintName"), tables.GetLocalization(tables.GetItem(60022001)->I18NName));
    // An empty price makes the good free, and words replace the cost. Closing the panel must not
    // count as buying.
    Open(Sell(9001, "3x1", ""));
    EXPECT_EQ(Text("free"), "Free");
    EXPECT_FALSE(Shows("cost"));
    EXPECT_FALSE(Shows("look"));
    Tap("close");
    EXPECT_FALSE(panel->IsActive());
    EXPECT_TRUE(buys.empty());
}

} // namespace
