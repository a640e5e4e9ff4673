// Somebody who presses anything with both hands, with a phone and a network that come and go: nothing breaks,
// he can read what he sees, and from wherever it has led him the next taps take him back into the hall.

#include <algorithm>
#include <array>
#include <cstdlib>
#include <set>
#include <stdexcept>

#include "battle/session/BattleManager.h"
#include "engine/core/Format.h"
#include "engine/core/RandomSource.h"
#include "engine/core/Text.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/TouchInput.h"
#include "fixtures/Buttons.h"
#include "fixtures/Paths.h"
#include "fixtures/PlayersTanks.h"
#include "fixtures/RoomForTexts.h"
#include "fixtures/WholeClient.h"
#include "localworld/battle/Battle.h"
#include "localworld/battle/BattleServer.h"
#include "localworld/game/GameService.h"
#include "localworld/world/Deal.h"
#include "program/GameManager.h"
#include "session/player/PlayerData.h"
#include "session/player/team/TeamData.h"
#include "session/service/ServiceUtil.h"
#include "tank/GameTank.h"
#include "tank/fire/TankBaseFireController.h"

using Engine::NumberText;

namespace {

ClientSettings PhoneOf(std::uint64_t seed) {
    const bool isLong = seed % 2 == 0;
    return {.player = seed % 3 == 0 ? PlayerKind::Trained : PlayerKind::Veteran,
            .seed = seed,
            .language = isLong ? "zh_CN" : "en_US",
            .width = isLong ? 1560 : 1280,
            .notch = isLong ? 70 : 0,
            .sql = "UPDATE mode_rooms SET timeout = 1000",
            .popUps = true,
            .robotsFight = true};
}

class Monkey {
public:
    explicit Monkey(std::uint64_t seed) : seed(seed), game(PhoneOf(seed)), random(seed) {
        game.EnterHall();
        own = PlayerData::OwnId();
        OwnEveryTank();
    }

    double MinutesPlayed() { return game.World().RealTime() / 60; }

    void DoAnything(int steps) {
        for (int i = 0; i < steps; ++i) {
            if (random.Integer(0, 4) == 0) UseOtherHand();
            const std::int64_t kind = random.Integer(0, 100);
            if (kind < 2)
                CutConnections();
            else if (kind < 4)
                SleepAWhile();
            else if (kind < 8)
                GoBack();
            else if (kind < 20)
                Play("drag " + Place() + " by " + Way() + " " + NumberText(Tenths(0, 15)));
            else if (kind < 30)
                Play("tap " + Place());
            else
                PressAnyButton();
            game.Frames(static_cast<int>(random.Integer(0, 15)));
            Look();
        }
    }

    // Chooses any tank, maybe while the last one still drives in, and tries this and that in the garage.
    void TakeAnyTank() {
        GoHome();
        const auto garage = Find({"Garage"});
        if (!garage) return; // the hall's guide wants something else
        Press(*garage);
        game.Frames(static_cast<int>(random.Integer(5, 60)));
        if (random.Integer(0, 2)) Play("drag 0.5,0.4 by 0,0.4");
        std::vector<Spot> tanks = Buttons();
        std::erase_if(tanks, [](const Spot& button) {
            return std::ranges::none_of(PlayersTanks(), [&](const PlayersTank& tank) {
                return button.widget->Name() == std::to_string(tank.id);
            });
        });
        if (tanks.empty()) return; // something lies over them
        Press(Any(tanks));
        game.Frames(15);
        DoAnything(static_cast<int>(random.Integer(0, 8)));
        if (const auto take = Find({"battle"})) Press(*take);
    }

    // Enters a battle of any mode; in a team, of the team's.
    void EnterBattle() {
        GoHome();
        constexpr std::array kBattles{101, 201, 301, 401, 601, 701};
        const std::int32_t battle = kBattles[static_cast<std::size_t>(random.Integer(0, kBattles.size()))];
        if (PlayerData::Instance().TeamData->TeamId() != 0) {
            Press(*Find({"battle"}));
        } else {
            Engine::EngineLog::Normal("Monkey: queues for {0}", battle);
            PlayerData::Instance().BattleId = battle;
            ServiceUtil::Queue(1, battle);
        }
        const auto hasBegun = [] { return BattleManager::Instance && BattleManager::Instance->GameStart; };
        for (int i = 0; i < 180 && !hasBegun(); ++i)
            game.Frames(15);
    }

