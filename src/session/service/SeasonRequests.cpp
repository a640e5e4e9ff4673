// The requests of the ServiceUtil about what runs for a time: seasons, tasks, leaderboards and activities.

#include "data/config/ConfigManager.h"
#include "engine/core/Preferences.h"
#include "foundation/prefs/PreferenceKey.h"
#include "proto/activity.pb.h"
#include "proto/rank.pb.h"
#include "proto/season.pb.h"
#include "session/player/FriendData.h"
#include "session/player/PlayerData.h"
#include "session/player/group/GroupData.h"
#include "session/player/season/SeasonData.h"
#include "session/service/OpenPurchase.h"
#include "session/service/SendRequest.h"
#include "session/service/ServiceUtil.h"
#include "session/service/callbacks/ActivityCallback.h"
#include "session/service/callbacks/SeasonCallback.h"

namespace Assets::Scripts::Service {

// The ids narrow the board down to certain players: the group's members for a group board, the
// friends and the player himself for a friend board. For other board types the list stays empty
// and the request carries no ids. rankId has to be in the rank configuration, because its
// prototype is read straight away.
void ServiceUtil::GetRank(std::int32_t rankId, std::int32_t tankId) {
    const Ptr<RankPrototype> board = ConfigManager::Instance()->RankConfigMgr->GetRankPrototype(rankId);
    const PlayerData& player = PlayerData::Instance();
    // Season data may not be there yet, in which case 0 goes out as the season id.
    const Ptr<Pb::Season>& season = player.SeasonData->seasonData();
    std::vector<std::int64_t> ids;
    if (board->ObjectType == Pb::GroupType) {
        ids = player.GroupData->GetGroupPlayerIds();
    } else if (board->ObjectType == Pb::FirendType) {
        ids = player.FriendData->GetFriendData();
        // The own id goes into the local list only, so the stored friend list stays as it is.
        ids.push_back(player.Info()->id());
    }
    SendRequest<Pb::RankRequest>("Rank.GetRank", [&](auto& request) {
        request.set_rank_id(rankId);
        // The params have no names, so their order counts: season first, then tank. Season 7 with
        // tank 30 gives 7, 30, while tank 0 gives just 7.
        request.add_params(season ? season->season_id() : 0);
        if (tankId > 0) request.add_params(tankId);
        request.mutable_ids()->Assign(ids.begin(), ids.end());
    });
}

// Unlike GetRank, this takes the season from the caller's record and sends the tank even when it
// is 0, so there are two params each time. The player's id travels in the item_id field.
void ServiceUtil::GetItemRankRequest(std::int32_t rankId, const Pb::PlayerSeasonData& seasonId,
                                     std::int32_t tankId, std::int64_t playerid) {
    SendRequest<Pb::GetItemRankRequest>("Rank.GetItemRank", [&](auto& request) {
        request.set_rank_id(rankId);
        request.add_params(seasonId.season_instance_id());
        request.add_params(tankId);
        request.set_item_id(playerid);
    });
}

// While the season menu is closed to the player nothing is sent, and the caller isn't told.
void ServiceUtil::GetSeasonInfo() {
    if (IsOpen(MenuType::Season)) OnlineManager::RequestAsync("Season.GetSeason", nullptr);
}

// Tasks depend on the season menu too, not on a menu of their own.
void ServiceUtil::GetTaskInfo() {
    if (IsOpen(MenuType::Season)) OnlineManager::RequestAsync("Task.GetTaskInfo", nullptr);
}

void ServiceUtil::ReceiveBattlePassReward(bool PremiumBatlePass, std::int32_t level) {
    SendRequest<Pb::BattlePassRewardRequest>("Season.ReceiveBattlePassReward", [&](auto& request) {
        request.set_premium_batle_pass(PremiumBatlePass);
        request.set_level(level);
        // The season is the one the player's data holds when the request is filled, so callers
        // can't claim for another season here.
        request.set_season_id(PlayerData::Instance().SeasonData->SeasonId());
    });
}

// The purchase is entered before the request goes out, so it is already known when an answer
// arrives. Its function runs the season callback with null, as there is no server message to hand
// over.
void ServiceUtil::BuyPremiumBattlePass() {
    OpenPurchase::Instance().Begin("Season.BuyPremiumBattlePass",
                                   [] { Callbacks::SeasonCallback().BuyPremiumBattlePass(nullptr); });
    OnlineManager::RequestAsync("Season.BuyPremiumBattlePass", nullptr);
}

// Works like BuyPremiumBattlePass, but the level goes into the request only. The function given to
// Begin captures nothing, so it doesn't depend on this call's variables.
void ServiceUtil::BuyBattlePassLevel(std::int32_t level) {
    OpenPurchase::Instance().Begin("Season.BuyBattlePassLevel",
                                   [] { Callbacks::SeasonCallback().BuyBattlePassLevel(nullptr); });
    SendRequest<Pb::BuyBattlePassLevelRequest>("Season.BuyBattlePassLevel",
                                               [&](auto& request) { request.set_level(level); });
}

void ServiceUtil::GetExtraBoxAward(std::int32_t week, std::int32_t index, std::int32_t taskType) {
    SendRequest<Pb::TaskCountRewardRequest>("Season.ReceiveTaskCountReward", [&](auto& request) {
        request.set_task_type(taskType);
        request.set_week_of_season(week);
        request.set_index(index);
    });
}

// Here the caller names the season, whereas ReceiveBattlePassReward reads it from the player's
// data.
void ServiceUtil::OneClickBattlePass(std::int32_t seasonId) {
    SendRequest<Pb::PbInt32>("Season.OneClickBattlePass",
                             [&](auto& request) { request.set_value(seasonId); });
}

void ServiceUtil::SeasonTaskOneKeyGet() { OnlineManager::RequestAsync("Season.OneClickReceive", nullptr); }

void ServiceUtil::ReceiveTaskReward(std::int32_t val) {
    SendRequest<Pb::PbInt32>("Task.ReceiveTaskReward", [&](auto& request) { request.set_value(val); });
}

void ServiceUtil::GetActivityConfig() {
    SendRequest<Pb::PbActivityConfigRequest>("Activity.GetActivityConfig", [&](auto& request) {
        // Tells the service which activity version is stored on the device, or "0" if none has
        // been stored.
        request.set_version(Engine::Preferences::Current().GetText(PreferenceKey::ActivityVersion, "0"));
    });
}

void ServiceUtil::GetActivityReward(std::int32_t activityId, std::int32_t ActivitySubId) {
    SendRequest<Pb::ReceiveActivityRewardRequest>("Activity.ReceiveActivityReward", [&](auto& request) {
        request.set_activity_id(activityId);
        request.set_activity_sub_id(ActivitySubId);
    });
}

// Follows the same order as the battle pass purchases: enter first, then send.
void ServiceUtil::BuyGrowthFund() {
    OpenPurchase::Instance().Begin("Activity.BuyGrowthFund",
                                   [] { Callbacks::ActivityCallback().BuyGrowthFund(nullptr); });
    OnlineManager::RequestAsync("Activity.BuyGrowthFund", nullptr);
}

} // namespace Assets::Scripts::Service
