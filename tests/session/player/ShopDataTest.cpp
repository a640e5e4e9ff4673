/*
 * Checks what the shop charges, how often a good can be bought, what is listed and when a red dot
 * or an extra award shows. Sell puts a good with content, price and purchase limit into the
 * tables, and Offer then puts goods on sale in a shop of a given kind. Purchases and views are
 * judged against the current sale, so the tests move the clock between offers and purchases. The
 * last tests look at how chests and models are displayed.
 */
#include "data/records/chests/ChestPrototypes.h"
#include "fixtures/EmptyHall.h"
#include "session/player/fixture/Market.h"

using testing::ElementsAre;

namespace {

// shops is bound once, when the fixture is built, so a test here must not sign in again. The menu
// observer of the chest test sets opened.
class ShopDataTest : public Market {
protected:
    ShopData& shops = *Player().ShopData;
    bool opened = false;
};

} // namespace

TEST_F(ShopDataTest, PriceIsForEachPieceOfMaterialThatTheServerPutIn) {
    const std::int32_t material = tables.Tanks()[0]->UpgradeMaterial;
    const Ptr<CoinGood> good = Sell(9001, "", "3x10 1x2", 1);
    const auto offered = FromText<Pb::PbGood>(Engine::Format("items {{ id: {0} value: 5 }}", material));
    EXPECT_EQ(Show(shops.GetItemCost(*good, offered)), "3x10 1x2"); // holds no material
    // Now the good itself holds the material, so the price in item 3 is taken per piece: 5 pieces
    // at 10 make 50. The price in item 1 stays 2.
    good->Items = Items(Engine::Format("{0}x0", material));
    EXPECT_EQ(Show(shops.GetItemCost(*good, offered)), "1x2 3x50");
    // A billion pieces at 10 exceed 32 bits, and the price stops at the largest value instead of
    // wrapping round.
    offered->mutable_items(0)->set_value(1'000'000'000);
    EXPECT_EQ(Show(shops.GetItemCost(*good, offered)), "1x2 3x2147483647");
    EXPECT_EQ(Show(shops.GetItemCost(*good, nullptr)), "3x10 1x2");
}

TEST_F(ShopDataTest, PurchasesCountWithinTheSale) {
    const Ptr<CoinGood> good = Sell(9001, "3x1", "", 2);
    Offer(5, {9001});
    shops.SetGoodBuyInfo(9001);
    EXPECT_EQ(shops.GetGoodbuyTimes(9001), 0); // at the very start of the sale: belongs to the one before
    clock.Advance(1);
    // One millisecond into the sale a purchase counts: this is the first of two, the next one
    // reaches the limit.
    shops.SetGoodBuyInfo(9001);
    EXPECT_TRUE(shops.CheckIsCanBuy(good));
    shops.SetGoodBuyInfo(9001);
    EXPECT_FALSE(shops.CheckIsCanBuy(good));

    clock.Advance(24 * kHour);
    Offer(5, {9001});
    EXPECT_TRUE(shops.CheckIsCanBuy(good));
    clock.Advance(1);
    shops.SetGoodBuyInfo(9001); // one of two, whatever was bought yesterday
    EXPECT_TRUE(shops.CheckIsCanBuy(good));
    // The total runs over all sales: one at the very start, two in the first sale and one in the
    // second.
    EXPECT_EQ(shops.GetGoodBuyInfo(9001)->total_buy_times(), 4);

    // A limit of 0 means that nothing can be bought, not that there is no limit.
    good->CanBuyTimes = 0;
    EXPECT_FALSE(shops.CheckIsCanBuy(good));
    EXPECT_TRUE(shops.CheckIsCanBuy(nullptr));
}

TEST_F(ShopDataTest, BlocksFollowTheShop) {
    for (const std::int32_t id : {9001, 9002, 9003})
        Sell(id);
    const auto sizes = [this] {
        std::vector<std::size_t> sizes;
        for (const auto& block : shops.PbShopList())
            sizes.push_back(block->goods.size());
        return sizes;
    };
    Offer(5, {9001, 9002, 9099, 9003}); // one that the tables lack
    EXPECT_THAT(sizes(), ElementsAre(3));
    EXPECT_TRUE(stage.log.Contains("商城数据错误：9099"));
    Offer(1, {9001, 9002, 9099, 9003}); // offers stand alone
    EXPECT_THAT(sizes(), ElementsAre(1, 1, 1));
    EXPECT_EQ(shops.GetDynamicShopCount(), 3);
    Offer(8, {9001, 9002}); // honour: not before the player has won some
    EXPECT_THAT(sizes(), ElementsAre(0));
    // A count of 0 is enough: having the item at all opens the honour shop.
    Own(ItemId::HonorPoint, 0);
    Offer(8, {9001, 9002});
    EXPECT_THAT(sizes(), ElementsAre(2));
    Offer(77, {9001});
    EXPECT_THAT(sizes(), ElementsAre());
    shops.SetPBShops(nullptr);
    EXPECT_THAT(sizes(), ElementsAre());
}

TEST_F(ShopDataTest, WhatNobodyCouldShowHasNoPlace) {
    const struct {
        const char* content;
        bool isShown;
    } cases[] = {{"3x5", true}, {"3x5 4711x1", false}, {"8001x1", true}, {"8002x1", false}, {"", false}};
    // Crate 8002 gets an item that the tables don't know, so a good must also be hidden for what
    // lies inside its chest. The block itself stays, with no goods.
    const auto crate = tables.GetItem(8002).As<FixedChestPrototype>();
    crate->ItemStr = "[[3, 5], [4711, 1]]"; // newer than the tables
    for (const auto& [content, isShown] : cases) {
        Sell(9001, content);
        Offer(5, {9001});
        EXPECT_EQ(shops.PbShopList().at(0)->goods.size(), isShown) << content;
    }
}

TEST_F(ShopDataTest, FreeGoodsShowBeforeNewOnes) {
    const Ptr<CoinGood> good = Sell(9001, "3x1", "3x10", 1);
    // The dot is 2 for a good not yet looked at, 1 for a free one and 0 for none; free wins when
    // both apply.
    const auto dot = [this] { return shops.CheckShopState(shops.PbShopList()); };
    Offer(1, {9001}, 12);
    EXPECT_EQ(dot(), 0);
    clock.Advance(1000);
    EXPECT_EQ(dot(), 2);
    shops.SetGoodWatchTime(*good);
    EXPECT_EQ(dot(), 0);
    Offer(1, {9001}, 1); // a new sale: what the player saw was the old one
    EXPECT_EQ(dot(), 0);
    clock.Advance(12 * kHour);
    EXPECT_EQ(dot(), 2);

    good->Prices[0].Items.Clear();
    EXPECT_EQ(dot(), 1);
    // The limit is 1, so after this purchase the free good can't be had again and the dot goes
    // out.
    shops.SetGoodBuyInfo(9001);
    EXPECT_EQ(dot(), 0);
}

TEST_F(ShopDataTest, ExtraAwardComesBackAtItsDate) {
    const Ptr<CoinGood> good = Sell(9001);
    EXPECT_FALSE(shops.CheckIsShowExtrAward(*good));
    good->AdditionalTimes = 1;
    good->AdditionalItems = Items("1x2");
    good->AdditionalResetAt = Now() + kHour;
    EXPECT_TRUE(shops.CheckIsShowExtrAward(*good));
    clock.Advance(1);
    shops.SetGoodBuyInfo(9001);
    EXPECT_FALSE(shops.CheckIsShowExtrAward(*good));
    Offer(1, {9001}); // and with another sale
    EXPECT_TRUE(shops.CheckIsShowExtrAward(*good));
    clock.Advance(1);
    shops.SetGoodBuyInfo(9001);
    EXPECT_FALSE(shops.CheckIsShowExtrAward(*good));
    // The date was set one hour after the first offer. Two milliseconds have passed since, so
    // another hour goes beyond it.
    clock.Advance(kHour);
    EXPECT_TRUE(shops.CheckIsShowExtrAward(*good));

    good->AdditionalResetAt = 0;
    Offer(5, {9001}, 1);
    shops.SetGoodBuyInfo(9001);
    EXPECT_FALSE(shops.CheckIsShowExtrAward(*good));
    clock.Advance(kHour);
    Offer(5, {9001});
    EXPECT_TRUE(shops.CheckIsShowExtrAward(*good)) << "anew with every sale";
}

TEST_F(ShopDataTest, FixedChestsShowWhatIsInside) {
    const auto isChest = [](const auto& item) { return item->IsFixedChest(); };
    // The tables must hold at least one fixed chest, since the result is used without a check.
    const auto chest = *std::ranges::find_if(tables.ItemConfigMgr->Items, isChest);
    const Ptr<CoinGood> good = Sell(9001);
    good->Items = Items(Engine::Format("3x4 {0}x1", chest->Id));
    EXPECT_EQ(Show(shops.GetDisPlayItems(nullptr, *good)),
              "3x4 " + Show(chest.As<FixedChestPrototype>()->Open()));
}

// A model has a preview of its own, for which no menu opens.
TEST_F(ShopDataTest, AChestIsDescribedUnlessThereIsAModelToBeSeen) {
    const EmptyHall hall(stage);
    NotificationCenter::DefaultCenter().AddObserver(
        this, "OnMainMenuChanged",
        [this](NotificationArgs& args) { opened = args[1].As<const MenuType*>() == &MenuType::BoxDes; });
    const auto describes = [this](const char* content) {
        shops.DisPlayModel(nullptr, Sell(9001, content), nullptr);
        // Reads and resets the flag, so that no case sees the menu of the one before.
        return std::exchange(opened, false);
    };
    EXPECT_TRUE(describes("8101x1"));
    EXPECT_TRUE(describes("3x5 8101x1"));
    EXPECT_TRUE(describes("8001x1")) << "a crate of money and parts";
    EXPECT_FALSE(describes("3x5"));
    EXPECT_FALSE(describes("3x5 2x5"));
    EXPECT_FALSE(describes(""));
    // The observer holds this fixture; left in the centre, it would be called after the fixture is
    // gone.
    NotificationCenter::DefaultCenter().RemoveObserver(this);

    EXPECT_TRUE(shops.IsOutput3DMode(Items("3x5 130002x1")));
    EXPECT_TRUE(shops.IsOutput3DMode(Items("60012000x1")));
    EXPECT_FALSE(shops.IsOutput3DMode(Items("70101x1")));
}
