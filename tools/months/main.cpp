// Plays some months for three players, who win 3, 5 and 7 to 8 of 10 battles, and tells how far they come and
// what they lack. So it shows what a changed number of the tables or services does to players.
//   live_months [--days N] [--battles N] [--tank ID] [--seed N]
// They fight 7 to 9 battles a day, upgrade the tank 2000 before all others, and end with a season.

#include <algorithm>
#include <cstdlib>
#include <iostream>
#include <sstream>
#include <string>

#include "data/records/Constants.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Format.h"
#include "fixtures/Career.h"
#include "fixtures/GameTables.h"
#include "localworld/world/Calendar.h"
#include "session/service/OnlineManager.h"

namespace {

std::string Join(const std::map<std::int32_t, int>& numbers) {
    std::string text;
    for (const auto& [key, number] : numbers)
        text += (text.empty() ? "" : ", ") + std::to_string(number);
    return text;
}

// Writes a row of the first table, and some rows of the second.
void Live(const Career::Habits& habits, int length, std::uint64_t seed, std::ostream& course,
          std::ostream& stocks) {
    Engine::ManualClock clock;
    const Engine::ClockScope clockScope(clock);
    GameTables tables;
    tables.Load();
    clock.SetUtc(LocalWorld::CurrentSeason().end_at() - length * Constants::DayMilliSeconds);
    LocalWorld::World world(OnlineManager::GetProtocol());
    Career career(world, clock, habits, seed);
    career.Live(length);

    course << Engine::Format("| {0} | {1} | {2} | {3} | {4} |\n", habits.wins, habits.battles,
                             Join(career.slotsOpened), Join(career.passFull),
                             std::ranges::count(career.days, false, &Career::Day::isNew));
    int upgrades = 0;
    for (int number = 1; const Career::Day& day : career.days) {
        upgrades += day.upgrades;
        if (number == 14 || number % 30 == 0) {
            std::string own = " - | - | - |", others;
            for (const auto& [tank, stock] : day.tanks)
                if (tank == habits.tank)
                    own = Engine::Format(" {0} | {1}/{2} | {3}/{4} |", stock.level, stock.parts,
                                         stock.partsNeeded, stock.gold, stock.price);
                else
                    others += Engine::Format(" {0}/{1}", stock.parts, stock.partsNeeded);
            stocks << Engine::Format("| {0} | {1} | {2} |", habits.wins, number, upgrades) << own << others
                   << " |\n";
        }
        ++number;
    }
}

} // namespace

int main(int count, char** arguments) {
    int days = 90, battles = 0, seed = 1;
    Career::Habits habits;
    for (int i = 1; i < count; i += 2) {
        const std::string name = arguments[i];
        const int value = i + 1 < count ? std::atoi(arguments[i + 1]) : 0;
        int* const option = name == "--days"      ? &days
                            : name == "--battles" ? &battles
                            : name == "--tank"    ? &habits.tank
                            : name == "--seed"    ? &seed
                                                  : nullptr;
        if (!option || value <= 0) {
            std::cerr << "live_months [--days N] [--battles N] [--tank ID] [--seed N]\n";
            return name == "--help" ? 0 : 2;
        }
        *option = value;
    }
    Engine::EngineLog::SetEnabled(false);
    std::ostringstream stocks;
    std::cout << "| wins | battles a day | modes open on day | pass full on day of a season | days without "
                 "anything new |\n|---|---|---|---|---|\n";
    for (const auto& [wins, usual] : {std::pair{0.3, 7}, std::pair{0.5, 8}, std::pair{0.75, 9}}) {
        habits.wins = wins;
        habits.battles = battles ? battles : usual;
        Live(habits, days, static_cast<std::uint64_t>(seed), std::cout, stocks);
    }
    std::cout << "\n| wins | day | upgrades | level | parts for the next | gold | parts of other tanks |\n"
                 "|---|---|---|---|---|---|---|\n"
              << stocks.str();
    return 0;
}
