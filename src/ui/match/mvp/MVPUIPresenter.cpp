/*
 * Shows how the battle ended and holds the places for the cards; the controller decides what goes
 * in and when.
 */
#include "ui/match/mvp/MVPUIPresenter.h"

#include "proto/battle_report.pb.h"
#include "session/player/PlayerData.h"
#include "ui/helpers/ClientExtensions.h"

namespace Client::UI::Battle {

void MVPUIPresenter::FlushUI(std::int32_t result) {
    // The result minus Pb::Lose is the index, so a loss takes the first background. A result
    // outside the range gets no background and none of the three titles.
    const Ptr<Engine::Sprite> background = result >= Pb::Lose && result <= Pb::Win
                                               ? bgArr.at(static_cast<std::size_t>(result - Pb::Lose))
                                               : nullptr;
    bg1Img->SetSprite(background);
    bg2Img->SetSprite(background);
    winObj->SetActive(result == Pb::Win);
    failObj->SetActive(result == Pb::Lose);
    // Despite its name, defeatObj is the title for a draw; a loss shows failObj.
    defeatObj->SetActive(result == Pb::Even);
}

void MVPUIPresenter::PlaceIcon(const Engine::Ref<Engine::Object>& icon, std::size_t position) {
    ClientExtensions::ResetUI(icon, iconParent.at(position));
}

void MVPUIPresenter::SetShareActive() { shareObj->SetActive(PlayerData::Instance().OpenShare); }

void MVPUIPresenter::SetBtnObjActive(bool show) {
    shareObj->SetActive(show);
    continueObj->SetActive(show);
}

} // namespace Client::UI::Battle
