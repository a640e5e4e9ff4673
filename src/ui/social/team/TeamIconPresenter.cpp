/*
 * Fills the row of one online person and sets its button's text and look, from values that the
 * controller supplies.
 */
#include "ui/social/team/TeamIconPresenter.h"

#include "data/records/Enumerations.h"
#include "engine/ui/Phrases.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Phrases;

namespace Client::UI::Team {

void TeamIconPresenter::ShowPlayer(const Pb::PlayerInfo& player) {
    playerheadImg->SetSprite(ClientUtil::GetAvatarSprite(player.avatar()));
    playerNameTxt->SetText(player.name());
    cupsNumTxt->SetText(std::to_string(player.cups()));
    const bool isBattling = player.status() == static_cast<std::int32_t>(PlayerStatus::InBattling);
    stateTxt->SetText(Phrases::Get(isBattling ? "L155-InBattling" : "L361-Online"));
    // Somebody without a team counts as a team of one.
    ShowMembers(player.has_joined_team() ? player.joined_team().member_count() : 1);
}

void TeamIconPresenter::ShowMembers(std::int32_t count) {
    // The count drops by one at each mark: 2 with three marks gives the default colour twice, then
    // grey.
    for (const Engine::Ref<Engine::Object>& mark : teamTran->Children())
        mark->Get<Engine::Image>()->SetColor(count-- > 0 ? Engine::Color() : Engine::Color{0.5f, 0.5f, 0.5f});
}

void TeamIconPresenter::ShowButton(const std::string& textKey, bool canClick) {
    btnTxt->SetText(Phrases::Get(textKey));
    ClientExtensions::ChangeImageGray(btnImg, !canClick);
}

} // namespace Client::UI::Team
