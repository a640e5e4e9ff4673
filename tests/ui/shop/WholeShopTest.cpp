/*
 * Plays the shop through a WholeClient, with tap, type and wait scripts for Play and a local
 * service behind it. Have reads the item counts from PlayerData, so a test notes a count before it
 * buys and compares it after LeaveReveal. Prices and offers also change during the tests: OnServer
 * patches the service's tables, and Skip moves the clock past midnight. Pictures of the tabs and
 * windows are taken on the way.
 */
#include <google/protobuf/util/json_util.h>

#include "data/inventory/ItemEntityData.h"
#include "engine/core/Format.h"
#include "fixtures/Reveal.h"
#include "fixtures/RoomForTexts.h"
#include "localworld/world/Topics.h"
#include "proto/hotfix.pb.h"
#include "session/player/PlayerData.h"
#include "session/player/shop/ShopData.h"

namespace {

std::int32_t Have(std::int32_t item) { return PlayerData::Instance().ItemEntities->GetItemCount(item); }

// Ends with content/103 in place and one more second gone by, so that the script that follows can
// tap at once.
void OpenShop(WholeClient& game) {
    game.EnterHall();
    game.Play("tap Shop \n wait content/103 \n wait 1");
}

// Doubles the prices while the game runs. A patch has to name all shops and goods.
void DoublePrices(LocalWorld::World& world) {
    // The prices come from the tables as they are at the time of the call, not from a fixed list.
    // A second call therefore doubles what the first has left: 400 becomes 800, then 1600.
    const ShopConfig& shops = *BaseConfigManager::Instance()->ShopConfigMgr;
    Pb::PbUpdatePrototypes patch;
    for (const Ptr<ShopPrototype>& shop : shops.Shops) {
        Pb::PbShopPrototype& row = *patch.add_shops();
        row.set_id(shop->Id);
        row.set_is_dynamic(shop->IsDynamic);
        row.set_i18n_name(shop->I18NName);
    }
    for (const auto& [id, good] : shops.GoodsById) {
        // The assignment gives back the new element of the patch, so row changes the patch and
        // leaves the prototype in the tables alone. The price is then filled from GetPrice, which
        // belongs to CoinGood, so the goods in the table are expected to be of that type.
        Pb::PbGoodPrototype& row = *patch.add_goods() = good->ToPbGood();
        *row.mutable_price() = good.As<CoinGood>()->GetPrice();
        for (Pb::PlayerItem& coin : *row.mutable_price())
            coin.set_value(coin.value() * 2);
    }
    std::string json;
    // A failed ASSERT leaves this function only. PatchTables is then not reached, but the test
    // that called goes on with its failure noted.
    ASSERT_TRUE(google::protobuf::util::MessageToJsonString(patch, &json).ok());
    LocalWorld::PatchTables(world, json);
}

} // namespace

