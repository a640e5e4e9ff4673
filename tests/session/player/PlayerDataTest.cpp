/*
 * Signs players in with chosen data and checks what the player object derives from it: cups after
 * a season, the battle mode, upgradable tanks and newbie steps. Several tests sign in repeatedly,
 * because what is kept or dropped between logins is the point. Others push numbers, times and
 * packed bytes to their limits and expect a bounded result or an exception that leaves the state
 * as it was.
 */
#include "data/inventory/TankEntity.h"
#include "data/records/items/ItemUpgradedConfig.h"
#include "engine/core/Preferences.h"
#include "foundation/timing/Date.h"
#include "foundation/util/Util.h"
#include "session/player/fixture/SignedIn.h"
#include "session/player/season/SeasonData.h"
#include "ui/helpers/ClientUtil.h"

using testing::ElementsAre;

namespace {

class PlayerDataTest : public SignedIn {
protected:
    // Tanks of the tables with these cups.
    std::string Tanks(const std::vector<int>& cups) {
        // Owned ids count from 1 and each tank takes the next prototype of the table, so a list
        // can't be longer than the table.
        std::string text = "tanks { ";
        for (std::size_t i = 0; i < cups.size(); ++i)
            text += Engine::Format("tanks {{ id: {0} prototype_id: {1} level: 1 cups: {2} }} ", i + 1,
                                   tables.Tanks()[i]->Id, cups[i]);
        return text + "}";
    }
};

} // namespace

TEST_F(PlayerDataTest, SeasonResetLowersTanksAndTakesTheirTotalForTheNewSeason) {
    SignIn(Tanks({500, 501, 503, 1000}) +
           "season_data { season { season_id: 8 } season_data { season_instance_id: 8 } }");
    Player().SeasonData->RecovedLastSeasonData(
        FromText<Pb::PbSeasonArchive>("season_data { season_instance_id: 7 }"));
    // The reset must still use the running season, 8, and not the one on view, 7.
    Player().SeasonData->isCurrentSeason = false; // the player looks at the last one

    EXPECT_EQ(Player().ResetTankCups(), 2253);
    std::vector<std::int32_t> cups;
    for (const auto& [id, tank] : Player().ItemEntities->TankDict())
        cups.push_back(tank->Cups());
    // Cups above 500 are halved, with the loss rounded down: 503 loses 1 of its 3 extra and keeps
    // 502, 1000 loses 250, and 501 loses nothing.
    EXPECT_THAT(cups, ElementsAre(500, 501, 502, 750));
    EXPECT_EQ(Player().Info()->cups(), 2253);
    // The best total is overwritten too, so it starts again from 500 + 501 + 502 + 750.
    EXPECT_EQ(Player().Data->most_cups(), 2253);
    EXPECT_EQ(Player().Info()->season_id(), 8);

    SignIn(Tanks({INT32_MAX, INT32_MAX, INT32_MAX}));
    // Even after halving, three such tanks come to over 3.2 billion, so the sum is held at the
    // limit.
    EXPECT_EQ(Player().ResetTankCups(), INT32_MAX);
}

