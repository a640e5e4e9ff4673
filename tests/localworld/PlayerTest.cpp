/*
 * Plays a client against one local world and checks the answers, error codes and pushes that come
 * back, and what the player owns afterwards. Ann is player 1 and has entered before each test
 * begins; some tests let in player 2 to see what others are shown. Stock and With change a player
 * directly, CountOf reads the result, and Wait moves the clock that offers, pauses and expiry
 * follow. Pushes gather at the guest, so old ones are forgotten before a step whose push is to be
 * read. The last test counts what 2000 openings of a chest with known weights give.
 */
#include <cctype>
#include <map>
#include <regex>
#include <set>

#include "data/records/ErrorCode.h"
#include "data/records/chests/ChestPrototypes.h"
#include "engine/core/Format.h"
#include "localworld/fixture/WorldTest.h"
#include "localworld/world/Chests.h"
#include "localworld/world/Deal.h"
#include "localworld/world/Topics.h"
#include "proto/reward.pb.h"
#include "proto/system.pb.h"
#include "session/net/ErrorCodes.h"
#include "session/player/shop/ShopData.h"

using testing::ElementsAre;
using namespace std::chrono_literals;

namespace {

class PlayerTest : public WorldTest {
protected:
    // GoogleTest builds the fixture anew for each test, so she has entered before its first line
    // runs. It is a pointer because one test replaces it to bring her back on a new connection.
    std::unique_ptr<Guest> ann = Enter(1);

    // Sends no price at all, which differs from the empty price that BuyFor sends for a gift:
    // without one the good is sold at whatever it costs now. Gives 0 when the purchase worked,
    // otherwise the error code.
    std::uint16_t Buy(std::int32_t good, std::int32_t count = 1) {
        return ann->ErrorOf("Player.BuyGood", Make<Pb::BuyGoodRequest>([&](auto& request) {
                                request.set_good_id(good);
                                request.set_count(count);
                            }));
    }
    // Buys a good at the price that the player was shown; a gift has none.
    std::uint16_t BuyFor(std::int32_t good, std::int32_t coin, std::int32_t amount) {
        return ann->ErrorOf("Player.BuyGood", Make<Pb::BuyGoodRequest>([&](auto& request) {
                                request.set_good_id(good);
                                request.set_count(1);
                                // mutable_price marks the field as present even if nothing is
                                // added. With an amount of 0 the request carries an empty price,
                                // which is right for the gift 201 and refused for good 501.
                                Pb::PlayerItems& price = *request.mutable_price();
                                if (amount > 0) *price.add_items() = LocalWorld::Amount(coin, amount);
                            }));
    }
    // Waits for the first day on which the good is offered, and gives the offer.
    Pb::PbGood WaitFor(std::int32_t good) {
        // The clock moves at the end of a round, so today's offers are looked at first, and the
        // world is still on the day of the offer when the caller gets it.
        for (int day = 0; day < 10; ++day, Wait(24h)) {
            const Ptr<Pb::ShopInfos> shops = Offers();
            // The offer goes back by value, because the answer that holds it ends with the round.
            for (const Pb::PbGood& offer : shops->shops(0).goods())
                if (offer.good_id() == good) return offer;
            // What isn't listed today must not be sold today either, so each day of waiting also
            // checks the refusal.
            EXPECT_EQ(Buy(good), ErrorCode::ErrGoodNotInList);
        }
        // The ASSERT macros and FAIL can't be used in a function that returns a value, so the
        // failure is only recorded and an empty offer goes back.
        ADD_FAILURE() << "never offered";
        return {};
    }
    // Asks for shop 1 alone, so callers find its goods at shops(0). Each call asks the server
    // again, since purchases and days change the list.
    Ptr<Pb::ShopInfos> Offers() {
        return ann->Ask<Pb::ShopInfos>("Player.GetShopInfo", Make<Pb::GetShopInfoRequest>([](auto& request) {
                                           request.add_shop_ids(1);
                                       }));
    }
    // Takes the id of the prototype, such as 2000 for the first tank, while Game.Queue wants the
    // id of the player's own tank.
    std::uint16_t Upgrade(std::int32_t item) {
        return ann->ErrorOf("Player.UpgradeItem",
                            Make<Pb::UpgradeItemRequest>([&](auto& request) { request.set_item_id(item); }));
    }
};

} // namespace

// Goes by the list of the protocol, so a new command without a handler fails here and needs no
// test of its own. Other errors are accepted, because the bodies hold no sensible request.
TEST_F(PlayerTest, EveryCommandIsAnsweredEvenWhenNothingIsInIt) {
    using Kind = ServicePacket::BodyType;
    for (const ServiceFile::Command* command : ClientProtocol()->File().Commands()) {
        if (command->Id >= 0x80) continue; // a push
        // Stays empty for a command whose input is of none of the kinds below.
        PacketBody body;
        // New gives a raw pointer that the caller has to delete; the shared_ptr takes it over at
        // once.
        if (command->InputType.kind == Kind::Protobuf)
            body = Ptr<google::protobuf::Message>(
                std::shared_ptr<google::protobuf::Message>(command->InputType.model->New()));
        else if (command->InputType.kind == Kind::Integer)
            body = std::int64_t{0};
        else if (command->InputType.kind == Kind::String)
            body = "0";
        // The commands run one after another for the same player, so whatever one of them changed
        // is there for the next.
        const std::uint16_t error = ann->ErrorOf(command->FullName, body);
        EXPECT_NE(error, Tidewire::Common::Net::NotFindPkgHandler) << command->FullName;
        EXPECT_NE(error, Tidewire::Common::Net::RuntimeException) << command->FullName;
    }
}

// Pins down the state that other tests start from, such as the crew of four and the newbie steps
// at 7.
TEST_F(PlayerTest, BeginsBehindTheTrainingWithATankItsCrewAndSomeMoney) {
    const auto login = ann->Ask<Pb::LoginResponse>("Player.Login", Make<Pb::LoginRequest>([](auto&) {}));
    // The steps are kept as bits: 7 is 1 + 2 + 4, the first three steps.
    EXPECT_EQ(login->extra_data().newbie_step(), 7);
    EXPECT_EQ(login->season_data().season().season_id(), 2);
    EXPECT_EQ(login->crews().crews_size(), 4);
    ASSERT_EQ(login->tanks().tanks_size(), 1);
    const Pb::PlayerTank& tank = login->tanks().tanks(0);
    EXPECT_EQ(tank.prototype_id(), login->player_data().equiped_tank().tank_id());
    EXPECT_EQ(tank.crews_size(), 4);
    EXPECT_GT(tank.skills_size(), 0);
    EXPECT_GT(CountOf(1, ItemId::Credits), 0);
    EXPECT_EQ(login->extra_data().mode_slots().slots_size(), 5) << "the locked ones, too";
    EXPECT_EQ(ann->Ask<Pb::ReadyResponse>("Player.Ready")->mails().mails_size(), 1);
}

