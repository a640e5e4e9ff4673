/*
 * Sends pushes and answers from a test service through the client's handlers and checks the
 * player's data, the preferences and the events that result. The fixture's constructor logs in, so
 * each test starts with a player who owns a tank. Pushes go through Deliver and requests through
 * Ask; both return after the handler has run, which is why the tests can compare the state on the
 * next line. Events add up over several such steps, so a list at the end of a test covers all that
 * came since Listen.
 */
#include "data/records/ErrorCode.h"
#include "data/records/items/ItemIds.h"
#include "foundation/prefs/PreferenceKey.h"
#include "foundation/prefs/PreferenceList.h"
#include "foundation/prefs/PreferenceManager.h"
#include "foundation/util/Protobuf.h"
#include "foundation/util/Util.h"
#include "proto/chest.pb.h"
#include "proto/mode_slot.pb.h"
#include "proto/notice.pb.h"
#include "proto/profile.pb.h"
#include "proto/reward.pb.h"
#include "proto/shop.pb.h"
#include "session/player/BattleReportData.h"
#include "session/player/MailData.h"
#include "session/player/MessageParts.h"
#include "session/player/UiNoticeData.h"
#include "session/player/season/SeasonData.h"
#include "session/player/shop/ShopData.h"
#include "session/service/ServiceUtil.h"
#include "session/service/fixture/SessionStage.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class PlayerHandlersTest : public testing::Test, protected SessionStage {
protected:
    PlayerHandlersTest() { LogIn(); }

    static PlayerData& Own() { return PlayerData::Instance(); }
    // Looked up on each call, so a check after a push sees the entity that the data holds by then.
    static Ptr<TankEntity> Tank() { return Own().ItemEntities->GetTank(kTank); }

    // Waits until the push is handled, which the effect of another one behind it shows.
    void Deliver(const std::string& command, const PacketBody& body) {
        Push(command, body);
        // Counts up from 1, so the value that an earlier Deliver left can't end this wait too
        // soon. It relies on pushes being handled in the order in which they are sent, and it
        // overwrites the newbie step, which a test must not compare.
        const std::int64_t mark = ++marks;
        Push("Player.NotifyNewbie", Filled<Pb::PbInt64>([&](auto& step) { step.set_value(mark); }));
        ASSERT_TRUE(Until([&] { return Own().ExtraData->newbie_step() == mark; }));
    }
    // Makes the request and waits until its answer is handled.
    void Ask(const std::string& command, Reply reply, const std::function<void()>& request) {
        // The answer has to be in place before the request can reach the service. Forget then
        // drops earlier requests, so that IsAsked can't be true because of an older one with the
        // same command.
        Answer(command, std::move(reply));
        Forget();
        request();
        // IsAsked alone would hold as soon as the service has the request, before the client has
        // handled the answer.
        ASSERT_TRUE(Until([&] { return IsAsked(command) && !IsWaiting(); }));
    }
    static Pb::PlayerModeSlot Slot(int id, int battle) {
        Pb::PlayerModeSlot slot;
        slot.set_mode_slot_id(id);
        slot.set_team_battle_id(battle);
        return slot;
    }
    // Pairs of slot id and battle id in the order of the list, because the tests check where a
    // changed slot ends up too.
    std::vector<std::pair<int, int>> Slots() const {
        std::vector<std::pair<int, int>> slots;
        for (const auto& slot : Own().ExtraData->mode_slots().slots())
            slots.emplace_back(slot.mode_slot_id(), slot.team_battle_id());
        return slots;
    }
    // Whether the panel that shows what the player got was asked for since the last call.
    bool ShowsRewards() {
        // The panel opens with the first reward, and is open already for the next one.
        return std::erase(events, "OnMainMenuChanged") + std::erase(events, "AddChest") > 0;
    }
    // A reply that shows the given number of Golds entries. With 0 the show_items field is still
    // present, just empty, since mutable_show_items creates it.
    template <class T>
    static Ptr<T> With(int items) {
        return Filled<T>([&](auto& reply) {
            auto& list = *reply.mutable_show_items()->mutable_items();
            for (int i = 0; i < items; ++i)
                list.Add()->set_item_id(ItemId::Golds);
        });
    }

    std::int64_t marks = 0;
};

