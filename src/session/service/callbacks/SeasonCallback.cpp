/*
 * Turns answers about the season into changes of the player's season data and posts events for the
 * screens. Where an answer only confirms, what was claimed is read from the request that it
 * belongs to. Refused treats some errors as a late success, so that rewards claimed earlier get
 * their marks here as well.
 */
#include "session/service/callbacks/SeasonCallback.h"

#include "data/records/ErrorCode.h"
#include "session/player/season/SeasonData.h"

namespace Assets::Scripts::Service::Callbacks {

void SeasonCallback::GetSeason(const Ptr<Pb::GetSeasonResponse>& response) {
    // The season is a part of the response, so the pointer is made from both: the response as the
    // owner and the address of the season in it.
    if (Has(response) && response->has_season())
        Player().SeasonData->ResetSeason({response, response->mutable_season()});
    // Posted even if no season came, so that a listener learns that the request is over.
    Post("OnRequestSeasonSuccess");
}

void SeasonCallback::ReceiveBattlePassReward(const Ptr<Pb::BattlePassRewardResponse>& response) {
    // Without items the level isn't marked as claimed and no event goes out.
    if (!Has(response) || response->show_items().items().empty()) return;
    ShowRewardsOf(response);
    if (const auto request = Request<Pb::BattlePassRewardRequest>())
        Player().SeasonData->SetPassRewardsInfo(request->premium_batle_pass(), request->level());
    Post("ReceiveBattlePassRewardSuccess");
}

// The answer stays unread, which lets Refused pass null.
void SeasonCallback::BuyPremiumBattlePass(const Ptr<Pb::SimpleResponse>&) {
    Player().SeasonData->BuyPremiumPassRewardsSuccess();
    Post("BuyPremiumBattlePassSuccess");
}

void SeasonCallback::BuyBattlePassLevel(const Ptr<Pb::SimpleResponse>&) { Post("BuyBattlePassLevelSuccess"); }

void SeasonCallback::ReceiveTaskCountReward(const Ptr<Pb::TaskCountRewardResponse>&) {
    if (const auto request = Request<Pb::TaskCountRewardRequest>())
        Player().SeasonData->GetExtraAwardSuccess(request->week_of_season(), request->index(),
                                                  request->task_type());
    Post("GetTaskAwardSuccess");
}

// The response itself lists what was claimed, so no request is needed. An empty list of items only
// skips the display at the end, and the marks are set all the same.
void SeasonCallback::OneClickReceive(const Ptr<Pb::SeasonOneClickResponse>& response) {
    if (!Has(response)) return;
    SeasonData& season = *Player().SeasonData;
    for (const std::int32_t id : response->task_ids())
        season.SetSeasonTaskStatue(id);
    for (const auto& count : response->task_counts())
        season.SetExtraAwardSuccess(count.week_of_season(), count.index(), count.task_type());
    Post("OneClickReceiveSuccess");
    if (!response->show_items().items().empty()) ShowRewardsOf(response);
}

void SeasonCallback::OneClickBattlePass(const Ptr<Pb::SeasonOneClickPassResponse>& response) {
    // A missing answer doesn't end the method as it does in OneClickReceive, because the loop over
    // the levels below is still to run.
    const auto given = OrEmpty(response);
    if (!given->show_items().items().empty()) ShowRewardsOf(given);
    SeasonData& season = *Player().SeasonData;
    for (const std::int32_t level : given->standard_rewards())
        season.SetPassRewardsInfo(false, level);
    for (const std::int32_t level : given->premium_rewards())
        season.SetPassRewardsInfo(true, level);
    // All levels up to the current one are claimed now, also those whose answer was lost.
    for (std::int32_t level = season.GetSeasonLevel(eSeasonType::SeasonAward); level > 0; --level) {
        // At level 3 this marks 3, 2 and 1, and at level 0 nothing. Levels that the answer named
        // are marked a second time.
        season.SetPassRewardsInfo(false, level);
        if (season.isBuyPremium()) season.SetPassRewardsInfo(true, level);
    }
    Post("ReceiveBattlePassRewardSuccess");
}

// The player has it already, and only the answer that said so was lost.
void SeasonCallback::Refused(const std::string& command) {
    if (Packet->Error == ErrorCode::ErrAlreadyHasPremiumBattlePass) BuyPremiumBattlePass(nullptr);
    if (Packet->Error == ErrorCode::ErrSeasonTaskCountRewarded) ReceiveTaskCountReward(nullptr);
    // Unlike the two codes above, this one is tied to a command, since the request is read as a
    // BattlePassRewardRequest below.
    if (Packet->Error != ErrorCode::ErrAlreadyRewarded || command != "ReceiveBattlePassReward") return;
    if (const auto request = Request<Pb::BattlePassRewardRequest>())
        Player().SeasonData->SetPassRewardsInfo(request->premium_batle_pass(), request->level());
    Post("ReceiveBattlePassRewardSuccess");
}

} // namespace Assets::Scripts::Service::Callbacks
