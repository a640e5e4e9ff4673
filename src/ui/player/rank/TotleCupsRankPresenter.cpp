/*
 * Shows either the toggles or the title, never both, and turns the no-battle picture grey at the
 * start.
 */
#include "ui/player/rank/TotleCupsRankPresenter.h"

#include "ui/helpers/ClientExtensions.h"

namespace Client::UI::Rank {

void TotleCupsRankPresenter::Initialize() { ClientExtensions::ChangeImageGray(noBattleImg, true); }

void TotleCupsRankPresenter::SetRankTogActive(bool shown) {
    togParentObj->SetActive(shown);
    globeTitleObj->SetActive(!shown);
}

} // namespace Client::UI::Rank
