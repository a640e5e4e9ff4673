#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "data/records/ranks/LeaderboardRecords.h"
#include "foundation/events/NotificationCenter.h"
#include "proto/rank.pb.h"
#include "ui/framework/MenuType.h"
#include "ui/framework/PanelScript.h"

// A tab of the leaderboards, for one kind of ranking.
class RankBaseController : public Client::UI::PanelScript {
public:
    // Shows the tab. "tankId" is the tank with which the tab of tanks begins, 0 for the first.
    virtual void FlushRankData(std::int32_t tankId, const MenuType& menu, Pb::RankRefreshType refresh);
    virtual std::int32_t ShownTank() const { return 0; }

protected:
    // Asks for a leaderboard. False when it won't come: the tables lack it, or there is no connection.
    bool GetRank(Pb::RankDataType kind, Pb::RankObjectType who, std::int32_t tankId = 0) const;
    // Whether an answer can be expected: something was asked for, and there is a connection.
    static bool IsPending(bool wasAsked);
    // For "GetRankDataSuccess": which leaderboard has come. None when it is not of this kind, or of another
    // period, because the player has gone on since he asked.
    Ptr<RankPrototype> BoardOf(const NotificationArgs& args, Pb::RankDataType kind) const;
    bool IsShown() const;
    // The players whose ranking a button of the presenter has chosen; none for another command.
    static std::optional<Pb::RankObjectType> ChosenBy(const std::string& command);

    Pb::RankRefreshType refreshType = Pb::SeasonType;
    const MenuType* menuType = &MenuType::Rank;
};
