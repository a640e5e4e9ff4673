/*
 * Checks the rules that the interface works out for itself, from countdowns, curved shots and
 * combat power to the difficulty of a boss fight, and the testers' panels that change the player's
 * tank. The fixture gives each test freshly loaded tables, a stage and a player who owns nothing;
 * what a test needs beyond that it writes into the tables or into PlayerData. Changed tables count
 * only after another Load(). Results that are shown to the player are read from the stage as text.
 */
#include "data/inventory/ItemEntityData.h"
#include "data/records/crews/DecorationPrototype.h"
#include "engine/core/Clock.h"
#include "engine/scene/Object.h"
#include "engine/ui/DropDown.h"
#include "engine/ui/Phrases.h"
#include "engine/ui/Text.h"
#include "fixtures/GameTables.h"
#include "fixtures/InterfaceStage.h"
#include "fixtures/TestTank.h"
#include "foundation/events/NotificationCenter.h"
#include "session/player/PlayerData.h"
#include "session/player/team/TeamData.h"
#include "session/service/OnlineManager.h"
#include "ui/cheats/ItemCheatPanel.h"
#include "ui/cheats/MSCheatPanel.h"
#include "ui/cheats/UTSCheatPanel.h"
#include "ui/helpers/ClientUtil.h"

using Client::ClientUtil;
using Engine::Object;
using Engine::Ref;
using testing::ElementsAre;

namespace {

class GameRules : public testing::Test {
protected:
    // The members are built before this body runs, so the tables are loaded and the stage stands
    // when the player is filled in.
    GameRules() {
        PlayerData& player = PlayerData::Instance();
        player.Data = MakePtr<Pb::PbPlayerData>();
        player.Data->mutable_info()->set_id(7);
        player.ItemEntities = MakePtr<ItemEntityData>();
    }
    ~GameRules() override { PlayerData::Clear(); }

    // Gives the player one tank of level 1. Its own id is the table's id as well, which is why
    // GetTank can find it by the same number. Load changed tables before calling this.
    Ptr<TankEntity> Own(std::int32_t tankId) {
        Pb::PlayerTanks tanks;
        Pb::PlayerTank& own = *tanks.add_tanks();
        own.set_id(tankId);
        own.set_prototype_id(tankId);
        own.set_level(1);
        PlayerData::Instance().ItemEntities->InitTanks(tanks);
        return PlayerData::Instance().ItemEntities->GetTank(tankId);
    }

    GameTables files;
    ConfigManager& tables = files.Load();
    InterfaceStage stage;
};

// Timestamps are in milliseconds, so a day is 86,400,000.
constexpr std::int64_t kSecond = 1000, kHour = 3600 * kSecond, kDay = 24 * kHour;

} // namespace

TEST_F(GameRules, TimesAreWrittenInTheirTwoLargestParts) {
    Engine::ManualClock clock;
    // Must be in force before the time is read. The clock then stands still, so "now" is the same
    // moment for each case below, however long the test takes.
    const Engine::ClockScope scope(clock);
    const std::int64_t now = OnlineManager::ServerNowTimestamp();
    struct Case {
        std::string text, expected;
    };
    // A countdown keeps its zero parts ("0 min 59 s", "2 h 0 min"), but a past time under a minute
    // is written as seconds alone. A chat time in the future, even by half a day, counts as "Just
    // now".
    for (const Case& c : {Case{ClientUtil::ShowDownTime(now + 59 * kSecond), "0 min 59 s"},
                          Case{ClientUtil::ShowDownTime(now + 2 * kHour), "2 h 0 min"},
                          Case{ClientUtil::ShowRmainTime(now + 3 * kDay + kHour), "3 d 1 h"},
                          Case{ClientUtil::ShowPastTime(now - 59 * kSecond), "59 s"},
                          Case{ClientUtil::ShowPastTime(now - kHour), "1 h 0 min"},
                          Case{ClientUtil::GetChatTimeDescribe(now - 500), "Just now"},
                          Case{ClientUtil::GetChatTimeDescribe(now + kDay / 2), "Just now"},
                          Case{ClientUtil::GetChatTimeDescribe(now - 61 * kSecond), "1 min 1 s ago"}})
        EXPECT_EQ(c.text, c.expected);
    // The time left is rounded up: 1 ms gives 1 and -1.5 s gives -1. The time gone by is rounded
    // down, so 1.999 s gives 1.
    EXPECT_EQ(ClientUtil::GetEndSecond(now + 1), 1);
    EXPECT_EQ(ClientUtil::GetEndSecond(now - 1500), -1);
    EXPECT_EQ(ClientUtil::GetPastSecond(now - 1999), 1);
}

