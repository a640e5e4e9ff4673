#pragma once

#include <cstdint>
#include <vector>

#include "data/config/RecordLists.h"
#include "data/records/ranks/LeaderboardRecords.h"
#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/player/rank/RankBaseController.h"
#include "ui/player/rank/RankBasePresenter.h"
#include "ui/player/rank/RankMainPresenter.h"

namespace Client::UI::Rank {

// The leaderboards of one period; each period is a menu of its own with this panel. It may be opened with
// what is ranked (Pb::RankDataType), a tank's id, and who is ranked (Pb::RankObjectType).
class RankMainController : public PanelController<RankMainPresenter, MenuBaseController> {
public:
    void Initialize() override;
    void Refresh(Arguments& args) override;
    std::optional<Arguments> WayBack() const override;
    void Hide() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    void FlushActiveUI(Pb::RankDataType type, std::int32_t tankId);
    void SetUIActive(Pb::RankDataType type);
    Engine::Ref<RankBaseController> GetRankBaseController(Pb::RankDataType type) const;
    Engine::Ref<RankBasePresenter> PeopleOf(Pb::RankDataType type) const; // none for army groups
    static Pb::RankRefreshType GetRankRefreshType(const MenuType& menu);
    static std::vector<Pb::RankDataType> GetRankDataOpenTypes(Pb::RankRefreshType refresh);
    static bool ChecktRanksByDataType(Pb::RankDataType type, const RecordList<RankPrototype>& boards);

    void OnMainMenuChanged(NotificationArgs& args);
    void HideShare() { Presenter().SetShareObjActive(false); }
    void ShowShare();
    void ShowTab(Pb::RankDataType type) { FlushActiveUI(type, 0); }
    void Share();

    Engine::Ref<RankBaseController> TotleCupsRank, SeasonLevelRank, GroupRank, TankRank;
    const MenuType* menuType = &MenuType::Rank;
    Pb::RankRefreshType refreshType = Pb::SeasonType;
    std::int64_t endOfDay = 0; // ms since 1970
};

} // namespace Client::UI::Rank
