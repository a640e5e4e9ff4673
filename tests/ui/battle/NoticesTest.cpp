/*
 * Checks the short notices of a battle and its announcer's voice. Notices go into the queue of
 * BattleTipsManager, from which the panel takes them as frames run; KillTipsManager turns battle
 * reports into such notices, and BattleVoiceManager turns voice lines into sounds. Some tests read
 * the queue directly without running a frame, so that the panel has no chance to empty it first.
 * The managers are shared instances that outlive a test, so the queue has to be cleared after each
 * one and the kill tips initialised before use.
 */
#include "engine/scene/Object.h"
#include "engine/sound/Sounds.h"
#include "engine/templates/Template.h"
#include "engine/ui/Text.h"
#include "fixtures/BattleFieldTest.h"
#include "foundation/events/NotificationCenter.h"
#include "foundation/timing/TimeoutHelper.h"
#include "ui/battle/tips/BattleTipsController.h"
#include "ui/battle/tips/KillTipsManager.h"
#include "ui/battle/tips/KillTipsPresenter.h"
#include "ui/battle/voice/BattleVoiceManager.h"

namespace {

using namespace Client::UI::Battle;
using Tip = BattleTipsManager::TipType;

// What is shown, from the first seat taken to the last: "Hit 2" for the second such hit.
class Notices : public BattleFieldTest {
protected:
    // Builds a field with two players on each of two sides, and a new panel. It has to come first
    // in a test, because the field is an empty optional until then.
    void Begin(std::int32_t battle = 201) {
        field.emplace(std::vector<BattleField::Seat>{{1, 1}, {2, 1}, {3, 2}, {4, 2}}, battle);
        field->world.Create("timers")->Add<TimeoutHelper>();
        panel = Engine::Instantiate(Engine::Template::Load("UI/GameScene/Tips"));
        field->Frame();
    }
    // Notices left in the shared queue would otherwise turn up in the panel of the next test.
    void TearDown() override { BattleTipsManager::Instance().ClearQuene(); }

    static void Post(Tip type, const std::vector<Value>& data) {
        BattleTipsManager::Instance().AddBattleTipsInQuene(type, data);
    }
    static void Tell(const char* text, Tip type = Tip::GenerealText) { Post(type, {std::string(text)}); }
    static void Ricochet() { Post(Tip::WeaponType, {Pb::JumpBomb, std::int32_t{1}}); }

    // Joins the texts of a notice with spaces and the notices with commas, in the order of the
    // panel's children. Empty texts are skipped, so they leave no double spaces.
    std::string Shown() const {
        std::string all;
        for (const auto& notice : panel->GetAllInChildren<BaseBattleTips>()) {
            std::string line;
            for (const auto& text : notice->GetObject()->GetAllInChildren<Engine::Text>())
                if (!text->GetText().empty()) line += (line.empty() ? "" : " ") + text->GetText();
            all += (all.empty() ? "" : ", ") + line;
        }
        return all;
    }