    // Whatever he has done, his gun still fires, though he may have to wait until he is back, or it is
    // repaired.
    void ExpectShot() {
        constexpr int kMostTries = 300;
        for (int i = 0; IsFighting(); ++i) {
            if (i == kMostTries) Fail("the gun doesn't fire any more");
            if (const auto button = Find({"MainGunFireButton"})) {
                const auto& gun = BattleManager::Instance->PlayerGameTank()->FireCtrl()->MainWeapon;
                const int shells = gun ? gun->Ammunition() : 0;
                Press(*button);
                game.Frames(2); // the finger goes up, and the shot off
                if (gun && gun->Ammunition() < shells) return;
            } else if (const auto way = Find({"close", "cancel", "action", "button", "iconButton"})) {
                Press(*way);
            }
            game.Frames(15);
        }
    }

    void EndBattle() {
        game.OnServer([&](LocalWorld::World&) {
            if (LocalWorld::Battle* const battle = game.BattleServer().BattleOf(own))
                battle->Field().endAt = LocalWorld::BattleField::Now();
        });
    }

    // Presses what leads on from each screen, and waits where the game waits.
    void GoHome() {
        constexpr int kMostSteps = 600;
        game.GameService().Refuse(false);
        game.BattleServer().Refuse(false);
        for (int i = 0; !IsHome(game.World()); ++i) {
            if (i == kMostSteps) Fail("there is no way back into the hall");
            EndBattle();
            if (const auto way = WayHome(game.World()))
                Press(*way);
            else if (i % 4 == 3)
                Play("tap 0.5,0.3"); // for what the player has just been given
            game.Frames(15);
        }
    }

private:
    // Gives him every tank, as an operator would.
    void OwnEveryTank() {
        game.OnServer([&](LocalWorld::World& world) {
            LocalWorld::Deal deal(world, world.Of(own), Pb::GmOperating);
            for (const std::int32_t tank : PlayersTankIds())
                deal.Receive(tank, 1);
            deal.Answer(nullptr);
        });
    }

    [[noreturn]] void Fail(const char* what) {
        game.Play("picture Monkey-" + std::to_string(seed) + ".png");
        throw std::runtime_error(what);
    }

    // --- what is in sight

    using Spot = ButtonSpot;
    std::vector<Spot> Buttons() { return ButtonsInSight(game.World()); }
    std::optional<Spot> Find(std::initializer_list<std::string_view> names) {
        return FindButton(game.World(), names);
    }

    // Whether the player himself fights, and doesn't watch a mate.
    bool IsFighting() {
        const auto& battle = BattleManager::Instance;
        return Client::GameManager::IsInBattle() && battle->GameStart && battle->PlayerGameTank() &&
               !game.Sees("Flow/watch");
    }

    // --- what he does

    const Spot& Any(const std::vector<Spot>& spots) {
        return spots[static_cast<std::size_t>(random.Integer(0, std::ssize(spots)))];
    }

    void Play(const std::string& step) {
        Engine::EngineLog::Normal("Monkey: {0}", step);
        game.Play(step);
    }

    void Press(const Spot& spot) {
        Engine::EngineLog::Normal("Monkey: tap {0}", spot.widget->Path());
        game.Play("tap " + NumberText(spot.at.x) + "," + NumberText(spot.at.y));
    }

    // Puts down one more finger, of two at most, that stays during what follows: on a button, on the stick or
    // sliding.
    void UseOtherHand() {
        if (game.World().Part<Engine::TouchInput>().Touches().size() > 1) return;
        const std::string seconds = " " + NumberText(Tenths(1, 40)) + " &";
        const std::vector<Spot> buttons = Buttons();
        if (IsFighting() && random.Integer(0, 2))
            Play("drag 0.13,0.2 by " + Way() + seconds);
        else if (!buttons.empty() && random.Integer(0, 2))
            Hold(Any(buttons), seconds);
        else
            Play("drag " + Place() + " by " + Way() + seconds);
    }

    void Hold(const Spot& spot, const std::string& seconds) {
        Engine::EngineLog::Normal("Monkey: hold {0}{1}", spot.widget->Path(), seconds);
        game.Play("hold " + NumberText(spot.at.x) + "," + NumberText(spot.at.y) + seconds);
    }

    // A text that is still unreadable after a moment isn't just moving. In battle the names of the tanks
    // always move.
    void Look() {
        if (BattleManager::Instance) return;
        const std::vector<std::string> faults = UnreadableTexts(game.World());
        if (faults.empty()) return;
        game.Frames(15);
        const std::vector<std::string> still = UnreadableTexts(game.World());
        for (const std::string& fault : faults)
            if (std::ranges::find(still, fault) != still.end() && seen.insert(fault).second) {
                game.Play("picture Monkey-" + std::to_string(seed) + "-" + std::to_string(seen.size()) +
                          ".png");
                ADD_FAILURE() << fault;
            }
    }

