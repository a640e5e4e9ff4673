/*
 * Writes a player's figures into the panel's texts, in two calls that don't touch each other's
 * fields: the profile, and the battles won, which can come later.
 */
#include "ui/player/profile/DataStatisticsPresenter.h"

#include <string>

#include "data/config/ConfigManager.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/player/profile/ProfileTexts.h"

namespace Client::UI::GrowthRoad {

void DataStatisticsPresenter::SetPlayerData(const Pb::PbPlayerData& player) {
    const Pb::PlayerInfo& info = player.info();
    playerHeadImg->SetSprite(ClientUtil::GetAvatarSprite(info.avatar()));
    playerNameTxt->SetText(info.name());
    // The level shown is worked out from the experience by the config tables.
    playerLvTxt->SetText(std::to_string(ConfigManager::Instance()->GetPlayerRank(info.experience())));
    groupNameTxt->SetText(GroupNameOf(info));
    createAtTxt->SetText(JoinedOn(player.created_at()));
    maxCupTxt->SetText(std::to_string(player.most_cups()));
}

// Each call replaces the former figures; nothing is added up here.
void DataStatisticsPresenter::SetPlayerWinData(std::int32_t survival, std::int32_t hunt, std::int32_t base) {
    SurvivalCupTxt->SetText(std::to_string(survival));
    huntModeCupTxt->SetText(std::to_string(hunt));
    baseModeCupTxt->SetText(std::to_string(base));
}

} // namespace Client::UI::GrowthRoad
