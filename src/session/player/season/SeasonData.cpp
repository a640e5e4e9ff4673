/*
 * Holds the current season, the player's progress in it and a copy of the season before, and
 * carries the player from one to the next. SetSeasonInfo takes the login data, after which
 * CheckSeasonIsReset compares the player's season with the running one and calls ResetSeason if
 * they differ. ResetSeason archives first, then clears pass, tasks and cups. The pass methods
 * answer for the current or the last season, depending on isCurrentSeason. The order matters,
 * because experience, cups and the premium flag live outside the archived message and are lost
 * once reset.
 */
#include "session/player/season/SeasonData.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "data/config/ConfigManager.h"
#include "data/records/Constants.h"
#include "foundation/events/NotificationCenter.h"
#include "foundation/logging/Log.h"
#include "foundation/timing/Date.h"
#include "session/player/PlayerData.h"
#include "session/player/PlayerRecords.h"
#include "session/service/OnlineManager.h"
#include "ui/hall/guide/GameTutorialManager.h"

using Client::GameTutorialManager;

namespace {

std::int32_t PassExperience() {
    // The pass experience is kept as an item count, not in the season data, and is 0 while there
    // are no items yet.
    const Ptr<ItemEntityData>& own = PlayerData::Instance().ItemEntities;
    return own ? own->GetItemCount(ItemId::BattlePassExp) : 0;
}

template <class Ids>
SeasonData::Levels ListOf(const Ids& levels) {
    return {levels.begin(), levels.end()};
}

bool Contains(const SeasonData::Levels& levels, std::int32_t level) {
    return std::ranges::find(levels, level) != levels.end();
}

Ptr<Pb::PlayerSeasonData> NewPlayerSeason(std::int32_t seasonId) {
    const auto season = MakePtr<Pb::PlayerSeasonData>();
    season->set_season_instance_id(seasonId);
    season->set_premium_batle_pass(false);
    return season;
}

} // namespace

// --- what the server tells

void SeasonData::SetSeasonInfo(const Ptr<Pb::SeasonInfo>& info) {
    // Even without a season the player's season data is kept: it shows whether a later season is new.
    if (info->has_season())
        season = {info, info->mutable_season()};
    else
        logger->Error("The login doesn't tell which season it is");
    // Past this line either the season or the player's data is there, so the season can be used
    // below when the data is missing.
    if (!season && !info->has_season_data()) return;
    playerSeasonData = info->has_season_data() ? Ptr<Pb::PlayerSeasonData>(info, info->mutable_season_data())
                                               : NewPlayerSeason(season->season_id());
    isBuyPremiumBatlePass = playerSeasonData->premium_batle_pass();
    // The claimed levels are copied out of the message, and later claims go into these copies
    // only.
    StandardPassRewards = ListOf(playerSeasonData->standard_pass_rewards());
    PremiumPassRewards = ListOf(playerSeasonData->premium_pass_rewards());
    TaskRewardeds = PartsOf(playerSeasonData, playerSeasonData->mutable_task_rewardeds());
}

void SeasonData::CheckSeasonIsReset() {
    // Equal ids mean that the player's data already belongs to the running season. Without either
    // side there is nothing to compare.
    if (!playerSeasonData || !season || playerSeasonData->season_instance_id() == season->season_id()) return;
    isPopUp = true;
    ResetSeason(season);
}

bool SeasonData::TakeRenewal() {
    if (!season) return false;
    const std::int64_t now = OnlineManager::ServerNowTimestamp();
    const Ptr<Pb::PlayerInfo> info = PlayerData::Instance().Info();
    // Without a refresh time it isn't known when the next season begins.
    const bool isOver = RefreshTime() > 0 && now >= season->end_at() && now >= RefreshTime();
    // A renewal is also due before the end if the player's info names another season than the one
    // held here.
    if (!isOver && (!info || info->season_id() == season->season_id())) return false;
    return renewal.Take(RefreshTime());
}

