// A new player's first battle, played as he does it.

#include <algorithm>
#include <cmath>

#include "battle/cameras/CameraManager.h"
#include "battle/cameras/Camera_Rotation_CS.h"
#include "battle/session/BattleManager.h"
#include "engine/core/Format.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Rectangle.h"
#include "fixtures/WholeBattle.h"
#include "session/player/PlayerData.h"
#include "tank/GameTank.h"
#include "tank/hits/TankLockController.h"
#include "ui/match/tutorial/BattleTutorialController.h"

namespace {

using Client::Battle::BattleManager;
using Client::UI::Tutorial::BattleTutorialController;
using Client::UI::Tutorial::BattleTutorialStep;
using Engine::Ref;
using Engine::Vector3;

constexpr std::int64_t player = 10'001;

class Training {
public:
    explicit Training(ClientSettings settings) : game(std::move(settings)) {
        game.Play("wait accepted \n tap accepted \n tap enter");
    }
    void ChooseName(const std::string& name) {
        game.Play("wait naming within 90 \n tap name \n type name \"" + name + "\" \n tap sure");
    }
    void AwaitOpening() { game.Play("wait start within 90"); }
    void Begin() {
        ChooseName("Ann");
        game.Play("tap start");
    }

    bool IsAt(BattleTutorialStep step) {
        const Ref<Engine::Object> panel = game.World().Find("BattleTutorial");
        return panel && panel->Get<BattleTutorialController>()->Step() == step;
    }
    void Await(BattleTutorialStep step) {
        game.Until([&] { return IsAt(step); }, 60s);
        game.Play("wait 0.7");
        Picture(std::to_string(static_cast<int>(step)));
    }
    void Picture(const std::string& name) { game.Play("picture " + pictures + name + ".png"); }

    // Pushes the stick to where the point is seen, until he is there or the step is done.
    void DriveTo(float x, float z, BattleTutorialStep step) {
        constexpr float near = 5;
        for (int pushes = 0; pushes < 80 && IsAt(step); ++pushes) {
            const Vector3 way = Vector3(x, 0, z) - Own()->GetObject()->Position();
            if (std::hypot(way.x, way.z) < near) return;
            const Ref<Engine::Object> eye = Eye();
            const float right = glm::dot(way, eye->Right());
            const float ahead = way.x * eye->Forward().x + way.z * eye->Forward().z;
            const float length = std::hypot(right, ahead);
            game.Play(Engine::Format("stick Joystick0 {0},{1} 0.4", right / length, ahead / length));
        }
    }
    // Swipes until the enemy is under the crosshair.
    void AimAt(std::int64_t enemyId) {
        const auto enemy = BattleManager::Instance->GetTank(enemyId);
        const auto lock = Own()->Get<Client::Tank::TankLockController>();
        const auto pitch = [](const Vector3& way) { return std::atan2(way.y, std::hypot(way.x, way.z)); };
        for (int swipes = 0; swipes < 40 && lock->LockTank() != enemy; ++swipes) {
            const Vector3 view = Eye()->Forward(), way = enemy->Center() - Eye()->Position();
            const float turn =
                Engine::SignedAngle(Vector3(view.x, 0, view.z), Vector3(way.x, 0, way.z), Engine::kUp);
            game.Play(Engine::Format("drag 0.55,0.5 by {0},{1} 0.3 \n wait 0.2",
                                     std::clamp(turn / 150, -0.3f, 0.3f),
                                     std::clamp((pitch(way) - pitch(view)) / 2, -0.2f, 0.2f)));
        }
    }
    void FireWhile(BattleTutorialStep step) {
        for (int shots = 0; shots < 10 && IsAt(step); ++shots)
            game.Play("tap MainGunFireButton \n wait 3");
    }
    // The highlight lies around the button, and a finger comes through to that.
    void ExpectHighlightOn(const std::string& button) {
        const auto middle = [&](const std::string& name) {
            const auto& place = *Engine::Rectangle::Of(*game.Find(name));
            return place.LocalToScreen(place.Area().Center());
        };
        EXPECT_LT(glm::distance(middle("BattleTutorial/circle"), middle("BattleTutorial/circle/" + button)),
                  2)
            << button;
    }

    std::int64_t StepsOnServer() {
        std::int64_t steps = 0;
        game.OnServer([&](auto& world) { steps = world.Of(player).extra.newbie_step(); });
        return steps;
    }
    bool IsInBattleOnServer() {
        bool isIn = false;
        game.OnServer([&](auto& world) { isIn = !world.Of(player).gameGo.empty(); });
        return isIn;
    }