    std::optional<BattleField> field;
    Engine::Ref<Engine::Object> panel;
};

TEST_F(Notices, UrgentOnesClearACrowdedQueue) {
    Begin();
    BattleTipsManager& queue = BattleTipsManager::Instance();
    // Reading takes the notices out, so each check leaves an empty queue for the next one.
    const auto orders = [&] {
        std::vector<std::int32_t> all;
        for (; queue.Peek(); queue.DeQuene())
            all.push_back(queue.Peek()->order);
        return all;
    };
    Tell("one");
    Tell("two");
    // The urgent notice drives out both waiting ones and is left alone.
    Tell("no", Tip::SkillError);
    EXPECT_EQ(orders(), std::vector{15000});
    // The ranks are put in out of order. The queue sorts them with the lowest first and keeps two,
    // so the one with rank 3 is lost.
    for (const std::int32_t rank : {3, 1, 2}) {
        queue.AddQuene(Tip::BuffBegin, rank, "", "", "buff", "", BattleTipsManager::IconType::TextIcon, {});
    }
    EXPECT_EQ(orders(), (std::vector{11001, 11002}));
    Post(Tip::WeaponType, {Pb::Breakdwon, std::int32_t{99}}); // rams aren't told
    EXPECT_EQ(orders(), std::vector<std::int32_t>{});
}

TEST_F(Notices, TwoAreShownAndTheNextTakesTheFirstSeat) {
    Begin();
    Tell("one");
    Tell("two");
    Tell("three");
    // One notice is taken from the queue in a frame, so the second appears a frame after the
    // first.
    field->Frame();
    EXPECT_EQ(Shown(), "one");
    field->Frame();
    EXPECT_EQ(Shown(), "one, two");
    // The third notice replaces "two" while "one" stays where it is.
    field->Run(1);
    EXPECT_EQ(Shown(), "one, three");
    field->Run(1.3f); // the time of "two" is over, but "three" has its seat now
    EXPECT_EQ(Shown(), "one, three");
    // After 3.8 s in all, the last notice has run out too.
    field->Run(1.5f);
    EXPECT_EQ(Shown(), "");
}

TEST_F(Notices, NothingStandsBesideADestroyedEnemy) {
    Begin();
    Tell("streak", Tip::BaseMode);
    field->Frame();
    // This notice has to stand alone, so it is held back while the streak is shown: still waiting
    // after 1 s, and the only one after 2.7 s.
    Post(Tip::DeadReson, {Pb::Nomarl});
    field->Run(1);
    EXPECT_EQ(Shown(), "streak"); // the destroyed enemy's notice waits until this one ends
    field->Run(1.7f);
    EXPECT_EQ(Shown(), ConfigManager::Instance()->GetLocalization("L199-JinHui"));
    // Posted while the destroyed enemy's notice is up, it must not appear beside it.
    Tell("late");
    field->Run(2.7f);
    EXPECT_EQ(Shown(), "");
}

TEST_F(Notices, HitsOfAKindAreCountedWhileTheirNoticeLasts) {
    Begin();
    const std::string name = ConfigManager::Instance()->GetLocalization("L195-tiaodan");
    Ricochet();
    field->Run(1);
    EXPECT_EQ(Shown(), name + " 1");
    Ricochet();
    field->Run(1.9f); // the second hit begins the notice's time anew
    EXPECT_EQ(Shown(), name + " 2");
    Tell("one");
    field->Run(0.1f);
    EXPECT_EQ(Shown(), name + " 2, one");
    // Three seconds without a hit let the notice end, and with it the count, so the next ricochet
    // is number 1 again.
    field->Run(3);
    Ricochet();
    field->Run(0.1f);
    EXPECT_EQ(Shown(), name + " 1");
}

// As a machine cannon makes them.
TEST_F(Notices, QuickHitsOfTwoKindsStandStill) {
    Begin();
    const std::string ricochet = ConfigManager::Instance()->GetLocalization("L195-tiaodan"),
                      through = ConfigManager::Instance()->GetLocalization("L196-jichuan");
    // A round has one hit of each kind, 0.15 s apart. Both notices must keep their places and only
    // raise their numbers, so after the third round they read 3 and 3.
    for (int i = 1; i < 9; ++i) {
        for (const Pb::BreakdownType kind : {Pb::JumpBomb, Pb::Breakdwon}) {
            Post(Tip::WeaponType, {kind, std::int32_t{4}});
            field->Run(0.15f);
        }
        const std::string count = " " + std::to_string(i);
        EXPECT_EQ(Shown(), ricochet + count + ", " + through + count);
    }
    // Repeating the same refusal must leave the whole display as it was, which is why it is
    // compared in full and not only searched for the text.
    Tell("not yet", Tip::SkillError);
    field->Run(0.1f);
    const std::string answered = Shown();
    EXPECT_NE(answered.find("not yet"), std::string::npos);
    Tell("not yet", Tip::SkillError);
    field->Run(0.1f);
    EXPECT_EQ(Shown(), answered);
}

TEST_F(Notices, WaitForTheNextLifeAndTheNextBattle) {
    Begin();
    // What is told while the player is dead is dropped and not kept for later: after the rebirth
    // only "new" is shown.
    NotificationCenter::DefaultCenter().PostNotification("PlayerDead", std::int64_t{0}, std::int64_t{3});
    Tell("old");
    field->Run(0.1f);
    EXPECT_EQ(Shown(), "");
    NotificationCenter::DefaultCenter().PostNotification("PlayerRebirth");
    Tell("new");
    field->Run(0.1f);
    EXPECT_EQ(Shown(), "new");
    // This one is still in the queue when the panel is destroyed, and the panel made next must not
    // show it.
    Tell("of this battle");
    panel->DestroyNow();
    panel = Engine::Instantiate(Engine::Template::Load("UI/GameScene/Tips"));
    field->Run(0.1f);
    EXPECT_EQ(Shown(), "");
}

// --- streaks and survivors

TEST_F(Notices, AHuntTellsOfStreaksAndTheirEnd) {
    Begin();
    KillTipsManager::Instance().InitData();
    // Sets the stars of both players, reports that player 1 destroyed player 3, and returns the
    // notices this caused, leaving the queue empty. The manager remembers earlier reports, so the
    // order of the calls matters: 5 and 4 stars give one notice at first and two the second time.
    const auto texts = [&](std::int32_t killer, std::int32_t victim) {
        field->battle->Players().At(1)->Point = killer;
        field->battle->Players().At(3)->Point = victim;
        Pb::BattleReportChanged report;
        report.set_attack_player_id(1);
        report.set_under_attack_player_id(3);
        KillTipsManager::Instance().UpdateKillTips(report);
        std::vector<std::string> all;
        BattleTipsManager& queue = BattleTipsManager::Instance();
        for (; queue.Peek(); queue.DeQuene())
            all.push_back(queue.Peek()->describe);
        return all;
    };
    const std::string own = "<color=#45f8ff>P1</color>", other = "<color=#ff7a64>P3</color>";
    EXPECT_EQ(texts(5, 4), std::vector{own + ": first strike!"});
    EXPECT_EQ(texts(5, 4).size(), 2);
    EXPECT_EQ(texts(4, 3), std::vector{own + " took three stars from " + other + "!"});
    EXPECT_EQ(texts(4, 2), std::vector<std::string>{});

    // Both players are on side 1, so the report must leave the queue empty although the stars have
    // been set.
    Pb::BattleReportChanged slip; // a mate, who brings no stars
    slip.set_attack_player_id(1);
    slip.set_under_attack_player_id(2);
    field->battle->Players().At(2)->Point = 4;
    KillTipsManager::Instance().UpdateKillTips(slip);
    EXPECT_EQ(BattleTipsManager::Instance().Count(), 0);
}

TEST_F(Notices, WhoComesBackIntoAHuntHearsOfNoFirstStrike) {
    Begin();
    field->battle->Players().At(1)->Point = 3;
    field->battle->Players().At(3)->Point = 2;
    // Starts the manager afresh on each call, as for a player who has just come back. The players'
    // own stars stay at 3 and 2, so only the team stars in the report can make the difference: 2
    // to 0 gives a notice, 8 to 11 none.
    const auto texts = [](std::int32_t won, std::int32_t lost) {
        KillTipsManager::Instance().InitData();
        Pb::PbHunterSituation stars;
        stars.add_team_honor_stars(won);
        stars.add_team_honor_stars(lost);
        Pb::BattleReportChanged report;
        report.set_attack_player_id(1);
        report.set_under_attack_player_id(3);
        // The situation travels inside the report as serialised bytes.
        report.set_battle_situation(stars.SerializeAsString());
        KillTipsManager::Instance().UpdateKillTips(report);
        const std::size_t count = BattleTipsManager::Instance().Count();
        BattleTipsManager::Instance().ClearQuene();
        return count;
    };
    EXPECT_EQ(texts(2, 0), 1) << "the victim's stars are the first ones";
    EXPECT_EQ(texts(8, 11), 0);
}

TEST_F(Notices, ASingleSurvivorIsNamedAlone) {
    Begin(401);
    KillTipsManager::Instance().InitData();
    KillTipsManager& tips = KillTipsManager::Instance();
    BattleTipsManager& queue = BattleTipsManager::Instance();
    tips.UpdateSurvivalModelTips(1, BattleModeId::Survival, {});
    EXPECT_EQ(queue.Count(), 0);
    // Player 1 has both a tank and a turret on the field, and his mate is dead. The notice must
    // name the player once, and neither the turret nor the mate.
    field->Place(1, {300, 0, 300});
    field->Summon(2701, 1, {310, 0, 300}); // a turret of his
    field->battle->Players().At(2)->Death(field->clock.UtcMilliseconds());
    Pb::PbSurvivorSituation situation;
    situation.set_alive_player_count(1);
    for (int i = 0; i < 2; ++i) // the second time it is no news
        field->battle->UpdateBattleSituation(situation.SerializeAsString());
    // Stops the test here if nothing is queued, because Peek gives a null result for an empty
    // queue and the next line reads through it.
    ASSERT_EQ(queue.Count(), 1);
    EXPECT_EQ(queue.Peek()->describe, "<color=#45f8ff>P1</color> has outlasted the storm!");
}

// --- the announcer

class Announcer : public Notices {
protected:
    // Hides the Begin of the base class, which is not virtual, and calls it first because the
    // voice is created in its field.
    void Begin(std::int32_t battle = 201) {
        Notices::Begin(battle);
        voice = field->world.Create("voice")->Add<BattleVoiceManager>();
    }
    // Whether the sound is heard a frame later.
    bool Says(BattleVoiceType line, const char* sound) {
        // A false result means that the sound is not playing after one frame. The line may be
        // waiting or may have been refused.
        voice->PlayBattleVoice(line);
        field->Frame();
        return Hears(sound);
    }
    bool Hears(const char* sound) { return field->world.Part<Engine::Sounds>().IsPlaying(sound); }

