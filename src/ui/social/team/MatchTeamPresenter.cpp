/*
 * Switches what the two seats show and runs the recommendation card. The card depends on the look
 * of the second seat and on whether somebody is recommended. These arrive through SetSeat and
 * ShowRecommond, so both end up in ShowCard.
 */
#include "ui/social/team/MatchTeamPresenter.h"

#include "engine/tween/Tweens.h"
#include "foundation/util/Util.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Tweens;
using Engine::Vector3;

namespace Client::UI::Team {

void MatchTeamPresenter::SetSeat(std::int32_t seat, TeamMemberType look) {
    seatDic.Set(seat, look);
    const bool isFirst = seat == 0;
    (isFirst ? team1Obj : team2Obj)->SetActive(look == TeamMemberType::ClickBtn);
    (isFirst ? invite1Obj : invite2Obj)->SetActive(look == TeamMemberType::Invite);
    (isFirst ? tankTitle1Obj : tankTitle2Obj)->SetActive(look == TeamMemberType::TankTitle);
    // The card depends on the second seat alone.
    if (isFirst) return;
    member2Type = look;
    ShowCard();
}

// A seat that was never set, or was forgotten, counts as empty.
TeamMemberType MatchTeamPresenter::SeatLook(std::int32_t seat) const {
    return Util::GetValueOrDefault(seatDic, seat, TeamMemberType::ClickBtn);
}

void MatchTeamPresenter::ShowCard() {
    recommondObj->SetActive(isRecommonded && member2Type == TeamMemberType::ClickBtn);
}

void MatchTeamPresenter::ShowRecommond(const Ptr<Pb::PlayerInfo>& player, bool isAnimated) {
    isRecommonded = player != nullptr;
    ShowCard();
    if (!player) return;
    recommonNameTxt->SetText(player->name());
    cupsTxt->SetText(std::to_string(player->cups()));
    headIcon->SetSprite(ClientUtil::GetAvatarSprite(player->avatar()));
    if (!isAnimated) return;
    // An animation still running would work against the new scale. The card then grows from 0 to
    // 1.3 in 0.2 seconds and settles at 1 in another 0.2.
    Tweens::Stop(recommondObj);
    recommondObj->SetLocalScale(Vector3(0));
    Tweens::Scale(
        recommondObj, Vector3(1.3f),
        {.seconds = 0.2f, .atEnd = [this] { Tweens::Scale(recommondObj, Vector3(1), {.seconds = 0.2f}); }});
}

} // namespace Client::UI::Team
