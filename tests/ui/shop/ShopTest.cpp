/*
 * Runs the shop screen on a test stage and checks which blocks and tabs it shows, what it asks of
 * the server, where its strip stands and what its purchase dialog does. A test usually sets goods
 * and offers first and then calls Open, which creates the panel if there is none, refreshes it and
 * posts the event of the server's answer. The results are read back as the names of active
 * children, in their order. The helpers share the one panel, so it has to exist before they look
 * into it. Data changed later shows only after an answer or another event.
 */
#include "engine/ui/Rectangle.h"
#include "engine/ui/ScrollView.h"
#include "session/player/fixture/Market.h"
#include "session/player/fixture/Requests.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/shop/ShopMainController.h"

using namespace Client::UI::Shop;
using Client::UI::MainUIMenuManager;
using Engine::Object;
using Engine::Ref;

namespace {

// The whole screen. In place of a server, the test sets the data and posts the event of its answer.
class ShopTest : public Market {
protected:
    // The menu manager is one instance for all tests, so its menus are cleared lest the next test
    // begin with them.
    ~ShopTest() override { MainUIMenuManager::Instance().Clear(); }

    // Can be called again on the same panel, as when the player returns for another good. The
    // first argument, if given, is the id of the good to go to.
    void Open(Client::UI::Arguments args = {}) {
        if (!panel) panel = stage.Open("UI/Shop/Shop");
        panel->Get<ShopMainController>()->Refresh(args);
        stage.Step();
        Answer();
    }
    void Answer() {
        NotificationCenter::DefaultCenter().PostNotification("GetShopInfoSuccess");
        stage.Step(2);
    }
    // The blocks by their first goods.
    std::string Blocks() { return ActiveNames(panel->Descendant("content")); }
    // The names are those of the tabs, not ids of shops: the offers of shop 8 are under tab 3, and
    // the shops whose goods are fixed share tab 4.
    std::string Tabs() { return ActiveNames(panel->Descendant("tabs")); }
    std::string ActiveNames(const Ref<Object>& parent) {
        std::string names;
        for (const Ref<Object>& child : parent->Children())
            if (child->IsActive()) names += (names.empty() ? "" : " ") + child->Name();
        return names;
    }
    // A tab counts only if it is visible itself, so a highlight on a hidden tab gives "none".
    std::string Tab() { // the highlighted one
        for (const Ref<Object>& tab : panel->Descendant("tabs")->Children())
            if (tab->IsActive() && tab->ChildByName("SelectTxt")->IsActive()) return tab->Name();
        return "none";
    }
    float Position() { return panel->Descendant("strip")->Get<Engine::ScrollView>()->HorizontalPosition(); }
    // Null until a dialog has been opened for the first time; after that it stays and is only
    // inactive. Tests therefore check the object itself before the first use and IsActive later.
    Ref<Object> Dialog() { return stage.canvas->ChildByName("ConfirmBuy"); }
};

TEST_F(ShopTest, AsksForWhatTheServerChoosesAndWaits) {
    Requests requests;
    // Opened by hand, because Open would post the answer at once and the empty screen before it
    // could not be seen.
    panel = stage.Open("UI/Shop/Shop");
    Client::UI::Arguments none;
    panel->Get<ShopMainController>()->Refresh(none);
    stage.Step();
    EXPECT_EQ(requests.Take(),
              std::vector<std::string>{"Player.GetShopInfo shop_ids: 1 shop_ids: 2 shop_ids: 8"});
    EXPECT_EQ(Blocks(), "");
    Answer();
    EXPECT_EQ(Blocks(), "401 301 501 601 701") << "in their order";
    EXPECT_EQ(Tabs(), "4");
    // With every shop closed there is no answer to wait for, so the blocks have to go during
    // Refresh itself.
    for (const Ptr<ShopPrototype>& shop : tables.ShopConfigMgr->Shops)
        shop->Closed = true;
    panel->Get<ShopMainController>()->Refresh(none);
    EXPECT_TRUE(requests.Take().empty());
    EXPECT_EQ(Blocks(), "") << "nothing to ask for, so at once";
    EXPECT_EQ(Tabs(), "");
}

TEST_F(ShopTest, WhatCantBeBoughtAnyMoreLeavesTheStrip) {
    Sell(9001, "3x1", "2x5", 1);
    Sell(9002, "3x1", "2x5", 1);
    Offer(1, {9001, 9002});
    Open();
    // Only the beginning is compared, as the blocks of the fixed shops follow.
    EXPECT_EQ(Blocks().substr(0, 9), "9001 9002");
    EXPECT_EQ(Tabs(), "1 4");
    clock.Advance(1);
    Shops().SetGoodBuyInfo(9001);
    NotificationCenter::DefaultCenter().PostNotification("FlushShopUI");
    EXPECT_EQ(Blocks().substr(0, 8), "9002 401");

    Own(ItemId::HonorPoint, 5);
    for (const std::int32_t id : {9003, 9004, 9005})
        Sell(id, "3x1", "9x5", 1);
    Offer(8, {9003, 9004, 9005});
    clock.Advance(1);
    Shops().SetGoodBuyInfo(9003);
    Shops().SetGoodBuyInfo(9004);
    Answer();
    EXPECT_EQ(Blocks().substr(0, 8), "9005 401") << "both that are sold out, though they are neighbours";
    EXPECT_EQ(Tabs(), "3 4");
    Shops().SetGoodBuyInfo(9005);
    Answer();
    EXPECT_EQ(Tabs(), "4");
}

TEST_F(ShopTest, ShopsWithoutGoodsHaveNoBlock) {
    // No good 9099 has been set up, so shop 2 has an offer but nothing to show. Shop 4 loses its
    // goods in the tables, and its block 401 goes with them.
    Offer(2, {9099}); // of a newer table
    tables.ShopConfigMgr->GetShop(4)->Goods.clear();
    Open();
    EXPECT_EQ(Blocks(), "301 501 601 701");
    EXPECT_EQ(Tabs(), "4");
}

TEST_F(ShopTest, TabsLeadToTheirShopAndFollowTheStrip) {
    Own(ItemId::HonorPoint, 5);
    for (const std::int32_t id : {9001, 9002, 9003, 9004})
        Sell(id, "3x1 1x1 5x1 7x1", "2x5", 1);
    // Written as one message, since three shops get their offers together. Shop 8 has two goods
    // but one block, named after the first, which is why 9004 is missing from the names below.
    const auto offers =
        FromText<Pb::ShopInfos>("shops { shop_id: 1 goods { good_id: 9001 items { id: 3 value: 1 } } }"
                                "shops { shop_id: 2 goods { good_id: 9002 items { id: 3 value: 1 } } }"
                                "shops { shop_id: 8 goods { good_id: 9003 items { id: 3 value: 1 } }"
                                "                   goods { good_id: 9004 items { id: 3 value: 1 } } }");
    Shops().SetPBShops(offers);
    Open();
    EXPECT_EQ(Blocks(), "9001 9002 9003 401 301 501 601 701");
    EXPECT_EQ(Tabs(), "1 2 3 4");
    EXPECT_EQ(Tab(), "1");

    // Distance from the strip's left edge to the block's, each edge being the middle less half the
    // width. With a block at 700 and 400 wide, and a strip at 600 and 1000 wide, it is 500 - 100 =
    // 400.
    const auto leftOf = [this](const char* block) {
        const Ref<Object> strip = panel->Descendant("strip");
        return InterfaceStage::MiddleOf(panel->Descendant(block)).x -
               Engine::Rectangle::Need(*panel->Descendant(block)).Width() / 2 -
               (InterfaceStage::MiddleOf(strip).x - Engine::Rectangle::Need(*strip).Width() / 2);
    };
    const float atStart = leftOf("9001");
    Tap("3");
    EXPECT_EQ(Tab(), "3");
    // The strip passes the block of tab 2 on its way. The highlight must stay on the tab that was
    // tapped and not follow the strip until it arrives.
    for (int i = 0; i < 17; ++i, stage.Step())
        EXPECT_EQ(Tab(), "3") << "on the way, in frame " << i;
    EXPECT_NEAR(leftOf("9003"), atStart, 1);
    stage.Step(5);
    stage.Drag(panel->Descendant("strip"), {1500, 0});
    EXPECT_EQ(Tab(), "1");

    // The place to stop depends on the width of the strip, so it must be reckoned from the present
    // one and not from that at opening.
    Engine::Rectangle::Need(*panel->Descendant("strip")).SetWidth(1500); // in a window of another shape
    stage.Step(20);
    Tap("3");
    stage.Step(20);
    EXPECT_NEAR(leftOf("9003"), atStart, 1);
}

TEST_F(ShopTest, GoesToTheGoodItWasOpenedFor) {
    Open({std::int32_t{601}});
    stage.Step(20);
    EXPECT_GT(Position(), 0.3f);
    // No such good: the strip goes back to its start and doesn't stay at the good from before.
    Open({std::int32_t{4711}});
    stage.Step(20);
    EXPECT_EQ(Position(), 0);
}

TEST_F(ShopTest, ComesBackToThatGoodUntilThePlayerGoesElsewhere) {
    const auto answer = [this] {
        Answer();
        stage.Step(20);
        return Position();
    };
    const auto open = [&] {
        Open({std::int32_t{601}});
        stage.Step(20);
        return Position();
    };
    const float good = open();
    // An answer rebuilds the strip, which must not throw the player back to the beginning.
    EXPECT_FLOAT_EQ(answer(), good);
    stage.Drag(panel->Descendant("strip"), {500, 0});
    stage.Step(60); // it runs on for a while
    const float elsewhere = Position();
    ASSERT_LT(elsewhere, good - 0.05f);
    EXPECT_NEAR(answer(), elsewhere, 0.01f);

    // Opening for the good again sets the goal anew, after the drag had given it up. The tap on a
    // tab then gives it up as well, so the next answer doesn't lead back to the good.
    EXPECT_FLOAT_EQ(open(), good);
    Tap("4");
    EXPECT_LT(answer(), good - 0.05f) << "on his way there";
}

TEST_F(ShopTest, StandsStillWhereEverythingFits) {
    // Leaves shop 3 alone, whose one block is 301.
    for (const Ptr<ShopPrototype>& shop : tables.ShopConfigMgr->Shops)
        shop->Closed = shop->Id != 3;
    Open({std::int32_t{301}});
    // As wide as the one block with its space, so that there is no way to go.
    Engine::Rectangle::Need(*panel->Descendant("strip")).SetWidth(463 + 40);
    // The content is now 503 wide, just as the strip, and the way to go is 0. A position taken as
    // a share of that way must still come out as 0.
    Answer();
    stage.Step(20);
    EXPECT_EQ(Position(), 0);
    EXPECT_EQ(Tab(), "4");
}

TEST_F(ShopTest, ATabIsNewUntilAllInItWasSeen) {
    Sell(9001, "3x1", "2x5");
    Sell(9002, "3x1", "2x5");
    Offer(1, {9001, 9002}, 13);
    Open();
    const Ref<Object> mark = panel->Descendant("tabs")->ChildByName("1")->ChildByName("New");
    // Tapping to buy counts as having seen 9001, but 9002 in the same tab is still unseen, so the
    // mark stays.
    stage.Tap(panel->Descendant("9001")->Descendant("buy"));
    EXPECT_TRUE(mark->IsActive());
    Shops().SetGoodWatchTime(*tables.ShopConfigMgr->GetGood(9002)); // as in the preview, which is a menu
    // Nothing is posted after the good was watched. Showing the panel again is what has to bring
    // the mark up to date.
    panel->Get<ShopMainController>()->Show();
    EXPECT_FALSE(mark->IsActive());
}

TEST_F(ShopTest, APatchCanCloseAllShopsWithChangingOffers) {
    Sell(9001, "3x1", "2x100");
    Offer(1, {9001});
    Open();
    ASSERT_TRUE(Blocks().starts_with("9001 "));
    // Shops that are closed already stay closed; of the others only those with changing offers are
    // added.
    for (const Ptr<ShopPrototype>& shop : tables.ShopConfigMgr->Shops)
        shop->Closed = shop->Closed || shop->IsDynamic;
    Post("TablesChanged");
    // No answer is posted: with no changing shop left there is nothing to ask for, and the fixed
    // blocks must appear without one.
    stage.Step();
    EXPECT_EQ(Blocks(), "401 301 501 601 701");
}

TEST_F(ShopTest, NewTablesCloseTheDialogAndBringTheGoodsAnew) {
    Requests requests;
    Sell(9001, "3x1", "2x100");
    Offer(1, {9001});
    Open();
    requests.Take();
    // Once without a dialog and once with one: the tip is only for a player whose purchase was
    // interrupted. The goods are asked for both times, hence two equal requests at the end.
    Post("TablesChanged");
    EXPECT_EQ(Tip(), "");
    stage.Tap(panel->Descendant("9001")->Descendant("buy"));
    ASSERT_TRUE(Dialog()->IsActive());
    Post("TablesChanged");
    EXPECT_FALSE(Dialog()->IsActive());
    EXPECT_EQ(Tip(), "Today's offers have changed.");
    EXPECT_EQ(requests.Take(),
              std::vector<std::string>(2, "Player.GetShopInfo shop_ids: 1 shop_ids: 2 shop_ids: 8"));
}

TEST_F(ShopTest, AskingForThePriceComesBeforeBuying) {
    Requests requests;
    const Ptr<CoinGood> gift = Sell(9001, "3x1", "", 1), priced = Sell(9002, "3x1", "2x100");
    priced->MultiBuy = true;
    Offer(2, {9001, 9002});
    Open();
    requests.Take();
    // Both goods of shop 2 are in the block named after the first, so its cells are the gift at 0
    // and the priced good at 1.
    const auto cells = panel->Descendant("9001")->GetAllInChildren<ShopAwardIconController>();
    stage.Tap(cells.at(0)->GetObject());
    EXPECT_EQ(requests.Take(), std::vector<std::string>{"Player.BuyGood good_id: 9001 count: 1 price { }"});
    EXPECT_FALSE(Dialog());

    stage.Tap(cells.at(1)->GetObject());
    ASSERT_TRUE(Dialog());
    // The player has no diamonds yet, so the purchase is refused here and no request goes out.
    stage.Tap(Dialog()->Descendant("buy"));
    EXPECT_EQ(Tip(), "Not enough diamonds");
    EXPECT_TRUE(requests.Take().empty());

    Own(ItemId::Diamonds, 150);
    stage.Tap(cells.at(1)->GetObject());
    // Two taps raise the count from 1 to 3, which costs 300 with 150 held. The dialog checks only
    // that one can be paid, and the request carries the price of one.
    stage.Tap(Dialog()->Descendant("more"));
    stage.Tap(Dialog()->Descendant("more"));
    stage.Tap(Dialog()->Descendant("buy"));
    EXPECT_EQ(requests.Take(),
              std::vector<std::string>{
                  "Player.BuyGood good_id: 9002 count: 3 price { items { id: 2 value: 100 } }"})
        << "whether all can be paid is for the server to say";
    EXPECT_FALSE(Dialog()->IsActive());

    clock.Advance(1);
    // The gift may be taken once. After that a tap on its cell must not ask again.
    Shops().SetGoodBuyInfo(9001);
    stage.Tap(cells.at(0)->GetObject());
    EXPECT_TRUE(requests.Take().empty());
}

} // namespace
