/*
 * Switches the parts of the tank ranking panel: the tanks' area, the texts for empty lists, and
 * the own line or the mark in its place. OnCreate has to run before SetTankRankBtnActive, which
 * restores the saved layout.
 */
#include "ui/player/rank/TankRankPresenter.h"

#include "engine/ui/Phrases.h"
#include "ui/helpers/ClientExtensions.h"

namespace Client::UI::Rank {

void TankRankPresenter::OnCreate() {
    size = tankIconParentRect->Size();
    pos = tankIconParentRect->GetObject()->LocalPosition();
}

void TankRankPresenter::Initialize() { ClientExtensions::ChangeImageGray(noTankBgImg, true); }

void TankRankPresenter::SetTankRankBtnActive(bool shown) {
    togObj->SetActive(shown);
    fullServiceTxtObj->SetActive(!shown);
    // Only height and y change: an area 300 wide becomes 300 by 690 at y -220, and gets its saved
    // values back when shown is true.
    tankIconParentRect->SetSize(shown ? size : Engine::Vector2(size.x, 690));
    tankIconParentRect->GetObject()->SetLocalPosition(shown ? pos : Engine::Vector3(pos.x, -220, 0));
}

void TankRankPresenter::SetFriendCupsActive(std::size_t count, const std::string& textKey) {
    RankBasePresenter::SetFriendCupsActive(count);
    // With rows to show, the text stays as it was.
    if (count < 1) noFriendTxt->SetText(Engine::Phrases::Get(textKey));
}

void TankRankPresenter::SetGroupCupsActive(std::size_t count, const std::string& textKey) {
    RankBasePresenter::SetGroupCupsActive(count);
    if (count < 1) noGroupTxt->SetText(Engine::Phrases::Get(textKey));
}

void TankRankPresenter::SetNoBattleActive(bool shown, const std::string& textKey) {
    noTankBgImg->GetObject()->SetActive(shown);
    noTankTipsTxt->SetText(Engine::Phrases::Get(textKey));
}

void TankRankPresenter::SetTankActive(bool isOwned) {
    tankObj->SetActive(isOwned);
    // The opposite of the line above, so own line and mark never show together after this call.
    noTankBgImg->GetObject()->SetActive(!isOwned);
}

} // namespace Client::UI::Rank