TEST_F(GameRules, NumbersRollInTheirText) {
    const Ref<Engine::Text> text = stage.Show("<text/>")->Get<Engine::Text>();
    ClientUtil::RollNum(text, 0, 100, 1, 0.5f, "+{0}");
    // After ten steps the number hasn't started to roll; after twenty more it is on its way
    // between both ends.
    stage.Step(10);
    EXPECT_EQ(text->GetText(), "+0");
    stage.Step(20);
    EXPECT_NE(text->GetText(), "+0");
    EXPECT_NE(text->GetText(), "+100");
    // Stopping doesn't freeze the number where it is: the text jumps to the final value, so nobody
    // is left with a number in between.
    ClientUtil::StopRollNum(text);
    stage.Step(2);
    EXPECT_EQ(text->GetText(), "+100");
}

TEST_F(GameRules, CurvedShotsPassOverTheirHighestPoint) {
    Engine::World& world = stage.world;
    EXPECT_NEAR(ClientUtil::MortarGravity(), -156.8f, 0.001);
    // The same shot is asked about after each move of the ball, so a changed answer can only come
    // from the ball.
    const auto isFree = [] {
        return ClientUtil::NoObstacleOnTrajectory({0, 2, 0}, {60, 5, 80}, 50, -39.24f, -30);
    };
    EXPECT_TRUE(isFree());
    // The highest point is (30, 4.7075, 40).
    const Ref<Object> ball = AddBox(world, "Rock", {30, 4.7075f, 40}, Engine::Vector3(0.1f));
    EXPECT_FALSE(isFree());
    // A little lower the ball lies under the path, whose height here is 4.7075, and no longer
    // blocks it.
    ball->SetPosition({30, 4.55f, 40});
    EXPECT_TRUE(isFree());
    // Halfway along the straight line from the highest point to the target: 4.7075 and 5 have
    // their middle at about 4.854, within reach of a box centred on 4.85.
    ball->SetPosition({45, 4.85f, 60}); // on the way down
    EXPECT_FALSE(isFree());
    // The ball hasn't moved; its layer alone decides that it is no longer an obstacle.
    ball->SetLayer(Engine::Layers::Number("Bridge"));
    EXPECT_TRUE(isFree());
}

TEST_F(GameRules, SpeedsFollowTheServersOption) {
    files.Change("UPDATE common_options SET value = 50 WHERE keyname = 'speedlimit_factor'");
    files.Load();
    // 36 / 3.6 = 10, and the option's 50 percent makes 5 of it; the way back returns to 36.
    // Without the row the factor falls back to 70 percent, hence 7 further down.
    EXPECT_FLOAT_EQ(ClientUtil::GetGameVelocityByWorld(36), 5);
    EXPECT_FLOAT_EQ(ClientUtil::GetWorldVelocityByGame(5), 36);
    files.Change("DELETE FROM common_options WHERE keyname = 'speedlimit_factor'");
    files.Load();
    EXPECT_FLOAT_EQ(ClientUtil::GetGameVelocityByWorld(36), 7);
    EXPECT_FLOAT_EQ(ClientUtil::GetGameMassByWorld(40), 8000);
}

