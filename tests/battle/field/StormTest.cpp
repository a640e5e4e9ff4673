/*
 * Checks the storm circle that closes in on the battlefield. DropOutManager works out the circle
 * from the start of the fight and the current clock, so that clients who join late, sleep or lose
 * frames agree with the server's radius, for which LocalWorld::StormMode stands here. The wall,
 * the posted scale and the minimap all have to show that circle. Further tests use it to choose
 * where a tank comes back. Join must be called before Wall or Radius is used, as it creates the
 * manager and posts the start of the fight.
 */
#include "battle/field/DropOutManager.h"
#include "battle/field/StromCircle.h"
#include "battle/objects/VLCreater.h"
#include "data/config/ConfigManager.h"
#include "engine/templates/Template.h"
#include "engine/ui/Rectangle.h"
#include "fixtures/BattleFieldTest.h"
#include "fixtures/TestTank.h"
#include "foundation/timing/TimeoutHelper.h"
#include "localworld/battle/StormMode.h"
#include "session/player/PlayerData.h"

namespace {

using Engine::Ref;

using Corvane::Ironvale::Common::Prototype::StormCircleConfig;

constexpr std::int32_t kStormBattle = 301;

class Storm : public BattleFieldTest {
protected:
    Storm() {
        PlayerData::Instance().BattleId = kStormBattle;
        config = ConfigManager::Instance()->GetBattle(kStormBattle)->StormCircleConfig;
        // The config is shared by the whole process and some tests write to it, so the destructor
        // puts this copy back.
        tables = *config;
        field.world.Create("timers")->Add<TimeoutHelper>();
        NotificationCenter::DefaultCenter().AddObserver(this, "ShowStromCircleScale", &Storm::Tell);
    }
    ~Storm() override {
        NotificationCenter::DefaultCenter().RemoveObserver(this);
        *config = tables;
    }

    // Begins anew in a fight that started so many ms ago.
    void Join(std::int64_t since) {
        // The old manager and its wall have to go first, or Find could give the wall of the join
        // before.
        if (manager) manager->GetObject()->DestroyNow();
        if (Wall()) Wall()->DestroyNow();
        posted.clear();
        manager = field.world.Create("Drops")->Add<DropOutManager>();
        const auto schedule = MakePtr<Pb::ChannelSchedule>();
        // A negative since puts the start into the future. The start is posted in the next frame,
        // which lasts 0 seconds, so no time passes before the scale is read.
        schedule->set_start_at(field.clock.UtcMilliseconds() - since);
        manager->CallLater("start", 0, [schedule] {
            NotificationCenter::DefaultCenter().PostNotification("GameStart", schedule);
        });
        field.Frame(0);
    }
    Ref<Engine::Object> Wall() { return field.world.Find("border01"); }
    float Scale() { return Wall()->LocalScale().x; }
    // CurStromScale is a share of the first radius, while the wall's own scale is in units of 300:
    // a radius of 420 is 1 here and 1.4 there.
    float Radius() const { return manager->CurStromScale() * config->InitRadius; }

    void Tell(NotificationArgs& args) {
        posted.push_back({args.at(0).As<float>(), static_cast<float>(args.at(1).As<std::int64_t>()),
                          args.at(2).As<float>()});
    }

