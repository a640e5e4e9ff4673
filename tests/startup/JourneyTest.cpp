// A new player's first evening, played by touches alone: he does what he is told.

#include <algorithm>
#include <array>
#include <functional>

#include "battle/session/BattleManager.h"
#include "engine/core/Format.h"
#include "engine/draw/Rect.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Control.h"
#include "engine/ui/Phrases.h"
#include "engine/ui/Rectangle.h"
#include "fixtures/Buttons.h"
#include "fixtures/Reveal.h"
#include "fixtures/WholeBattle.h"
#include "localworld/battle/BattleServer.h"
#include "localworld/world/NewPlayer.h"
#include "proto/team.pb.h"
#include "session/player/FriendData.h"
#include "session/player/PlayerData.h"
#include "session/player/team/TeamData.h"
#include "ui/hall/guide/GameTutorialManager.h"
#include "ui/match/tutorial/fixture/Training.h"

using Client::GameTutorialManager;
using Engine::Object;
using Engine::Rect;
using Engine::Rectangle;
using Engine::Ref;
using Engine::Vector2;

namespace {

// The height is 720 on each phone; only the width and the notch differ.
struct Handset {
    std::string language;
    int width, notch;
};

// The tests don't list the guide's steps. FollowGuide looks at the client's state again and again
// and does what a player would do there, so the guide may change its order.
class Journey : public testing::TestWithParam<Handset> {
protected:
    // --- the guide

    static Ref<Object> Guide() { return GameTutorialManager::Instance()->GetObject(); }

    // The instance is asked first, because there may be no guide yet and Guide() would then go
    // through a null.
    static bool Speaks() {
        return GameTutorialManager::Instance() && Guide()->ChildByName("dialogue")->IsActive();
    }

    // The control that the guide points at, or none when a tap anywhere leads on.
    static Ref<Object> Lifted() {
        // The guide holds the control to be tapped among its own children. The mask is left out by
        // name, as it isn't what the player is told to press.
        for (const Ref<Object>& child : Guide()->Children())
            if (child->Get<Engine::Button>() && child->Name() != "mask") return child;
        return nullptr;
    }

    static Rect OnScreen(const Ref<Object>& object) { return Rectangle::Need(*object).ScreenArea(); }

    // Checks that what is to be pressed and what is said about it are in sight, beside each other.
    void Look(const std::string& text) const {
        // The right edge is that of the present window, whose width ChangeWindow alters, not that
        // of the phone.
        const auto isInSight = [this](const Rect& part) {
            return part.x >= 0 && part.y >= 0 && part.Right() <= static_cast<float>(width) &&
                   part.Top() <= 720;
        };
        const Ref<Object> control = Lifted();
        // With no control the area is empty and lies at 0, 0. Nothing that is in sight begins left
        // of 0, so the check for hiding below then passes.
        const Rect pressed = control ? OnScreen(control) : Rect{};
        if (control) EXPECT_TRUE(isInSight(pressed)) << text;
        for (const char* const part : {"bubble", "head"}) {
            const Rect said = OnScreen(Guide()->ChildByName("dialogue")->ChildByName(part));
            EXPECT_TRUE(isInSight(said)) << text << ", " << part;
            // Two areas overlap only if they do so in both directions. Touching is allowed: a
            // bubble that ends at x 300 doesn't hide a control that begins at 300.
            EXPECT_FALSE(said.x < pressed.Right() && pressed.x < said.Right() && said.y < pressed.Top() &&
                         pressed.y < said.Top())
                << text << ", " << part << " at " << said.x << " hides what stands at " << pressed.x;
        }
    }

    // He puts the game beside another window, or gives it the whole screen again.
    void ChangeWindow() {
        // Goes back and forth, from 1280 to 1000 and back, or from 1560 to 1280. Obey calls this
        // once, so a step begins in the window that the last one left and is seen in both widths.
        width = width == GetParam().width ? GetParam().width - 280 : GetParam().width;
        game.World().Part<Engine::Screen>().SetSize(width, 720);
        game.Play("wait 0.2");
    }

    void Obey() {
        game.Play("wait 0.4");
        const std::string text = game.TextOf("dialogue/bubble/text");
        Look(text);
        Picture("guide-" + std::to_string(++said));
        ChangeWindow();
        Look(text + ", in another window");
        const Ref<Object> control = Lifted();
        // The control is tapped by its name, because it may stand elsewhere since the window
        // changed. Without one, a tap low in the middle leads on.
        game.Play(control ? "tap GameTutorialManager/" + control->Name() : "tap 0.5,0.95");
    }