TEST_F(PlayerDataTest, ChoiceOfAModeBelongsToThePlayerWhoChoseLast) {
    constexpr const char* kSlots = "extra_data { mode_slots {"
                                   " slots { mode_slot_id: 1 team_battle_id: 11 solo_battle_id: 12 }"
                                   " slots { mode_slot_id: 3 team_battle_id: 31 solo_battle_id: 32 } } }";
    SignIn(kSlots);
    Player().ModelSlotId(3);
    // No mode type has been chosen yet, and the team battle is the one used.
    EXPECT_EQ(Player().CurrentBattleId(), 31);
    Player().ModeType(1);
    EXPECT_EQ(Player().CurrentBattleId(), 32);
    Player().ModelSlotId(9); // a slot that the player doesn't have
    // The lookup falls back to slot 1, but the choice of 9 is kept, as the next player finds out
    // below.
    EXPECT_EQ(Player().CurrentBattleId(), 12);
    Player().ModeType(2);
    EXPECT_EQ(Player().CurrentBattleId(), 11);

    SignIn(kSlots, 2002);
    // The stored choice belongs to the first player, so 2002 gets the defaults until he chooses
    // something himself.
    EXPECT_EQ(Player().ModelSlotId(), 1);
    EXPECT_EQ(Player().ModeType(), 0);
    Player().ModeType(1); // takes over the slot that was chosen before
    EXPECT_EQ(Player().ModelSlotId(), 9);

    SignIn("");
    // Without slots in the login there is no battle to name, not even from the fallback slot.
    EXPECT_EQ(Player().CurrentBattleId(), 0);

    for (const auto& [cups, slot] : {std::pair(320, 5), {319, 1}}) { // 319 cups are too few for slot 5
        Player().ModelSlotId(5);
        SignIn(Engine::Format("player_data {{ most_cups: {0} }}", cups));
        // The choice outlives the login, but is checked against the best cups: 320 are enough for
        // slot 5.
        EXPECT_EQ(Player().ModelSlotId(), slot);
        // There are no tanks, so the new total is 0 and slot 5 is closed again, even for the
        // player who had 320.
        Player().ResetTankCups(); // as a season begins, in which he has won none
        EXPECT_EQ(Player().ModelSlotId(), 1);
    }
}

TEST_F(PlayerDataTest, GarageCountsTanksThatCanRiseNow) {
    SignIn(Tanks({0, 0}));
    const Ptr<TankPrototype> tank = tables.Tanks()[0];
    const Ptr<ItemUpgradedCost> cost = tank->UpgradedConfig->GetConfig(2);
    Own(tank->UpgradeMaterial, cost->ItemCount);
    // One coin short, so the next check proves that the materials alone don't count.
    Own(cost->Cost.id(), cost->Cost.value() - 1);
    EXPECT_EQ(Player().GetGarageRedCount(), 0);
    Own(cost->Cost.id(), cost->Cost.value());
    EXPECT_EQ(Player().GetGarageRedCount(), 1);
    // The goods are still there; the top level alone takes the tank out of the count.
    Player().ItemEntities->GetTank(tank->Id)->Level(tank->MaxLevel);
    EXPECT_EQ(Player().GetGarageRedCount(), 0);
}

TEST_F(PlayerDataTest, TankThatIsHeldPastTheLoginOwnsNothing) {
    SignIn(Tanks({0}));
    // This pointer keeps the tank alive after the next login has replaced the player's items.
    const Ptr<TankEntity> tank = Player().ItemEntities->GetTank(tables.Tanks()[0]->Id);
    Own(tank->Prototype()->UpgradeMaterial, 7);
    const std::int32_t power = Client::ClientUtil::GetTankCombatPower(tank);
    tank->SetCrew(70, tables.Crews()[0]->Id, 1); // whom the player doesn't own
    EXPECT_EQ(Client::ClientUtil::GetTankCombatPower(tank), power);
    EXPECT_EQ(tank->GetMaterialCount(), 7);
    SignIn("");
    EXPECT_EQ(tank->GetMaterialCount(), 0);
    // Power comes from the tank itself, so it survives the login, while the material count looks
    // at the present player's goods.
    EXPECT_EQ(Client::ClientUtil::GetTankCombatPower(tank), power);
}

