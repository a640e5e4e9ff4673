#pragma once

#include <cstdint>

#include "session/player/rank/PlayerRankData.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListView.h"
#include "ui/player/rank/GroupRankPresenter.h"
#include "ui/player/rank/RankBaseController.h"
#include "ui/social/group/GroupIconController.h"

namespace Client::UI::Rank {

// The leaderboard of army groups, by their cups.
class GroupRankController : public PanelController<GroupRankPresenter, RankBaseController> {
public:
    void Initialize() override;
    void FlushRankData(std::int32_t tankId, const MenuType& menu, Pb::RankRefreshType refresh) override;

private:
    void CheckPlayerTankRank(); // shows what is stored, or asks for it
    bool SendFullServiceInfo() { return GetRank(Pb::GroupCups, Pb::GlobalType); }
    void CreateFullServiceIcon(const PlayerRankData::Ranks& groups);
    void ShowOwnGroup(const PlayerRankData::Ranks& groups);
    void GetRankDataSuccess(NotificationArgs& args);

    Engine::Ref<QRVListView::IUListView> listView;
    Engine::Ref<ArmyGroup::GroupIconController> groupIcon; // the player's own
};

} // namespace Client::UI::Rank
