#pragma once

#include <cstdint>

#include "session/player/rank/PlayerRankData.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListView.h"
#include "ui/player/rank/RankBaseController.h"
#include "ui/player/rank/SeasonLevelRankPresenter.h"
#include "ui/social/friend/FriendIconController.h"

namespace Client::UI::Rank {

// How far players have come in the season's pass. The server ranks their experience, the rows show the level.
class SeasonLevelRankController : public PanelController<SeasonLevelRankPresenter, RankBaseController> {
public:
    void Initialize() override;
    void FlushRankData(std::int32_t tankId, const MenuType& menu, Pb::RankRefreshType refresh) override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    using Ranks = PlayerRankData::Ranks;

    void CreateSeasonLevelRankIcon(Pb::RankObjectType who);

    // Show what is stored, or ask for it.
    void InitFullService();
    void InitFriendCupsRank();
    void InitGroupSeasonRank();

    void CreateFullServiceIcon(Ranks& ranks);
    void CreateFriendCupsRank(Ranks& ranks);
    void CreateGroupIcon(Ranks& ranks);
    void CreateSeasonIcon(Ranks& ranks);
    void SetSeasonLevel(std::int32_t place);

    void GetRankDataSuccess(NotificationArgs& args);
    void UpdateLinkedPlayers();

    Engine::Ref<QRVListView::IUListView> groupListView;   // for all, for friends and for the army group
    Engine::Ref<Friend::FriendIconController> friendIcon; // the player's own line
    Pb::RankObjectType curSeasonLevelType = Pb::GlobalType, listedType = Pb::GlobalType;
};

} // namespace Client::UI::Rank
