// What players wait for, and what the whole game takes of the machine.

#include <malloc.h>

#include <algorithm>
#include <chrono>
#include <string>
#include <utility>
#include <vector>

#include <benchmark/benchmark.h>

#include "Rounds.h"
#include "battle/session/BattleManager.h"
#include "engine/draw/PaintedLayer.h"
#include "engine/draw/Screen.h"
#include "fixtures/WatchedBattle.h"
#include "session/player/PlayerData.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"

using Client::Battle::BattleManager;
using Client::UI::MainTabMenu;

namespace {

// The clock's zero point has no meaning, so only differences between two calls are of use.
double Milliseconds() {
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch())
        .count();
}

// The time from the tap until all widgets are painted, each menu for the first time.
void OpenMenu(benchmark::State& state) {
    // The tab to change to and the menu to open in it. A tab can occur more than once, so the
    // counters are named after the menu.
    const std::vector<std::pair<const MainTabMenu*, const MenuType*>> menus{
        {&MainTabMenu::Garage, &MenuType::Garage},
        {&MainTabMenu::GarageInfo, &MenuType::GarageInfo},
        {&MainTabMenu::Garage, &MenuType::Crew},
        {&MainTabMenu::Shop, &MenuType::Shop},
        {&MainTabMenu::Season, &MenuType::Season},
        {&MainTabMenu::Season, &MenuType::SeasonTask},
        {&MainTabMenu::GroupMain, &MenuType::GroupMainUI},
        {&MainTabMenu::GroupMain, &MenuType::FriendUI},
        {&MainTabMenu::Rank, &MenuType::Rank},
        {&MainTabMenu::Info, &MenuType::Activity},
        {&MainTabMenu::Info, &MenuType::MailUI},
        {&MainTabMenu::GrowthRoad, &MenuType::GrowthRoad},
        {&MainTabMenu::Hall, &MenuType::Hall},
        {&MainTabMenu::BattlePatternUI, &MenuType::BattlePatternUI}};
    for (auto _ : state) {
        // A new client for each iteration, as a menu that was opened before would no longer be
        // opened for the first time.
        WholeClient game;
        game.EnterHall();
        game.Play("wait 2");
        game.World().Part<Engine::Screen>().Picture(); // first, as the driver decides how memory is taken
        Engine::PaintedLayer layer;
        const auto paint = [&] {
            layer.Update(1280, 720, [&](Engine::Painter& painter) {
                game.World().Part<Engine::Screen>().PaintCanvases(painter);
            });
        };
        double slowest = 0;
        for (const auto& [tab, menu] : menus) {
            // Painting before the clock starts keeps what changed since the last menu out of this
            // menu's time.
            paint();
            const double start = Milliseconds();
            Client::UI::MainUIMenuManager::Instance().ChangeToMainTabMenu(*tab, *menu);
            game.World().Step();
            paint();
            const double taken = Milliseconds() - start;
            state.counters[menu->ToString()] = taken;
            slowest = std::max(slowest, taken);
            game.Play("wait 1");
            // Back to the main tab, so that every menu is opened from there; the pauses let the
            // change settle outside the measured time.
            Client::UI::MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::Main);
            game.Play("wait 1");
        }
        // The benchmark's own time is that of the slowest menu, in seconds: 250 ms become 0.25.
        // The others are found in the counters.
        state.SetIterationTime(slowest / 1000);
    }
}
BENCHMARK(OpenMenu)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);

// Ten tanks that fight, with their picture. The battle server runs on the same core.
void BattleFrame(benchmark::State& state) {
    WholeClient game({.robotsFight = true});
    WatchedBattle battle(game, 201);
    // The battle runs for 20 seconds first, so its start is not among the measured frames.
    battle.Run(20s);
    std::vector<double> frames;
    for (auto _ : state) {
        const double start = Milliseconds();
        game.Frames();
        benchmark::DoNotOptimize(game.World().Part<Engine::Screen>().Picture().Pixels());
        frames.push_back(Milliseconds() - start);
    }
    // Sorting makes both figures a matter of position. Of 900 frames the median is at index 450
    // and the slowest hundredth begins at index 891, with eight frames above it. At least one
    // frame is needed.
    std::ranges::sort(frames);
    state.counters["median"] = frames[frames.size() / 2];
    state.counters["slowestHundredth"] = frames[frames.size() * 99 / 100];
}
BENCHMARK(BattleFrame)->Unit(benchmark::kMillisecond)->Iterations(Rounds(900));

// What the game holds of the memory, the services included, in the hall after each of ten short battles.
void MemoryOverBattles(benchmark::State& state) {
    // A graphics card, or what plays its part, lets go of unused pictures after 600 frames.
    const auto held = [](WholeClient& game, std::int64_t frames = Rounds(800)) {
        // The log grows with the game's running time and would otherwise count as memory that the
        // game holds.
        game.log.Clear();
        for (std::int64_t frame = 0; frame < frames; ++frame) {
            game.Frames();
            game.World().Part<Engine::Screen>().Picture();
        }
        malloc_trim(0);
        // The heap's blocks in use and the large blocks that glibc maps separately are different
        // fields, so both are added. The result is in millions of bytes.
        return static_cast<double>(mallinfo2().uordblks + mallinfo2().hblkhd) / 1e6;
    };
    // Battles are cut to 20 seconds in the database, so that ten of them fit into one run.
    WholeClient game({.sql = "UPDATE battles SET battle_time = '20s'", .robotsFight = true});
    game.EnterHall();
    game.Play("wait 3");
    state.counters["hall"] = held(game);
    int count = 0;
    for (auto _ : state) {
        PlayerData::Instance().BattleId = 201;
        ServiceUtil::Queue(1, 201);
        // The instance is null until there is a battle, so it is tested before its GameStart is
        // read.
        game.Until([] { return BattleManager::Instance && BattleManager::Instance->GameStart; }, 90s);
        game.Play("wait 10");
        // Taken during the first battle only, and over 60 frames instead of the default, as the
        // battle is short.
        if (count == 0) state.counters["battle"] = held(game, 60);
        // Leads from the end of the battle through its closing screens back to the hall, so that
        // the next figure is taken in the same place as "hall" and can be compared with it.
        game.Play("tap continue within 60 \n wait emblem \n tap continue \n wait exit \n tap exit \n"
                  "wait log \"Scene MainUIScene\" within 60 \n wait 3");
        // The names run after1, after2 and so on. Figures that keep rising from one to the next
        // mean that something of each battle is kept.
        state.counters["after" + std::to_string(++count)] = held(game);
    }
}
BENCHMARK(MemoryOverBattles)->Unit(benchmark::kMillisecond)->Iterations(Rounds(10));

} // namespace