    // Follows the guide until it has no steps left.
    void FollowGuide() {
        // Counts the rounds in a row with nothing to do. The first 99 pass three frames each; at
        // the 100th he takes it that a battle is wanted. Whatever he does sets the count back to
        // 0.
        int idle = 0;
        // Having no steps left isn't enough, since the last one may still be going on.
        while (HasStepsLeft() || GameTutorialManager::CurrentStepProcessing()) {
            // Menus are told apart by their address, so this must stay a reference: a copy would
            // equal none of them.
            const MenuType& menu = Client::UI::MainUIMenuManager::Instance().CurrentMenu();
            if (Speaks()) {
                Obey();
            } else if (&menu == &MenuType::BattleBox) {
                LeaveReveal(game);
            } else if (&menu == &MenuType::MatchUI) {
                Fight();
            } else if (&menu == &MenuType::BattlePatternUI) {
                game.Play("tap BattlePatternUI/*/2"); // he tries what his cups have opened first
            } else if (game.Sees("UnlockSkillTip")) { // from here he finds back alone
                game.Play("tap UnlockSkillTip/window/close \n tap panel/home");
            } else if (++idle < 100) {
                game.Frames(3);
                continue;
            } else {
                // Once five battles have been fought, a guide that is still waiting is a failure,
                // and the ASSERT ends the loop instead of starting yet another battle.
                ASSERT_LT(battles, 5) << "the guide waits for something";
                game.Play("tap battle");
            }
            idle = 0;
        }
    }

    static bool HasStepsLeft() {
        // Goes from Battle1 up to but not including Max. ChangeDecoration is passed over, so the
        // journey doesn't wait for it.
        for (auto step = static_cast<int>(ClientNewbieStep::Battle1);
             step < static_cast<int>(ClientNewbieStep::Max); ++step)
            if (step != static_cast<int>(ClientNewbieStep::ChangeDecoration) &&
                !PlayerData::Instance().HasFinishNewbieStep(step))
                return true;
        return false;
    }

    // --- battles

    void AwaitBattle() {
        // There may be no manager until the battle has been set up, hence the first half of the
        // condition.
        game.Until([] { return BattleManager::Instance && BattleManager::Instance->GameStart; }, 90s);
    }

    // The fourth battle is lost. The fifth brings as much as several would, so that the guide can show
    // everything.
    void Fight() {
        AwaitBattle();
        game.Play("wait 6");
        const auto own = BattleManager::Instance->PlayerGameTank();
        const auto enemy = WholeBattle::AnyEnemy();
        // Destroy takes the victim first and then the one who did it, so a lost battle only swaps
        // the two tanks.
        const bool isLost = ++battles == 4;
        WholeBattle::Destroy(game, isLost ? *own : *enemy, isLost ? *enemy : *own);
        LocalWorld::BattleNumbers& numbers = game.BattleServer().numbers;
        // Has to be set before EndNow, so that the battle is settled with these numbers.
        if (battles == 5) numbers.cups[0] = 400, numbers.tokens[0] = 200;
        WholeBattle::EndNow(game);
        game.Play(
            "tap continue within 60 \n wait emblem \n tap continue \n wait exit \n tap exit \n wait log "
            "\"Scene MainUIScene\"");
    }

    // Many lines that only tell what goes on are logged as errors.
    void ExpectOnlyUsualErrors() {
        // An error passes if its text begins with one of these: "Begin Load " lets through
        // whatever follows it. Any other fails the test and is shown in full.
        static constexpr std::array kUsual{"BattleManager ",
                                           "Begin BattleLodingController",
                                           "End BattleLodingController",
                                           "Begin Load ",
                                           "End Load ",
                                           "Do Newbie Step response",
                                           "Send save point to",
                                           "Online Server Connected",
                                           "Ready return",
                                           "RealLogin ",
                                           "get server list ",
                                           "[TANK] ",
                                           "[Tank] ",
                                           "[[",
                                           "path /MainUICanvas/topmenue/",
                                           "boss模式数值获取失败",
                                           "升级成功",
                                           "cannon fire ammunition ",
                                           "日志输出：触发技能 "};
        for (const Engine::LogLine& line : game.log.Lines())
            if (line.channel == Engine::LogChannel::Error)
                EXPECT_TRUE(std::ranges::any_of(kUsual, [&](const char* start) {
                    return line.text.starts_with(start);
                })) << line.text;
    }

    void Picture(const std::string& name) {
        game.Play("picture Journey-" + GetParam().language + "-" + name + ".png");
    }