TEST_F(PlayerHandlersTest, TakesInWhatTheHallWaitsFor) {
    Pb::NoticeDatas notices;
    notices.add_n_data()->set_notice_id(4);
    Ask("Player.Ready", Filled<Pb::ReadyResponse>([&](auto& ready) {
            // The notices are a message packed into a field of another one: serialized first, then
            // compressed, which the handler has to undo in reverse.
            ready.set_notices(Util::CompressBytes(notices.SerializeAsString()));
            ready.mutable_mails()->add_mails()->set_id("m");
        }),
        &ServiceUtil::SendReady);
    EXPECT_TRUE(Own().Ready);
    // Tells that the notices were read; the next test finds it false when they can't be.
    EXPECT_TRUE(Own().NoticeData->GetHeadCallBack);
    ASSERT_EQ(Own().MailData->MailHeads().size(), 1u);
    EXPECT_EQ(Own().MailData->MailHeads()[0]->id(), "m");
}

TEST_F(PlayerHandlersTest, NoticesThatCannotBeReadTakeNothingAlong) {
    Ask("Player.Ready", Filled<Pb::ReadyResponse>([&](auto& ready) {
            ready.set_notices("not deflated");
            ready.mutable_mails()->add_mails()->set_id("m");
            ready.mutable_last_season()->mutable_season_data()->set_season_instance_id(1);
        }),
        &ServiceUtil::SendReady);
    EXPECT_TRUE(stage.log.Contains("The notices can't be read"));
    EXPECT_FALSE(Own().NoticeData->GetHeadCallBack); // so their screen asks again
    // Mails and last season come in the same reply as the broken notices, so the handler has to
    // carry on after the failure and not drop the rest.
    EXPECT_EQ(Own().MailData->MailHeads().size(), 1u);
    EXPECT_TRUE(Own().SeasonData->lastSeason());
}

TEST_F(PlayerHandlersTest, AModeSlotThatIsHeldStaysThatSlot) {
    auto& slots = *Own().ExtraData->mutable_mode_slots();
    for (const int id : {1, 2, 3})
        *slots.add_slots() = Slot(id, 10 * id);
    // Keeps hold of the three slot objects themselves, as they are before the push, to look at
    // them again at the end.
    const auto held = PartsOf(Own().ExtraData, slots.mutable_slots());
    Deliver("Player.NotifyModeSlots", Filled<Pb::PlayerModeSlots>([](auto& push) {
                *push.add_slots() = Slot(4, 40);
                *push.add_slots() = Slot(1, 11);
            }));
    // Slot 4 is new and slot 1 comes again with battle 11. The old slot 1 leaves its place, 2 and
    // 3 move up, and the pushed ones follow in the order of the push.
    EXPECT_THAT(Slots(), ElementsAre(std::pair(2, 20), std::pair(3, 30), std::pair(4, 40), std::pair(1, 11)));
    // Rearranging the list by copying one slot over another would put a different id behind a
    // pointer that is still held.
    for (const int id : {1, 2, 3})
        EXPECT_EQ(held[id - 1]->mode_slot_id(), id);
}

