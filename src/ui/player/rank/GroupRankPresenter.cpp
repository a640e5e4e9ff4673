/*
 * Switches between the line of the player's group and a greyed picture for players without one,
 * and between the list and what replaces an empty one. Each call shows one of the pair and hides
 * the other.
 */
#include "ui/player/rank/GroupRankPresenter.h"

#include "ui/helpers/ClientExtensions.h"

namespace Client::UI::Rank {

void GroupRankPresenter::Initialize() { ClientExtensions::ChangeImageGray(notJoinImg, true); }

void GroupRankPresenter::SetGroupActive(bool isInGroup) {
    groupObj->SetActive(isInGroup);
    notJoinImg->GetObject()->SetActive(!isInGroup);
}

void GroupRankPresenter::SetGroupCupsActive(std::size_t count) {
    scrollRect->SetActive(count > 0);
    noGlobeObj->SetActive(count < 1);
}

} // namespace Client::UI::Rank
