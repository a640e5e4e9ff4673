// Lets the computer fight whole battles of the game tables, and tells how every tank fared and who hit whom.
//   fight_battles [--seeds N] [--first SEED] [--jobs N] [--beginner] [--trouble PLAYERS]
//                 [--logs FOLDER] [BATTLE...]
// Without battle numbers it takes all battles but the training. The player has fought many battles; a
// beginner has only the training behind him. Each battle runs in a process of its own, with tanks of its own.
//
// With --trouble, several players fight together whose connections, phones and programs fail at random. Then
// it tells what was wrong on their screens.

#include <algorithm>
#include <cstdlib>
#include <fstream>
#include <iostream>
#include <map>
#include <sstream>
#include <stdexcept>
#include <string>
#include <vector>

#include <sys/wait.h>
#include <unistd.h>

#include "engine/core/EngineLog.h"
#include "engine/core/Format.h"
#include "fixtures/GameTables.h"
#include "fixtures/TroubledBattle.h"
#include "fixtures/WatchedBattle.h"
#include "session/player/PlayerData.h"

namespace {

struct Run {
    std::int32_t battle, seed;
    PlayerKind player;
    std::int32_t troubled;      // players, 0 for an undisturbed battle
    std::filesystem::path logs; // their folder, if they are kept
};

float Longest(const WatchedBattle& battle, WatchedBattle::Spell WatchedBattle::Tank::* spell) {
    float longest = 0;
    for (const auto& [id, tank] : battle.Tanks())
        longest = std::max(longest, (tank.*spell).longest);
    return longest;
}

// How all tanks of a kind fared.
struct Kind {
    int shots = 0, hits = 0, kills = 0, deaths = 0, lived = 0;
    float leant = 0, wagged = 0; // seconds
};

// Writes four parts: the winner, a row of the table, a line for the kinds of tanks, and who hit whom with
// what went wrong.
void Fight(const Run& run, std::ostream& out) {
    std::ostringstream row, kinds;
    std::string trouble;
    std::int64_t winner = -1;
    {
        // The same seed would draw the same tanks for every battle.
        const auto seed = static_cast<std::uint64_t>(run.battle * 1000 + run.seed);
        WholeClient game({.player = run.player, .seed = seed, .robotsFight = true});
        WatchedBattle battle(game, run.battle);
        battle.Run();
        int shots = 0, hits = 0, fewest = 1'000'000, deaths = 0;
        for (const auto& [id, tank] : battle.Tanks()) {
            shots += tank.shots;
            hits += tank.hits;
            fewest = std::min(fewest, tank.shots);
            deaths += tank.deaths;
        }
        for (const auto& [name, kind] : battle.Kinds())
            kinds << name << ' ' << kind.shots << ' ' << kind.hits << ' ' << kind.kills << ' ' << kind.deaths
                  << ' ' << kind.lived << ' ' << kind.leaning.all << ' ' << kind.wagging.seconds << ' ';
        if (battle.Report()) winner = battle.Winner();
        trouble = battle.WhoHitWhom() + battle.Trouble();
        row << Engine::Format(
            "| {0} | {1} | {2} | {3} | {4} | {5} | {6} | {7} | {8} | {9} | {10:F1} | {11} |", run.battle,
            run.seed, winner < 0 ? "no end" : std::to_string(winner), battle.Seconds(), shots, fewest, hits,
            deaths, battle.Tanks().at(PlayerData::OwnId()).kills,
            Longest(battle, &WatchedBattle::Tank::stuck), Longest(battle, &WatchedBattle::Tank::leaning),
            Longest(battle, &WatchedBattle::Tank::outside));
    }
    if (testing::UnitTest::GetInstance()->Failed()) trouble += "an exception was logged\n";
    out << winner << '\n' << row.str() << '\n' << kinds.str() << '\n' << trouble;
}

// Writes the same four parts, of which the second and third are empty.
void MakeTrouble(const Run& run, std::ostream& out) {
    std::string wrong;
    {
        TroubledBattle battle(
            {.battle = run.battle, .players = run.troubled, .seed = static_cast<std::uint64_t>(run.seed)});
        wrong = battle.Run();
    }
    if (testing::UnitTest::GetInstance()->Failed()) wrong += "an exception was logged\n";
    out << (wrong.empty() ? "right" : "wrong") << "\n\n\n" << wrong;
}

// Writes the same four parts for a battle that failed.
void TellFailure(const Run& run, const std::filesystem::path& file, const std::string& what) {
    std::ofstream(file) << (run.troubled > 0 ? "wrong" : "-1") << "\n| " << run.battle << " | " << run.seed
                        << " | failed |\n\n"
                        << what << '\n';
}

pid_t StartProcess(const Run& run, const std::filesystem::path& file) {
    if (const pid_t process = fork()) return process;
    if (!run.logs.empty())
        Engine::EngineLog::SetFile(run.logs / Engine::Format("{0}-{1}.log", run.battle, run.seed));
    try {
        std::ofstream out(file);
        run.troubled > 0 ? MakeTrouble(run, out) : Fight(run, out);
    } catch (const std::exception& error) {
        TellFailure(run, file, error.what());
    }
    std::cout << std::flush;
    _exit(0);
}

std::vector<std::int32_t> AllBattles() {
    GameTables tables;
    std::vector<std::int32_t> found;
    for (const auto& battle : tables.Load().BattleConfigMgr->Battles)
        if (battle->ModeId() != BattleModeId::Newbie) found.push_back(battle->Id);
    return found;
}

void Print(const std::map<std::string, Kind>& kinds) {
    std::cout << "| tank | shots | hits | kills | deaths | kills a death | leant, s an hour | wagged, % |\n"
                 "|---|---|---|---|---|---|---|---|\n";
    for (const auto& [name, kind] : kinds) {
        const auto lived = static_cast<float>(std::max(kind.lived, 1));
        std::cout << Engine::Format("| {0} | {1} | {2} | {3} | {4} | {5:F2} | {6:F1} | {7:F1} |\n", name,
                                    kind.shots, kind.hits, kind.kills, kind.deaths,
                                    static_cast<double>(kind.kills) / std::max(kind.deaths, 1),
                                    3600 * kind.leant / lived, 100 * kind.wagged / lived);
    }
}

// Fights a few battles at a time. What each has written is printed in order when all are done, so that a
// table comes out. False when one of them failed or left a screen wrong.
bool FightAll(const std::vector<Run>& runs, int jobs) {
    const TemporaryFolder folder;
    const auto fileOf = [&](const Run& run) {
        return folder / (std::to_string(run.battle) + "-" + std::to_string(run.seed));
    };
    std::map<pid_t, const Run*> running;
    const auto awaitOne = [&] {
        int status = 0;
        const auto ended = running.find(wait(&status));
        if (ended == running.end()) return;
        const Run& run = *ended->second;
        if (WIFSIGNALED(status))
            TellFailure(run, fileOf(run), Engine::Format("it crashed with signal {0}", WTERMSIG(status)));
        else if (status != 0)
            TellFailure(run, fileOf(run), "it crashed");
        running.erase(ended);
    };
    for (const Run& run : runs) {
        if (std::ssize(running) == jobs) awaitOne();
        running[StartProcess(run, fileOf(run))] = &run;
    }
    while (!running.empty())
        awaitOne();

    const bool isTroubled = runs.front().troubled > 0;
    if (!isTroubled)
        std::cout << "| battle | seed | winner | seconds | shots | fewest of a tank | hits | deaths | "
                     "player's kills | stuck | leaning | outside |\n"
                     "|---|---|---|---|---|---|---|---|---|---|---|---|\n";
    std::string trouble;
    std::map<std::int32_t, std::map<std::string, int>> wins;
    std::map<std::string, Kind> kinds;
    bool isRight = true;
    for (const Run& run : runs) {
        std::ifstream file(fileOf(run));
        std::string winner, row, line;
        std::getline(file, winner);
        std::getline(file, row);
        ++wins[run.battle][winner];
        isRight &= !winner.empty() && winner != "wrong" && winner != "-1";
        if (!row.empty()) std::cout << row << '\n';
        std::getline(file, line);
        std::istringstream words(line);
        for (auto [name, now] = std::pair<std::string, Kind>(); words >> name >> now.shots >> now.hits >>
                                                                now.kills >> now.deaths >> now.lived >>
                                                                now.leant >> now.wagged;) {
            Kind& kind = kinds[name];
            kind.shots += now.shots;
            kind.hits += now.hits;
            kind.kills += now.kills;
            kind.deaths += now.deaths;
            kind.lived += now.lived;
            kind.leant += now.leant;
            kind.wagged += now.wagged;
        }
        while (std::getline(file, line))
            trouble += Engine::Format("{0}, seed {1}: {2}\n", run.battle, run.seed, line);
    }
    std::cout << '\n';
    if (!isTroubled) Print(kinds);
    std::cout << '\n' << trouble << '\n';
    for (const auto& [battle, sides] : wins) {
        std::cout << (isTroubled ? "Screens in " : "Wins in ") << battle << ':';
        for (const auto& [side, count] : sides)
            std::cout << (isTroubled ? " " : " side ") << side << ": " << count;
        std::cout << '\n';
    }
    return isRight;
}

constexpr char kUse[] =
    "fight_battles [--seeds N] [--first SEED] [--jobs N] [--beginner] [--trouble PLAYERS] "
    "[--logs FOLDER] [BATTLE...]\n";

} // namespace

