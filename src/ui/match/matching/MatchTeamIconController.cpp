/*
 * Switches a team place between a player's card and the empty sign, and passes drags on to the
 * tank model.
 */
#include "ui/match/matching/MatchTeamIconController.h"

#include "ui/helpers/ClientUtil.h"
#include "ui/match/matching/TeamTankModel.h"

namespace Client::UI::Match {

void MatchTeamIconController::ShowPlayer(const MatchedPlayer& player, std::int32_t stand) {
    // Kept apart from the card's position: a player without a team has card 0 but stand 1.
    index = stand;
    matchIconObj->SetActive(true);
    notMatchObj->SetActive(false);
    // Made at the first player and reused for later ones.
    if (!matchIcon)
        matchIcon = ClientUtil::Create("UI/Match/MatchIcon", matchIconObj)->Get<MatchIconController>();
    matchIcon->ShowPlayer(player);
}

void MatchTeamIconController::ShowNobody() {
    matchIconObj->SetActive(false);
    notMatchObj->SetActive(true);
    index = -1;
}

void MatchTeamIconController::OnDrag(const Engine::Pointer& finger) {
    if (TeamTankModel::Instance) TeamTankModel::Instance->SetPlaneTransformAngle(finger.moved.x, index);
}

} // namespace Client::UI::Match
