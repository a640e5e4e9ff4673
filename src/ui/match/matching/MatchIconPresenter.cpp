#include "ui/match/matching/MatchIconPresenter.h"

#include "data/config/ConfigManager.h"
#include "engine/draw/TextLayout.h"
#include "engine/scene/Object.h"
#include "session/player/PlayerData.h"
#include "session/player/team/TeamData.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Match {

void MatchIconPresenter::ShowPlayer(const MatchedPlayer& player) {
    const bool isOwn = player.id == PlayerData::OwnId();
    playerNameTxt->SetText(
        ClientUtil::SetTextColor(isOwn ? "ffd963" : "ffffff", Engine::TextLayout::Escaped(player.name)));
    headImg->SetSprite(ClientUtil::GetAvatarSprite(player.avatar));
    ShowTeam(player.id);
    tankLvTxt->SetText(std::to_string(player.tank.level()));
    tankCupsTxt->SetText(std::to_string(player.tank.cups()));
    if (const Ptr<TankPrototype> tank = ConfigManager::Instance()->GetTank(player.tank.tank_id()))
        tankNameTxt->SetText(
            ConfigManager::Instance()->GetLocalization(tank->GetI18NName(player.tank.level())));
}

void MatchIconPresenter::ShowTeam(std::int64_t playerId) {
    const TeamData& team = *PlayerData::Instance().TeamData;
    const bool isMember = PlayerData::Instance().Info()->has_joined_team() && team.GetPbTeamMember(playerId);
    teamImg->GetObject()->SetActive(isMember);
    if (!isMember) return;
    teamImg->SetSprite(teamArr.at(team.LeaderMember()->id() == playerId ? 1 : 0));
    teamImg->SetNativeSize();
}

} // namespace Client::UI::Match