// Tries three ways into the same mode, first as a beginner and then with a record of 320 cups. All
// three have to agree both times.
TEST_F(PlayerTest, AModeTakesWhoeverHasEverHadTheCups) {
    constexpr std::int32_t kCapture = 5, kBattle = 701;
    std::int64_t tank = 0;
    // The queue wants the id of the owned tank and not that of its prototype, so it is read from
    // the player.
    With(1, [&](auto& player) { tank = player.items.TankDict().begin()->second->Id(); });
    const auto errors = [&] { // alone, with a team, and in a team for another mode
        const auto queue = Make<Pb::QueueRequest>([&](auto& request) {
            request.set_model_slot_id(kCapture);
            request.set_battle_id(kBattle);
            request.set_player_tank_id(tank);
        });
        const auto team = NewTeam(2);
        std::vector<int> errors{ann->ErrorOf("Game.Queue", queue)};
        // The same message goes out twice: first with the mode under test, then with slot 1, so
        // that there is a team whose mode ChangeModel can try to change.
        team->mutable_model()->set_model_slot_id(kCapture);
        errors.push_back(ann->ErrorOf("Team.Create", team));
        team->mutable_model()->set_model_slot_id(1);
        ann->Send("Team.Create", team);
        errors.push_back(ann->ErrorOf("Team.ChangeModel", Make<Pb::PbTeamModle>([](auto& mode) {
                                          mode.set_model_slot_id(kCapture);
                                          mode.set_battle_id(kBattle);
                                      })));
        // The lambda runs twice, and the second round has to start as the first did, without a
        // team.
        ann->Send("Team.Leave");
        return errors;
    };
    const auto bob = Enter(2);
    constexpr int kRefused = ErrorCode::ErrCupsInsufficient;
    EXPECT_THAT(errors(), ElementsAre(kRefused, kRefused, kRefused));
    // The record is 320 and the present cups are one less. A gate of 320 that went by the present
    // cups would still refuse here.
    With(1, [](auto& player) {
        player.data.set_most_cups(320);
        player.Info().set_cups(319);
    });
    EXPECT_THAT(errors(), ElementsAre(0, 0, 0)) << "he has lost a battle since";
}

// Tries once without parts to see the refusal, then with 100 parts, and compares what the client
// is told with what the player really has.
TEST_F(PlayerTest, AnUpgradeTakesItsPriceAndRaisesTheLevel) {
    EXPECT_EQ(Upgrade(2000), ErrorCode::ErrCostInsufficient); // no parts yet
    Stock(1, 502000, 100);
    const std::int32_t gold = CountOf(1, ItemId::Golds);
    // Drops the earlier pushes, so that the ItemChanged read below is the one that the upgrade
    // caused.
    ann->ForgetPushes();
    EXPECT_EQ(Upgrade(2000), 0);
    const auto changed = ann->Pushed<Pb::ItemChanged>("Player.ItemChanged");
    EXPECT_LT(CountOf(1, ItemId::Golds), gold);
    EXPECT_LT(CountOf(1, 502000), 100);
    // The push carries new totals and not differences: if 20 of the 100 parts went, it has to say
    // 80. That is why each entry can be compared with the present count.
    for (const Pb::ItemChangedItem& item : changed->items()) {
        EXPECT_EQ(item.item().count(), CountOf(1, item.item().prototype_id()));
        EXPECT_NE(item.item().prototype_id(), 2000) << "the client would show the tank as new";
    }
    With(1, [](auto& player) { EXPECT_EQ(player.items.GetTank(2000)->Level(), 2); });
    // Two different refusals: gold is owned but has no levels to raise, while 2101 is a tank that
    // she doesn't have.
    EXPECT_EQ(Upgrade(ItemId::Golds), ErrorCode::ErrUpgradeItem);
    EXPECT_EQ(Upgrade(2101), ErrorCode::ErrInvalidItem);
}

TEST_F(PlayerTest, APurchaseCostsAndGives) {
    Stock(1, ItemId::Diamonds, 1000);
    const std::int32_t credits = CountOf(1, ItemId::Credits);
    // Count multiplies both sides: 3 x 20 diamonds leave 1000 - 60 = 940, and 3 x 40 credits add
    // 120.
    EXPECT_EQ(Buy(501, 3), 0); // 40 credits for 20 diamonds
    EXPECT_EQ(CountOf(1, ItemId::Diamonds), 940);
    EXPECT_EQ(CountOf(1, ItemId::Credits), credits + 120);

    const std::int32_t gold = CountOf(1, ItemId::Golds);
    EXPECT_EQ(Buy(201), 0); // a gift, once a day
    EXPECT_EQ(CountOf(1, ItemId::Golds), gold + 100);
    EXPECT_EQ(Buy(201), ErrorCode::ErrNotEnough);
    // The limit of the gift goes by the day, so the same purchase works again after one.
    Wait(24h);
    EXPECT_EQ(Buy(201), 0);

    // Good 803 gives item 130003 for 100 points. Once that is owned the good is no longer offered,
    // which the last case of the table below relies on.
    Stock(1, ItemId::HonorPoint, 1000);
    EXPECT_EQ(Buy(803), 0);
    EXPECT_EQ(CountOf(1, 130003), 1);
    EXPECT_EQ(CountOf(1, ItemId::HonorPoint), 900);

    // Stock sets the amount instead of adding to it: 940 becomes 19, one short of what good 501
    // costs.
    Stock(1, ItemId::Diamonds, 19);
    // Counts of 0 and below need a refusal of their own, since the price alone wouldn't stop them:
    // -5 x 20 would be -100 diamonds, which anyone can pay.
    const std::pair<std::pair<int, int>, int> refused[] = {
        {{501, 1}, ErrorCode::ErrDiamondsInsufficient}, {{501, 0}, ErrorCode::ErrInvalidBuyCount},
        {{501, -5}, ErrorCode::ErrInvalidBuyCount},     {{801, 2}, ErrorCode::ErrShopCanNotMultiBuy},
        {{9999, 1}, ErrorCode::ErrShopGoodNotExist},    {{803, 1}, ErrorCode::ErrGoodNotInList}};
    for (const auto& [purchase, error] : refused)
        EXPECT_EQ(Buy(purchase.first, purchase.second), error) << purchase.first << " x " << purchase.second;
    // A refusal takes nothing, whatever its reason.
    EXPECT_EQ(CountOf(1, ItemId::Diamonds), 19);
}