int main(int argc, char** argv) {
    std::int32_t seeds = 3, first = 1, jobs = 1, troubled = 0;
    PlayerKind player = PlayerKind::Veteran;
    std::vector<std::int32_t> battles;
    std::filesystem::path logs;
    for (int i = 1; i < argc; ++i) {
        const std::string word = argv[i];
        const bool hasValue = i + 1 < argc;
        if (word == "--seeds" && hasValue)
            seeds = std::atoi(argv[++i]);
        else if (word == "--first" && hasValue)
            first = std::atoi(argv[++i]);
        else if (word == "--logs" && hasValue)
            logs = argv[++i];
        else if (word == "--trouble" && hasValue)
            troubled = std::atoi(argv[++i]);
        else if (word == "--jobs" && hasValue)
            jobs = std::atoi(argv[++i]);
        else if (word == "--beginner")
            player = PlayerKind::Trained;
        else if (const int battle = std::atoi(word.c_str()); battle > 0)
            battles.push_back(battle);
        else {
            std::cerr << kUse;
            return word == "--help" ? 0 : 2;
        }
    }
    testing::InitGoogleTest(&argc, argv);
    Engine::EngineLog::SetEnabled(false);
    if (battles.empty()) battles = AllBattles();
    std::vector<Run> runs;
    for (const std::int32_t battle : battles)
        for (std::int32_t seed = first; seed < first + seeds; ++seed)
            runs.push_back({battle, seed, player, troubled, logs});
    return FightAll(runs, jobs) ? 0 : 1;
}
