/*
 * Fills shop blocks with goods and checks where their cells stand, what each cell tells about its
 * good and what a tap hands over. Block builds the data, Fill gives it to the one ShopIcon on the
 * stage, and the readers then look at the panel. BlockTest looks at whole blocks, GoodCellTest at
 * the cells in them, and the last test shows a price tag without a block. Changes to a good or to
 * the player show after the next Fill, so they have to come before it.
 */
#include <algorithm>

#include "data/records/items/ItemUpgradedConfig.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "foundation/util/Numbers.h"
#include "session/player/fixture/Market.h"
#include "session/player/fixture/Requests.h"
#include "ui/shop/goods/GoodPriceController.h"
#include "ui/shop/goods/ShopIconController.h"

using namespace Client::UI::Shop;
using Engine::Object;
using Engine::Ref;

namespace {

// A block as the shop screen makes it.
class BlockTest : public Market {
protected:
    // A dynamic block carries an offer beside each good, at the same index and with the same id
    // and items. A block of the tables has the goods alone, and a tap then comes without an offer.
    Ptr<ShopStructData> Block(ShopType shop, const std::vector<Ptr<CoinGood>>& goods, bool isDynamic = true) {
        const auto block = MakePtr<ShopStructData>();
        block->shopId = static_cast<std::int32_t>(shop);
        block->shopProt = tables.ShopConfigMgr->GetShop(block->shopId);
        block->IsDynamic = isDynamic;
        for (const Ptr<CoinGood>& good : goods) {
            block->goods.push_back(good);
            if (!isDynamic) continue;
            const auto offer = MakePtr<Pb::PbGood>();
            offer->set_good_id(good->GoodId);
            offer->set_end_at(endAt);
            *offer->mutable_items() = good->Items;
            block->pbGoods.push_back(offer);
        }
        return block;
    }
    // The panel is made once and filled again by later calls, so a test that fills twice also
    // checks that nothing is left over from the time before.
    void Fill(const Ptr<ShopStructData>& block) {
        if (!panel)
            panel = stage.Show(
                "<object size=\"2400 1000\"><use template=\"UI/Shop/ShopIcon\" id=\"block\"/></object>");
        panel->Descendant("block")->Get<ShopIconController>()->SetShopIconData(
            block,
            [this](const auto& good, const auto& pbGood) {
                // A tap on a cell is logged with the good's id, and with a mark if no offer came
                // along. A tap for the whole block is logged under its first good, so such a block
                // needs at least one.
                taps.push_back(std::to_string(good->GoodId) + (pbGood ? "" : " of the tables"));
            },
            [this](const auto& bought) {
                taps.push_back("block " + std::to_string(bought->goods[0]->GoodId));
            });
        stage.Step();
    }
    void Fill(ShopType shop, const std::vector<Ptr<CoinGood>>& goods, bool isDynamic = true) {
        Fill(Block(shop, goods, isDynamic));
    }
    // The block's width, then place and size of each cell.
    std::string Places() {
        const Ref<Object> block = panel->Descendant("block");
        std::string text = Engine::Format("{0}:", Engine::Rectangle::Need(*block).Width());
        // The cells come in the order in which they stand in the tree, so the expected strings
        // also fix which one goes where: "463: (0, 0) 393x785" is a block 463 wide with one cell
        // at 0, 0.
        for (const auto& cell : block->GetAllInChildren<ShopAwardIconController>()) {
            const Engine::Vector3 at = cell->GetObject()->LocalPosition();
            const Engine::Vector2 size = Engine::Rectangle::Need(*cell->GetObject()).Size();
            text += Engine::Format(" ({0}, {1}) {2}x{3}", at.x, at.y, size.x, size.y);
        }
        return text;
    }

