/*
 * Fills the card of one waiting player from a MatchedPlayer, with the tank's names taken from the
 * configuration tables.
 */
#include "ui/match/matching/MatchIconPresenter.h"

#include "data/config/ConfigManager.h"
#include "engine/draw/TextLayout.h"
#include "engine/scene/Object.h"
#include "session/player/PlayerData.h"
#include "ui/battle/panels/TeamMark.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Match {

void MatchIconPresenter::ShowPlayer(const MatchedPlayer& player) {
    const bool isOwn = player.id == PlayerData::OwnId();
    // The name is escaped before the colour is wrapped around it, so markup typed into a name is
    // shown as text.
    playerNameTxt->SetText(
        ClientUtil::SetTextColor(isOwn ? "ffd963" : "ffffff", Engine::TextLayout::Escaped(player.name)));
    headImg->SetSprite(ClientUtil::GetAvatarSprite(player.avatar));
    // Swapped on purpose of order: teamArr holds member before leader, while the leader's sprite
    // is passed first here.
    Battle::TeamMark::Show(teamImg, {teamArr.at(1), teamArr.at(0)}, player.id);
    tankLvTxt->SetText(std::to_string(player.tank.level()));
    tankCupsTxt->SetText(std::to_string(player.tank.cups()));
    const ConfigManager& tables = *ConfigManager::Instance();
    const Ptr<TankPrototype> tank = tables.GetTank(player.tank.tank_id());
    // The name depends on the level as well; a tank that the tables lack gets an empty one.
    tankNameTxt->SetText(tank ? tables.GetLocalization(tank->GetI18NName(player.tank.level())) : "");
}

} // namespace Client::UI::Match