    WholeClient game{{.player = PlayerKind::Fresh,
                      .language = GetParam().language,
                      .width = GetParam().width,
                      .notch = GetParam().notch,
                      .sql = "UPDATE mode_rooms SET timeout = 1000"}};
    int battles = 0, said = 0;
    // The width of the window at present. The phone's own stays in the parameter, which
    // ChangeWindow needs to find back.
    int width = GetParam().width;
};

// The language is the name of the test, so two handsets with the same language would clash.
INSTANTIATE_TEST_SUITE_P(Phones, Journey,
                         testing::Values(Handset{"en_US", 1280, 0}, Handset{"zh_CN", 1560, 70}),
                         [](const auto& phone) { return phone.param.language; });

TEST_P(Journey, LeadsFromTheFirstStartThroughTheHallIntoTheNextBattle) {
    Training training(game);
    training.pictures = "Journey-training-" + GetParam().language + "-";
    training.ChooseName("Nora");
    game.Play("tap start within 30");
    training.Play();
    FollowGuide();

    game.Play("tap ways/Shop \n tap tabs/4 \n wait 1 \n tap 401/cells/ShopAwardIcon");
    game.Play("tap window/buy");
    LeaveReveal(game);
    game.Play("tap panel/home");

    const PlayerData& player = PlayerData::Instance();
    // Each line is a command of its own, like those that are parted by \n elsewhere.
    game.Play(R"(
        tap Friend
        tap search
        type query "Juno"
        tap find
        tap onlyName
        tap SendRequest)");
    // Friendship needs the other side's consent, so the test waits until the client's data shows
    // it and not for a fixed time.
    game.Until([&] { return player.FriendData->FriendCnt() > 0; });
    game.Play("tap panel/home \n tap free0 \n tap ask");
    // Two members are he himself and the friend who has accepted.
    game.Until([&] { return player.TeamData->teamMembers().size() == 2; });
    Picture("team");

    game.Play(R"(
        tap Social
        tap create
        type name/field "Night Owls"
        tap badge
        tap 120003
        tap create
        wait notice
        wait 0.5)");
    Picture("group");

    game.Restart();
    game.Play("tap enter \n wait log \"Scene MainUIScene\" \n wait 2");
    // Silence after a restart shows that the finished steps were kept beyond the run in which he
    // took them.
    EXPECT_FALSE(Speaks());
    Picture("next-day");
    game.Play("tap battle");
    AwaitBattle();
    // Comes last, so that what the next battle logs while it loads is checked as well.
    ExpectOnlyUsualErrors();
}

// A player who has finished the training and won his first battle.
class GuideInTrouble : public testing::Test {
protected:
    // The hall is entered first, because the client must have signed in before OwnId can name a
    // player at the service. The restart then makes the client read what was changed behind its
    // back.
    GuideInTrouble() {
        game.EnterHall();
        game.OnServer([own = PlayerData::OwnId()](LocalWorld::World& world) {
            LocalWorld::Player& player = world.Of(own);
            LocalWorld::Own(world, player, ItemId::HuntNewbieBattleCount, 1);
            LocalWorld::OwnTank(world, player, GameTutorialManager::Constants::T90TankId, 1, 10);
        });
        StartAgain();
    }
    void StartAgain() {
        game.Restart();
        game.EnterHall();
    }
    // Leaves only this one of the guide's steps undone.
    void LeaveOnly(ClientNewbieStep step,
                   const std::function<void(LocalWorld::World&, LocalWorld::Player&)>& prepare) {
        game.OnServer([&, own = PlayerData::OwnId()](LocalWorld::World& world) {
            LocalWorld::Player& player = world.Of(own);
            prepare(world, player);
            // Step n is bit n - 1, set when the step is done. For step 3 this gives ~4: bit 2 is
            // clear and all others are set. The shift is made in 64 bits, since an int has no room
            // for steps beyond 32.
            player.extra.set_newbie_step(~(std::int64_t{1} << (static_cast<int>(step) - 1)));
        });
        StartAgain();
    }
    // Compares with the phrase behind the key, so the wording may change without breaking the
    // tests.
    void ExpectToHear(const char* key) {
        game.Play("wait dialogue/bubble");
        EXPECT_EQ(game.TextOf("dialogue/bubble/text"), Engine::Phrases::Get(key));
    }