TEST_F(GameRules, CombatPowerAddsDecorationCrewAndSkillsToTheTanksOwn) {
    // These rows replace the game's values so that the sums can be followed by hand. Property 200
    // is the one that adds up to the combat power; property 7 is there to be passed over.
    for (const char* const change :
         {"UPDATE sub_tanks SET properties = '[[200,1000.75]]' WHERE tank_id = 2502 AND level = 1",
          "UPDATE sub_crews SET attributes = '[[30,7,1,9],[30,200,0,0.25]]' WHERE crew_id = 70101 AND level "
          "= 3",
          "UPDATE sub_crews SET attributes = '[[30,200,1,30],[30,200,1,9]]' WHERE crew_id = 71101 AND level "
          "= 2",
          "UPDATE skills SET effects = '[]|0.125' WHERE id = 250201 AND level = 1"})
        files.Change(change);
    ConfigManager& changed = files.Load();
    const Ptr<TankEntity> tank = Own(2502);
    // Skills and crews are removed so that only the tank's own 1000.75 is left, which is cut to
    // 1000.
    tank->Skills().Clear();
    tank->PlayerTank()->clear_crews();
    EXPECT_EQ(ClientUtil::GetTankCombatPower(tank->Prototype()), 1000);
    EXPECT_EQ(ClientUtil::GetTankCombatPower(tank), 1000);

    const auto decoration = MakePtr<DecorationPrototype>();
    decoration->Id = 600'000'001;
    decoration->Modifiers = {{30, 7, ValueType::Override, 1}, {30, 200, ValueType::Ratio, 0.5f}};
    // The decoration is made up, so it has to be in the dictionary before the tank is given its
    // id.
    changed.ItemConfigMgr->ItemDict.Set(decoration->Id, decoration);
    tank->SetDecoration(decoration->Id);
    // 1000.75 * 1.5 = 1501.125. The fraction is kept until the end; cut to 1000 beforehand, the
    // result would be 1500.
    EXPECT_EQ(ClientUtil::GetTankCombatPower(tank), 1501);

    // Shares are of the tank's own power, and only a first modifier counts.
    Pb::PlayerCrews members;
    for (const auto& [id, level] : {std::pair(70101, 3), {71101, 2}}) {
        Pb::PlayerCrew& own = *members.add_crews();
        own.set_id(id);
        own.set_prototype_id(id);
        own.set_level(level);
        // The division drops the last three digits: 70101 goes to 70 and 71101 to 71, so neither
        // takes the other's place.
        tank->SetCrew(id / 1000, id, level);
    }
    PlayerData::Instance().ItemEntities->InitCrews(members);
    // The shares are added up before they are applied: 1000.75 * (1 + 0.5 + 0.25) = 1751.3125, and
    // the second crew adds a plain 30, which makes 1781.3125. Its further 9 for the same property
    // doesn't count.
    EXPECT_EQ(ClientUtil::GetTankCombatPower(tank), 1781);

    Pb::TankSkill& skill = *tank->Skills().Add();
    skill.set_skill_id(250201);
    skill.set_level(1);
    // The skill's share of 0.125 adds about 125.09 to 1781.3125, together 1906.4.
    EXPECT_EQ(ClientUtil::GetTankCombatPower(tank), 1906);
}

TEST_F(GameRules, BossesAreAsHardAsTheFightThatThePlayerHeadsFor) {
    PlayerData& player = PlayerData::Instance();
    player.ExtraData = MakePtr<Pb::PlayerExtraData>();
    EXPECT_EQ(ClientUtil::GetBossModeDifficulty(), 0);
    EXPECT_TRUE(stage.log.Contains("boss模式数值获取失败"));
    std::int32_t last = 0;
    for (const Ptr<BattlePrototype>& battle : tables.BattleConfigMgr->Battles)
        if (battle->ModeId() == BattleModeId::Boss) last = battle->Id;
    // Both battles are in the player's slots, but only the second is a boss fight. It is found by
    // its mode and not by its position.
    for (const std::int32_t battle : {101, last})
        player.ExtraData->mutable_mode_slots()->add_slots()->set_team_battle_id(battle);
    EXPECT_EQ(ClientUtil::GetBossModeBattlePrototype()->Id, last);
    EXPECT_EQ(ClientUtil::GetBossModeDifficulty(), tables.GetBattle(last)->GetBossHard());
    EXPECT_EQ(ClientUtil::GetBossModeTypeLocalization(), "Hopeless");
    const auto team = MakePtr<Pb::PbTeam>();
    // The joined team is held by pointer, so the battles set in the loop take effect without
    // joining again. A team's battle outranks the player's own slots.
    player.TeamData->JoinedTeam(team);
    for (const auto& [battle, hard] : {std::pair(600, 1), {602, 3}, {201, 5}}) { // the last one is a hunt
        team->set_battle_id(battle);
        EXPECT_EQ(ClientUtil::GetBossModeDifficulty(), hard) << battle;
    }
    player.GameGo = MakePtr<Pb::GameGo>(); // he is still in the battle of the last hour
    player.GameGo->mutable_channel()->set_battle_id(601);
    // The running battle outranks the team, which still stands at the hunt with 5.
    EXPECT_EQ(ClientUtil::GetBossModeDifficulty(), 2);
}

