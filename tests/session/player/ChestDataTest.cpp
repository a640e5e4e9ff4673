/*
 * Builds a chest whose possible contents are fixed by the tables, fills it with weighted outputs
 * and compares the displayed percentages. The outputs gather in one chest for the length of a
 * test, and the odds are computed afresh at each query, so a test can change a flag or the luck in
 * between. Weights are parts of 100,000, and gold takes what the listed outputs leave.
 */
#include "session/player/shop/ChestData.h"

#include "session/player/fixture/SignedIn.h"

using testing::ElementsAre;

namespace {

// In these tables only a green tank and a white crew member come from chests, and the player has neither.
class ChestDataTest : public SignedIn {
protected:
    ChestDataTest() {
        // All origins are cleared first; done after the lines below, this would wipe out the two
        // chest items.
        for (const auto& tank : tables.Tanks())
            tank->Origin = OriginType::None;
        for (const auto& crew : tables.Crews())
            crew->Origin = OriginType::None;
        const Ptr<TankPrototype> tank = tables.TankTree->front();
        tank->Origin = OriginType::Chest;
        tank->Quality = 2;
        tables.Crews()[0]->Origin = OriginType::Chest;
        tables.Crews()[0]->Quality = 1;
        // The luck test names this id in its message, so the two have to agree.
        chest.Id = 500;
        chest.WeightRepartition = true;
    }

    void Put(ChestOutputType type, std::int32_t weight, float lucky1 = 0, float lucky2 = 1) {
        const auto output = MakePtr<ChestOutput>();
        output->Type = type;
        output->Weight = weight;
        output->LuckyParams1 = lucky1;
        output->LuckyParams2 = lucky2;
        chest.SpecialOutputs1.push_back(output);
    }
    // Green tank, white crew member, gold.
    std::vector<std::string> Odds() {
        const std::vector<std::string> all = chests.GetAllChestProbability(chest);
        EXPECT_EQ(all.size(), 17u);
        EXPECT_EQ(all[0], "0%");
        EXPECT_EQ(all[2], "0%"); // the white tank, which can't come
        return {all[3], all[7], all[1]};
    }

    RandomChestPrototype chest;
    ChestData& chests = *Player().ChestData;
};

} // namespace

TEST_F(ChestDataTest, WeightOfWhatCannotComeIsSpreadOrDropped) {
    Put(ChestOutputType::WhiteTank, 20'000);
    Put(ChestOutputType::GreenTank, 30'000);
    Put(ChestOutputType::WhiteCrew, 10'000);
    // The 20,000 of the white tank is shared out in proportion: 30,000, 10,000 and gold's 40,000
    // are each divided by 80,000.
    EXPECT_THAT(Odds(), ElementsAre("37.50%", "12.50%", "50.00%"));
    chest.WeightRepartition = false;
    // Without the sharing, the 20,000 falls to gold: 40,000 + 20,000 is 60%.
    EXPECT_THAT(Odds(), ElementsAre("30.00%", "10.00%", "60.00%"));
}

TEST_F(ChestDataTest, BigWeightsDoNotOverflow) {
    Put(ChestOutputType::WhiteTank, 50'000);
    Put(ChestOutputType::GreenTank, 50'000);
    // Multiplying 50,000 by 50,000 gives 2.5 billion, more than 32 bits with a sign can hold. An
    // entry without an output reads "0%", a computed zero "0.00%".
    EXPECT_THAT(Odds(), ElementsAre("100.00%", "0%", "0.00%"));
}

TEST_F(ChestDataTest, LuckRaisesChancesAndNothingIsShownBelowZero) {
    Put(ChestOutputType::GreenTank, 80'000, 0.01f, 1);
    const auto change = FromText<Pb::ItemChanged>("random_chests { chest_id: 500 lucky_alter: -2 }");
    chests.ChangeLucky(*change);
    EXPECT_EQ(chests.GetLucky(chest), 0);
    change->mutable_random_chests(0)->set_lucky_alter(50);
    chests.ChangeLucky(*change);
    EXPECT_EQ(chests.GetLucky(chest), 50);
    // 80% * (1 + 0.01 * 50) is 120%, which isn't capped, while gold's -20% is shown as zero.
    EXPECT_THAT(Odds(), ElementsAre("120.00%", "0%", "0.00%"));
    change->mutable_random_chests(0)->set_lucky_alter(INT32_MAX);
    chests.ChangeLucky(*change);
    // The change is added to the 50 already there, so the sum has to stop at the type's limit.
    EXPECT_EQ(chests.GetLucky(chest), INT32_MAX);
}
