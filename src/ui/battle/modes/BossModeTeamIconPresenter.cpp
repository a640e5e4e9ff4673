/*
 * Fills an ally's card and switches it between its normal look and a grey one with a countdown to
 * the respawn. Health is read from the ally's tank on the field, not from the player data passed
 * in. SetIconGray resets the countdown in both directions, so it runs before anything new is
 * started.
 */
#include "ui/battle/modes/BossModeTeamIconPresenter.h"

#include "battle/session/BattleManager.h"
#include "engine/core/Format.h"
#include "engine/draw/TextLayout.h"
#include "engine/tween/Tweens.h"
#include "tank/GameTank.h"
#include "ui/battle/panels/TeamMark.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Tweens;

namespace Client::UI::Battle {

void BossModeTeamIconPresenter::InitTeamIconData(const BattlePlayer& player) {
    // Comes before the tank check, so the countdown is cleared even when there is no tank to show.
    // It also has to precede FlushPlayerHp, which refills the bar that the grey state emptied.
    SetIconGray(false);
    const Engine::Ref<GameTank> tank = BattleManager::Instance->GetTank(player.PlayerId());
    if (!tank || tank->IsDestroyed()) return;
    playerNameTxt->SetText(Engine::TextLayout::Escaped(ClientUtil::GetPlayerName(player)));
    imgScaleImg->SetImageScale(ClientUtil::GetBattleTankAvatar(player));
    tankTypeImg->SetSprite(ClientUtil::GetSprite("tanktype", player.Tank->TankPrototype->SubFamily->Keyname));
    tankTypeImg->SetNativeSize();
    FlushPlayerHp(player);
    SetHeadTeamFlag(player.PlayerId());
}

void BossModeTeamIconPresenter::FlushPlayerHp(const BattlePlayer& player) {
    const Engine::Ref<GameTank> tank = BattleManager::Instance->GetTank(player.PlayerId());
    if (!tank) return;
    const float current = tank->Durability(), most = tank->MaxDurability();
    // A maximum of 0 gives an empty bar instead of a division by zero.
    hpSldImg->SetFill(most > 0 ? current / most : 0);
    hpTxt->SetText(Engine::Format("{0}/{1}", current, most));
}

void BossModeTeamIconPresenter::SetHeadTeamFlag(std::int64_t playerId) {
    TeamMark::Show(teamImg, teamArr, playerId);
}

// --- the respawn

void BossModeTeamIconPresenter::SetIconGray(bool isGray) {
    ClientExtensions::ChangeImageGray(tankTypeImg, isGray);
    ClientExtensions::ChangeImageGray(playerImg, isGray);
    // Stops the old fill and, below, the pending tick. Otherwise a countdown from an earlier death
    // would go on changing the card.
    Tweens::Stop(downFillImg);
    downFillImg->SetFill(isGray ? 1 : 0);
    if (isGray) hpSldImg->SetFill(0);
    downTimeObj->SetActive(isGray);
    CancelCalls("DownTime");
}

void BossModeTeamIconPresenter::SetRebirthTime(std::int64_t respawnAt) {
    SetIconGray(true);
    downTime = respawnAt;
    // A respawn time that has already passed counts as 0 seconds, so the fill never gets a
    // negative duration.
    const auto seconds = static_cast<float>(std::max(ClientUtil::GetEndSecond(respawnAt), 0));
    Tweens::Fill(downFillImg, 0, {.seconds = seconds, .ease = Engine::Ease::Linear});
    DownTime();
}

void BossModeTeamIconPresenter::DownTime() {
    // Shows one less than the seconds left: with 5 left it reads 4. With 1 left the result is 0,
    // so the countdown is hidden and no further tick is planned.
    const std::int32_t shown = ClientUtil::GetEndSecond(downTime) - 1;
    if (shown > 0)
        CallLater("DownTime", ClientUtil::GetNextStep(downTime), [this] { DownTime(); });
    else
        downTimeObj->SetActive(false);
    downTimeTxt->SetText(Engine::Format("{0}", shown));
}

// Fills the whole card: it is still empty if the player was dead when it was made.
void BossModeTeamIconPresenter::RebirthSuccess(const BattlePlayer& player) { InitTeamIconData(player); }

} // namespace Client::UI::Battle
