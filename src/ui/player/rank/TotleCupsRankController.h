#pragma once

#include <cstdint>

#include "session/player/rank/PlayerRankData.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListView.h"
#include "ui/player/rank/RankBaseController.h"
#include "ui/player/rank/TotleCupsRankPresenter.h"
#include "ui/social/friend/FriendIconController.h"

namespace Client::UI::Rank {

// The leaderboard of players, by their cups. Only the season ranks friends and the army group too.
class TotleCupsRankController : public PanelController<TotleCupsRankPresenter, RankBaseController> {
public:
    void Initialize() override;
    void FlushRankData(std::int32_t tankId, const MenuType& menu, Pb::RankRefreshType refresh) override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void CreateTotleCupsRankIcon(Pb::RankObjectType who);

    void InitFullService();
    bool SendFullServiceInfo() { return GetRank(Pb::PlayerCups, Pb::GlobalType); }
    void CreateFullServiceIcon(const PlayerRankData::Ranks& ranks);
    void CreateFriendCupsRank();
    void CreateGroupIcon();
    void FlushPlayerRank(std::int32_t place, std::int32_t cups); // place -1: not ranked; cups -1: his own

    void GetRankDataSuccess(NotificationArgs& args);
    void UpdateLinkedPlayers();

    Engine::Ref<QRVListView::IUListView> fullServiceListView, friendListView, groupListView;
    Engine::Ref<Friend::FriendIconController> friendIcon; // the player's own line
    Pb::RankObjectType selectRankType = Pb::GlobalType;
    bool IsPartake = true; // whether the player is in the ranking of all
};

} // namespace Client::UI::Rank
