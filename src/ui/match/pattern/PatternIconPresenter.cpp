/*
 * Draws one mode slot and keeps its countdown to the next battles. InitPatterIconData sets the
 * whole cell from the player's slot, first the lock and the battle, then the timer, and may run
 * again on a cell in use. CalculateFlushDownTime decides between the new-battles badge, a request
 * to the server and a countdown, which DownTime carries on by scheduling itself. Both use the call
 * name "DownTime", so one CancelCalls stops either. Clicks go to the controller as commands.
 */
#include "ui/match/pattern/PatternIconPresenter.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "engine/scene/World.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Phrases.h"
#include "foundation/effects/UIAudioName.h"
#include "session/player/PlayerData.h"
#include "session/player/team/TeamData.h"
#include "session/service/OnlineManager.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/tips/TipsUIController.h"
#include "ui/hall/guide/GameTutorialManager.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/match/pattern/MatchPeople.h"
#include "ui/match/pattern/ModelInfoUIPresenter.h"

using Engine::Format;
using Engine::Phrases;

namespace Client::UI::BattlePatternUI {

namespace {

constexpr std::int32_t kNormalOrder = 2, kAskingOrder = 5; // the screen's mask lies between them

bool InSystemTutorial() {
    // Counts as no tutorial when there is no manager.
    const auto tutorial = GameTutorialManager::Instance();
    return tutorial && tutorial->InSystemTutorial();
}

} // namespace

// The slot's id must be in the tables, as slotType is dereferenced unchecked;
// CreateBattlePatternIcon removes the others beforehand.
void PatternIconPresenter::InitPatterIconData(const Pb::PlayerModeSlot& slot) {
    const PlayerData& player = PlayerData::Instance();
    const ConfigManager& tables = *ConfigManager::Instance();
    canvas->SetOrder(kNormalOrder);
    slotType = tables.GetModeSlotPrototype(slot.mode_slot_id());
    isDelock = player.TeamData->ModelSlotIsDelock(slotType->Id);
    const bool isSelected = isDelock && player.ModelSlotId() == slotType->Id;
    selextTran->SetActive(isSelected);
    // The selected slot shows the battle the player is set to play, the others the one they offer
    // to a team.
    battleProp = tables.GetBattle(isSelected ? player.CurrentBattleId() : slot.team_battle_id());
    modelProp = battleProp ? battleProp->ModePrototype : nullptr;
    ShowLock();
    if (battleProp) ShowBattle();

    const std::int64_t now = OnlineManager::ServerNowTimestamp();
    // Both steps clear what an earlier fill left behind, before the calculation below may show the
    // badge or start a timer. Without the cancel, an old countdown would go on writing into this
    // cell.
    newModelTran->SetActive(false);
    CancelCalls("DownTime");
    if (isDelock) CalculateFlushDownTime(now, slot.battle_next_refresh_at(), slot.battle_refresh_rewarded());
    // Shown once the time has passed: a next gain at 5000 shows the icon at 5001, but not yet at
    // 5000.
    firstWinIcon->SetActive(slot.star_token_next_gain_at() < now);
    matchBtnParent->SetActive(false);
}

void PatternIconPresenter::ShowLock() {
    lockTran->SetActive(!isDelock);
    firstWinBgTran->SetActive(isDelock);
    modelOpenObj->SetActive(isDelock);
    if (!isDelock) localDesTxt->SetText(Format(Phrases::Get("L23-LockCpus"), slotType->UnlockCups));
}

void PatternIconPresenter::ShowBattle() {
    const ConfigManager& tables = *ConfigManager::Instance();
    modelNameTxt->SetText(ModeName(*battleProp));
    bgImg->SetSprite(ClientUtil::GetSprite("modelSelect", battleProp->Background));
    modelIconScale->SetImageScale(ClientUtil::GetSprite("modelSelect", modelProp->Icon));
    if (const Ptr<BattleScenePrototype> map = tables.GetScene(battleProp->SceneId))
        sceneNameTxt->SetText(tables.GetLocalization(map->I18NName));
    const bool isBoss = battleProp->ModeId() == BattleModeId::Boss;
    bossTypeImg->GetObject()->SetActive(isBoss);
    if (isBoss) bossModeTypeTxt->SetText(ClientUtil::GetBossModeTypeLocalization());
}

// --- the next battles

void PatternIconPresenter::CalculateFlushDownTime(std::int64_t now, std::int64_t nextRefreshAt,
                                                  bool isRewarded) {
    // Battles not yet looked at show the badge in place of modelOpenObj, or the other way round
    // during the system tutorial. ShowLock has switched modelOpenObj on before, so this must run
    // after it. The time is written once, with no timer.
    if (!isRewarded) {
        const bool isGuided = InSystemTutorial();
        newModelTran->SetActive(!isGuided);
        modelOpenObj->SetActive(isGuided);
        dowinTimeTxt->SetText(ClientUtil::ShowDownTime(nextRefreshAt));
        return;
    }
    // Due at the very moment: with nextRefreshAt 61000, a now of 60999 counts down and 61000 asks
    // the server. The asking repeats until a new fill or OnDisable cancels it.
    if (nextRefreshAt <= now) {
        ServiceUtil::OpenNewModel(slotType->Id);
        // By the server's own clock the slot may not be due yet, so this asks again in a second.
        CallLater("DownTime", 1, [this, nextRefreshAt] {
            CalculateFlushDownTime(OnlineManager::ServerNowTimestamp(), nextRefreshAt, true);
        });
        return;
    }
    DownTime(nextRefreshAt);
}

void PatternIconPresenter::DownTime(std::int64_t nextRefreshAt) {
    // A time already past gives 0 instead of a negative count, and so falls through to the request
    // below.
    totalSecound = std::max(ClientUtil::GetEndSecond(nextRefreshAt), 0);
    dowinTimeTxt->SetText(ClientUtil::ShowDownTime(nextRefreshAt));
    if (totalSecound > 0) {
        CallLater("DownTime", ClientUtil::GetNextStep(nextRefreshAt),
                  [this, nextRefreshAt] { DownTime(nextRefreshAt); });
        return;
    }
    // The countdown ends here without another call, and the badge appears at once, not waiting for
    // an answer.
    ServiceUtil::OpenNewModel(slotType->Id);
    newModelTran->SetActive(true);
}

// --- the player's choice

void PatternIconPresenter::OnSelectClick() {
    Engine::Sounds& sounds = GetWorld().Part<Engine::Sounds>();
    if (isDelock) {
        sounds.Play(UIAudioName::UnLockAvatar);
        Send("modelselect", slotType);
    } else {
        sounds.Play(UIAudioName::ErrorClick);
        TipsUIController::ShowTips(Phrases::Get("L24-MoreCupsTips"));
    }
}

void PatternIconPresenter::ShowMatchPeople() {
    // Order 5 lifts this cell above the mask, so its buttons can be reached while the other slots
    // are covered.
    canvas->SetOrder(kAskingOrder);
    matchBtnParent->SetActive(true);
}

// Buttons must pass a value of MatchPeople, 1 for OnePerson or 2 for DoublePerson, as the cast
// doesn't check it.
void PatternIconPresenter::OnMatchPersonClick(std::int32_t people) {
    Send("MatchPerson", slotType, static_cast<MatchPeople>(people));
}

} // namespace Client::UI::BattlePatternUI