TEST_F(PlayerTest, EachDayHasOffersOfEveryLayout) {
    Stock(1, ItemId::Credits, 1000);
    // Sorts the offers of the day by how they would be laid out and gives the set of layouts
    // found.
    const auto layouts = [this] {
        std::set<std::string> found;
        const Ptr<Pb::ShopInfos> shops = Offers();
        for (const Pb::PbGood& offer : shops->shops(0).goods()) {
            const Ptr<Good> good = BaseConfigManager::Instance()->ShopConfigMgr->GetGood(offer.good_id());
            std::int32_t things = 0;
            for (const Pb::PlayerItem& item : offer.items()) {
                const auto chest =
                    BaseConfigManager::Instance()->GetItem(item.id()).As<FixedChestPrototype>();
                // A chest with fixed content counts as the things in it, and anything else, for
                // which the cast gives null, as one. A chest that holds two tanks thus adds 2.
                things += chest ? chest->Open().size() : 1;
            }
            // Four things or more share a layout, so 6 becomes "4". A ShowType of 1 has its own
            // layout, however many things the good holds.
            found.insert(good->ShowType == 1 ? "one above" : std::to_string(std::min(things, 4)));
        }
        return found;
    };
    // ElementsAre goes by the order of the set, which sorts the strings with digits before
    // letters. Each day needs exactly these five layouts, with none missing and none besides.
    for (int day = 0; day < 15; ++day, Wait(24h))
        EXPECT_THAT(layouts(), ElementsAre("1", "2", "3", "4", "one above")) << "on day " << day;

    // Good 111 follows good 110: it is refused until 110 is bought, and then the list is one
    // longer.
    const int before = Offers()->shops(0).goods_size();
    EXPECT_EQ(Buy(111), ErrorCode::ErrGoodNotInList);
    EXPECT_EQ(Buy(110), 0);
    EXPECT_EQ(Offers()->shops(0).goods_size(), before + 1) << "what comes after the first one";
    EXPECT_EQ(Buy(111), 0);
}

TEST_F(PlayerTest, PartsAreOfferedUpToTheTopLevelAndPaidByThePiece) {
    constexpr std::int32_t kParts = 502000;
    std::int32_t room = 0;
    // Read before parts are stocked, so it is the whole number of them that can still be of use.
    With(1, [&](auto& player) {
        room = LocalWorld::RoomFor(player, *BaseConfigManager::Instance()->GetItem(kParts));
    });
    Stock(1, ItemId::Golds, 10000);
    // While there is plenty of room a pack holds 10 parts. At 25 gold apiece that is 250, the
    // price that is out of date a moment later.
    EXPECT_EQ(WaitFor(105).items(0).value(), 10);
    // With room for 3 more the pack shrinks to 3 parts and 3 x 25 = 75 gold. A purchase that still
    // names 250 must be refused, or she would pay for ten parts and get three.
    Stock(1, kParts, room - 3);
    EXPECT_EQ(BuyFor(105, ItemId::Golds, 250), ErrorCode::ErrGoodNotInList) << "what he was shown is old";
    EXPECT_EQ(WaitFor(105).items(0).value(), 3);
    EXPECT_EQ(BuyFor(105, ItemId::Golds, 75), 0);
    EXPECT_EQ(CountOf(1, kParts), room);
    EXPECT_EQ(CountOf(1, ItemId::Golds), 10000 - 75);
}

TEST_F(PlayerTest, NobodyPaysAnotherPriceThanTheOneThatHeHasSeen) {
    Stock(1, ItemId::Diamonds, 100);
    Stock(1, ItemId::Golds, 100);
    // Too little, too much, the right number of another coin, and an empty price. Even 30 diamonds
    // for a good of 20 are refused: the price has to match and not merely suffice.
    for (const auto& [coin, amount] :
         {std::pair(ItemId::Diamonds, 10), {ItemId::Diamonds, 30}, {ItemId::Golds, 20}, {0, 0}})
        EXPECT_EQ(BuyFor(501, coin, amount), ErrorCode::ErrGoodNotInList) << amount << " of " << coin;
    // She had enough of both coins all along, so it was the price in the request that caused the
    // refusals.
    EXPECT_EQ(CountOf(1, ItemId::Diamonds), 100);
    EXPECT_EQ(BuyFor(501, ItemId::Diamonds, 20), 0);
    EXPECT_EQ(BuyFor(201, 0, 0), 0) << "a gift";
}