TEST(WholeShop, SellsWhatItShows) {
    WholeClient game;
    OpenShop(game);
    game.Play(R"(
        picture Shop.png
        tap tabs/2
        wait 1
        picture Shop-Daily.png)");
    // Both counts are taken before the gift on the second tab, as the later checks reckon from
    // them.
    const std::int32_t gold = Have(ItemId::Golds), credits = Have(ItemId::Credits);
    game.Play("tap 201/cells/ShopAwardIcon");
    LeaveReveal(game);
    EXPECT_EQ(Have(ItemId::Golds), gold + 100);
    EXPECT_TRUE(game.Sees("\"Collected\""));

    game.Play(R"(
        tap tabs/4
        wait 1
        picture Shop-Resources.png
        tap 401/cells/ShopAwardIcon
        wait ConfirmBuy
        wait 0.5
        tap more
        tap more
        picture Shop-Buy.png
        tap window/*/look
        wait BoxDescribe
        wait 0.5
        picture Shop-Odds.png
        tap panel/button
        tap tabs/4
        wait 1
        tap 401/cells/ShopAwardIcon
        tap more
        tap more
        tap window/buy)");
    LeaveReveal(game);
    // One chest and two taps on more make three, for 900 gold. What they give isn't fixed here, so
    // there is only an upper bound: 100 from the gift, less 900, plus 900 for each of three
    // chests, which is gold + 1900.
    EXPECT_LE(Have(ItemId::Golds), gold + 100 - 900 + 3 * 3 * 300) << "three chests";

    game.Play(R"(
        drag strip by -0.8,0
        drag strip by -0.8,0
        wait 1
        type codeField "TANKS"
        picture Shop-Code.png
        tap redeem)");
    LeaveReveal(game);
    // This rules out a loss of credits but doesn't ask for a gain.
    EXPECT_GE(Have(ItemId::Credits), credits);
    game.Play("type codeField \"CHEST\" \n tap redeem");
    LeaveReveal(game);
}

// The price follows while the player types, as the first touch after that may buy.
TEST(WholeShop, TakesWhatItsButtonSays) {
    WholeClient game;
    OpenShop(game);
    game.Play(R"(
        tap tabs/4
        wait 1
        tap 301/cells/ShopAwardIcon
        wait ConfirmBuy
        wait 0.5
        type number "5")");
    // Five pieces at 400 each. The script neither leaves the field nor waits after typing, so the
    // sum has to be right by then.
    EXPECT_EQ(game.TextOf("window/*/cost/number"), "2000");
    const std::int32_t gold = Have(ItemId::Golds);
    game.Play("tap window/buy");
    LeaveReveal(game);
    EXPECT_EQ(Have(ItemId::Golds), gold - 2000);
}

TEST(WholeShop, NobodyPaysThePriceThatComesWhileHeBuys) {
    WholeClient game;
    OpenShop(game);
    game.Play("tap tabs/4 \n wait 1 \n tap 301/cells/ShopAwardIcon \n wait ConfirmBuy \n wait 0.5");
    const std::int32_t gold = Have(ItemId::Golds);
    // The delay stays for the rest of the test. It keeps the news of the patch from the client for
    // a while, so the service already asks 800 while the window still says 400.
    game.GameService().Delay(1s);
    game.OnServer(DoublePrices);
    EXPECT_EQ(game.TextOf("window/*/cost/number"), "400");
    // The purchase at the old price is refused with a message. The three seconds leave time for an
    // answer that would wrongly take gold, before the count is compared.
    game.Play("tap window/buy \n wait \"Today's offers have changed.\" \n wait 3");
    EXPECT_EQ(Have(ItemId::Golds), gold);
    game.Play("tap 301/cells/ShopAwardIcon \n wait ConfirmBuy \n wait 0.5");
    EXPECT_EQ(game.TextOf("window/*/cost/number"), "800");
    // This time the player doesn't tap buy. The open window has to go by itself when the news
    // arrives, and opening it again shows 1600.
    game.OnServer(DoublePrices);
    game.Play("wait gone ConfirmBuy \n wait 2 \n tap 301/cells/ShopAwardIcon \n wait ConfirmBuy \n wait 0.5");
    EXPECT_EQ(game.TextOf("window/*/cost/number"), "1600");
    game.Play("tap window/buy");
    LeaveReveal(game);
    // The one purchase that went through is paid at the price its window showed; gold was noted
    // before the refused one.
    EXPECT_EQ(Have(ItemId::Golds), gold - 1600);
}

TEST(WholeShop, ASaleIsOverWithItsPatch) {
    WholeClient game;
    OpenShop(game);
    game.OnServer(DoublePrices);
    // The second patch comes right after the first, with no frames played by the test in between.
    // The price has to be back at 400, so nothing of the doubling may stay in the tables.
    game.OnServer([](LocalWorld::World& world) { LocalWorld::PatchTables(world, ""); });
    game.Play("wait 2 \n tap tabs/4 \n wait 1 \n tap 301/cells/ShopAwardIcon \n wait ConfirmBuy \n wait 0.5");
    EXPECT_EQ(game.TextOf("window/*/cost/number"), "400");
    const std::int32_t gold = Have(ItemId::Golds);
    game.Play("tap window/buy");
    LeaveReveal(game);
    EXPECT_EQ(Have(ItemId::Golds), gold - 400);
}

TEST(WholeShop, WhatWasBoughtMakesRoomForWhatFollows) {
    WholeClient game;
    OpenShop(game);
    // Lists the first good of each block of shop 1, with a space after each id. It reads the data
    // and not the screen, so offers that are scrolled out of sight count too.
    const auto offers = [] {
        std::string text;
        for (const auto& block : PlayerData::Instance().ShopData->PbShopList())
            if (block->shopId == 1) text += std::to_string(block->goods[0]->GoodId) + " ";
        return text;
    };
    game.Play(R"(
        drag strip by -0.9,0
        drag strip by -0.4,0
        wait 1
        tap 110/buy
        wait ConfirmBuy
        tap window/buy)");
    LeaveReveal(game);
    EXPECT_FALSE(game.Sees("110"));
    // 110 leaves the screen at once, but 111 doesn't take its place while the shop stays open.
    // It's there after the player has gone home and come back.
    EXPECT_EQ(offers().find("111"), std::string::npos);
    game.Play("tap home \n tap Shop \n wait content/103 \n wait 1");
    EXPECT_NE(offers().find("111"), std::string::npos) << offers();
}

TEST(WholeShop, ADayEndsWhileItIsOpen) {
    // In milliseconds, and a whole multiple of 86'400'000, so a midnight in UTC. The client starts
    // 100 seconds before it, which leaves time for the steps of the old day.
    constexpr std::int64_t kMidnight = 1'799'625'600'000;
    WholeClient game({.now = kMidnight - 100'000});
    game.EnterHall();
    game.Play("tap Shop \n wait content/103 \n tap tabs/2 \n wait 1");
    for (const char* gift : {"1", "2", "3"}) {
        game.Play("tap 201/cells/ShopAwardIcon[" + std::string(gift) + "]");
        LeaveReveal(game);
    }
    // The first good of the third block, which stands for the offers that change with the day. The
    // list is read anew on each call.
    const auto third = [] { return PlayerData::Instance().ShopData->PbShopList()[2]->goods[0]->GoodId; };
    const std::int32_t old = third();
    game.Play("tap tabs/1 \n wait 1 \n drag strip by -0.6,0 \n wait 1 \n tap " + std::to_string(old) +
              "/buy \n wait ConfirmBuy");
    // Goes to one second past midnight, reckoned from the game's own clock because the steps
    // before have used up some of the 100 seconds.
    game.Skip(std::chrono::milliseconds(kMidnight + 1000 - game.clock.UtcMilliseconds()));
    // Waits until the new offers have arrived. The window still holds the old good, so the tap on
    // buy that follows has to end in the message and not in a purchase.
    game.Until([&] { return third() != old; });
    game.Play("tap window/buy \n wait \"Today's offers have changed.\" \n tap home \n wait Shop/free");
}

TEST(WholeShop, ShowsWhatIsInsideOnTheStage) {
    WholeClient game;
    OpenShop(game);
    // The same good is reached twice, first by its buy button and then from the stage, whose buy
    // button has to close the stage and open the same ConfirmBuy. After the purchase content/110
    // has to appear.
    game.Play(R"(
        tap 103/buy
        wait ConfirmBuy
        tap window/close
        tap look
        wait ShopChestDisPlay
        wait 2
        picture Shop-Preview.png
        tap ShopChestDisPlay/buy
        wait gone ShopChestDisPlay
        wait ConfirmBuy
        wait 1
        tap window/buy)");
    LeaveReveal(game);
    game.Play("wait content/110");
}

TEST(WholeShop, FitsWidePhonesAndShortTexts) {
    WholeClient game({.language = "zh_CN", .width = 1560});
    game.EnterHall();
    // Nothing is bought here. The windows are opened for their pictures and texts, and the last
    // one stays open at the end.
    PlayWithRoomForTexts(game, R"(
        tap Shop
        wait tabs/1
        wait 1
        picture Shop-wide.png
        tap 103/buy
        wait ConfirmBuy
        wait 2
        picture Shop-BuyTank-wide.png
        tap window/close
        tap tabs/3
        wait 1
        picture Shop-Honour-wide.png
        tap tabs/4
        wait 1
        picture Shop-Resources-wide.png
        tap 401/cells/ShopAwardIcon
        wait ConfirmBuy
        wait 0.5
        picture Shop-Buy-wide.png
        tap window/*/look
        wait BoxDescribe
        wait 0.5
        picture Shop-Odds-wide.png)");
}
