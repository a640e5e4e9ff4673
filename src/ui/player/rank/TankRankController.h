#pragma once

#include <cstdint>

#include "engine/core/OrderedMap.h"
#include "session/player/rank/PlayerRankData.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListView.h"
#include "ui/player/rank/RankBaseController.h"
#include "ui/player/rank/TankRankIconController.h"
#include "ui/player/rank/TankRankPresenter.h"
#include "ui/social/friend/FriendIconController.h"

namespace Client::UI::Rank {

// The leaderboards of the cups that players won with a single tank.
class TankRankController : public PanelController<TankRankPresenter, RankBaseController> {
public:
    void Initialize() override;
    void FlushRankData(std::int32_t tankId, const MenuType& menu, Pb::RankRefreshType refresh) override;
    std::int32_t ShownTank() const override { return selectTankId; }
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    using Ranks = PlayerRankData::Ranks;

    // --- the choice of tanks

    static RecordList<TankPrototype> GetAllTankProts();
    void CreateTankHeadIcon(std::int32_t tankId); // 0 for the first
    void FlushTankHead(const Engine::Ref<TankRankIconController>& cell, const Ptr<TankPrototype>& tank);
    void OnTankIconClick(const Ptr<TankPrototype>& tank, const Engine::Ref<TankRankIconController>& cell);
    void SetTankData();
    void ScrollToBest(); // scrolls all lists to their start

    // --- the lists; null for one that was never fetched

    void CreateTankRankIcon(Pb::RankObjectType who);
    void InitFullServiceData(std::int32_t tankId);
    void InitFriendTankRank();
    void InitGroupTankRank();
    void CreateFullServiceIcon(const Ranks* ranks);
    void CreateFriendCupsRank(Ranks* ranks);
    void CreateGroupIcon(Ranks* ranks);

    void SetPlayerSelfIndex(const Ranks& ranks, std::int32_t cups); // cups below 0: as many as he has
    void CheckTankIsOwn(std::int32_t tankId);
    void HideOwnLine(); // also the note in its place

    void GetRankDataSuccess(NotificationArgs& args);
    void UpdateLinkedPlayers();

    Engine::Ref<QRVListView::IUListView> fullServiceListView, friendListView, groupListView;
    Engine::Ref<QRVListView::IUListView> tankListView;
    Engine::Ref<Friend::FriendIconController> friendIcon; // the player's own line
    Pb::RankObjectType tankRankType = Pb::GlobalType;
    OrderedMap<std::int64_t, bool> tankPartakeDic; // by tank: whether the player is in the ranking of all
    std::int32_t selectTankId = 0;
    Engine::Ref<TankRankIconController> tankRankIcon; // the cell that is marked
};

} // namespace Client::UI::Rank