TEST_F(PlayerHandlersTest, KeepsOneOfEachModeSlot) {
    Listen({"FlushModelSelectUI"});
    auto& slots = *Own().ExtraData->mutable_mode_slots();
    // Slot 1 is in the list twice from the start, with battles 10 and 11. A push for it has to
    // remove both before it adds its own, which leaves 2, 3 and 1.
    for (const auto& [id, battle] : {std::pair(1, 10), {2, 20}, {1, 11}, {3, 30}})
        *slots.add_slots() = Slot(id, battle);
    Deliver("Player.NotifyModeSlots",
            Filled<Pb::PlayerModeSlots>([](auto& push) { *push.add_slots() = Slot(1, 12); }));
    EXPECT_THAT(Slots(), ElementsAre(std::pair(2, 20), std::pair(3, 30), std::pair(1, 12)));

    const auto refreshed = [](int id) {
        return Filled<Pb::RefreshModeSlotResponse>([&](auto& reply) {
            reply.set_mode_slot_id(id);
            reply.set_team_battle_id(21);
            reply.set_next_refresh_at(99);
        });
    };
    Ask("Player.RefreshModeSlot", refreshed(2), [] { ServiceUtil::OpenNewModel(2); });
    // Index 0 is slot 2 now, as the push moved slot 1 to the end.
    EXPECT_EQ(Own().ExtraData->mode_slots().slots(0).battle_next_refresh_at(), 99);
    // No slot has the id 7, so the answer may change nothing in the list.
    Ask("Player.ReceiveModeSlotReward", refreshed(7), [] { ServiceUtil::ModeSlotRewardRequest(7); });
    EXPECT_TRUE(stage.log.Contains("slotResponse is rerror"));
    // Slot 2 went from battle 20 to 21 in its old place: an answer updates a slot where it is,
    // while a push moves it to the end.
    EXPECT_THAT(Slots(), ElementsAre(std::pair(2, 21), std::pair(3, 30), std::pair(1, 12)));
    // One event from the push, one from the refresh of slot 2 and one from the reward for slot 7.
    EXPECT_EQ(events.size(), 3u); // an unknown slot too lets the screen go on

    Deliver("Player.StarTokenChanged", Filled<Pb::StarTokenChanged>([](auto& push) {
                push.set_mode_slot_id(3);
                push.set_star_token_next_gain_at(5);
            }));
    EXPECT_EQ(Own().ExtraData->mode_slots().slots(1).star_token_next_gain_at(), 5);
}

TEST_F(PlayerHandlersTest, CountsWhatThePlayerGot) {
    Listen({"OnItemsChanged"});
    const auto change = Filled<Pb::ItemChanged>([](auto& push) {
        const auto add = [&](int id, int alter) {
            auto& changed = *push.add_items();
            changed.mutable_item()->set_id(1000 + id);
            changed.mutable_item()->set_prototype_id(id);
            changed.mutable_item()->set_count(alter);
            changed.mutable_item()->set_level(1);
            changed.set_alter(alter);
        };
        // Golds comes twice, with 5 and with 50. The report has to show 5, so the first entry
        // counts, and neither the last one nor the sum of 55.
        for (const auto& [id, alter] : {std::pair(+ItemId::Golds, 5),
                                        {+ItemId::Golds, 50},
                                        {+ItemId::Diamonds, 7},
                                        {2001, 1},
                                        {2003, 1}})
            add(id, alter);
        auto& skills = *push.add_tank_skills();
        skills.set_tank_id(kTank);
        skills.add_skills()->set_skill_id(98765);
        push.add_tank_skills()->set_tank_id(1); // nobody has it
    });
    Deliver("Player.ItemChanged", change);
    EXPECT_EQ(Own().ReportData->AddGoldNum, 5);
    EXPECT_EQ(Own().ReportData->AddDiamondNum, 7);
    // Both 2001 and 2003 arrive at level 1 with a gain of 1, yet only 2001 may enter this list,
    // whose key begins with the player's id.
    EXPECT_THAT(PreferenceList::Get("10203NewTank"), ElementsAre(2001));
    EXPECT_EQ(Tank()->Skills().rbegin()->skill_id(), 98765);
    // One event for the whole push and not one per item; its argument carries all five.
    ASSERT_THAT(events, ElementsAre("OnItemsChanged"));
    EXPECT_EQ(arguments["OnItemsChanged"].at(0).As<Ptr<Pb::ItemChanged>>()->items_size(), 5);
}