TEST_F(PlayerDataTest, TimesNearTheEndsOfTheirTypeAreLongAgoOrFarAway) {
    using Client::ClientUtil;
    // Conversions stop at the calendar's ends, years 1 and 9999, while adding days beyond them
    // throws.
    EXPECT_EQ(Date::FromUnixTimestamp(INT64_MAX).Year(), 9999);
    EXPECT_EQ(Date::ToLocalTime(INT64_MIN).Year(), 1);
    EXPECT_THROW(DateTime::Min().AddDays(INT64_MAX), std::out_of_range);
    EXPECT_GT(ClientUtil::GetTimeSpan(INT64_MAX).Days(), 7900 * 365);
    EXPECT_EQ(ClientUtil::GetEndSecond(INT64_MAX), INT32_MAX);
    EXPECT_EQ(ClientUtil::GetEndSecond(INT64_MIN), INT32_MIN);
    // Past seconds run the other way, so the earliest time gives the largest number.
    EXPECT_EQ(ClientUtil::GetPastSecond(INT64_MIN), INT32_MAX);

    SignIn(Engine::Format("season_data {{ season {{ season_id: 2 start_at: {0} end_at: {1} }} }}", INT64_MIN,
                          INT64_MAX));
    EXPECT_GT(Player().SeasonData->MaxWeek(), 9999 * 52);
    // The start is held at the calendar's beginning, so the present lies more than 1970 years of
    // weeks into the season.
    EXPECT_GT(SeasonConfig::GetWeekOfSeason(*Player().SeasonData->seasonData()), 1970 * 52);
    Good good;
    good.SaleTimeType = SaleTimeType::Regist;
    good.SaleDuration = INT64_MAX;
    // The duration is counted from a present-day time; a plain sum with INT64_MAX would overflow
    // and could make the offer look long over.
    EXPECT_TRUE(good.OnSale(Now(), Now()));
    ActivityPrototype activity;
    activity.TimeType = ActivityTimeType::RegistrationTime;
    activity.SaleDuration = activity.ResetPeriod = INT64_MAX;
    EXPECT_TRUE(activity.IsProgressing(Now(), Now()));
}

TEST_F(PlayerDataTest, BrokenBattleToReturnToDoesNotKeepThePlayerOut) {
    Pb::GameGo go;
    go.mutable_channel()->set_battle_id(101);
    const auto login =
        FromText<Pb::LoginResponse>("player_data { info { id: 5 } } extra_data { ad_reward_at: 7 }");
    // The battle travels as compressed, serialized bytes inside the login reply.
    login->mutable_extra_data()->set_game_go(Util::CompressBytes(Protobuf::Serialize(go)));
    Player().InitData(login);
    EXPECT_EQ(Player().GameGo->channel().battle_id(), 101);

    login->mutable_extra_data()->set_game_go("no deflated bytes");
    Player().InitData(login);
    // The battle of the previous login must go as well, or the player would be sent back to an old
    // one.
    EXPECT_FALSE(Player().GameGo);
    EXPECT_EQ(Player().AdRewardAt, 7);

    // Without the player there is nothing to go on with, and nothing changes.
    EXPECT_THROW(Player().InitData(FromText<Pb::LoginResponse>("extra_data {}")), std::invalid_argument);
    EXPECT_EQ(Player().Info()->id(), 5);
}

TEST_F(PlayerDataTest, CupsOfAnEarlierSeasonCountAsNone) {
    SignIn("season_data { season { season_id: 8 } }");
    EXPECT_EQ(Player().GetCups(8, 300), 300);
    EXPECT_EQ(Player().GetCups(7, 300), 0);
    EXPECT_EQ(Player().GetCups(9, 300), 300) << "others may have heard of the next one before him";
}

TEST_F(PlayerDataTest, NewbieStepsAreBitsFromOne) {
    Player().SetNewbieStep(1);
    Player().SetNewbieStep(28);
    // Step n is bit n - 1: step 1 adds 1 and step 28 adds 134,217,728.
    EXPECT_EQ(Player().ExtraData->newbie_step(), 1 + (std::int64_t{1} << 27));
    EXPECT_TRUE(Player().HasFinishNewbieStep(28));
    EXPECT_FALSE(Player().HasFinishNewbieStep(2));
    // Step 0 has no bit, and shifting by -1 would be undefined, so the answer is simply false.
    EXPECT_FALSE(Player().HasFinishNewbieStep(0));
}
