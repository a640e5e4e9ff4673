/*
 * Checks how a buff manager stacks, updates, expires, clears and shows the buffs of one player.
 * The tests hand buffs to a manager bound to player one and read the outcome from the manager,
 * from the health and properties of his tank, or from the callbacks OnBuffDamage and
 * OnRemoveBuffs. Most times are milliseconds passed in as plain numbers, but BuffExist goes by the
 * fixture's clock. The buff records and the presenter outlive a single test, so the tests that
 * change them set them back at the end.
 */
#include "rules/buffs/BuffManager.h"

#include "engine/core/EngineLog.h"
#include "fixtures/SmallBattle.h"

using testing::ElementsAre;

namespace {

class Buffs : public SmallBattle {
protected:
    BuffManager buffs{&one};
};

TEST_F(Buffs, ThatComeAgainStackByTheirPileType) {
    const auto id = BuffId::BuffEnhanceView;
    const BuffPileType usual = Record(id).PileType;
    // The value and newExpiry belong to a second buff with the same id. isTaken is what AddBuff
    // returns for it, expiry and count are what the manager holds afterwards.
    struct Case {
        int pileType;
        float value; // against 5
        std::int64_t oldExpiry, newExpiry;
        bool isTaken;
        std::int64_t expiry;
        int count;
    };
    // Type 1 refuses even the stronger 9. Type 3 adds the new lifetime, 9000 - 4000, to 10,000 and
    // gets 15,000, unless either expiry is negative. Type 2 keeps the later expiry of equal buffs,
    // refuses a weaker one and lets a stronger one replace the old, even if that ends earlier.
    // Type 0 takes the buff but keeps the old expiry.
    for (const Case& c : {
             Case{1, 9, 10'000, 9000, false, 10'000, 1},
             Case{3, 5, 10'000, 9000, true, 15'000, 1},
             Case{3, 5, -1, 9000, true, -1, 1}, // an endless one stays
             Case{3, 5, 10'000, -2, true, 10'000, 1},
             Case{2, 5, 10'000, 9000, true, 10'000, 1},
             Case{2, 5, 10'000, 12'000, true, 12'000, 1},
             Case{0, 5, 10'000, 12'000, true, 10'000, 1},
             Case{2, 4, 10'000, 12'000, false, 10'000, 1},
             Case{2, 6, 10'000, 9000, true, 9000, 2},
         }) {
        SCOPED_TRACE(testing::Message() << "type " << c.pileType << " value " << c.value << " expiry "
                                        << c.oldExpiry << " " << c.newExpiry);
        BuffManager manager(&one);
        // This writes into the shared record, which is why the usual type is kept above and
        // restored after the loop.
        Record(id).PileType = static_cast<BuffPileType>(c.pileType);
        Pb::PbBuff buff = MakeBuff(id, {1, 5});
        buff.set_expired_at(c.oldExpiry);
        EXPECT_TRUE(manager.AddBuff(buff));
        buff.set_created_at(4000);
        buff.set_expired_at(c.newExpiry);
        buff.set_data(1, c.value);
        EXPECT_EQ(manager.AddBuff(buff), c.isTaken);
        EXPECT_EQ(manager.GetBuff(id)->ExpiredAt(), c.expiry);
        EXPECT_EQ(manager.HistoryBuffs.At(id), c.count);
        // The history counts 2 only after a replacement, and then the new value acts alone: 100 +
        // 6, not 100 + 5 + 6.
        const float most = c.count == 2 ? c.value : 5;
        EXPECT_EQ(one.Tank->Turret->GetProperty(TankPropertyId::ViewRange), 100 + most)
            << "one acts, no more";
        manager.RemoveBuff(id, 5000);
        EXPECT_EQ(one.Tank->Turret->GetProperty(TankPropertyId::ViewRange), 100);
    }
    Record(id).PileType = usual;
}

TEST_F(Buffs, CompareWithoutTheirPeriod) {
    Pb::PbBuff periodic = MakeBuff(BuffId::DebuffFire, {5, 1000});
    periodic.set_update_at(1);
    const Buff old(periodic, &one);
    // The result describes the old buff: -1 if it is weaker, 1 if it is stronger. The last number
    // is the period, so 1000 against 2000 makes no difference.
    EXPECT_EQ(BuffManager::CompareBuffValue(old, MakeBuff(BuffId::DebuffFire, {5, 2000})), 0);
    EXPECT_EQ(BuffManager::CompareBuffValue(old, MakeBuff(BuffId::DebuffFire, {6, 500})), -1);
    EXPECT_EQ(BuffManager::CompareBuffValue(old, MakeBuff(BuffId::DebuffFire, {4, 2000})), 1);
    EXPECT_EQ(BuffManager::CompareBuffValue(old, MakeBuff(BuffId::DebuffFire, {})), 0);
}

TEST_F(Buffs, TakeHealthEveryPeriodUntilTheyExpire) {
    one.Tank->Health = 70;
    std::vector<std::pair<std::int64_t, int>> damages;
    std::vector<std::int32_t> removed;
    std::int64_t now = 1'000'250;
    // The lambda holds now by reference, so each damage is stored with the time of the update that
    // caused it.
    one.OnBuffDamage = [&](BattlePlayer&, const Ptr<Buff>& buff) { damages.emplace_back(now, buff->Damage); };
    one.OnRemoveBuffs = [&](BattlePlayer&, const std::vector<std::int32_t>* ids) {
        // The pointer is null when Clear reports, so it has to be checked before the list is
        // copied.
        ASSERT_TRUE(ids);
        removed = *ids;
    };
    Pb::PbBuff fire = one.CreateFireDebuBuff(2, now);
    EXPECT_TRUE(buffs.AddBuff(fire));
    for (now = 1'000'267; buffs.HasBuff(); now += 300) {
        EXPECT_TRUE(removed.empty());
        buffs.OnUpdate(now);
    }
    // The loop adds 300 once more after the update that removed the fire.
    EXPECT_EQ(now - 300, 1'005'367);
    EXPECT_THAT(removed, ElementsAre(22));
    // The second burn comes only 600 after the first, so the next one isn't due a full period
    // after the update that noticed the last. Of 70 health three burns leave 10, and the fourth
    // takes 9 because a fire leaves 1.
    EXPECT_THAT(damages, ElementsAre(std::pair(1'001'467, 20), std::pair(1'002'067, 20),
                                     std::pair(1'003'267, 20), std::pair(1'004'167, 9)));
    EXPECT_EQ(one.Tank->Health, 1);
}

TEST_F(Buffs, TakeTheSameWheneverSomebodyLooks) {
    // The first update falls on 30 different offsets after the fire begins. Late updates must
    // neither lose nor double a burn, so five times 20 are gone in each run.
    for (const std::int64_t begin : {1'000'000, 1'000'250, 1'000'800, 1'000'950})
        for (std::int64_t first = begin; first < begin + 300; first += 10) {
            BuffManager manager(&one);
            one.Tank->Health = 1000;
            manager.AddBuff(one.CreateFireDebuBuff(2, begin));
            for (std::int64_t now = first; manager.HasBuff(); now += 300)
                manager.OnUpdate(now);
            EXPECT_EQ(one.Tank->Health, 900) << begin << " " << first;
        }
}

TEST_F(Buffs, WithoutPeriodOrOnDestroyedTanksDontUpdate) {
    Pb::PbBuff fire = MakeBuff(BuffId::DebuffFire, {}); // a peer may send anything
    fire.set_update_at(1);
    buffs.AddBuff(fire);
    buffs.OnUpdate(1'000'300);
    // A period of nothing could never move the update time on, so the manager sets it to 0 and the
    // buff does no damage.
    EXPECT_EQ(buffs.GetBuff(BuffId::DebuffFire)->UpdateAt(), 0);
    EXPECT_EQ(one.Tank->Health, 1000);
    one.Tank->SetHealth(0, 1);
    // The same time is used twice: a destroyed tank keeps its overdue buff, and the first update
    // after Restore removes it.
    buffs.OnUpdate(2'000'000);
    EXPECT_TRUE(buffs.HasBuff());
    one.Tank->Restore();
    buffs.OnUpdate(2'000'000);
    EXPECT_FALSE(buffs.HasBuff());
}

TEST_F(Buffs, SurviveDeathAndReturnByTheirExpiry) {
    // The expiries 0 and 9 lie on both sides of the 5 given to Clear and end alike, so only the
    // negative values -2 and -3 change who survives. With -2 a buff stays both times, with -3 it
    // stays at death and goes at the return.
    for (const auto& [expiry, staysAtDeath, staysAtReturn] : {std::tuple(-1, false, true),
                                                              {-2, true, true},
                                                              {-3, true, false},
                                                              {0, false, true},
                                                              {9, false, true}})
        for (const bool rebirth : {false, true}) {
            int told = 0;
            one.OnRemoveBuffs = [&](BattlePlayer&, const std::vector<std::int32_t>* ids) { told += !ids; };
            BuffManager manager(&one);
            Pb::PbBuff buff = MakeBuff(BuffId::BuffBallisticComputer, {});
            buff.set_expired_at(expiry);
            manager.AddBuff(buff);
            manager.Clear(5, rebirth);
            EXPECT_EQ(manager.HasBuff(), rebirth ? staysAtReturn : staysAtDeath) << expiry << rebirth;
            // Clear reports once with a null list, even when the buff stays.
            EXPECT_EQ(told, 1);
        }
}

TEST_F(Buffs, ExistUntilTheirTimeIsOver) {
    const auto id = BuffId::BuffBallisticComputer;
    buffs.AddBuff(MakeBuff(id, {}, 500));
    EXPECT_TRUE(buffs.BuffExist(id));
    // A buff is over at the very millisecond of its expiry, not one later.
    clock.Advance(500);
    EXPECT_FALSE(buffs.BuffExist(id));
    EXPECT_TRUE(buffs.GetBuff(id)) << "until the next update";
    buffs.GetBuff(id)->SetExpiredAt(-1);
    EXPECT_TRUE(buffs.BuffExist(id));

    const Engine::LogCapture log;
    EXPECT_FALSE(buffs.AddBuff(MakeBuff(static_cast<BuffId>(77), {})));
    EXPECT_TRUE(log.Contains("GetBuff failed, invalid buffId:[77]"));
    EXPECT_FALSE(buffs.RemoveBuff(static_cast<BuffId>(77), 0));
}

TEST_F(Buffs, AreShownUnlessTheyReplaceOthers) {
    struct Presenter : BuffPresenter {
        void OnPlayFX(Buff&) override { seen += "play "; }
        void OnEndFX(Buff&) override { seen += "end "; }
        void OnPlayVoice(Buff&) override { seen += "voice "; }
        std::string seen;
    } presenter;
    // The handlers keep this pointer in static state, so it must be taken back before the local
    // presenter is gone.
    BuffHandler::SetPresenter(&presenter);
    buffs.AddBuff(MakeBuff(BuffId::BuffEnhanceView, {1, 5}));
    buffs.AddBuff(MakeBuff(BuffId::BuffEnhanceView, {1, 6}));
    // The tank has no buff 3, and asking for its removal shows nothing.
    buffs.RemoveBuffs({static_cast<std::int32_t>(BuffId::BuffEnhanceView), 3});
    BuffHandler::SetPresenter(nullptr);
    EXPECT_EQ(presenter.seen, "voice play end ");
}

} // namespace
