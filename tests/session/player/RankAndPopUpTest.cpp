/*
 * Files ranking replies and builds the queue of pop-ups at login, then checks their order, names
 * and conditions. A ranking reply doesn't say which list it belongs to, so the request is handed
 * over with it and decides. Pop-ups are written into the shared tables first and judged at the
 * next login, against the clock, the last showing and the goods on sale. Tests that compare the
 * whole queue therefore empty the table before adding their own.
 */
#include "foundation/util/Json.h"
#include "session/player/FriendData.h"
#include "session/player/PopUpData.h"
#include "session/player/fixture/SignedIn.h"
#include "session/player/rank/PlayerRankData.h"
#include "session/player/shop/ShopData.h"

using Client::UI::Rank::PlayerRankData;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class RankDataTest : public SignedIn {
protected:
    void File(Pb::RankDataType data, Pb::RankObjectType who, const std::string& response,
              const std::string& params = "") {
        const std::int32_t id = tables.RankConfigMgr->GetRankId(data, who, Pb::SeasonType);
        // An id of 0 means that the tables have no such ranking; the assertion leaves only this
        // helper, not the test that called it.
        ASSERT_NE(id, 0);
        ranks.SetRankData(FromText<Pb::RankResponse>(response),
                          *FromText<Pb::RankRequest>(Engine::Format("rank_id: {0} {1}", id, params)));
    }
    static std::vector<std::string> Names(const PlayerRankData::Ranks& list) {
        std::vector<std::string> names;
        for (const auto& rank : list)
            names.push_back(Engine::Format("{0} {1}", rank->playerName, rank->Score));
        return names;
    }
    // Bound once the base class has been built, and used for the whole test.
    PlayerRankData& ranks = *Player().RankData;
};

class PopUpDataTest : public SignedIn {
protected:
    // A pop-up for these days, of a kind without conditions.
    Ptr<PopupPrototype> Add(std::int32_t priority, PopupWay way, const char* goods = nullptr) {
        PopupConfig& config = *tables.PopupConfigMgr;
        const auto property = MakePtr<PopupPropertyPrototype>();
        // The property's id follows from the priority, so two pop-ups in a test can't share one:
        // the second would replace the first's property.
        property->Id = 100 + priority;
        property->Type = goods ? PopupType::Shop : static_cast<PopupType>(9);
        if (goods) property->Condition2 = MakePtr<Json>(Json::parse(goods));
        config.PopupPropertyDict.Set(property->Id, property);
        const auto popup = MakePtr<PopupPrototype>();
        // Two days on either side is more than any time zone's offset, so the window is open
        // however the dates are read.
        popup->BeginAt = Now() - 48 * 3'600'000;
        popup->EndAt = Now() + 48 * 3'600'000;
        popup->PopupPropertyId = property->Id;
        popup->PopupWay = way;
        popup->Priority = priority;
        config.Popups.push_back(popup);
        return popup;
    }
    std::vector<std::int32_t> Queue() { // of the next login
        // The login builds the queue anew from the tables, so changes made since the last one are
        // taken in.
        SignIn("");
        std::vector<std::int32_t> priorities;
        for (const auto& popup : *Player().PopUpData->PopupPrototypeList())
            priorities.push_back(popup->Priority);
        return priorities;
    }
};

} // namespace

TEST_F(RankDataTest, RepliesAreFiledByWhatTheRequestNamed) {
    // The second parameter is the tank's id, and each tank has a list of its own.
    File(Pb::TankCups, Pb::GlobalType, "r_datas { id: 5 score: 1 } r_datas { id: 6 score: 2 }",
         "params: [2, 77]");
    File(Pb::TankCups, Pb::GlobalType, "r_datas { id: 5 score: 9 }", "params: [2, 78]");
    File(Pb::TankCups, Pb::GlobalType, "r_datas { id: 5 score: 9 }", "params: 2"); // names no tank
    // Scores are sorted from high to low. The name before the space is empty because the reply
    // carried none.
    EXPECT_THAT(Names(*ranks.GetFullTankRank(77)), ElementsAre(" 2", " 1"));
    EXPECT_THAT(Names(*ranks.GetFullTankRank(78)), ElementsAre(" 9"));
    EXPECT_FALSE(ranks.GetFullTankRank(79));
    EXPECT_FALSE(ranks.GetFriendTankRank(77));
    // The reply whose request named no tank is dropped, not filed under the total cups.
    EXPECT_THAT(ranks.GetTotleCupsRankData(), IsEmpty());
    ranks.ClearRankData();
    EXPECT_FALSE(ranks.GetFullTankRank(77));
}

TEST_F(RankDataTest, NamesComeWithTheReplyOrFromFriends) {
    const auto infos = MakePtr<Pb::RankResponse>();
    *infos = *FromText<Pb::RankResponse>("r_datas { id: 5 score: 7 } r_infos { info_type: 2 }");
    // A lone 0xff is an unfinished field tag, so this entry can't be parsed. The good one after it
    // must still be used, and is matched by its id, since its position differs from that of the
    // score.
    infos->mutable_r_infos()->add_infos("\xff");
    infos->mutable_r_infos()->add_infos(
        BytesOf<Pb::RankGroupInfo>("id: 5 name: 'Five' cur_members: 3 max_members: 30"));
    ranks.SetGroupRankData(infos);
    EXPECT_THAT(Names(ranks.GetGroupRankData()), ElementsAre("Five 7"));
    EXPECT_EQ(ranks.GetGroupRankData()[0]->maxMember, 30);

    Player().FriendData->AddNewFriend(FromText<Pb::PlayerInfo>("id: 2 name: 'Bob'"));
    Player().FriendData->AddNewFriend(FromText<Pb::PlayerInfo>("id: 3 name: 'Cid'"));
    File(Pb::PlayerBattlePass, Pb::FirendType, "r_datas { id: 3 score: 40 }");
    // Bob isn't in the reply, yet he is listed with a score of 1.
    EXPECT_THAT(Names(ranks.GetFriendSeasonRankData()), ElementsAre("Cid 40", "Bob 1")); // everybody is on it
}