    WholeClient game{{.player = PlayerKind::Trained}};
};

// A step is done when its purpose is reached: a player who stops before that begins the step again, one who
// stops after it isn't asked twice.
TEST_F(GuideInTrouble, GoesOnWhereThePlayerHasGotToBeforeARestart) {
    // The first restart comes while the reward is only offered, so the same words return. The
    // second comes after it was taken, and the guide goes on to the chest.
    ExpectToHear("Guide_Road");
    game.Play("tap GameTutorialManager/player \n wait GameTutorialManager/reward");
    StartAgain();
    ExpectToHear("Guide_Road");
    game.Play("tap GameTutorialManager/player \n tap GameTutorialManager/reward \n wait 0.2");
    StartAgain();
    ExpectToHear("Guide_Chest");
}

TEST_F(GuideInTrouble, LetsAnInvitationBeAnswered) {
    ExpectToHear("Guide_Road");
    game.OnServer([own = PlayerData::OwnId()](LocalWorld::World& world) {
        // Pushed straight to the client, so the one who invites needn't be a player of this world
        // or have a team.
        const auto invitation = MakePtr<Pb::PbTeamInvitation>();
        invitation->mutable_player()->set_id(7);
        invitation->mutable_player()->set_name("Bob");
        world.Push(own, "Team.NotifyNewInvitation", invitation);
    });
    game.Play(
        "wait \"Bob\" \n wait 0.5 \n picture Journey-invitation.png \n tap Refuse \n wait gone TeamInvited");
    ExpectToHear("Guide_Road");
}

// The guide goes on before the services answer, so their rewards come up while it points at something else.
TEST_F(GuideInTrouble, WaitsForWhatSlowServicesBring) {
    // Set after the constructor has signed in, so that only the answers to the following taps are
    // slow.
    game.GameService().Delay(3s);
    game.Play("tap GameTutorialManager/player \n tap GameTutorialManager/reward \n tap "
              "GameTutorialManager/home");
    game.Play("tap GameTutorialManager/bluechest");
    ExpectToHear("Guide_Battle2");
    LeaveReveal(game);
    // The same words before and after the reveal: it came between without ending the step or
    // leading past it.
    ExpectToHear("Guide_Battle2");
}

// The guide's hand lies over a smaller button, which only explains something.
TEST_F(GuideInTrouble, PointsAtTheModesWhenCupsHaveOpenedOne) {
    LeaveOnly(ClientNewbieStep::GrowthReward6, [](LocalWorld::World&, LocalWorld::Player& player) {
        player.Info().set_cups(60);
        player.data.set_most_cups(60);
        // The five rewards before it are marked as claimed, so the sixth is the one that the guide
        // offers.
        for (const std::int32_t claimed : {1, 2, 3, 4, 5})
            player.extra.add_growth_rewarded(claimed);
    });
    ExpectToHear("Guide_Reward6");
    game.Play("tap GameTutorialManager/player \n tap GameTutorialManager/reward");
    LeaveReveal(game);
    game.Play("tap GameTutorialManager/home \n wait GameTutorialManager/Pattern");
    ExpectToHear("Guide_Mode");
    EXPECT_EQ(WayHome(game.World())->widget->Name(), "Pattern") << "that is what random players tap";
    // Aims at a spot on the hand itself instead of the middle of the control. The tap must open
    // the modes and not be caught by what lies beneath.
    game.Play("tap Pattern/hand at 0.4,0.65 \n tap BattlePatternUI/*/2 \n wait battle");
    EXPECT_EQ(game.TextOf("modeName"), "Base");
}

// The guide goes on pointing at the battle until the player enters it.
TEST_F(GuideInTrouble, ATapBesideTheBattleLeadsPastNothing) {
    const std::pair<ClientNewbieStep, const char*> steps[] = {{ClientNewbieStep::Battle2, "Guide_Battle2"},
                                                              {ClientNewbieStep::Battle3, "Guide_Battle3"}};
    // fought lives on through the loop, so Battle2 is prepared with 1 and Battle3 with 2.
    for (int fought = 1; const auto& [step, said] : steps) {
        LeaveOnly(step, [&](LocalWorld::World& world, LocalWorld::Player& player) {
            LocalWorld::Own(world, player, ItemId::HuntNewbieBattleCount, fought++);
        });
        ExpectToHear(said);
        // The spot at which Obey taps when no control is lifted. Here one is lifted, so the tap
        // must not count.
        game.Play("wait 0.5 \n tap 0.5,0.95 \n wait 1");
        ExpectToHear(said);
    }
}

// The guide speaks of Falk, and Greta sits beside him.
TEST_F(GuideInTrouble, PointsAtWhomItSpeaksOf) {
    constexpr std::int32_t kFalk = 71201, kGreta = 71301;
    LeaveOnly(ClientNewbieStep::ChangeTankCrews, [](LocalWorld::World& world, LocalWorld::Player& player) {
        // He owns both, so that pointing at just any gunner on the bench can go wrong.
        for (const std::int32_t gunner : {kGreta, kFalk})
            LocalWorld::Own(world, player, gunner).SetLevel(1);
    });
    ExpectToHear("Guide_Falk");
    game.Play("tap GameTutorialManager/tank \n tap GameTutorialManager/seat2");
    ExpectToHear("Guide_Bench");
    game.Play("wait 0.5 \n picture Journey-bench.png");
    // The lifted control is named after the gunner's id, so this fails if the guide has picked
    // Greta.
    EXPECT_TRUE(game.Sees("GameTutorialManager/" + std::to_string(kFalk)));
}

} // namespace