// The price on the button is what it takes, to the last coin, and all that is shown arrives as it is.
TEST_F(PlayerTest, EveryGoodCostsAndGivesWhatTheShopShows) {
    const ConfigManager& game = *ConfigManager::Instance();
    const ShopData shown; // as the client counts
    // The goods still to be bought, without those of the CDK shop. Each one leaves the set just
    // before its purchase, so it is bought once, on the first day that offers it.
    std::set<std::int32_t> left;
    for (const Ptr<ShopPrototype>& shop : game.ShopConfigMgr->Shops)
        for (const Ptr<Good>& good : game.ShopConfigMgr->GetShopGoods(shop->Id))
            if (shop->Id != static_cast<std::int32_t>(ShopType::CDK)) left.insert(good->GoodId);

    // The offer is null for a good taken straight from the configuration; cost and items are then
    // worked out from the good alone.
    const auto buy = [&](const Ptr<CoinGood>& good, const Ptr<Pb::PbGood>& offer) {
        const ItemList cost = shown.GetItemCost(*good, offer), items = shown.GetDisPlayItems(offer, *good);
        const std::string name = game.GetLocalization(good->I18NName);
        // A name that begins with a number has to promise the right one. "1,000 Gold" loses its
        // comma and everything from the first blank on, which leaves "1000".
        if (std::isdigit(name[0]))
            EXPECT_EQ(std::regex_replace(name, std::regex(",| .*"), ""), std::to_string(items[0].value()));
        // One coin short must be refused. After that exactly the price is stocked, so a coin too
        // many or too few shows up in what is left.
        for (const Pb::PlayerItem& price : cost) {
            Stock(1, price.id(), price.value() - 1);
            EXPECT_NE(Buy(good->GoodId), 0);
            Stock(1, price.id(), price.value());
        }
        // Worked out before the purchase, because CountOf gives the count of the moment.
        std::map<std::int32_t, std::int32_t> expected;
        for (const Pb::PlayerItem& item : items)
            expected[item.id()] += CountOf(1, item.id()) + item.value();
        // The right side is evaluated before the left one creates an entry. A coin that isn't
        // among the items therefore gets 0, as exactly the price was stocked. For one that is
        // among them the sum already holds stock and gain: a price of 20 and a gain of 5 make 20 +
        // 5 - 20 = 5.
        for (const Pb::PlayerItem& price : cost)
            expected[price.id()] -= expected.contains(price.id()) ? price.value() : 0;
        EXPECT_EQ(Buy(good->GoodId), 0);
        if (std::ranges::any_of(items, [&](const auto& item) {
                return game.GetItem(item.id())->IsBelongThisFamily(ItemFamilyId::Chest);
            }))
            return; // the chest may hold any of these items
        for (const auto& [id, count] : expected)
            EXPECT_EQ(CountOf(1, id), count) << id;
    };
    // The limit of 60 days ends the loop even if some good is never offered; the check after it
    // then names what is left.
    for (int day = 0; day < 60 && !left.empty(); ++day, Wait(24h)) {
        const auto offers = ann->Ask<Pb::ShopInfos>("Player.GetShopInfo", MakePtr<Pb::GetShopInfoRequest>());
        // The set decides what is bought: erase gives 1 only the first time a good turns up, so
        // later offers of it are passed over.
        for (Pb::PbShopGoods& shop : *offers->mutable_shops())
            for (Pb::PbGood& offer : *shop.mutable_goods())
                if (left.erase(offer.good_id())) {
                    SCOPED_TRACE(offer.good_id());
                    // The offer lives inside the answer, so its address is handed over together
                    // with the answer that owns it.
                    buy(game.ShopConfigMgr->GetGood(offer.good_id()).As<CoinGood>(), {offers, &offer});
                }
        // Goods of shops that aren't dynamic needn't wait for an offer, so they are all bought on
        // the first day.
        if (day > 0) continue;
        // Walks over a copy, because erasing the current element from the set being walked would
        // break the loop. Goods of dynamic shops stay in the set until a day offers them.
        for (const std::int32_t id : std::set(left)) {
            const auto good = game.ShopConfigMgr->GetGood(id).As<CoinGood>();
            if (game.ShopConfigMgr->GetShop(good->ShopId)->IsDynamic) continue;
            SCOPED_TRACE(id);
            left.erase(id);
            buy(good, nullptr);
        }
    }
    EXPECT_THAT(left, testing::IsEmpty());
}

