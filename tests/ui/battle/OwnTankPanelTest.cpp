/*
 * Runs the own tank's panel, its buff icons, the tips about buffs, the kill feed and the announcer
 * in a small battle, and reads what they show after a given time. Panels are opened from their
 * layouts and then driven either by direct calls, by notifications, or by changes to the player
 * inside the battle. Time passes only through the field, so the numbers expected here follow from
 * the seconds that were run. The queue of tips and the notification center are shared by the whole
 * process, which is why the tests of tips empty the queue before and after.
 */
#include "engine/scene/Object.h"
#include "engine/sound/Sounds.h"
#include "engine/templates/Template.h"
#include "fixtures/BattleFieldTest.h"
#include "foundation/events/NotificationCenter.h"
#include "foundation/timing/TimeoutHelper.h"
#include "rules/hits/BuffDamagePacket.h"
#include "session/service/OnlineManager.h"
#include "ui/battle/own/BuffIconController.h"
#include "ui/battle/own/PlayerInfoPresenter.h"
#include "ui/battle/tips/BattleTipsManager.h"
#include "ui/battle/tips/KillTipIconController.h"
#include "ui/battle/voice/BattleVoiceManager.h"
#include "ui/helpers/ClientExtensions.h"

namespace {

using namespace Client::UI::Battle;
using Engine::Ref;

class OwnTankPanel : public BattleFieldTest {
protected:
    // The field is built before this body runs, although it is declared further down, so its world
    // is ready to take the timers.
    OwnTankPanel() { field.world.Create("timers")->Add<TimeoutHelper>(); }
    Ref<Engine::Object> Open(const char* layout) {
        const auto made = Engine::Instantiate(Engine::Template::Load(layout));
        // One frame passes before the layout is handed out, so a test never works on a panel that
        // hasn't had its first one.
        field.Frame();
        return made;
    }