TEST_F(PlayerHandlersTest, FollowsCupsAndExperience) {
    Listen({"OnAttributesChanged", "FlushMainUI"});
    Deliver("Player.AttributesChanged", Filled<Pb::AttributesChanged>([](auto& push) {
                push.set_cups(300);
                push.set_most_cups(310);
                push.set_experience(1'000'000);
            }));
    EXPECT_EQ(Own().Info()->cups(), 300);
    EXPECT_EQ(Own().Info()->experience(), 1'000'000);
    EXPECT_EQ(Own().Data->most_cups(), 310);

    const auto cups = [](int tank, int value) {
        return Filled<Pb::Option>([&](auto& push) {
            push.set_id(tank);
            push.set_value(value);
        });
    };
    Deliver("Player.NotifyTankCups", cups(kTank, 120));
    // The tank stands at 100, so 120 is a gain of 20, which lifts the player from 300 to 320. That
    // is more than the 310 he had at most, so this value follows. The handler leaves the tank's
    // own count at 100, as the check below shows.
    EXPECT_EQ(Own().Info()->cups(), 320);
    EXPECT_EQ(Own().Data->most_cups(), 320);
    EXPECT_EQ(Tank()->Cups(), 100);
    // The player doesn't have tank 1, so its 500 cups may neither change his total nor raise a
    // second FlushMainUI.
    Deliver("Player.NotifyTankCups", cups(1, 500));
    EXPECT_EQ(Own().Info()->cups(), 320);
    EXPECT_THAT(events, ElementsAre("OnAttributesChanged", "FlushMainUI"));
    // The gain of INT32_MAX - 100 on top of 320 would pass the largest int by 220, so the sum has
    // to stop at the limit and not wrap around to a negative number.
    Deliver("Player.NotifyTankCups", cups(kTank, INT32_MAX));
    EXPECT_EQ(Own().Info()->cups(), INT32_MAX);
}

TEST_F(PlayerHandlersTest, AppliesWhatWasAskedFor) {
    Listen({"UpgradeItemSuccess", "OnDecorationEquiped", "ChangeHallSuccess", "ChangeNameSuccess"});
    const int level = Tank()->Level();
    const auto upgraded = [](int id) {
        return Filled<Pb::UpgradeItemResponse>([&](auto& reply) { reply.set_item_id(id); });
    };
    // The answer names the item but no level, so the handler itself has to add one to the level
    // read above.
    Ask("Player.UpgradeItem", upgraded(kTank), [] { ServiceUtil::UpgradeItem(kTank); });
    EXPECT_EQ(Tank()->Level(), level + 1);
    EXPECT_EQ(arguments["UpgradeItemSuccess"].at(0).As<std::int32_t>(), kTank);
    // An item that the player doesn't have still raises the event, which is why UpgradeItemSuccess
    // is expected twice at the end.
    Ask("Player.UpgradeItem", upgraded(1), [] { ServiceUtil::UpgradeItem(1); });

    // This answer says nothing about tank or decoration. The handler has to take both from the
    // request that it belongs to, and the same goes for the expressions and the hall scene below.
    Ask("Player.SetDecoration", MakePtr<Pb::SimpleResponse>(),
        [] { ServiceUtil::EquipDecoration(60001, kTank); });
    EXPECT_EQ(Tank()->Decoration(), 60001);
    Ask("Player.SetBattleExpression", MakePtr<Pb::SimpleResponse>(),
        [] { ServiceUtil::SetBattleExpression(kTank, {14010000}); });
    EXPECT_THAT(Tank()->BattleExpressions(), ElementsAre(14010000));
    Ask("Player.ChangeHallScene", MakePtr<Pb::SimpleResponse>(), [] { ServiceUtil::ChangeHallScene(5); });
    EXPECT_EQ(Own().ExtraData->hall_scene(), 5);
    // The request has a leading space and the answer hasn't; the event must carry the name without
    // it.
    Ask("Player.UpdateNickName", Filled<Pb::PbString>([](auto& name) { name.set_value("Bo"); }),
        [] { ServiceUtil::UpdateNickName(" Bo"); });
    EXPECT_EQ(arguments["ChangeNameSuccess"].at(0).As<std::string>(), "Bo");
    EXPECT_THAT(events, ElementsAre("UpgradeItemSuccess", "UpgradeItemSuccess", "OnDecorationEquiped",
                                    "ChangeHallSuccess", "ChangeNameSuccess"));
}