TEST_F(PopUpDataTest, DailyOnesComeOnceAServerDay) {
    tables.PopupConfigMgr->Popups.clear();
    Add(3, PopupWay::Daily);
    const Ptr<PopupPrototype> first = Add(1, PopupWay::Daily);
    Add(2, PopupWay::Always);
    // Entries are queued by ascending priority, whatever order they were added in.
    EXPECT_THAT(Queue(), ElementsAre(1, 2, 3));
    // Asking twice gives the same list, not a new one.
    EXPECT_EQ(Player().PopUpData->PopupPrototypeList(), Player().PopUpData->PopupPrototypeList());
    // The time of showing outlives the login, so the daily one is missing from the next queue.
    Player().PopUpData->SetPopUpTime(*first);
    EXPECT_THAT(Queue(), ElementsAre(2, 3));
    // The server's day turns at midnight in UTC+8. At 10:00 UTC it is 18:00 there, which leaves 6
    // hours.
    const std::int64_t untilMidnight = 86'400'000 - (Now() + 8 * 3'600'000) % 86'400'000;
    // One millisecond before the turn it is still the same day; the next step crosses over.
    clock.Advance(untilMidnight - 1);
    EXPECT_THAT(Queue(), ElementsAre(2, 3));
    clock.Advance(1);
    EXPECT_THAT(Queue(), ElementsAre(1, 2, 3));
    Player().PopUpData->SetPopUpTime(*first);
    clock.Advance(-86'400'000); // the clock was corrected
    // The clock now reads 01:00 on the day before the recorded showing. A showing that lies in the
    // future must still count, or the pop-up would return at once.
    clock.Advance(3'600'000);
    EXPECT_THAT(Queue(), ElementsAre(2, 3));
}

// The tables write the time of the service's clock as if it were UTC. On a season's last evening the next one
// hasn't begun.
TEST_F(PopUpDataTest, TheirDatesAreThoseOfTheServicesZone) {
    constexpr std::int64_t kMinute = 60'000;
    // The present moment as the service's clock shows it, so each date below is a minute away from
    // now.
    const std::int64_t midnight = Now() + Date::ServerUtcOffset() * 60 * kMinute;
    // With an offset of zero, both ways of reading the dates would agree and the test would prove
    // nothing.
    ASSERT_NE(Date::ServerUtcOffset(), 0);
    tables.PopupConfigMgr->Popups.clear();
    Add(1, PopupWay::Always)->EndAt = midnight - kMinute;
    Add(2, PopupWay::Always)->EndAt = midnight + kMinute;
    Add(3, PopupWay::Always)->BeginAt = midnight - kMinute;
    Add(4, PopupWay::Always)->BeginAt = midnight + kMinute;
    // Read as true UTC with a positive offset, the first would still seem open and the third not
    // yet begun.
    EXPECT_THAT(Queue(), ElementsAre(2, 3));

    // Property 102 belongs to priority 2. The list already built for this login has to leave that
    // pop-up out, without a new sign-in.
    tables.PopupConfigMgr->PopupPropertyDict.Erase(102); // the service has taken it back
    EXPECT_EQ(Player().PopUpData->PopupPrototypeList()->size(), 1u);
}

TEST_F(PopUpDataTest, OffersNeedAGoodThatCanBeBought) {
    tables.PopupConfigMgr->Popups.clear();
    for (const std::int32_t id : {9001, 9002, 9003}) {
        const auto good = MakePtr<CoinGood>();
        good->GoodId = id;
        // 9001 is sold out, while the other two may be bought once.
        good->CanBuyTimes = id == 9001 ? 0 : 1;
        if (id == 9003)
            good->ShopId = static_cast<std::int32_t>(ShopType::Special); // which hasn't got it today
        tables.ShopConfigMgr->GoodsById.Set(id, good);
    }
    Add(1, PopupWay::Always, "[[9001, 1]]");
    Add(2, PopupWay::Always, "[[9001, 1], [9002, 1]]");
    Add(3, PopupWay::Always, "[[9002, 1], [9002]]"); // damaged
    Add(4, PopupWay::Always, "[]");
    Add(5, PopupWay::Always, "[[9003, 1]]");
    // One good that can be bought is enough, so the second stays despite 9001. The third holds
    // 9002 too, but its incomplete pair spoils the whole condition, and an empty list offers
    // nothing.
    EXPECT_THAT(Queue(), ElementsAre(2));
    // The search by type goes past the queue: it finds the first offer, which was left out of it.
    EXPECT_EQ(Player().PopUpData->FindPopUpByPopupType(2)->Priority, 1);
    EXPECT_FALSE(Player().PopUpData->FindPopUpByPopupType(3));
}