    Engine::Ref<BattleVoiceManager> voice;
};

TEST_F(Announcer, SpeaksTheMostUrgentLineAndForgetsOldOnes) {
    Begin();
    EXPECT_TRUE(Says(BattleVoiceType::KillEnemyTank, "KillEnemyTank"));
    EXPECT_FALSE(Says(BattleVoiceType::BeFound, "BeFound")); // it waits
    // A more urgent line does not wait for its turn: it breaks off the one being spoken.
    EXPECT_TRUE(Says(BattleVoiceType::FirstBlood, "FirstBlood"));
    EXPECT_FALSE(Hears("KillEnemyTank"));
    field->Run(3);
    EXPECT_FALSE(Hears("BeFound")); // nobody wants to hear it after two seconds
}

TEST_F(Announcer, SaysTheSameOnlyAfterAWhile) {
    Begin();
    EXPECT_TRUE(Says(BattleVoiceType::ChargeCompletion, "ChargeCompletion"));
    // Silences the first playing, so that a sound heard later can only come from a new one.
    field->world.Part<Engine::Sounds>().StopAll();
    // After 0.4 s the repetition is refused, and about 0.7 s later it is accepted. The female
    // voice uses the same name with "_1" added.
    field->Run(0.4f);
    EXPECT_FALSE(Says(BattleVoiceType::ChargeCompletion, "ChargeCompletion"));
    field->Run(0.7f);
    voice->SetUseFemaleVoice(true);
    EXPECT_TRUE(Says(BattleVoiceType::ChargeCompletion, "ChargeCompletion_1"));
}

TEST_F(Announcer, DoesNotTalkOverAMachineCannon) {
    Begin();
    for (const auto& [line, sound] : {std::pair(BattleVoiceType::BreakdwonEnemyTank, "BreakdwonEnemyTank"),
                                      {BattleVoiceType::NoBreakdownEnemyTank, "NoBreakdownEnemyTank"},
                                      {BattleVoiceType::JumpBombEnemyTank, "JumpBombEnemyTank"}}) {
        int told = 0;
        for (int i = 0; i < 40; ++i) { // hits in eight seconds
            // Without this a line still sounding from an earlier hit would be counted again. So
            // the sum holds only lines begun anew: 2 for 40 hits of a kind.
            field->world.Part<Engine::Sounds>().StopAll();
            told += Says(line, sound);
            field->Run(0.2f);
        }
        EXPECT_EQ(told, 2) << sound;
    }
}

TEST_F(Announcer, KeepsSilentInTheFirstBattleButForItsGuide) {
    // In this battle the ordinary opening line is held back, while the guide's own line is spoken.
    Begin(501);
    EXPECT_FALSE(Says(BattleVoiceType::StartGame, "StartGame"));
    EXPECT_TRUE(Says(BattleVoiceType::BattleGuideStart, "BattleGuideStart"));
}

} // namespace