// Between the request and its answer the good's next sale begins, as at midnight.
TEST_F(PlayerHandlersTest, APurchaseCountsForTheSaleInWhichItWasMade) {
    constexpr std::int32_t kGood = 108;
    const Ptr<Good> good = ConfigManager::Instance()->ShopConfigMgr->GetGood(kGood);
    good->SaleTimeType = SaleTimeType::NaturalDays;
    // Once with a purchase that succeeds and once with one that is refused.
    for (const Reply& reply : {Reply(With<Pb::BuyGoodResponse>(1)), Reply::Error(ErrorCode::ErrNotEnough)}) {
        // The sale changes 500 ms from now, and the clock is moved by 1000 ms right after the
        // request. The request thus belongs to the old sale, while its answer is handled 500 ms
        // into the new one.
        good->SaleTime = clock.UtcMilliseconds() + 500;
        Ask("Player.BuyGood", reply, [this] {
            ServiceUtil::BuyGoods(kGood, 1);
            clock.Advance(1'000);
        });
        // Booking the purchase by the time of the answer would show 1 here, in a sale in which
        // nothing was bought.
        EXPECT_EQ(Own().ShopData->GetGoodbuyTimes(kGood), 0);
    }
    EXPECT_EQ(Own().ShopData->GetGoodBuyInfo(kGood)->total_buy_times(), 2);
}

TEST_F(PlayerHandlersTest, ShowsRewardsAndRemembersPurchases) {
    Listen({"FlushShopUI", "FlushActivityUI", "OnAdRewardRecived", "OnMainMenuChanged", "AddChest"});
    PreferenceManager::Instance().SetPreferenceDic(PreferenceKey::ShopNew, 40001, 5);
    const auto buy = [] { ServiceUtil::BuyGoods(40001, 3); };
    Ask("Player.BuyGood", With<Pb::BuyGoodResponse>(0), buy);
    // Has to come before ShowsRewards, which removes the panel's events from the list.
    EXPECT_THAT(events, IsEmpty());
    EXPECT_FALSE(ShowsRewards());
    Ask("Player.BuyGood", With<Pb::BuyGoodResponse>(1), buy);
    EXPECT_TRUE(ShowsRewards());
    EXPECT_EQ(PreferenceManager::Instance().GetPreferenceDic(PreferenceKey::ShopNew, 40001), 0);
    // Counted by quantity: the purchase of 3 adds 3. The earlier request, answered without items,
    // adds nothing, or the total would be 6.
    EXPECT_EQ(Own().ShopData->GetGoodBuyInfo(40001)->total_buy_times(), 3) << "as the server counts";

    Ask("Player.GiftCode", With<Pb::GiftCodeResponse>(0), [] { ServiceUtil::SendGiftCode("g"); });
    EXPECT_FALSE(ShowsRewards());
    Ask("Player.InviteCode", With<Pb::InviteCodeResponse>(0), [] { ServiceUtil::GetInviteCodeAward("i"); });
    // The code is remembered although the reply brings no items.
    EXPECT_EQ(Own().ExtraData->used_invite_code(), "i");
    EXPECT_FALSE(ShowsRewards());
    Ask("Player.AdReward", With<Pb::AdRewardResponse>(0),
        [] { OnlineManager::RequestAsync("Player.AdReward", nullptr); });
    EXPECT_EQ(Own().AdRewardAt, OnlineManager::ServerNowTimestamp());
    // The reply is as empty as those for the two codes above, but an ad's reward opens the panel
    // all the same.
    EXPECT_TRUE(ShowsRewards());
    // The panel's own events are missing here because ShowsRewards has erased them.
    EXPECT_THAT(events, ElementsAre("FlushShopUI", "FlushActivityUI", "OnAdRewardRecived"));
}

TEST_F(PlayerHandlersTest, LeavesTheStateWholeWhenNothingComes) {
    // Of ExtraData only the mode slots are compared, because Deliver itself changes the newbie
    // step in it.
    const std::string before =
        Own().Data->ShortDebugString() + Own().ExtraData->mode_slots().ShortDebugString();
    for (const char* push : {"AttributesChanged", "ItemChanged", "NotifyModeSlots", "NotifyTankCups",
                             "StarTokenChanged", "ObtainableTokensChanged", "PlayerStateChanged"}) {
        // Cleared each time, so that every push has to log the line itself.
        stage.log.Clear();
        Deliver(std::string("Player.") + push, nullptr);
        EXPECT_TRUE(stage.log.Contains("Nothing to handle")) << push;
    }
    EXPECT_EQ(Own().Data->ShortDebugString() + Own().ExtraData->mode_slots().ShortDebugString(), before);
}

} // namespace