    WholeClient game;
    std::string pictures = "Training-";

private:
    static Ref<Client::Tank::GameTank> Own() { return BattleManager::Instance->PlayerGameTank(); }
    Ref<Engine::Object> Eye() { return Engine::Camera::Main(game.World())->GetObject(); }
};

struct Phone {
    const char* language;
    int width;
};

class WholeTraining : public testing::TestWithParam<Phone> {};

TEST_P(WholeTraining, LeadsFromTheFirstStartToTheHall) {
    using Step = BattleTutorialStep;
    const auto [language, width] = GetParam();
    Training training(
        {.player = PlayerKind::Fresh, .language = language, .width = width, .robotsFight = true});
    WholeClient& game = training.game;
    training.pictures += std::string(language) + "-";
    game.Play("wait log \"Scene BattleTutorialLoadingScene\" \n wait 0.9");
    training.Picture("loading");
    game.Play("wait naming within 90");
    training.Picture("name");
    game.Play("tap again");
    EXPECT_THAT(game.TextOf("name"), testing::ContainsRegex(".+·.+"));
    game.Play("tap sure \n wait start \n wait 0.3");
    training.Picture("start");
    game.Play("tap start");

    training.Await(Step::GoForward);
    training.DriveTo(300, 112, Step::GoForward);
    training.Await(Step::MoveTraining);
    training.DriveTo(341, 146, Step::MoveTraining);
    training.Await(Step::Spoted);
    game.Play("tap 0.5,0.6");
    training.Await(Step::BeAttacked);
    game.Play("tap 0.5,0.6");
    training.AimAt(-9'999);
    training.ExpectHighlightOn("MainGunFireButton");
    training.FireWhile(Step::BeAttacked);

    training.Await(Step::Lock);
    training.ExpectHighlightOn("AimButton");
    game.Play("tap AimButton");
    training.Await(Step::Fire);
    training.FireWhile(Step::Fire);
    training.Await(Step::BattleTraining3);
    game.Play("wait 4");
    training.AimAt(-9'997);
    training.FireWhile(Step::BattleTraining3);

    training.Await(Step::Bait);
    training.DriveTo(318, 215, Step::Bait);
    training.DriveTo(315, 300, Step::Bait);
    training.Await(Step::Lock2);
    game.Play("tap AimButton");
    training.Await(Step::Fire2);
    training.FireWhile(Step::Fire2);
    training.Await(Step::FireMissile);
    training.ExpectHighlightOn("InitiativeSkill1");
    game.Play("tap InitiativeSkill1 \n wait 1 \n tap InitiativeSkill1");
    training.Await(Step::JoystickTips);
    game.Play("tap 0.5,0.1");

    training.Await(Step::GoToEnergyPoint);
    training.DriveTo(308, 332, Step::GoToEnergyPoint);
    training.DriveTo(305, 350, Step::GoToEnergyPoint);
    training.DriveTo(295, 385, Step::GoToEnergyPoint);
    training.Await(Step::EndAnimation);
    game.Play("wait log \"Scene MainUIScene\"");
    EXPECT_EQ(training.StepsOnServer(), 0b111);
    EXPECT_FALSE(training.IsInBattleOnServer());
}

INSTANTIATE_TEST_SUITE_P(Phones, WholeTraining, testing::Values(Phone{"en_US", 1280}, Phone{"zh_CN", 1560}),
                         [](const auto& phone) { return std::string(phone.param.language); });

std::ptrdiff_t Count(const WholeClient& game, std::string_view part) {
    const std::vector<Engine::LogLine> lines = game.log.Lines();
    return std::ranges::count_if(
        lines, [&](const Engine::LogLine& line) { return line.text.find(part) != std::string::npos; });
}

TEST(WholeTrainingTest, CanBeSkippedAndPlayedAgain) {
    Training training({.player = PlayerKind::Fresh});
    WholeClient& game = training.game;
    training.Begin();
    game.Play("wait 1 \n tap skip \n wait log \"Scene MainUIScene\" \n wait 1");
    EXPECT_EQ(training.StepsOnServer(), 0b111);
    EXPECT_FALSE(training.IsInBattleOnServer());

    game.OnServer([](auto& world) { world.Of(player).extra.set_newbie_step(-1); }); // no guide in the hall
    game.Restart();
    game.Play("tap enter \n wait log \"Scene MainUIScene\" \n wait 1 \n tap buttonmenue \n tap tutorial");
    training.AwaitOpening();
    game.Play("tap start \n wait 0.5 \n tap skip \n wait log \"Scene MainUIScene\" \n wait buttonmenue");
    EXPECT_EQ(Count(game, "Do Newbie Step response step 3"), 1);
    EXPECT_FALSE(training.IsInBattleOnServer());
}

TEST(WholeTrainingTest, GoesOnWhereItWasLeft) {
    using Step = BattleTutorialStep;
    Training training({.player = PlayerKind::Fresh});
    WholeClient& game = training.game;
    training.ChooseName("Marta"); // somebody's already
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

    game.Play("tap start \n wait 0.5");
    game.BattleServer().Cut();
    game.Play("wait 6");
    EXPECT_TRUE(training.IsAt(Step::GoForward));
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

    game.Skip(22min);
    game.Play("wait accepted");
    EXPECT_EQ(Count(game, "[Tank] channel is end !"), 1);
}

// The player himself is put where he would have to drive.
TEST(WholeTrainingTest, BearsMissingTanksAndPlaces) {
    using Step = BattleTutorialStep;
    Training training({.player = PlayerKind::Fresh, .sql = R"(
        UPDATE battles SET battle_parameters = '{"target_positions": [[300, 5, 94]]}' WHERE id = 501;)"});
    WholeClient& game = training.game;
    game.ExpectException("is no list of");
    training.ChooseName("Ann");
    training.AwaitOpening();
    const auto own = BattleManager::Instance->PlayerGameTank();
    for (const auto& tank : BattleManager::Instance->AllTanks())
        if (tank != own) tank->GetObject()->Destroy();
    game.Play("tap start");
    for (const Step step : {Step::MoveTraining, Step::Bait}) {
        game.Until([&] { return training.IsAt(step); });
        own->GetObject()->SetPosition({0, 5, 0}); // what stands for a place that can't be read
    }
    game.Until([&] { return training.IsAt(Step::FireMissile); });
    EXPECT_FALSE(CameraManager::Instance->Get<Client::CustomCamera::Camera_Rotation_CS>()->BlockRotationInput)
        << "he can't look around";
    game.Play("tap skip \n wait log \"Scene MainUIScene\"");
}

} // namespace