    BattleField field{{{1, 1}, {2, 2}}, 201};
};

TEST_F(OwnTankPanel, TheMagazineFillsInTheTimeThatIsLeft) {
    const auto panel = Open("UI/GameScene/PlayerInfo");
    const auto view = panel->Get<PlayerInfoPresenter>();
    const auto bar = ClientExtensions::FindDeepChild(panel, "loading")->Get<Engine::Image>();

    // The bar goes from 2 to 3 shells of 5 in 4 seconds, of which 1 has passed. It starts at (2 +
    // 1/4) / 5 = 0.45 and reaches 3/5 = 0.6 after the remaining 3 seconds, hence the looks at 2.9
    // and 3.1.
    view->SetTimelyLoadAmmunitionReloadAnimation(2, 3, 5, 4, 1);
    EXPECT_FLOAT_EQ(bar->Fill(), 0.45f);
    field.Run(2.9f);
    EXPECT_LT(bar->Fill(), 0.6f);
    field.Run(0.2f);
    EXPECT_FLOAT_EQ(bar->Fill(), 0.6f);

    view->SetAmmunitionReloadAnimation(0, 6, 6, 10);
    field.Run(3);
    EXPECT_NEAR(bar->Fill(), 0.3f, 0.01f);
    // After 3 of 10 seconds the bar stands at 0.3. The new time of 5 seconds applies to the
    // missing 0.7, so the fill goes on from where it is: 0.96 after 3.3 seconds and full after
    // 3.7.
    view->OnReloadTimeChanged(5); // the rest takes 3.5 seconds
    field.Run(3.3f);
    EXPECT_LT(bar->Fill(), 1);
    field.Run(0.4f);
    EXPECT_FLOAT_EQ(bar->Fill(), 1);

    // With no shells and no time both divisions would be by zero. The bar has to end up full and
    // not at an undefined value.
    view->SetAmmunitionReloadAnimation(0, 0, 0, 0);
    EXPECT_FLOAT_EQ(bar->Fill(), 1); // a gun without shells or times has finished
}

TEST_F(OwnTankPanel, AnIconForgetsTheBuffThatItShowedBefore) {
    const auto icon = Open("UI/GameScene/BuffIcon")->Get<BuffIconController>();
    const auto buff = [&](BuffId id, std::int64_t end) {
        Pb::PbBuff record;
        record.set_id(static_cast<std::int32_t>(id));
        record.set_expired_at(end);
        return MakePtr<Buff>(record, field.battle->Players().At(1).Get());
    };
    std::vector<BuffId> ended;
    const auto end = [&](const Ptr<Buff>& over) { ended.push_back(over->Id()); };
    // Ends two seconds from now, which is after the icon has passed to another buff and before the
    // icon is given this one again.
    const auto timed = buff(BuffId::DebuffFuelBreakdown, OnlineManager::ServerNowTimestamp() + 2000);
    icon->FlushBuffIcon(timed, true, end);
    field.Run(0.5f);
    icon->FlushBuffIcon(buff(BuffId::DebuffAmmobaysBreakdown, Buff::BuffSurvivalLife), true, end);
    field.Run(3);
    // By now 3.5 seconds have passed and the first buff's end with them. The icon shows another
    // buff, so a countdown left over from the first one must not report it.
    EXPECT_TRUE(ended.empty());
    icon->FlushBuffIcon(timed, true, end); // it is over by now
    // The buff had already ended when it was given to the icon, so the callback comes during that
    // very call. The list also proves that it came once and only for this buff.
    EXPECT_EQ(ended, std::vector{BuffId::DebuffFuelBreakdown});
}

// The strip shows all icons anew whenever one buff changes.
TEST_F(OwnTankPanel, AnIconGoesOnWhereItsBuffStands) {
    const auto icon = Open("UI/GameScene/BuffIcon");
    const auto cover = icon->Descendant("cover")->Get<Engine::Image>();
    Pb::PbBuff record;
    record.set_id(static_cast<std::int32_t>(BuffId::DebuffFuelBreakdown));
    record.set_created_at(OnlineManager::ServerNowTimestamp());
    record.set_expired_at(record.created_at() + 10'000);
    const auto buff = MakePtr<Buff>(record, field.battle->Players().At(1).Get());
    // The buff lasts 10 seconds and is shown again after 4 and 8 of them, when 0.6 and 0.2 are
    // left. An icon that started its cover anew with each FlushBuffIcon would be full each time.
    // The last round runs past the end, with no callback to be told.
    for (const float share : {1.0f, 0.6f, 0.2f}) {
        icon->Get<BuffIconController>()->FlushBuffIcon(buff, true, nullptr);
        EXPECT_NEAR(cover->Fill(), share, 0.01f);
        field.Run(4);
    }
}

TEST_F(OwnTankPanel, CountsWhatIsHealedUntilTheLastEffectEnds) {
    const auto panel = Open("UI/GameScene/PlayerInfo");
    const auto number = ClientExtensions::FindDeepChild(panel, "healedText")->Get<Engine::Text>();
    Pb::PbBuff record;
    record.set_id(static_cast<std::int32_t>(BuffId::BuffIncrHealth));
    const auto tick = MakePtr<BuffDamagePacket>();
    tick->buff = MakePtr<Buff>(record, field.battle->Players().At(1).Get());
    tick->Damage = 10;
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    center.PostNotification("FlushPlayerBuffData", tick);
    center.PostNotification("SkillAddBlood", std::int32_t{50}); // at once, by a skill
    field.Run(2.5f);
    // A skill's number alone is gone after 2.5 seconds, as the end of this test shows. Here the
    // healing buff still runs, so the sum stays and grows: 10 + 50 + 10 = 70.
    center.PostNotification("FlushPlayerBuffData", tick);
    EXPECT_EQ(number->GetText(), "+70");
    // With the buff gone nothing keeps the number up, and it disappears within half a second. The
    // next healing starts from zero, so it reads 50 and not 120.
    center.PostNotification("RemovePlayerBuffData", tick->buff);
    field.Run(0.5f);
    EXPECT_FALSE(number->GetObject()->IsActiveInScene());
    center.PostNotification("SkillAddBlood", std::int32_t{50});
    EXPECT_EQ(number->GetText(), "+50");
    field.Run(2.5f);
    EXPECT_FALSE(number->GetObject()->IsActiveInScene());
}

// Collects the tips that the player gets. Add, Remove and On change his buffs inside the battle
// and then return what After has taken from the queue in the next 0.2 seconds, so each call also
// moves the time on.
class OwnBuffs : public OwnTankPanel {
protected:
    OwnBuffs() {
        BattleTipsManager::Instance().ClearQuene(); // of earlier battles
        Open("UI/GameScene/PlayerInfo");
    }
    ~OwnBuffs() override { BattleTipsManager::Instance().ClearQuene(); }

    // What the player is told in these seconds.
    std::vector<std::string> After(float seconds) {
        std::vector<std::string> told;
        BattleTipsManager& queue = BattleTipsManager::Instance();
        for (float passed = 0; passed < seconds; passed += 0.1f) {
            field.Run(0.1f);
            // The queue is emptied after each step, so a tip belongs to the call in which it came
            // and can't turn up in a later expectation.
            for (; queue.Peek(); queue.DeQuene())
                told.push_back(queue.Peek()->describe);
        }
        return told;
    }
    // Changes the player as a packet of the battle server does, and gives what he is told.
    template <class Action>
    std::vector<std::string> On(Action change) {
        // The change is made from within the battle's own run and not between two frames. The
        // lambda holds change by reference, so it has to run before On returns, which After sees
        // to. The empty list says that no buff is announced as new by the packet itself.
        field.battle->CallLater("Test", 0, [&] {
            change(*field.battle->Player());
            field.battle->NotifyAddBuffs(*field.battle->Player(), {});
        });
        return After(0.2f);
    }
    std::vector<std::string> Add(BuffId id, std::int64_t length) {
        return On([=, this](BattlePlayer& own) { own.AddBuff(Record(id, length)); });
    }
    std::vector<std::string> Remove(BuffId id) {
        return On([=, this](BattlePlayer& own) { own.RemoveBuff(id, field.clock.UtcMilliseconds()); });
    }
    Pb::PbBuff Record(BuffId id, std::int64_t length) const {
        Pb::PbBuff record;
        record.set_id(static_cast<std::int32_t>(id));
        record.set_created_at(field.clock.UtcMilliseconds());
        // A negative length isn't a time span but a mark for a buff without an end, and goes into
        // the record unchanged. Adding the current time would turn it into an ordinary end.
        record.set_expired_at(length < 0 ? length : field.clock.UtcMilliseconds() + length);
        return record;
    }
};

using Told = std::vector<std::string>;

TEST_F(OwnBuffs, AreToldOfOnceWhenTheyBeginAndEnd) {
    EXPECT_EQ(Add(BuffId::DebuffGunbreakdown, 6000), Told{"Gun broken"});
    EXPECT_EQ(Add(BuffId::DebuffEngineBreakdown, 3800), Told{"Engine broken"});
    EXPECT_EQ(Remove(BuffId::DebuffGunbreakdown), Told{"Gun repaired"});
    EXPECT_EQ(Add(BuffId::DebuffRotatorBreakdown, 9000), Told{"Turret jammed"});
    // The engine's buff began at about 0.2 seconds and ends at about 4.0. These 2.9 seconds end at
    // about 3.7, so the repair is told within the buff's last second and not after it.
    EXPECT_EQ(After(2.9f), Told{"Engine repaired"});
    EXPECT_EQ(On([](BattlePlayer&) {}), Told{}); // the engine's last second isn't over
    // The gun's first buff would have ended at 6 seconds, which falls into this span. It was
    // removed and told of long before, so its old end must stay silent.
    EXPECT_EQ(After(3), Told{});
    EXPECT_EQ(Add(BuffId::DebuffGunbreakdown, 6000), Told{"Gun broken"});

    // A snapshot; then his death, and the same in his next life.
    EXPECT_EQ(On([this](BattlePlayer& own) {
                  own.ClearBuffers(field.clock.UtcMilliseconds(), false);
                  own.AddBuff(Record(BuffId::DebuffGunbreakdown, 5000));
                  own.AddBuff(Record(BuffId::DebuffRotatorBreakdown, 5000));
              }),
              Told{});
    // Death takes the faults away without calling them repaired. They must still be forgotten, or
    // the broken gun of the next life would pass as an old one and stay untold.
    EXPECT_EQ(On([this](BattlePlayer& own) { own.Death(field.clock.UtcMilliseconds()); }), Told{});
    EXPECT_EQ(On([](BattlePlayer& own) { own.Rebirth(0); }), Told{});
    EXPECT_EQ(Add(BuffId::DebuffGunbreakdown, 2000), Told{"Gun broken"});
}

TEST_F(OwnBuffs, WithoutAnEndAreToldOfEachTime) {
    // Both rounds carry the very same end mark, so the end can't tell the second buff from the
    // first. The removal has to clear what was remembered.
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(Add(BuffId::DebuffBloodLoss, Buff::BuffSurvivalLife), Told{"In the storm"});
        EXPECT_EQ(Remove(BuffId::DebuffBloodLoss), Told{"Back in the circle"});
    }
}

TEST_F(OwnTankPanel, EachKillHasALineOfItsOwn) {
    const auto feed = Open("UI/GameScene/KillTips");
    const auto kill = [] {
        NotificationCenter::DefaultCenter().PostNotification("ShowKillTips", std::int64_t{2}, std::int64_t{1},
                                                             std::int32_t{0}, Pb::Nomarl);
    };
    const auto shown = [&] { return feed->GetAllInChildren<KillTipIconController>().size(); };
    for (int i = 0; i < 5; ++i)
        kill();
    // The feed may hold fewer than the five lines asked for, so its limit is measured here instead
    // of being written down.
    const std::size_t most = shown();
    EXPECT_GE(most, 2u);
    field.Run(5);
    EXPECT_EQ(shown(), 0u);
    for (std::size_t i = 0; i < most; ++i)
        kill();
    // As many lines as before have to fit again, which fails if lines that have run out keep their
    // places.
    EXPECT_EQ(shown(), most);
}

TEST(AnnouncerOption, IsLeftOutWhenItIsMalformed) {
    Engine::LogCapture log;
    GameTables tables;
    // The value is cut off in the middle of a list, so it can't be parsed as JSON. The change has
    // to come before Load and before the battle is made, and the log is opened first so that it
    // catches the complaint.
    tables.Change(
        "UPDATE common_string_options SET value = '{\"BeFound\": [2,' WHERE keyname = 'battle_voice_config'");
    tables.Load();
    BattleField field({{1, 1}, {2, 2}}, 201);
    const auto voice = field.world.Create("voice")->Add<BattleVoiceManager>();
    EXPECT_TRUE(log.Contains("battle_voice_config"));
    voice->PlayBattleVoice(BattleVoiceType::BeFound);
    field.Frame();
    // The announcer has to work without the option: the voice still plays after the broken value
    // was reported.
    EXPECT_TRUE(field.world.Part<Engine::Sounds>().IsPlaying("BeFound"));
}

} // namespace