    // The end of the sale in ms for the offers that Block makes next; 0 means that there is no
    // end.
    std::int64_t endAt = 0;
    std::vector<std::string> taps;
};

TEST_F(BlockTest, EveryShopHasItsArrangement) {
    const auto special = [this](const std::string& items, std::int32_t showType = 0) {
        const Ptr<CoinGood> good = Sell(9001, items, "2x5");
        good->ShowType = showType;
        Fill(ShopType::Special, {good});
        return Places();
    };
    // One thing alone fills the height. With two or three the first stands above the rest, and
    // ShowType 1 keeps it so for four and five.
    EXPECT_EQ(special("3x1"), "463: (0, 0) 393x785");
    EXPECT_EQ(special("3x1 1x1"), "463: (0, 140) 393x396 (0, -190) 393x396");
    EXPECT_EQ(special("3x1 1x1 5x1"), "780: (0, 140) 393x396 (-193.5, -190) 393x396 (193.5, -190) 393x396");
    EXPECT_EQ(special("3x1 1x1 5x1 7x1", 1),
              "1167: (0, 140) 393x396 (-356, -190) 393x396 (0, -190) 393x396 (356, -190) 393x396");
    EXPECT_EQ(special("3x1 1x1 5x1 7x1 4x1", 1),
              "1554: (0, 140) 393x396 (-534, -190) 393x396 (-178, -190) 393x396 "
              "(178, -190) 393x396 (534, -190) 393x396")
        << "none covers another";
    // Without ShowType 1 the five go in pairs from column to column, top before bottom, and the
    // last stands alone. Three columns, 393 wide and 387 apart, take 2 x 387 + 393 = 1167.
    EXPECT_EQ(special("3x1 1x1 5x1 7x1 4x1"),
              "1167: (-387, 140) 393x396 (-387, -190) 393x396 (0, 140) 393x396 "
              "(0, -190) 393x396 (387, 140) 393x396");

    // Separate goods fill the columns from the top down. Two columns of 393 with a gap of 4 make
    // 790, and the block adds 70, which gives 860. By the same sum one column takes 463 and three
    // take 1257.
    Fill(ShopType::Free, {Sell(9001, "3x1"), Sell(9002, "3x1"), Sell(9003, "3x1")});
    EXPECT_EQ(Places(), "860: (-198.5, 160) 393x394 (-198.5, -240) 393x394 (198.5, 160) 393x394");
    // The good of three things is two columns wide, so together with the single one the block is
    // as wide as three columns.
    Fill(ShopType::Honor, {Sell(9001, "3x1 1x1 5x1"), Sell(9002, "3x1")});
    EXPECT_EQ(Places(), "1257: (-200.5, -40) 786x785 (393, -40) 393x785");

    const Ptr<CoinGood> small = Sell(9001, "3x1"), tall = Sell(9002, "3x1"), last = Sell(9003, "3x1");
    // Places count down the columns: 1 and 2 are the first column, 3 and 4 the second, and 5 is
    // the top of the third. Two places in one column make one tall cell, and the good without a
    // Pos lands on the first place.
    tall->Pos = {3, 4};
    last->Pos = {5};
    Fill(ShopType::Chest, {small, tall, last}, false);
    EXPECT_EQ(Places(), "1257: (-397, 160) 393x394 (0, -40) 393x785 (397, 160) 393x394");
    Fill(ShopType::CDK, {small}, false);
    EXPECT_EQ(Places(), "463:");
}

TEST_F(BlockTest, TheSaleEndsWhileTheShopIsOpen) {
    // 90,000 ms ahead read as 1 min 30 s. After 89,000 one second is left and the time still
    // shows; the last 1000 bring the rest to zero and it goes. The steps after each advance give
    // the panel the frames to notice.
    endAt = Now() + 90'000;
    Fill(ShopType::Special, {Sell(9001, "3x1", "2x5")});
    EXPECT_EQ(Text("head/timeText"), "1 min 30 s");
    clock.Advance(89'000);
    stage.Step(35);
    EXPECT_TRUE(Shows("head/time"));
    clock.Advance(1000);
    stage.Step(35);
    EXPECT_FALSE(Shows("head/time"));
    EXPECT_FALSE(Shows("isNew"));
    endAt = 0;
    Fill(ShopType::Free, {Sell(9001, "3x1")});
    EXPECT_FALSE(Shows("head/time")) << "no end";
    EXPECT_TRUE(Shows("isFree"));
}

TEST_F(BlockTest, AnOfferShowsWhatItCostsAndWhetherItIsNew) {
    // The last argument allows one purchase, which is why a single SetGoodBuyInfo further down
    // turns the price into "Bought".
    const Ptr<CoinGood> good = Sell(9001, "3x1", "2x50", 1);
    good->OriginalPriceShow = Items("2x80");
    good->DiscountIcon = "Good_Half";
    Offer(1, {9001}, 13);
    Fill(Shops().PbShopList()[0]);
    EXPECT_EQ(Text("buy/cost/number"), "50");
    EXPECT_EQ(Text("buy/former/number"), "80");
    EXPECT_EQ(Text("discountText"), "Half price");
    EXPECT_TRUE(Shows("isNew"));
    EXPECT_FALSE(Shows("look")) << "one thing, and no chest";
    stage.Tap(panel->Descendant("buy"));
    EXPECT_EQ(taps, std::vector<std::string>{"block 9001"});
    EXPECT_FALSE(Shows("isNew"));

    clock.Advance(1);
    Shops().SetGoodBuyInfo(9001);
    Fill(Shops().PbShopList()[0]);
    EXPECT_EQ(Text("buy/words"), "Bought");
    EXPECT_FALSE(Shows("buy/cost"));
    EXPECT_TRUE(Shows("soldOut"));
}

TEST_F(BlockTest, AGiftCodeIsSentOnceThereIsOne) {
    Requests requests;
    Fill(ShopType::CDK, {Sell(9001, "3x1")}, false);
    const Ref<Object> send = panel->Descendant("redeem");
    stage.Tap(send);
    EXPECT_EQ(Tip(), "Please enter a code.");
    stage.Type(panel->Descendant("codeField"), "TANKS");
    // Neither the tap with the empty field nor the typing may have sent a request by now.
    EXPECT_TRUE(requests.Take().empty());
    stage.Tap(send);
    EXPECT_EQ(requests.Take(), std::vector<std::string>{"Player.GiftCode code: \"TANKS\""});
}

// --- one cell

class GoodCellTest : public BlockTest {
protected:
    std::string PriceText() { return Shows("cost") ? Text("cost/number") : Text("free"); }
};

TEST_F(GoodCellTest, TellsWhetherTheGoodCanStillBeBought) {
    struct Case {
        const char* price;
        std::int32_t canBuyTimes, bought;
        bool isDynamic;
        const char* words;
        bool masked, gift;
    };
    // A limit of -1 is none, so nine purchases change nothing, while 0 can't be bought at all. A
    // used up limit reads "Collected" for a free good and "Bought" for a paid one, and the gift
    // shows while a free good can still be had. In the last case the limit is used up too, but a
    // block of the tables doesn't apply it.
    for (const Case& each :
         {Case{"", 1, 0, true, "Free", false, true}, Case{"", 1, 1, true, "Collected", true, false},
          Case{"2x5", 1, 1, true, "Bought", true, false},
          Case{"2x5", 0, 0, true, "Not for sale", true, false}, Case{"2x5", -1, 9, true, "5", false, false},
          Case{"2x5", 1, 1, false, "5", false, false}}) {
        // Begins each case with a new player, so that purchases of 9001 from the case before don't
        // add up.
        SignIn("");
        clock.Advance(1);
        for (int i = 0; i < each.bought; ++i)
            Shops().SetGoodBuyInfo(9001);
        Fill(ShopType::Free, {Sell(9001, "3x1", each.price, each.canBuyTimes)}, each.isDynamic);
        const std::string what =
            Engine::Format("{0} of {1} for \"{2}\"", each.bought, each.canBuyTimes, each.price);
        EXPECT_EQ(PriceText(), each.words) << what;
        EXPECT_EQ(Shows("cells/mask"), each.masked) << what;
        EXPECT_EQ(Shows("gift"), each.gift) << what;
    }
}

TEST_F(GoodCellTest, CountsWhatIsAdded) {
    const Ptr<CoinGood> good = Sell(9001, "3x10", "2x5");
    good->AdditionalItems = Items("3x2");
    good->AdditionalTimes = 1;
    Fill(ShopType::Chest, {good}, false);
    // 10 and the 2 that are added make 12. The gold shop leaves the number at 10 and shows the
    // addition by colour alone; with neither addition nor discount the text is white.
    EXPECT_EQ(Text("count"), "<color=#fff600>×12</color>");
    Fill(ShopType::Gold, {good}, false);
    EXPECT_EQ(Text("count"), "<color=#fff600>×10</color>");
    good->AdditionalTimes = 0;
    Fill(ShopType::Gold, {good}, false);
    EXPECT_EQ(Text("count"), "<color=#ffffff>×10</color>");
    good->DiscountIcon = "Good_Half";
    Fill(ShopType::Gold, {good}, false);
    EXPECT_EQ(Text("count"), "<color=#fff600>×10</color>");
    EXPECT_EQ(Text("extraText"), "Half price");
    Fill(ShopType::Chest, {Sell(9002, "3x1")}, false);
    EXPECT_EQ(Text("count"), "");
}

TEST_F(GoodCellTest, ShowsHowManyOneHasOfWhatIsAlwaysSold) {
    // The number shown is the 7 that the player has, not the 20 in the good. The dynamic block
    // further down hides it.
    Own(ItemId::TokenDoublers, 7);
    Fill(ShopType::DoubleToken, {Sell(9001, "5x20", "3x5")}, false);
    EXPECT_TRUE(Shows("owned"));
    EXPECT_EQ(Text("ownedCount"), "7");
    Fill(ShopType::Free, {Sell(9001, "5x20", "3x5")});
    EXPECT_FALSE(Shows("owned"));
}

TEST_F(GoodCellTest, MaterialsShowTheWayToTheNextLevel) {
    const Ptr<CrewPrototype> crew = tables.GetCrew(70101);
    const auto shown = [&](std::int32_t level, std::int32_t held = 1) {
        SignIn(Engine::Format("crews {{ crews {{ id: 70101 prototype_id: 70101 level: {0} }} }}", level));
        Own(crew->UpgradeMaterial, held);
        Fill(ShopType::Free, {Sell(9001, Engine::Format("{0}x5", crew->UpgradeMaterial))});
        return Text("have");
    };
    const auto need = [&](std::int32_t level) {
        return Engine::Format("1/{0}", crew->UpgradedConfig->GetConfig(level)->ItemCount);
    };
    EXPECT_EQ(shown(3), need(4));
    EXPECT_EQ(shown(crew->MaxLevel - 1), need(crew->MaxLevel));
    EXPECT_EQ(shown(crew->MaxLevel), "Top level");
    EXPECT_EQ(panel->Descendant("progress")->Get<Engine::Slider>()->GetValue(), 1);

    // Tables that ask for nothing, or that lack the level.
    const Ptr<ItemUpgradedCost> cost = crew->UpgradedConfig->GetConfig(4);
    // With nothing held and nothing asked for, a plain division for the bar would be 0 by 0. The
    // bar must come out full.
    cost->ItemCount = 0;
    EXPECT_EQ(shown(3, 0), "0/0");
    EXPECT_EQ(panel->Descendant("progress")->Get<Engine::Slider>()->GetValue(), 1);
    // Cuts off the row for level 4 in the tables that the cell reads. With no cost to show, the
    // text is empty and the bar stands at 0, unlike the full bar for a cost of 0.
    crew->UpgradedConfig->UpgradedCosts.resize(3);
    EXPECT_EQ(shown(3), "");
    EXPECT_EQ(panel->Descendant("progress")->Get<Engine::Slider>()->GetValue(), 0);
}

TEST_F(GoodCellTest, HonourGoodsOfSeveralThingsShowEach) {
    const auto places = [this](const std::string& items) {
        Fill(ShopType::Honor, {Sell(9001, items, "9x5")});
        std::string text;
        for (const auto& cell : panel->GetAllInChildren<AwardDisplayController>())
            text += Engine::Format("({0}, {1}) ", cell->GetObject()->LocalPosition().x,
                                   cell->GetObject()->LocalPosition().y);
        return text;
    };
    // Three things stand one above two, four go two by two down the columns, and five stand two
    // above three. One thing alone uses the cell's own icon and has no award display.
    EXPECT_EQ(places("3x1 1x1 5x1"), "(0, 155) (-196.5, -155) (196.5, -155) ");
    EXPECT_FALSE(Shows("cells/icon"));
    EXPECT_EQ(places("3x1 1x1 5x1 7x1"), "(-196.5, 155) (-196.5, -155) (196.5, 155) (196.5, -155) ");
    EXPECT_EQ(places("3x1 1x1 5x1 7x1 4x1"), "(-196.5, 155) (196.5, 155) (-393, -155) (0, -155) (393, -155) ")
        << "inside the cell";
    EXPECT_EQ(places("3x1"), "");
    EXPECT_TRUE(Shows("cells/icon"));
}

TEST_F(GoodCellTest, ATapHandsOverTheGood) {
    Fill(ShopType::Free, {Sell(9001, "3x1")});
    // Found before the second Fill and tapped again after it: the cell is used again, and its tap
    // must hand over the new good.
    const Ref<Object> cell = panel->GetInChildren<ShopAwardIconController>()->GetObject();
    stage.Tap(cell);
    Fill(ShopType::Gold, {Sell(9002, "3x1", "1x1")}, false);
    stage.Tap(cell);
    EXPECT_EQ(taps, (std::vector<std::string>{"9001", "9002 of the tables"}));
}

TEST_F(Market, APriceTagStandsAnywhere) {
    const Ref<Object> panel = stage.Show(R"(
        <object>
          <component class="Client.UI.Shop.GoodPriceController" itemCostObj="#now" costItemImg="#now/coin" itemCostNumTxt="#now/number"
                     moneyCostObj="#words" moneyCostNumTxt="#words" oldItemCostObj="#former" oldItemCostImg="#former/coin"
                     oldItemCostTxt="#former/number" freeBg="#plate" freeSpArr="shopiconbg/price, shopiconbg/gift"/>
          <image id="plate"/><priceRow id="now"/><formerPrice id="former"/><text id="words"/>
        </object>)");
    const auto tag = panel->Get<GoodPriceController>();
    const Ptr<CoinGood> good = Sell(9001, "3x1", "2x5");
    good->OriginalPriceShow = Items("2x8");
    tag->ShowCostData(good, nullptr);
    EXPECT_EQ(panel->Descendant("now")->ChildByPath("number")->Get<Engine::Text>()->GetText(), "5");
    EXPECT_EQ(panel->Descendant("former")->ChildByPath("number")->Get<Engine::Text>()->GetText(), "8");
    EXPECT_FALSE(panel->Descendant("words")->IsActive());
    // This good has no price, so the words come in, and both the price and the former price of the
    // last call must go.
    tag->ShowCostData(Sell(9001, "3x1"), nullptr);
    EXPECT_EQ(panel->Descendant("words")->Get<Engine::Text>()->GetText(), "Free");
    EXPECT_FALSE(panel->Descendant("now")->IsActive());
    EXPECT_FALSE(panel->Descendant("former")->IsActive());
}

} // namespace
