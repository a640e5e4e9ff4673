// A new player's first battle, played as he does it.

#include <algorithm>
#include <cmath>

#include "battle/cameras/CameraManager.h"
#include "battle/cameras/Camera_Rotation_CS.h"
#include "battle/session/BattleManager.h"
#include "engine/core/Format.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Rectangle.h"
#include "fixtures/WholeBattle.h"
#include "session/player/PlayerData.h"
#include "tank/GameTank.h"
#include "tank/effects/TankFXController.h"
#include "tank/hits/TankLockController.h"
#include "ui/match/tutorial/fixture/Training.h"

namespace {

using Client::Battle::BattleManager;
using Client::UI::Tutorial::BattleTutorialStep;
using Engine::Ref;
using Engine::Vector3;

// One run of the whole training. The language also picks the pattern for the suggested names and
// marks the pictures and the test.
struct Phone {
    const char* language;
    int width;
};

class WholeTraining : public testing::TestWithParam<Phone> {};

// Goes through loading, naming and the start by script, then leaves the battle to Training::Play
// and asks the server what it has kept. Each wait stands before the tap or picture that needs its
// screen.
TEST_P(WholeTraining, LeadsFromTheFirstStartToTheHall) {
    const auto [language, width] = GetParam();
    WholeClient game(
        {.player = PlayerKind::Fresh, .language = language, .width = width, .robotsFight = true});
    Training training(game);
    training.pictures += std::string(language) + "-";
    game.Play("wait log \"Scene BattleTutorialLoadingScene\" \n wait 0.9");
    training.Picture("loading");
    game.Play("wait naming within 90");
    training.Picture("name");
    game.Play("tap again");
    // The whole text has to match: two parts joined by one ·, in Latin letters for English and
    // without any for the other language. The std::string makes == compare characters rather than
    // pointers.
    EXPECT_THAT(game.TextOf("name"),
                testing::MatchesRegex(language == std::string("en_US") ? "[A-Z][a-z]+·[A-Z][a-z]+"
                                                                       : "[^A-Za-z·]+·[^A-Za-z·]+"));
    game.Play("tap sure \n wait start \n wait 0.3");
    training.Picture("start");
    game.Play("tap start");

    training.Play();
    EXPECT_EQ(training.StepsOnServer(), 0b111);
    EXPECT_FALSE(training.IsInBattleOnServer());
    game.Play("wait 1.6 \n tap 0.5,0.9 \n wait GameTutorialManager/battle within 1"); // as soon as he sees it
}

// The language becomes the end of the test's name, where GoogleTest takes only letters, digits and
// underscores; a hyphen as in zh-CN would be refused.
INSTANTIATE_TEST_SUITE_P(Phones, WholeTraining, testing::Values(Phone{"en_US", 1280}, Phone{"zh_CN", 1560}),
                         [](const auto& phone) { return std::string(phone.param.language); });

// Counts lines, not occurrences: a line that holds the text twice counts once.
std::ptrdiff_t Count(const WholeClient& game, std::string_view part) {
    const std::vector<Engine::LogLine> lines = game.log.Lines();
    return std::ranges::count_if(
        lines, [&](const Engine::LogLine& line) { return line.text.find(part) != std::string::npos; });
}

TEST(WholeTrainingTest, CanBeSkippedAndPlayedAgain) {
    WholeClient game({.player = PlayerKind::Fresh});
    Training training(game);
    training.Begin();
    game.Play("wait 1 \n tap skip \n wait log \"Scene MainUIScene\" \n wait 1");
    EXPECT_EQ(training.StepsOnServer(), 0b111);
    EXPECT_FALSE(training.IsInBattleOnServer());

    game.OnServer(
        [](auto& world) { world.Of(Training::player).extra.set_newbie_step(-1); }); // no guide in the hall
    game.Restart();
    game.Play("tap enter \n wait log \"Scene MainUIScene\" \n wait 1 \n tap buttonmenue \n tap tutorial");
    training.AwaitOpening();
    game.Play("tap start \n wait 0.5 \n tap skip \n wait log \"Scene MainUIScene\" \n wait buttonmenue");
    // He has tapped skip in both runs, yet only one such line may stand in the log.
    EXPECT_EQ(Count(game, "Do Newbie Step response step 3"), 1);
    EXPECT_FALSE(training.IsInBattleOnServer());
}

// He gives the game the whole screen while the hand shows him how to drive, and then how to fire.
TEST(WholeTrainingTest, StaysWithItsButtonsInAnotherWindow) {
    WholeClient game({.player = PlayerKind::Fresh});
    Training training(game);
    // Measured anew at each call and in screen coordinates, so that places under different
    // parents, before and after the resize, can be compared.
    const auto middle = [&](const char* name) {
        const auto& place = Engine::Rectangle::Need(*game.Find(name));
        return place.LocalToScreen(place.Area().Center());
    };
    training.Begin();
    game.Play("wait BattleTutorial/ahead");
    EXPECT_FALSE(game.Sees("board")) << "nothing is counted here";
    // Called directly, so that the driving hint and the lit fire button are there together without
    // playing on to a step that asks for a shot.
    game.Find("BattleTutorial")
        ->Get<Client::UI::Tutorial::BattleTutorialPresenter>()
        ->HighlightButton("MainGunFireButton", true);
    game.Frames();
    // The hand is measured from the joystick because it has to move along with it; the fire button
    // is kept as a place on the screen.
    const Engine::Vector2 hand = middle("ahead") - middle("Joystick0"), gun = middle("MainGunFireButton");
    game.World().Part<Engine::Screen>().SetSize(1560, 720);
    game.Play("wait 0.3");
    training.Picture("widened");
    EXPECT_LT(glm::distance(middle("ahead") - middle("Joystick0"), hand), 2);
    // 280 is what a screen gains from 1280 to 1560, so the button has to keep to the right edge.
    // The 20 leave room for the slight growth.
    EXPECT_LT(glm::distance(middle("MainGunFireButton"), gun + Engine::Vector2(280, 0)), 20)
        << "all is a little larger now, and no more";
}

// At first neither service hears that he skips it.
TEST(WholeTrainingTest, IsSkippedForGoodThoughTheLinesHadDied) {
    WholeClient game({.player = PlayerKind::Fresh});
    Training training(game);
    training.Begin();
    game.Play("wait 1");
    // The panel is looked up before the cuts and the skip is called on it directly, so no frame is
    // played between the loss of both connections and the skip.
    const auto panel = game.Find("BattleTutorial")->Get<Client::UI::Tutorial::BattleTutorialPresenter>();
    game.GameService().Cut();
    game.BattleServer().Cut();
    panel->OnJumpOverClick();
    game.Play("wait log \"Scene MainUIScene\" \n wait 1");
    EXPECT_EQ(training.StepsOnServer(), 0b111);
    EXPECT_FALSE(training.IsInBattleOnServer());
}

// Restarts the client three times and looks at what has lasted. After a refused name he is asked
// again, after an accepted one he is not, and the tanks destroyed before the last restart stay
// away.
TEST(WholeTrainingTest, GoesOnWhereItWasLeft) {
    using Step = BattleTutorialStep;
    WholeClient game({.player = PlayerKind::Fresh});
    Training training(game);
    training.ChooseName("Marta"); // somebody has this name already
    game.Play("wait \"*taken*\"");
    EXPECT_TRUE(game.Sees("naming"));
    EXPECT_EQ(BattleManager::Instance->Player()->PlayerName(), "Player10001");
    game.Restart();
    game.Play("tap enter \n wait log \"Scene BattleLoadingScene\" \n wait 1.2 \n picture Training-again.png");
    training.ChooseName("Ann");
    training.AwaitOpening();
    game.Restart();
    game.Play("tap enter");
    training.AwaitOpening();
    EXPECT_EQ(PlayerData::Instance().Info()->name(), "Ann");
    EXPECT_EQ(BattleManager::Instance->Player()->PlayerName(), "Ann");

    game.Play("tap start \n wait 0.5");
    game.BattleServer().Cut();
    game.Play("wait 6");
    EXPECT_TRUE(training.IsAt(Step::GoForward));
    // These go before the restart, so the training that is taken up again has to get to Bait
    // without an enemy.
    for (const std::int64_t target : {-9'999, -9'998, -9'997})
        WholeBattle::Destroy(game, *BattleManager::Instance->GetTank(target),
                             *BattleManager::Instance->PlayerGameTank());
    game.Restart();
    game.Play("tap enter");
    training.AwaitOpening();
    game.Play("tap start");
    training.DriveTo(300, 112, Step::GoForward);
    game.Until([&] { return training.IsAt(Step::MoveTraining); });
    training.DriveTo(341, 146, Step::MoveTraining);
    game.Until([&] { return training.IsAt(Step::Bait); }); // nobody is left to shoot at

    // Jumps ahead until the battle is over instead of playing it to its end. The channel must have
    // ended just once by then.
    game.Skip(22min);
    game.Play("wait accepted");
    EXPECT_EQ(Count(game, "[Tank] channel is end !"), 1);
}

TEST(WholeTrainingTest, SaysWhenAndWhereToShoot) {
    using Step = BattleTutorialStep;
    WholeClient game({.player = PlayerKind::Fresh});
    Training training(game);
    training.MeetEnemy();
    game.Play("wait speaker/tap \n tap 0.5,0.6");
    EXPECT_TRUE(game.Sees("speaker")) << "nobody has read it yet";
    game.Until([&] { return training.IsAt(Step::BeAttacked); });
    game.Play("wait 0.5 \n tap 0.5,0.6");
    EXPECT_FALSE(game.Sees("board")) << "there is no score";

    const auto own = BattleManager::Instance->PlayerGameTank();
    const auto lock = own->Get<Client::Tank::TankLockController>();
    const auto enemy = BattleManager::Instance->GetTank(-9'999);
    training.AimAt(-9'999);
    game.Until([&] { return enemy->FXCtrl()->PlayerCanAim; });
    game.Play("wait BattleTutorial/circle/ring");
    const Ref<Engine::Object> eye = Engine::Camera::Main(game.World())->GetObject();
    // Turns the camera by 0.1 degrees at a time, with three frames for the aim to follow, until a
    // shot would just miss. A wide turn could lose the lock as well, which has to hold below. A
    // hundred turns, 10 degrees in all, are the most.
    for (int i = 0; i < 100 && enemy->FXCtrl()->PlayerCanAim; ++i) {
        CameraManager::Instance->SetCameraRotationTargetAnglesY(eye->Euler().y + 0.1f);
        game.Frames(3);
    }
    // One more frame lets the hints follow the aim that has just been lost.
    game.Frames(1);
    EXPECT_EQ(lock->LockTank(), enemy) << "just beside him";
    EXPECT_FALSE(game.Sees("BattleTutorial/circle/ring"));
    EXPECT_TRUE(game.Sees("BattleTutorial/swipe"));

    WholeBattle::Destroy(game, *enemy, *own);
    game.Until([&] { return training.IsAt(Step::Lock); });
    const auto second = BattleManager::Instance->GetTank(-9'998);
    // Drags until the second tank is out of view, but ten times at most, so that a camera that
    // doesn't turn can't keep the test here forever.
    for (int i = 0; i < 10 && second->InCameraView(); ++i)
        game.Play("drag 0.55,0.5 by 0.3,0 0.3 \n wait 0.2");
    EXPECT_TRUE(game.Sees("BattleTutorial/swipe")) << "he stands behind";
}

// The player's tank is put where he would have to drive.
TEST(WholeTrainingTest, BearsMissingTanksAndPlaces) {
    using Step = BattleTutorialStep;
    WholeClient game({.player = PlayerKind::Fresh, .sql = R"(
        UPDATE battles SET battle_parameters = '{"target_positions": [[300, 5, 94]]}' WHERE id = 501;)"});
    Training training(game);
    // The battle's list above has a single place, so looking for a further one fails with this
    // text. That is announced before the battle begins.
    game.ExpectException("is no list of");
    training.ChooseName("Ann");
    training.AwaitOpening();
    const auto own = BattleManager::Instance->PlayerGameTank();
    // His own tank has to stay, since the steps below are passed by moving it.
    for (const auto& tank : BattleManager::Instance->AllTanks())
        if (tank != own) tank->GetObject()->Destroy();
    game.Play("tap start");
    for (const Step step : {Step::MoveTraining, Step::Bait}) {
        game.Until([&] { return training.IsAt(step); });
        own->GetObject()->SetPosition({0, 5, 0}); // the place that counts where none can be read
    }
    game.Until([&] { return training.IsAt(Step::FireMissile); });
    EXPECT_FALSE(CameraManager::Instance->Get<Client::CustomCamera::Camera_Rotation_CS>()->BlockRotationInput)
        << "he can't look around";
    game.Play("tap skip \n wait log \"Scene MainUIScene\"");
}

} // namespace