TEST_F(PlayerTest, NothingIsSoldThatWouldBeOfNoUse) {
    const auto offers = [this] {
        std::set<std::int32_t> ids;
        // Each call goes on where the last one ended: the first covers days 0 to 41, the second
        // days 42 to 83.
        for (int day = 0; day < 42; ++day, Wait(24h)) {
            const auto shops =
                ann->Ask<Pb::ShopInfos>("Player.GetShopInfo", MakePtr<Pb::GetShopInfoRequest>());
            for (const Pb::PbShopGoods& shop : shops->shops())
                for (const Pb::PbGood& offer : shop.goods())
                    ids.insert(offer.good_id());
        }
        return ids;
    };
    // Two tanks in a crate, a tank, a paint, two halls, a look, experience for the pass; parts and files.
    const std::set<std::int32_t> once{102, 103, 106, 107, 802, 803, 108, 104, 105, 109};
    // Each of them has to turn up first, otherwise its absence in the second sweep would prove
    // nothing.
    EXPECT_THAT(offers(), testing::IsSupersetOf(once));
    for (const std::int32_t id : {2201, 2303, 60022001, 130002, 130003, 61012502, 2502})
        Stock(1, id, 1);
    Stock(1, ItemId::BattlePassExp, 10'000);
    // Parts and files lose their use only when nothing is left to raise, so the tank and the crew
    // member she began with go to the top as well.
    With(1, [](auto& player) {
        player.items.GetTank(2000)->Level(30);
        player.items.GetCrew(70101)->Level(10);
    });
    Stock(1, 502502, 9999); // enough for all levels
    const std::set<std::int32_t> left = offers();
    for (const std::int32_t id : once)
        EXPECT_FALSE(left.contains(id)) << id;
}

TEST_F(PlayerTest, WhatOneHasAlreadyTurnsIntoSomethingElse) {
    With(1, [&](LocalWorld::Player& player) {
        // One deal takes all the gifts, and the counts are read while it is still open. Receive
        // therefore has to change the player at once, and each gift meets what the one before it
        // left.
        LocalWorld::Deal deal(services.world, player, Pb::GmOperating);
        const Pb::ReplaceItem first = deal.Receive(2101, 1);
        EXPECT_EQ(first.dest_items(0).id(), 2101);
        // The second tank turns into its parts, 502101. The answer names what came in and what
        // became of it, and she still has one tank.
        const Pb::ReplaceItem again = deal.Receive(2101, 1);
        EXPECT_EQ(again.src_item().id(), 2101);
        EXPECT_EQ(again.dest_items(0).id(), 502101);
        EXPECT_GT(again.dest_items(0).value(), 0);
        EXPECT_EQ(player.items.GetItemCount(2101), 1);

        // Parts are of use up to the top level.
        const std::int32_t gold = player.items.GetItemCount(ItemId::Golds);
        // One level below the top only some of the 9999 parts are of use. The answer has two
        // entries, the parts that are kept and what the rest became, and her gold has grown.
        player.items.GetTank(2101)->Level(29);
        const Pb::ReplaceItem last = deal.Receive(502101, 9999);
        ASSERT_EQ(last.dest_items_size(), 2);
        EXPECT_EQ(last.dest_items(0).id(), 502101);
        EXPECT_GT(player.items.GetItemCount(ItemId::Golds), gold);
        // Now the parts are of no use either, so a third tank becomes gold alone.
        const Pb::ReplaceItem third = deal.Receive(2101, 1);
        ASSERT_EQ(third.dest_items_size(), 1);
        EXPECT_EQ(third.dest_items(0).id(), ItemId::Golds);
        EXPECT_GT(third.dest_items(0).value(), 0);
    });
}

TEST_F(PlayerTest, MedalsOpenTheNextChest) {
    // Gives the whole packet instead of only the error, since the body is needed when the chest
    // opens.
    const auto open = [&](std::int32_t index) {
        return ann->Send("Player.OpenTokenChest",
                         Make<Pb::OpenTokenChestRequest>([&](auto& request) { request.set_index(index); }));
    };
    // Enough for the two openings of the loop but not for a third.
    Stock(1, ItemId::Tokens, 250);
    std::int32_t next = 0;
    With(1, [&](auto& player) { next = player.extra.token_chest_id(); });
    for (int i = 0; i < 2; ++i) {
        const auto opened = open(1)->Body.As<Pb::OpenChestResponse>();
        // Stops here if there is no such body, before the next line reads from it.
        ASSERT_TRUE(opened);
        EXPECT_EQ(opened->show_items().items(0).item_id(), next);
        // Each answer announces the next chest, and the next round checks that against what really
        // opens. The first id comes from the player's own data.
        next = opened->next_token_chest_id();
    }
    EXPECT_EQ(CountOf(1, ItemId::TokenChestOpenCount), 2);
    EXPECT_NE(open(1)->Error, 0);
    EXPECT_NE(open(0)->Error, 0); // no star medals
    EXPECT_NE(open(7)->Error, 0);
}

TEST_F(PlayerTest, CodesWorkOnce) {
    // Chooses the message that fits the command. The comparison goes through std::string, because
    // two char pointers would be compared by address.
    const auto enter = [](Guest& guest, const char* command, const std::string& code) {
        return command == std::string("Player.GiftCode")
                   ? guest.ErrorOf(command, Make<Pb::GiftCodeRequest>([&](auto& m) { m.set_code(code); }))
                   : guest.ErrorOf(command, Make<Pb::InviteCodeRequest>([&](auto& m) { m.set_code(code); }));
    };
    // The blank in front and the case don't matter: " tanks" and "TANKS" are one code, so the
    // second try finds it used.
    EXPECT_EQ(enter(*ann, "Player.GiftCode", " tanks"), 0);
    EXPECT_EQ(enter(*ann, "Player.GiftCode", "TANKS"), ErrorCode::ErrCodeAlreadyUsed);
    EXPECT_EQ(enter(*ann, "Player.GiftCode", "?"), ErrorCode::ErrInvalidCode);

    const auto bob = Enter(2);
    // Clears what came before, so that the new mail read below is the one for the invitation.
    ann->ForgetPushes();
    // p2 is Bob's own code, so he can't use it. Ann's works for him once and brings her a mail
    // with something in it.
    EXPECT_EQ(enter(*bob, "Player.InviteCode", "p2"), ErrorCode::ErrInviteCodeSelf);
    EXPECT_EQ(enter(*bob, "Player.InviteCode", "p1"), 0);
    EXPECT_EQ(enter(*bob, "Player.InviteCode", "P1"), ErrorCode::ErrInviteCodeUsed);
    const std::string mail = ann->Pushed<Pb::GetMailHeadResponse>("Mail.NotifyNewMail")->mails(0).id();
    const auto ids = Make<Pb::MailIds>([&](auto& message) { message.add_ids(mail); });
    EXPECT_GT(ann->Ask<Pb::OpenEnclosuresResponse>("Mail.OpenMailEnclosure", ids)->show_items().items_size(),
              0);
    EXPECT_EQ(ann->ErrorOf("Mail.OpenMailEnclosure", ids), ErrorCode::ErrMailEnclosure);
    // One known and one unknown id. The deletion fails as a whole, which the reading of the mail
    // right after it confirms.
    const auto withUnknown = Make<Pb::MailIds>([&](auto& message) {
        message.add_ids(mail);
        message.add_ids("none");
    });
    EXPECT_EQ(ann->ErrorOf("Mail.DeleteMails", withUnknown), ErrorCode::ErrMailId);
    EXPECT_EQ(ann->ErrorOf("Mail.GetMailBody", ids), 0) << "then none of them goes";
    EXPECT_TRUE(ann->Ask<Pb::RemoveMailResponse>("Mail.DeleteMails", ids)->success());
    EXPECT_EQ(ann->ErrorOf("Mail.GetMailBody", ids), ErrorCode::ErrMailId);
}

TEST_F(PlayerTest, MailsAreGoneAfterTheirDays) {
    ann->ForgetPushes();
    With(1, [&](auto& player) { LocalWorld::SendMail(services.world, player, "Hello", "", ItemList()); });
    // Copied out of the push, because its id and expiry are needed after the message is gone.
    const Pb::MailHead mail = ann->Pushed<Pb::GetMailHeadResponse>("Mail.NotifyNewMail")->mails(0);
    const auto isThere = [&] {
        const auto ready = ann->Ask<Pb::ReadyResponse>("Player.Ready"); // at each start of the client
        return std::ranges::count(ready->mails().mails(), mail.id(), &Pb::MailHead::id) > 0;
    };
    EXPECT_TRUE(isThere());
    // Waits up to the very millisecond of expired_at: the mail has to be gone at that moment
    // already, not just after it.
    Wait(std::chrono::milliseconds(mail.expired_at() - clock.UtcMilliseconds()));
    EXPECT_FALSE(isThere());
}

TEST_F(PlayerTest, WhatAPlayerChoosesIsKeptWhenItIsHis) {
    const auto avatar = [](std::int32_t id) {
        return Make<Pb::ChangeAvatarRequest>([&](auto& m) { m.set_avatar_id(id); });
    };
    const auto paint = [](std::int32_t id) {
        return Make<Pb::SetDecorationRequest>([&](auto& m) {
            m.set_tank_id(2000);
            m.set_decoration(id);
        });
    };
    const auto seat = [](std::int32_t crew, bool office) {
        return Make<Pb::SetCrewRequest>([&](auto& m) {
            m.set_tank_id(2000);
            m.set_crew_id(crew);
            m.set_office(office);
        });
    };
    const auto emotes = [](std::int32_t id) {
        return Make<Pb::SetBattleExpressionRequest>([&](auto& m) {
            m.set_tank_id(2000);
            m.add_expressions(id);
        });
    };
    const auto name = [](const std::string& text) {
        return Make<Pb::NameNation>([&](auto& m) { m.set_name(text); });
    };
    // He has to be there before the choices run, because his name, Player2, is the one that is
    // taken.
    const auto bob = Enter(2);
    // Gives her one paint and one crew member to choose. Paint 60022001 and crew member 70301 stay
    // out of her reach for the refusals.
    Stock(1, 60012000, 1);
    Stock(1, 70201, 1);
    // The choices run from top to bottom on one player, so their order counts: avatar 110002
    // replaces 110004 and has to survive the two refusals after it. The same goes for the name
    // Ann, which comes before three bad ones. The last of those has 21 characters.
    const struct {
        const char* command;
        PacketBody body;
        int error;
    } choices[] = {
        {"Player.ChangeAvatar", avatar(110004), 0}, // comes with his tank
        {"Player.ChangeAvatar", avatar(110002), 0},
        {"Player.ChangeAvatar", avatar(110003), ErrorCode::HeadPortraitIdLocked},
        {"Player.ChangeAvatar", avatar(2000), ErrorCode::InvalidHeadPortraitId},
        {"Player.ChangeHallScene", Int32(130002), ErrorCode::ErrHallSceneLocked},
        {"Player.SetDecoration", paint(60012000), 0},
        {"Player.SetDecoration", paint(60022001), ErrorCode::ErrDecorationNotHave},
        {"Player.SetCrewOffice", seat(70201, true), 0},
        {"Player.SetCrewOffice", seat(73101, false), 0},
        {"Player.SetCrewOffice", seat(70301, true), ErrorCode::PlayerCrewNotFound},
        {"Player.SetBattleExpression", emotes(14020000), 0},
        {"Player.SetBattleExpression", emotes(5), ErrorCode::ErrInvalidItem},
        {"Player.UpdateNickName", name("Ann"), 0},
        {"Player.UpdateNickName", name("Player2"), ErrorCode::ErrNameDuplicate},
        {"Player.UpdateNickName", name(""), ErrorCode::ErrInvalidNameLen},
        {"Player.UpdateNickName", name("二十一个字的名字太长了二十一个字的名字太长"),
         ErrorCode::ErrInvalidNameLen},
    };
    const std::int32_t credits = CountOf(1, ItemId::Credits);
    for (const auto& [command, body, error] : choices)
        EXPECT_EQ(ann->ErrorOf(command, body), error) << command;
    // The whole table costs 100 credits, so a charge for a refused choice would show here.
    EXPECT_EQ(CountOf(1, ItemId::Credits), credits - 100);

    // Bob asks, so this is what others see of her and not only what her own client was told.
    const auto profile = bob->Ask<Pb::PlayerProfile>("Player.GetPlayerProfile", Int64(1));
    EXPECT_EQ(profile->basic_info().info().name(), "Ann");
    EXPECT_EQ(profile->basic_info().info().avatar(), 110002);
    EXPECT_EQ(profile->basic_info().equiped_tank().decoration(), 60012000);
    // The search takes no notice of case, and it finds Ann without Player2.
    const auto found = bob->Ask<Pb::SearchPlayerResponse>(
        "Player.Search", Make<Pb::SearchPlayerRequest>([](auto& m) { m.set_query("aNN"); }));
    EXPECT_EQ(found->players_size(), 1);
    With(1, [](auto& player) {
        std::vector<std::int32_t> crew;
        for (const Pb::TankCrew& each : player.items.GetTank(2000)->PlayerTank()->crews())
            crew.push_back(each.crew_id());
        // Four sat in the tank at first. 70201 took a seat from one of them and 73101 was sent out
        // with office set to false, which leaves three, in whatever order.
        EXPECT_THAT(crew, testing::UnorderedElementsAre(70201, 71101, 72101));
        EXPECT_THAT(player.items.GetTank(2000)->BattleExpressions(), ElementsAre(14020000));
    });
}

TEST_F(PlayerTest, TheRoadOpensModesWithBattlesThatChange) {
    const auto claim = Make<Pb::ReceiveGrowthRewardRequest>([](auto& m) { m.set_reward_id(6); });
    const auto slot = Make<Pb::RefreshModeSlotRequest>([](auto& m) { m.set_mode_slot_id(2); });
    const auto reward = Make<Pb::ModeSlotRewardRequest>([](auto& m) { m.set_mode_slot_id(2); });
    EXPECT_EQ(ann->ErrorOf("Player.ReceiveGrowthReward", claim), ErrorCode::ErrCupsInsufficient);
    EXPECT_EQ(ann->ErrorOf("Player.ReceiveModeSlotReward", reward), ErrorCode::ErrCupsInsufficient);
    // Remembers the battle of the slot for the comparison an hour later. Asking for it works even
    // while the reward is refused for lack of cups.
    const auto before = ann->Ask<Pb::RefreshModeSlotResponse>("Player.RefreshModeSlot", slot);
    // A record of 150 is enough for both the reward on the road and the one of slot 2.
    With(1, [](auto& player) { player.data.set_most_cups(150); });
    EXPECT_EQ(ann->ErrorOf("Player.ReceiveGrowthReward", claim), 0);
    EXPECT_EQ(ann->ErrorOf("Player.ReceiveGrowthReward", claim), ErrorCode::ErrRewardReceived);

    // Counted after the growth reward was claimed, so the difference holds only the 10 tokens of
    // the slot.
    const std::int32_t tokens = CountOf(1, ItemId::Tokens);
    EXPECT_EQ(ann->ErrorOf("Player.ReceiveModeSlotReward", reward), 0);
    EXPECT_EQ(ann->ErrorOf("Player.ReceiveModeSlotReward", reward),
              ErrorCode::ErrRefreshModeRewardAlreadyReceived);
    EXPECT_EQ(CountOf(1, ItemId::Tokens), tokens + 10);
    // An hour later the slot holds another battle, and its reward is marked as not yet taken.
    Wait(1h);
    const auto next = ann->Ask<Pb::RefreshModeSlotResponse>("Player.RefreshModeSlot", slot);
    EXPECT_NE(next->team_battle_id(), before->team_battle_id());
    EXPECT_FALSE(next->battle_refresh_rewarded());
}

TEST_F(PlayerTest, StepsAndAdvertsCountOnce) {
    const auto step = [](std::int32_t number) {
        return Make<Pb::DoNewbieStepRequest>([&](auto& m) {
            m.set_step(number);
            m.set_data("");
        });
    };
    EXPECT_EQ(ann->Ask<Pb::DoNewbieStepResponse>("System.DoNewbieStep", step(5))->step(), 5);
    // Step n sets the bit 1 << (n - 1), so step 5 adds 16 to the 7 from the start. The bit of step
    // 4, which is 8, stays unset: a step doesn't bring the ones before it along.
    With(1, [](auto& player) { EXPECT_EQ(player.extra.newbie_step(), 7 + 16); });
    EXPECT_EQ(ann->ErrorOf("System.DoNewbieStep", step(64)), ErrorCode::ErrUnexpectedNewbieStep);
    EXPECT_EQ(ann->ErrorOf("Player.AdReward"), 0);
    EXPECT_EQ(ann->ErrorOf("Player.AdReward"), ErrorCode::AdInCd);
    // Half an hour is enough for the pause between two adverts to end.
    Wait(30min);
    EXPECT_EQ(ann->ErrorOf("Player.AdReward"), 0);
}

TEST_F(PlayerTest, ATesterGivesNoSkillThatThereIsNot) {
    std::int32_t tank = 0, skill = 0;
    // Takes a tank that she has and a skill that its prototype can unlock, so the case that must
    // work needs no fixed ids. Only the numbers leave the lambda.
    With(1, [&](auto& player) {
        const Ptr<TankEntity>& first = player.items.TankDict().begin()->second;
        tank = first->PrototypeId();
        skill = first->Prototype()->UnlockableSkills.at(0).SkillId;
    });
    const auto gives = [&](std::int32_t id) {
        return ann
            ->Ask<Pb::CheatResponse>("System.Cheat", Make<Pb::CheatRequest>([&](auto& request) {
                                         request.set_command("ms");
                                         request.set_data(Engine::Format("{0} {1} 1", tank, id));
                                     }))
            ->success();
    };
    // The good id is needed as well as the bad one: if the command failed for everything, the
    // refusal alone would still pass.
    EXPECT_FALSE(gives(skill + 1'000'000));
    EXPECT_TRUE(gives(skill));
}

TEST_F(PlayerTest, EachLevelBringsItsRewardOnce) {
    const auto& levels = BaseConfigManager::Instance()->PlayerRanks;
    // Ends a battle that brings nothing but experience, and gives the gold that came with it.
    const auto gain = [&](std::int32_t experience) {
        const std::int32_t before = CountOf(1, ItemId::Golds);
        Pb::PbBattleReport report;
        // Each report needs a new id, because a battle is rewarded once; with the same id the
        // second gain would bring nothing.
        report.mutable_channel()->set_battle_instance_id(++services.world.lastId);
        report.mutable_personal()->mutable_rewards()->set_experience(experience);
        With(1, [&](auto& player) { LocalWorld::EndBattle(services.world, player, report); });
        return CountOf(1, ItemId::Golds) - before;
    };
    // The experience of a level counts from the very start and not from the level before. If the
    // third were at 100, the gains would be 99, 1 and 1: the first passes only the second level,
    // the next reaches 100, and 101 brings no further gold.
    const std::int32_t toThird = levels[2]->Experience;
    EXPECT_EQ(gain(toThird - 1), levels[1]->Rewards[0].value());
    EXPECT_EQ(gain(1), levels[2]->Rewards[0].value());
    EXPECT_EQ(gain(1), 0);
}

TEST_F(PlayerTest, ABattleReportRewardsOnceAndComesAgainUntilItIsAcknowledged) {
    Pb::PbBattleReport report;
    report.mutable_channel()->set_battle_instance_id(77);
    report.mutable_channel()->set_battle_id(201);
    Pb::PbBattleMember& member = *report.mutable_channel()->add_members();
    member.set_player_id(1);
    member.set_tank_id(2000);
    Pb::PbPersonalBattleRecord& personal = *report.mutable_personal();
    personal.set_result(Pb::Win);
    personal.mutable_rewards()->set_cups(12);
    personal.mutable_rewards()->set_experience(30); // the next is a part of it
    personal.mutable_rewards()->set_mvp_experience(10);
    *personal.mutable_rewards()->add_items() = LocalWorld::Amount(ItemId::Tokens, 20);
    const std::int32_t tokens = CountOf(1, ItemId::Tokens);
    const auto bob = Enter(2);
    // Bob stands in Ann's list, and that is enough for him to be shown her state; his own list
    // isn't touched.
    With(1, [](auto& player) { player.friends.add_friends(2); });
    // Has her state shown to her friends and reads the cups out of what Bob received. The push is
    // forgotten afterwards, so that a later look can't find this one again.
    const auto cups = [&] {
        With(1, [&](auto& player) { services.world.Show(player); });
        const auto shown = bob->Pushed<Pb::Binaries>("Player.PlayerStateChanged");
        bob->ForgetPushes();
        return Protobuf::Deserialize<Pb::PlayerInfo>(shown->items(0))->cups();
    };
    const std::int32_t before = cups();
    ann->ForgetPushes();
    // The same report comes twice, and all that follows must have counted once: 12 cups and not
    // 24, 20 tokens and not 40, one battle and one summary.
    for (int i = 0; i < 2; ++i)
        With(1, [&](auto& player) { LocalWorld::EndBattle(services.world, player, report); });
    const auto shown = bob->Pushed<Pb::Binaries>("Player.PlayerStateChanged");
    EXPECT_EQ(Protobuf::Deserialize<Pb::PlayerInfo>(shown->items(0))->cups(), before + 12)
        << "friends see at once what he has won";
    With(1, [](auto& player) { EXPECT_EQ(player.data.equiped_tank().cups(), 12) << "and his team"; });
    EXPECT_EQ(ann->Pushed<Pb::Option>("Player.NotifyTankCups")->value(), 12);
    // 30 and not 40, as the 10 for the MVP are within the 30.
    EXPECT_EQ(ann->Pushed<Pb::AttributesChanged>("Player.AttributesChanged")->experience(), 30);
    EXPECT_EQ(CountOf(1, ItemId::Tokens), tokens + 20);
    EXPECT_EQ(CountOf(1, ItemId::HuntNewbieBattleCount), 1);
    EXPECT_EQ(ann->PushCount("Game.NotifySummarize"), 1u);
    EXPECT_GT(ann->PushCount("Task.TaskChanged"), 0u);

    // Until the report is acknowledged, Ready sends it again, which makes two. After the
    // acknowledgement of 77 the number stays at two.
    ann->Send("Player.Ready");
    EXPECT_EQ(ann->PushCount("Game.NotifySummarize"), 2u);
    ann->Send("Game.AckSummarize", std::int64_t{77});
    ann->Send("Player.Ready");
    EXPECT_EQ(ann->PushCount("Game.NotifySummarize"), 2u);
    // The request names the reports that the client holds, and the answer leaves those out. An
    // acknowledged report can still be fetched: whoever holds 78 gets the one of battle 77, and
    // whoever holds 77 gets none.
    const auto reportsBesides = [&](std::int64_t held) {
        const auto request = MakePtr<Pb::GetBattleReportsRequest>();
        request->add_battle_instance_ids(held);
        return ann->Ask<Pb::GetBattleReportsResponse>("Game.GetBattleReports", request)->reports_size();
    };
    EXPECT_EQ(reportsBesides(78), 1);
    EXPECT_EQ(reportsBesides(77), 0);
}

TEST_F(PlayerTest, WhoComesBackHearsWhatHeHasMissed) {
    // The order matters: the line is cut, then something happens, then she comes back, so that
    // nothing reaches her on the old connection. The new guest begins without pushes, so whatever
    // is found in it was sent after her return.
    const auto missWhat = [&](const std::function<void(LocalWorld::Player&)>& happens) {
        services.world.service.Cut();
        With(1, happens);
        ann = std::make_unique<Guest>(services.world.service.Port());
        ann->Ask<Pb::RecheckSessionResponse>(
            "Player.RecheckSession",
            Make<Pb::RecheckSessionRequest>([](auto& recheck) { recheck.set_token("token of 1"); }));
    };
    missWhat([&](auto& player) {
        Pb::PbBattleReport report;
        report.mutable_channel()->set_battle_instance_id(77);
        report.mutable_channel()->set_battle_id(201);
        report.mutable_personal()->mutable_rewards()->set_experience(30);
        *report.mutable_personal()->mutable_rewards()->add_items() = LocalWorld::Amount(ItemId::Tokens, 20);
        LocalWorld::EndBattle(services.world, player, report);
    });
    EXPECT_EQ(ann->Pushed<Pb::PbBattleReport>("Game.NotifySummarize")->channel().battle_instance_id(), 77);
    EXPECT_EQ(ann->Pushed<Pb::AttributesChanged>("Player.AttributesChanged")->experience(), 30);
    const auto things = ann->Pushed<Pb::ItemChanged>("Player.ItemChanged");
    // The plus turns the constant into a plain integer, to be compared with the prototype ids that
    // the projection gives.
    const auto medals = std::ranges::find(things->items(), +ItemId::Tokens,
                                          [](const auto& each) { return each.item().prototype_id(); });
    ASSERT_NE(medals, things->items().end());
    // She is told the present total and not the 20 that she missed.
    EXPECT_EQ(medals->item().count(), CountOf(1, ItemId::Tokens));

    // The call to battle that she missed is sent again when she returns. Once she is marked as
    // being in the battle, it no longer is.
    missWhat([&](auto& player) { LocalWorld::EnterBattle(services.world, player, Pb::GameGo()); });
    EXPECT_EQ(ann->PushCount("Game.NotifyGo"), 1u);
    missWhat([](auto& player) { player.isAtBattle = true; });
    EXPECT_EQ(ann->PushCount("Game.NotifyGo"), 0u) << "he would load his battle anew";
}

namespace {

// Gives chest 8101 weights that are easy to reckon with: 30000 for a tank, all on one quality,
// 20000 each for a skill and a paint, and nothing for a crew member. The expected shares in the
// test follow from these numbers, so they have to change together.
class ChestTest : public WorldTest {
protected:
    ChestTest()
        : WorldTest("UPDATE random_chests SET tank_quality_weights = '0-30000-0-0-0', "
                    "crew_quality_weights = '0-0-0-0-0', skill_weight = 20000, decoration_weight = 20000, "
                    "special_count = 1, has_lucky = 0 WHERE id = 8101") {}
};

} // namespace

// A beginner can't get a skill yet: its weight goes to the tank and the paint, 37.5 and 25 of 100.
TEST_F(ChestTest, FollowsItsOdds) {
    // The shares are of 80000, which is 100000 less the 20000 of the skill: 30000 / 80000 is 37.5
    // of 100 and 20000 / 80000 is 25. The other 37.5 bring neither a tank nor a paint.
    constexpr int kOpenings = 2000;
    int tanks = 0;
    int paints = 0;
    services.world.service.Run([&] {
        LocalWorld::World& world = services.world;
        // With a fixed seed the draws repeat from run to run, so the result doesn't miss its
        // limits now and then by chance.
        world.random = Engine::SeededRandom(1);
        const Ptr<ItemPrototype> chest = BaseConfigManager::Instance()->TryGetItem(8101);
        for (int i = 0; i < kOpenings; ++i) {
            // A new player for each opening, since one who went on opening would soon own tanks
            // and paints, and the odds are meant for a beginner.
            LocalWorld::Player& player = world.Of(100 + i);
            const std::size_t before = player.items.TankDict().size();
            LocalWorld::Deal deal(world, player, Pb::OpenChest);
            LocalWorld::OpenChest(deal, chest);
            tanks += player.items.TankDict().size() > before;
            // Counts paints owned after the opening without comparing with before, which works as
            // long as a new player starts with none.
            for (const auto& [id, item] : player.items.ItemDict())
                paints += item->Prototype()->IsDecoration() && item->Count() > 0;
        }
    });
    // Over 2000 openings chance alone moves the shares by about one point, so 3 leave it room. If
    // the skill kept its weight, the shares would be 30 and 20, well outside.
    EXPECT_NEAR(tanks * 100.0 / kOpenings, 37.5, 3);
    EXPECT_NEAR(paints * 100.0 / kOpenings, 25, 3);
}