    BattleField field{{{1, 1}, {2, 2}}, kStormBattle};
    Ptr<StormCircleConfig> config;
    StormCircleConfig tables;
    Ref<DropOutManager> manager;
    std::vector<Engine::Vector3> posted;
};

TEST_F(Storm, StandsWhereTheStartOfTheFightSays) {
    *config = {.StartDelay = 30'000,
               .InitRadius = 420,
               .Speed = 6,
               .Duration = 10'500,
               .PauseTime = 5'000,
               .FinalRadius = 120};
    struct Case {
        std::int64_t joined; // ms after the start
        float scale;
        float after, then; // seconds that pass, and the scale after them
    };
    // A turn is 10.5 s of shrinking by 60 and 5 s of pause, from 30 s on. Who joins at 33 s is 3 s
    // into the first shrink: 420 - 60 * 3 / 10.5 = 402.86, and divided by 300 that is 1.342857. At
    // 42 s the radius rests at 360; 13.7 s later the second shrink has brought it to 300, a scale
    // of 1.
    for (const Case& each : {Case{-2'000, 1.4f, 31.9f, 1.4f},
                             {0, 1.4f, 40.2f, 1.2f},
                             {33'000, 1.342857f, 7.1f, 1.2f},
                             {42'000, 1.2f, 3.4f, 1.2f},
                             {42'000, 1.2f, 13.7f, 1},
                             {95'000, 0.542857f, 7.1f, 0.4f},
                             {124'000, 0.4f, 60, 0.4f}}) {
        SCOPED_TRACE(each.joined);
        Join(each.joined);
        EXPECT_NEAR(Scale(), each.scale, 0.002f);
        EXPECT_FLOAT_EQ(manager->CurStromScale() * 1.4f, Scale());
        field.Run(each.after);
        EXPECT_NEAR(Scale(), each.then, 0.002f);
    }
    Join(33'000);
    EXPECT_EQ(Wall()->Position(), Engine::Vector3(300, 0, 300));
    ASSERT_FALSE(posted.empty());
    // The first message holds the scale to begin with (402.86 / 420), the duration of a shrink in
    // ms and the radius it leads to.
    EXPECT_NEAR(posted[0].x, 0.959184f, 1e-5f);
    EXPECT_EQ(posted[0].y, 10'500);
    EXPECT_EQ(posted[0].z, 360);
}

// The server hurts whoever stands outside its own circle: all have to see the same one.
TEST_F(Storm, IsTheSameForAllWheneverTheyCame) {
    for (const std::int64_t joined : {0, 50'000, 70'000, 200'000, 320'000, 370'000}) {
        Join(joined);
        for (std::int64_t since = joined; since < 400'000; since += 2'000, field.Run(2))
            ASSERT_NEAR(Radius(), LocalWorld::StormMode::RadiusAt(*config, since), 2)
                << joined << ", " << since;
        EXPECT_FLOAT_EQ(Radius(), config->FinalRadius);
    }
}

// The engine's time stands still while the phone sleeps, in a shrink or in a pause, and nothing tells the
// client that it slept.
TEST_F(Storm, IsWhereItShouldBeAfterASleep) {
    for (const std::int64_t joined : {10'000, 50'000, 70'000})
        for (const std::int64_t slept : {4'000, 60'000}) {
            Join(joined);
            field.Run(5);
            // Moves the clock but not the engine's time, as a sleeping phone does. The frame after
            // it is the first chance to notice.
            field.clock.Advance(slept);
            field.Frame(0);
            for (std::int64_t since = joined + 5'000 + slept; since < 400'000; since += 2'000, field.Run(2))
                ASSERT_NEAR(Radius(), LocalWorld::StormMode::RadiusAt(*config, since), 2)
                    << joined << ", " << slept << ", " << since;
        }
}

// Long frames, in which the engine's time stands still, don't add up.
TEST_F(Storm, BeginsEachShrinkOnTime) {
    Join(0);
    const std::int64_t turn = config->Duration + config->PauseTime;
    std::int64_t since = 0;
    // Each check is 2 s into a shrink, beginning with the second one. In each turn 3 s pass on the
    // clock alone, so a schedule kept by the engine's time would be 3 s later every time and soon
    // miss the tolerance of 2.
    for (std::int64_t next = config->StartDelay + turn + 2000; next < 300'000; next += turn) {
        field.clock.Advance(3000);
        field.Run(static_cast<float>(next - since - 3000) / 1000);
        since = next;
        ASSERT_NEAR(Radius(), LocalWorld::StormMode::RadiusAt(*config, since), 2) << since;
    }
}

TEST_F(Storm, IsOnTheMinimapWhereItsWallIs) {
    const auto canvas = Engine::Template::Read("<canvas/>", "canvas")->Make(field.world);
    const auto map = Engine::Instantiate(Engine::Template::Load("UI/GameScene/MinimapStorm"), canvas);
    field.Frame();
    EXPECT_FALSE(map->ChildByName("circle")->IsActive());
    for (const std::int64_t joined : {0, 45'000, 70'000, 200'000}) {
        Join(joined);
        const auto ring = map->ChildByPath("circle/red/ring")->Get<Engine::Rectangle>();
        EXPECT_TRUE(map->ChildByName("circle")->IsActive());
        // The ring is 420 wide for 500 metres, so its width gives the diameter: a radius of 250
        // would be drawn 420 wide.
        for (int i = 0; i < 20; ++i, field.Run(4))
            ASSERT_NEAR(ring->Width() / 420 * 500, 2 * Radius(), 1) << joined << ", " << i;
    }
}

TEST_F(Storm, NeedsTimesThatLeadAnywhere) {
    // A turn would last 0 ms, so no number of turns can be worked out from the time that has
    // passed. There must be no wall, and the scale stays 1.
    config->Duration = config->PauseTime = 0;
    Join(60'000);
    EXPECT_FALSE(Wall());
    field.Run(3);
    EXPECT_EQ(manager->CurStromScale(), 1);
}

// The clients choose where a tank comes back, as they know best where its partner is.
TEST_F(Storm, LetsNobodyComeBackInIt) {
    constexpr std::int32_t kPairs = 401;
    PlayerData::Instance().BattleId = kPairs;
    BattleField duo({{1, 1}, {2, 1}}, kPairs);
    const Ref<DropOutManager> drops = duo.world.Create("Drops")->Add<DropOutManager>();
    drops->CurStromScale(0.2f); // 70 metres are left
    // The partner is 180 from the middle at 300, far outside the circle, so the tank can't come
    // back beside him. At 355 it is 55 away from the middle and inside the 70.
    duo.Place(1, {300, 0, 480});
    const auto tank = duo.Place(2, {300, 0, 300});
    Pb::PbGameObject record = *tank->TankObject()->Object();
    const auto expectBackAt = [&](float z) {
        duo.battle->CallLater("back", 0, [&] { VLCreater::CreateGameObject(record, true); });
        duo.Frame(0);
        EXPECT_NEAR(tank->GetObject()->Position().x, 300, 1);
        EXPECT_NEAR(tank->GetObject()->Position().z, z, 1);
    };
    expectBackAt(355);
    // A rock lies there now. The next free place to the right is in the storm, the one to the left isn't.
    AddBox(duo.world, "Rock", {300, 3, 355}, {30, 6, 30});
    // The direction the tank faces decides which side is right and which is left. The place at 325
    // is 25 from the middle, on the inner side of the rock.
    record.mutable_location()->mutable_rotation()->set_y(-90);
    expectBackAt(325);
    // Once the circle has closed, the middle is no better than the partner's side.
    drops->CurStromScale(0);
    // No place is inside a circle of radius 0, so the tank returns 10 from its partner at 480, as
    // if there were no storm.
    expectBackAt(490);
}

// Below a bridge a tank can't turn, and would be stuck there for the rest of its life.
TEST_F(Storm, LetsNobodyComeBackBelowABridge) {
    constexpr std::int32_t kPairs = 401;
    PlayerData::Instance().BattleId = kPairs;
    BattleField duo({{1, 1}, {2, 1}}, kPairs);
    duo.Place(1, {300, 0, 300});
    const auto tank = duo.Place(2, {300, 0, 200});
    // The bridge covers x from 305 to 315 and leaves 4 of height below it. The place 10 to the
    // right of the partner would be 310, so the tank has to take 290.
    AddBox(duo.world, "Bridge", {310, 4.5f, 300}, {10, 1, 56});
    const Pb::PbGameObject record = *tank->TankObject()->Object();
    duo.battle->CallLater("back", 0, [&] { VLCreater::CreateGameObject(record, true); });
    duo.Frame(0);
    EXPECT_NEAR(tank->GetObject()->Position().x, 290, 1) << "the place to the right is below the bridge";
}

TEST_F(Storm, WarnsNobodyWhoseTankIsDestroyed) {
    int warnings = 0;
    const auto tank = field.Place(1, {300, 0, 300});
    // Counts the messages that switch the warning off. A living tank in the middle of the circle
    // causes none; once it is destroyed they come.
    NotificationCenter::DefaultCenter().AddObserver(this, "StromCircleActive",
                                                    NotificatonHandlerN([&](auto& args) {
                                                        EXPECT_FALSE(args.at(0).template As<bool>());
                                                        ++warnings;
                                                    }));
    Join(0);
    field.Run(2);
    EXPECT_EQ(warnings, 0);
    tank->Player()->Tank->Destroyed = true;
    field.Run(1);
    const int told = warnings;
    EXPECT_GT(told, 0);
    // The messages end with the wall, so nothing more may arrive after it is gone.
    Wall()->DestroyNow();
    field.Run(1);
    EXPECT_EQ(warnings, told);
}

} // namespace