    void PressAnyButton() {
        const std::vector<Spot> buttons = Buttons();
        if (buttons.empty()) return;
        Press(Any(buttons));
        auto& input = game.World().Part<Engine::TouchInput>();
        if (!input.Selected() || !input.Selected()->Get<Engine::TextInput>()) return;
        constexpr std::array kTexts{"7", "Juno", "<b>{0}</b>", "坦克 %s '"};
        input.SendText(kTexts[static_cast<std::size_t>(random.Integer(0, kTexts.size()))]);
        game.Frames();
    }

    void GoBack() {
        if (const auto back = Find({"button", "back", "close"}); back && random.Integer(0, 2))
            Press(*back);
        else
            Play("key Back");
    }

    void CutConnections() {
        const bool isLong = random.Integer(0, 3) == 0;
        Engine::EngineLog::Normal("Monkey: cuts the connections");
        game.GameService().Refuse(isLong);
        game.BattleServer().Refuse(isLong);
        game.GameService().Cut();
        game.BattleServer().Cut();
        if (!isLong) return;
        game.Frames(static_cast<int>(random.Integer(1, 600)));
        game.GameService().Refuse(false);
        game.BattleServer().Refuse(false);
    }

    // The phone sleeps, or the player only looks elsewhere.
    void SleepAWhile() {
        constexpr std::array<std::chrono::milliseconds, 5> kTimes{1s, 20s, 5min, 3h, 50h};
        const auto time = kTimes[static_cast<std::size_t>(random.Integer(0, kTimes.size()))];
        const bool isInBackground = random.Integer(0, 2) == 0;
        Engine::EngineLog::Normal("Monkey: {0} ms pass", time.count());
        if (isInBackground) game.World().Pause(true);
        game.Skip(time);
        if (isInBackground) game.World().Pause(false);
    }

    float Tenths(int low, int high) { return static_cast<float>(random.Integer(low, high + 1)) / 10; }
    std::string Place() {
        const float x = random.Float(0, 1);
        return NumberText(x) + "," + NumberText(random.Float(0, 1));
    }
    std::string Way() {
        const float x = Tenths(-5, 5);
        return NumberText(x) + "," + NumberText(Tenths(-5, 5));
    }

    const std::uint64_t seed;
    WholeClient game;
    Engine::SeededRandom random;
    std::set<std::string> seen; // of the faults
    std::int64_t own = 0;
};

std::vector<std::uint64_t> Seeds() {
    const char* const given = std::getenv("MONKEY_SEED");
    return given ? std::vector<std::uint64_t>{std::strtoull(given, nullptr, 10)}
                 : std::vector<std::uint64_t>{1, 2};
}

class AnybodysTouch : public testing::TestWithParam<std::uint64_t> {};

INSTANTIATE_TEST_SUITE_P(Seeds, AnybodysTouch, testing::ValuesIn(Seeds()), testing::PrintToStringParamName());

// A minute here; MONKEY_MINUTES=60 MONKEY_SEED=7 for an hour of the game, which is the same each time
// and leaves its log in build/test/panels.
TEST_P(AnybodysTouch, LeadsBackIntoTheHall) {
    SCOPED_TRACE("MONKEY_SEED=" + std::to_string(GetParam()));
    const char* const given = std::getenv("MONKEY_MINUTES");
    const double minutes = given ? std::atof(given) : 0;
    if (given) {
        const std::string name = "Monkey-" + std::to_string(GetParam()) + ".log";
        Engine::EngineLog::SetFile(PanelPicture("").parent_path() / name);
    }
    Monkey monkey(GetParam());
    do {
        monkey.DoAnything(given ? 100 : 30);
        monkey.TakeAnyTank();
        monkey.EnterBattle();
        for (int i = 0; i < (given ? 8 : 1); ++i) {
            monkey.DoAnything(12);
            monkey.ExpectShot();
        }
        monkey.EndBattle();
        if (given) monkey.DoAnything(20);
        monkey.GoHome();
    } while (monkey.MinutesPlayed() < minutes);
    if (given) std::cout << "MONKEY_SEED=" << GetParam() << ": " << monkey.MinutesPlayed() << " minutes\n";
}

} // namespace