TEST_F(GameRules, OriginsAreToldAndLedTo) {
    // What the number means depends on the type: here it is written as it is, for a tank it is an
    // id that is turned into the translated name. An unknown type gives an empty text.
    EXPECT_EQ(ClientUtil::GetOriginDescription(OriginType::Cups, 500), "At 500 cups");
    EXPECT_EQ(
        ClientUtil::GetOriginDescription(OriginType::Tank, 2502),
        Engine::Format("Comes with the tank {0}", tables.GetLocalization(tables.GetTank(2502)->I18NName)));
    EXPECT_EQ(ClientUtil::GetOriginDescription(static_cast<OriginType>(77), 1), "");
    // This origin has no screen to lead to, so the player gets its description as a tip.
    ClientUtil::ChangeToOriginTypeUI(OriginType::Init, 5);
    EXPECT_EQ(stage.overlay->ChildByPath("TipsUI/bubble/text")->Get<Engine::Text>()->GetText(),
              "Yours from the start");
}

TEST_F(GameRules, WhatThePlayerLacksIsTold) {
    Pb::PlayerItem cost;
    cost.set_id(3);
    EXPECT_TRUE(ClientUtil::CheckItemIsEnought(&cost, true)); // a price of nothing
    // A missing price is not the same as a price of nothing: null is refused.
    EXPECT_FALSE(ClientUtil::CheckItemIsEnought(nullptr, true));
    cost.set_value(1);
    EXPECT_FALSE(ClientUtil::CheckItemIsEnought(&cost, true));
    EXPECT_EQ(stage.overlay->ChildByPath("TipsUI/bubble/text")->Get<Engine::Text>()->GetText(),
              tables.GetLocalization("3NotEnought"));
    // Rules out that the comparison above passed only because both sides were the bare key.
    EXPECT_NE(tables.GetLocalization("3NotEnought"), "3NotEnought");
}