void SeasonData::ResetSeason(const Ptr<Pb::Season>& newSeason) {
    // This must be worked out before the assignment of season and the new player data below, which
    // would make the ids equal.
    const bool isNew = !playerSeasonData || playerSeasonData->season_instance_id() != newSeason->season_id();
    if (isNew && season && playerSeasonData) ArchiveSeason();
    season = newSeason;
    PlayerData& player = PlayerData::Instance();
    if (!isNew) {
        // The same season came again. Bringing the info's id into line keeps TakeRenewal from
        // seeing a difference and asking once more.
        if (const Ptr<Pb::PlayerInfo> info = player.Info()) info->set_season_id(season->season_id());
        return;
    }

    // ArchiveSeason has read this count by now. Moved up, the archived season would show no
    // experience.
    player.SetItemValue(ItemId::BattlePassExp, 0);
    // A new object is put in place instead of clearing the old one, because lastPlayerSeason may
    // now point to the old one.
    playerSeasonData = NewPlayerSeason(season->season_id());
    isBuyPremiumBatlePass = false;
    StandardPassRewards.clear();
    PremiumPassRewards.clear();
    taskDic.Clear();
    Tasks.clear();
    TaskRewardeds.clear();

    // Each tank's cups are noted before ResetTankCups changes them. CupsAtSeasonEnd reads them
    // from here.
    lastCups.clear();
    for (const auto& [id, tank] : player.ItemEntities->TankDict())
        lastCups[id] = tank->Cups();
    // Rewards for which the player no longer has the cups can be won again.
    const std::int32_t cups = player.ResetTankCups();
    auto& rewarded = *player.ExtraData->mutable_growth_rewarded();
    rewarded.erase(std::remove_if(rewarded.begin(), rewarded.end(),
                                  [&](std::int32_t id) {
                                      const auto growth = ConfigManager::Instance()->GetGrowthPrototype(id);
                                      // If the reset returns 400, a reward that needs 500 cups is
                                      // removed from the claimed ones and one that needs 400
                                      // stays. An id without a configuration entry stays too.
                                      return growth && growth->Cups > cups;
                                  }),
                   rewarded.end());
}

// To be called before anything of the old season is reset.
void SeasonData::ArchiveSeason() {
    // Stands before the check of the gap, so the honour is kept even when the season itself isn't
    // archived.
    seasonHonorPoint = GetTankTotleHonor();
    // When a season ends during play, season is still the old one and the gap is 0. After a login
    // it is already the new one: 12 against the player's 11 gives 1. A player whose data is from
    // season 9 gets 3, and that season isn't kept as the last one.
    const std::int64_t gap = std::int64_t{season->season_id()} - playerSeasonData->season_instance_id();
    if (std::abs(gap) > 1) return;
    lastPlayerSeason = playerSeasonData;
    lastStandardPassRewards = StandardPassRewards;
    lastPremiumPassRewards = PremiumPassRewards;
    // The purchase and the experience are kept up to date outside the message, so they are written
    // into it here. IsBuyPremium and GetSeasonLevel read them from it for the last season.
    lastPlayerSeason->set_premium_batle_pass(isBuyPremiumBatlePass);
    lastPlayerSeason->set_battle_exp(PassExperience());
}

// Replaces the local archive with the server's. The notification goes out last, when the reward
// lists are filled, and not at all if the archive has no season data.
void SeasonData::RecovedLastSeasonData(const Ptr<Pb::PbSeasonArchive>& archive) {
    if (!archive || !archive->has_season_data()) return;
    lastPlayerSeason = {archive, archive->mutable_season_data()};
    lastStandardPassRewards = ListOf(lastPlayerSeason->standard_pass_rewards());
    lastPremiumPassRewards = ListOf(lastPlayerSeason->premium_pass_rewards());
    NotificationCenter::DefaultCenter().PostNotification("OnRequestSeasonSuccess");
}

// --- the pass

void SeasonData::SetPassRewardsInfo(bool isPremium, std::int32_t level) {
    Levels& standard = isCurrentSeason ? StandardPassRewards : lastStandardPassRewards;
    Levels& premium = isCurrentSeason ? PremiumPassRewards : lastPremiumPassRewards;
    Levels& claimed = isPremium ? premium : standard;
    // A level is entered once, however often its claim is reported.
    if (!Contains(claimed, level)) claimed.push_back(level);
}

