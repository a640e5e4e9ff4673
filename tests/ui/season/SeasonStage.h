/*
 * Gives the season's tests a signed-in player, a clock that stands still until it is moved, and a
 * log of requests. All times follow from one fixed moment: the clock is set while start is
 * initialised, and end and refresh are counted from there. The constructor's body runs after that
 * and can write them into the player's data. A test then calls Open, which keeps the panel that
 * Refresh works on.
 */
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "data/records/Constants.h"
#include "engine/core/Format.h"
#include "engine/ui/Text.h"
#include "session/player/fixture/Requests.h"
#include "session/player/fixture/SignedIn.h"
#include "session/player/season/SeasonData.h"
#include "ui/framework/MenuBaseController.h"

// A player at level 10 in the third week of season 2, a Saturday, and a tab of the season's menu.
class SeasonStage : public SignedIn {
protected:
    SeasonStage() {
        SignInWith("");
        Own(ItemId::Credits, 1000);
    }

    // Signs the player in with more of his season's data.
    void SignInWith(const std::string& mine, const std::string& more = "") {
        // Doubled braces come out as single ones. What is in mine lands inside the record of
        // season 2, what is in more beside the season's data.
        SignIn(Engine::Format(
            "season_data {{ season {{ season_id: 2 start_at: {0} end_at: {1} refresh_at: {2} }}"
            " season_data {{ season_instance_id: 2 {3} }} }}"
            " player_data {{ info {{ season_id: 2 }} }} {4}",
            start, end, refresh, mine, more));
        // Every sign-in sets this, so a test that needs another amount calls Own afterwards.
        Own(ItemId::BattlePassExp, 900);
    }
    void Open(const char* path) {
        panel = stage.Open(path);
        Refresh();
    }
    void Refresh() {
        Client::UI::Arguments none;
        panel->Get<Client::UI::MenuBaseController>()->Refresh(none);
        stage.Step(2);
    }
    // The requests of this kind since the last call.
    std::vector<std::string> Sent(const std::string& command) {
        // This empties the log, so requests of other kinds are lost to later calls.
        std::vector<std::string> lines = requests.Take();
        std::erase_if(lines, [&](const std::string& line) { return !line.starts_with(command); });
        return lines;
    }
    void Seconds(int count) {
        // 30 steps of 33 ms are 990 ms, slightly less than a second.
        for (int i = 0; i < count * 30; ++i) {
            clock.Advance(33);
            stage.Step();
        }
    }

    std::int64_t SetDate(std::int64_t date) {
        clock.SetUtc(date);
        return date;
    }
    bool IsOpened(const char* menu) { return static_cast<bool>(stage.canvas->ActiveDescendant(menu)); }

    SeasonData& Season() { return *Player().SeasonData; }

    static constexpr std::int64_t day = Constants::DayMilliSeconds;
    // Fifteen days before the clock's time. It must stand before end and refresh, which are
    // initialised from it.
    const std::int64_t start = SetDate(1'799'488'800'000) - 2 * Constants::WeekMillisecond - day;
    const std::int64_t end = start + 8 * Constants::WeekMillisecond;
    const std::int64_t refresh = end + day;
    Requests requests;
};