TEST_F(GameRules, TextsAreCutAndMeasured) {
    // Length is measured in width, not in bytes: the two Chinese characters take six bytes in
    // UTF-8 and count as 4.
    EXPECT_EQ(ClientUtil::GetCharacterLength("ab?"), 4);
    EXPECT_EQ(ClientUtil::GetCharacterLength("坦克"), 4);
    EXPECT_EQ(ClientUtil::MidStrEx("a<b>c", "<", ">"), "b");
    // The end mark is only looked for after the start mark, so marks in the wrong order enclose
    // nothing.
    EXPECT_EQ(ClientUtil::MidStrEx("a>b<c", "<", ">"), "");
    EXPECT_EQ(ClientUtil::GetGroupPost(7), "Member");

    // The string is raw, so the backslashes before the first quotes are really in it, and such
    // keys have to be read like plain ones. "note" is no number and is left out. A coloured part
    // is removed with its content, which turns "5+1 s" into "5 s".
    const auto skills = ClientUtil::GetSkillDic(
        R"({\"250202\": {"Time": "5<color=#0f0>+1</color> s", "Range": "40"}, "note": {"a": "b"}})");
    ASSERT_TRUE(skills);
    EXPECT_EQ(skills->size(), 1u);
    EXPECT_EQ(skills->At(250202).at(0).KeyValue, "5 s");
    EXPECT_EQ(skills->At(250202).at(1).TrueName, "Range");
    // Empty and broken texts give null, whereas a valid but empty object gives a dictionary
    // without entries.
    EXPECT_FALSE(ClientUtil::GetSkillDic(""));
    EXPECT_FALSE(ClientUtil::GetSkillDic("{broken"));
    EXPECT_TRUE(ClientUtil::GetSkillDic("{}"));

    Pb::I18NLanguage texts;
    EXPECT_EQ(ClientUtil::GetActivityLocalization(&texts), "");
    // The text holds a backslash and an "n", which become a line break. It has no language set and
    // serves until one in the current language is there, even if that one comes later in the list.
    texts.add_texts()->set_text("first\\nline");
    EXPECT_EQ(ClientUtil::GetActivityLocalization(&texts), "first\nline");
    texts.add_texts()->set_text("own");
    texts.mutable_texts(1)->set_language(tables.CurrentLanguageId);
    EXPECT_EQ(ClientUtil::GetActivityLocalization(&texts), "own");
}

TEST_F(GameRules, InterfaceTextsComeFromTheTablesFirst) {
    files.Load(); // as at the start of the program, when no test stands in between
    EXPECT_EQ(Engine::Phrases::Get("L12-Battle"), ConfigManager::Instance()->GetLocalization("L12-Battle"));
    EXPECT_NE(Engine::Phrases::Get("L12-Battle"), "L12-Battle");
    // An unknown key is answered with itself, which is why the line above has to compare the text
    // with its key.
    EXPECT_EQ(Engine::Phrases::Get("nobody knows it"), "nobody knows it");
}

TEST_F(GameRules, TestersPanelsChangeTheTankThatTheyNamed) {
    const Ptr<TankEntity> tank = Own(2502);
    // Reads the tank anew on each call, so it shows the state after the latest notification.
    const auto skillIds = [&] {
        std::vector<std::int32_t> ids;
        for (const Pb::TankSkill& skill : tank->Skills())
            ids.push_back(skill.skill_id());
        return ids;
    };
    const Ref<UTSCheatPanel> all = UTSCheatPanel::Show();
    UTSCheatPanel::Show();
    const Ref<MSCheatPanel> one = MSCheatPanel::Show();
    EXPECT_EQ(all->GetObject()->Descendant("tanks")->Get<Engine::DropDown>()->Options().size(), 2u);
    const std::vector<std::int32_t> before = skillIds();
    // Both panels are open and hear the same notification, so each has to know whether a request
    // of its own is pending.
    NotificationCenter::DefaultCenter().PostNotification("CheatCallBack"); // neither has sent anything
    EXPECT_EQ(skillIds(), before);

    one->OnChangeTankSkillClick(); // without a skill nothing is sent
    stage.Type(one->GetObject()->Descendant("skill"), "7");
    one->OnChangeTankSkillClick();
    // Stands for the server's answer. The tank's skills are then replaced by the one that was
    // typed in, not added to.
    NotificationCenter::DefaultCenter().PostNotification("CheatCallBack");
    EXPECT_THAT(skillIds(), ElementsAre(7));
}

TEST_F(GameRules, TestersItemPanelTakesTapsFromTheHallsTank) {
    // The hall has to exist before the panel is shown, because the panel switches off taps on its
    // tank as it opens.
    const Ref<Object> hall = stage.world.Create("Main");
    const Ref<Client::UI::MainScene::MainPresenter> screen =
        hall->Add<Client::UI::MainScene::MainPresenter>();
    ItemCheatPanel::Show();
    EXPECT_FALSE(screen->CanClickTank);
    stage.canvas->ChildByName("ItemCheatPanel")->Get<ItemCheatPanel>()->ClickBack();
    // Taps don't come back at once when the panel closes: after 29 steps they are still off, three
    // steps later they are on.
    stage.Step(29);
    EXPECT_FALSE(screen->CanClickTank);
    stage.Step(3);
    EXPECT_TRUE(screen->CanClickTank);
}
