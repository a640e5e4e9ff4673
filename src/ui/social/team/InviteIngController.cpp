/*
 * Fills the cell of a player whose answer is awaited. It keeps the id with the callback, because a
 * press on close hands that id to the callback.
 */
#include "ui/social/team/InviteIngController.h"

#include "engine/ui/Phrases.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Team {

void InviteIngController::SetPlayerName(const Pb::PbPlayerProfile& player, const std::string& titleKey,
                                        const Close& close) {
    playerId = player.id();
    closeFunc = close;
    nameTxt->SetText(player.name());
    titleTxt->SetText(Engine::Phrases::Get(titleKey));
    tankCupsTxt->SetText(std::to_string(player.cups()));
    headIcon->SetSprite(ClientUtil::GetAvatarSprite(player.avatar()));
}

} // namespace Client::UI::Team
