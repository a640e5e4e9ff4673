/*
 * Draws a player's head in one of two states: alive with a health bar, or waiting with a mask and
 * a countdown. SetResurgenceDownTime starts the wait and sets isRebirth. The next SetHeadData for
 * a living tank ends it, and FlushPlayerHp uses up the flag to let the health rise from zero.
 */
#include "ui/battle/panels/SurvivalHeadPresenter.h"

#include "battle/session/BattleManager.h"
#include "data/records/battles/Survival.h"
#include "engine/core/Format.h"
#include "engine/draw/TextLayout.h"
#include "session/player/PlayerData.h"
#include "tank/GameTank.h"
#include "ui/battle/panels/PlayerName.h"
#include "ui/battle/panels/TeamMark.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Tweens;

namespace Client::UI::Battle {

void SurvivalHeadPresenter::SetName(const std::string& name) {
    headNameTxt->SetText(Engine::TextLayout::Escaped(name));
}

void SurvivalHeadPresenter::SetHeadData(const BattlePlayer& player) {
    const Engine::Ref<GameTank> tank = BattleManager::Instance->GetTank(player.PlayerId());
    // Leaves before SetWaiting(false), so an update during the wait doesn't end the countdown.
    if (!tank || tank->IsDestroyed()) return;
    const bool isOwn = player.PlayerId() == PlayerData::OwnId();
    headNameTxt->SetText(PlayerName::Colored(player, isOwn ? "ffae22" : "00ccff"));
    headImgScale->SetImageScale(ClientUtil::GetBattleTankAvatar(player));
    SetWaiting(false);

    const std::int32_t mode = BattleManager::Instance->GetModeId();
    const std::string points = Engine::Format("{0}", player.Point);
    batteryNumTxt->SetText(points);
    batteryObj->SetActive(player.Point > 0 && IsSurvival(mode));
    starNum->SetText(points);
    starParent->SetActive(player.Point > 0 && mode == BattleModeId::Hunt);
    FlushPlayerHp(tank->Durability(), tank->MaxDurability());
    SetHeadTeamFlag(player.PlayerId());
}

void SurvivalHeadPresenter::SetHeadTeamFlag(std::int64_t playerId) {
    TeamMark::Show(teamImg, teamArr, playerId);
}

void SurvivalHeadPresenter::FlushPlayerHp(float current, float most) {
    hpTxt->SetText(Engine::Format("/{0}", most));
    // A fill still running from a respawn would overwrite the value set below.
    Tweens::Stop(hpFillImg);
    if (isRebirth) {
        hpFillImg->SetFill(0);
        Tweens::Fill(hpFillImg, 1, {.seconds = 1});
    } else {
        // The bar takes a share: 300 of 1200 gives 0.25. A maximum of 0 gives an empty bar instead
        // of a division by zero.
        hpFillImg->SetFill(most > 0 ? current / most : 0);
    }
    hpTwTxt->SetEnds(0, current);
    hpTwTxt->SetDuration(isRebirth ? 1 : 0);
    hpTwTxt->Restart();
    isRebirth = false;
}

// --- the respawn

void SurvivalHeadPresenter::SetWaiting(bool waiting) {
    // Drops the pending step of an earlier countdown, which would otherwise go on after the change
    // of state.
    CancelCalls("DownTime");
    maskImg->GetObject()->SetActive(waiting);
    deadTimeObj->SetActive(waiting);
    hpFillImg->GetObject()->SetActive(!waiting);
}

void SurvivalHeadPresenter::SetResurgenceDownTime(std::int32_t seconds, std::int64_t moment) {
    respawnAt = moment;
    isRebirth = true;
    SetWaiting(true);
    Tweens::Stop(maskImg);
    maskImg->SetFill(1);
    // Linear, so that the covered part matches the share of the wait that is left.
    Tweens::Fill(maskImg, 0,
                 {.seconds = static_cast<float>(std::max(seconds, 0)), .ease = Engine::Ease::Linear});
    DownTime();
}

// Counts by the server's clock: the game's own stands still during a long frame.
void SurvivalHeadPresenter::DownTime() {
    downTime = std::max(ClientUtil::GetEndSecond(respawnAt), 0);
    // At 0 the countdown goes and no further step is planned, but the mask stays active until
    // SetHeadData ends the wait.
    if (downTime < 1)
        deadTimeObj->SetActive(false);
    else
        CallLater("DownTime", ClientUtil::GetNextStep(respawnAt), [this] { DownTime(); });
    downTimeTxt->SetText(Engine::Format("{0}", downTime));
}

} // namespace Client::UI::Battle