bool SeasonData::IsGetStandardPassRewards(std::int32_t level) const {
    return Contains(isCurrentSeason ? StandardPassRewards : lastStandardPassRewards, level);
}

bool SeasonData::IsGetPremiumPassRewards(std::int32_t level) const {
    return Contains(isCurrentSeason ? PremiumPassRewards : lastPremiumPassRewards, level);
}

// May be none, for instance when the last season is chosen but was never archived or fetched.
const Ptr<Pb::PlayerSeasonData>& SeasonData::PlayerSeason() const {
    return isCurrentSeason ? playerSeasonData : lastPlayerSeason;
}

const Ptr<Pb::PlayerSeasonData>& SeasonData::GetPlayerSeason(eSeasonType type) const {
    // Only the award type follows isCurrentSeason. Other types mean the running season.
    return type == eSeasonType::SeasonAward ? PlayerSeason() : playerSeasonData;
}

bool SeasonData::isBuyPremium() const { return IsBuyPremium(eSeasonType::SeasonAward); }

bool SeasonData::IsBuyPremium(eSeasonType type) const {
    if (type != eSeasonType::SeasonAward || isCurrentSeason) return isBuyPremiumBatlePass;
    return lastPlayerSeason && lastPlayerSeason->premium_batle_pass();
}

std::int32_t SeasonData::SeasonLevel() const {
    // The level isn't stored but derived from the experience, so it changes as soon as the item
    // count does.
    return playerSeasonData ? ConfigManager::Instance()->SeasonConfigMgr->GetSeasonPassLevel(PassExperience())
                            : 0;
}

std::int32_t SeasonData::GetSeasonLevel(eSeasonType type) const {
    if (type == eSeasonType::SeasonTask || isCurrentSeason) return SeasonLevel();
    return lastPlayerSeason ? ConfigManager::Instance()->SeasonConfigMgr->GetSeasonPassLevel(
                                  lastPlayerSeason->battle_exp())
                            : 0;
}

std::int32_t SeasonData::SeasonId() const {
    return PlayerSeason() ? PlayerSeason()->season_instance_id() : 0;
}

bool SeasonData::isMaxLevel() const {
    const auto& levels = ConfigManager::Instance()->SeasonConfigMgr->BattlePassLevels;
    // Compares with the last row, so the rows have to be in ascending order of level.
    return playerSeasonData && !levels.empty() && SeasonLevel() >= levels.back()->Level;
}

std::int32_t SeasonData::MaxWeek() const {
    if (!season) return 0;
    const auto length =
        static_cast<float>(Date::WithinCalendar(season->end_at()) - Date::WithinCalendar(season->start_at()));
    // A week that has only begun counts as a whole one: 30 days are 4.29 weeks and give 5, while
    // 28 days give exactly 4.
    return static_cast<std::int32_t>(std::ceil(length / static_cast<float>(Constants::WeekMillisecond)));
}

// --- honour

std::int32_t SeasonData::GetTankTotleHonor() const {
    std::int32_t honor = 0;
    // Points are looked up tank by tank and then added. Looking up the sum of all cups could give
    // another result.
    for (const auto& [id, tank] : PlayerData::Instance().ItemEntities->TankDict())
        honor += ConfigManager::Instance()->SeasonConfigMgr->GetHonorPoint(tank->Cups());
    return honor;
}

std::int32_t SeasonData::CupsAtSeasonEnd(std::int32_t tankId) const {
    const auto found = lastCups.find(tankId);
    // Tanks without an entry, such as those won since the reset, fall back on their present cups.
    // A tank the player doesn't own gives 0.
    if (found != lastCups.end()) return found->second;
    const Ptr<TankEntity> tank = PlayerData::Instance().ItemEntities->GetTank(tankId);
    return tank ? tank->Cups() : 0;
}

bool SeasonData::CheckSeasonHonorAwardIsPopUp() const {
    // CheckSeasonIsReset raises isPopUp. The window also waits until no tutorial step is running,
    // and a total honour of 0 keeps it closed.
    return isPopUp && IsCanEnterSeason() && !GameTutorialManager::CurrentStepProcessing() &&
           GetTankTotleHonor() >= 1;
}
