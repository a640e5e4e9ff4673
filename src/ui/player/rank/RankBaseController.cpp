/*
 * Holds what the tabs of the leaderboards share: the period and menu they show, the request for a
 * board and the check of its answer. FlushRankData comes first, because both GetRank and BoardOf
 * use the period it stores.
 */
#include "ui/player/rank/RankBaseController.h"

#include <map>

#include "data/config/ConfigManager.h"
#include "engine/scene/Object.h"
#include "session/service/OnlineManager.h"
#include "session/service/ServiceUtil.h"

void RankBaseController::FlushRankData(std::int32_t, const MenuType& menu, Pb::RankRefreshType refresh) {
    // Only the address is kept, so the menu must outlive its use by the tab.
    menuType = &menu;
    refreshType = refresh;
}

bool RankBaseController::GetRank(Pb::RankDataType kind, Pb::RankObjectType who, std::int32_t tankId) const {
    const std::int32_t rankId = ConfigManager::Instance()->RankConfigMgr->GetRankId(kind, who, refreshType);
    if (rankId != 0) ServiceUtil::GetRank(rankId, tankId);
    // An id of 0 means that the tables have no such board. Nothing is sent then, and the caller
    // learns that it needn't wait.
    return IsPending(rankId != 0);
}

bool RankBaseController::IsPending(bool wasAsked) { return wasAsked && OnlineManager::IsConnected(); }

Ptr<RankPrototype> RankBaseController::BoardOf(const NotificationArgs& args, Pb::RankDataType kind) const {
    // The second argument of the notification is the id of the board that has come.
    const Ptr<RankPrototype> board =
        ConfigManager::Instance()->RankConfigMgr->GetRankPrototype(args.at(1).As<std::int32_t>());
    return board && board->DataType == kind && board->RefreshType == refreshType ? board : nullptr;
}

bool RankBaseController::IsShown() const { return GetObject()->IsActiveInScene(); }

std::optional<Pb::RankObjectType> RankBaseController::ChosenBy(const std::string& command) {
    static const std::map<std::string, Pb::RankObjectType> choices{
        {"FullService", Pb::GlobalType}, {"Friend", Pb::FirendType}, {"Group", Pb::GroupType}};
    const auto choice = choices.find(command);
    return choice == choices.end() ? std::nullopt : std::optional(choice->second);
}
