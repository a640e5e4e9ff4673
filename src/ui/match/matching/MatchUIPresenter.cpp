/*
 * Draws the waiting screen of the queue: mode and map, a clock that counts up, a looping sound,
 * and the switch to the success view. BeginWaiting starts the clock and the sound. ShowSuccess
 * stops only the clock; the loop plays on until OnDisable or the next BeginWaiting releases it.
 */
#include "ui/match/matching/MatchUIPresenter.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "engine/scene/World.h"
#include "engine/sound/Sounds.h"
#include "engine/tween/Tweens.h"
#include "foundation/effects/UIAudioName.h"
#include "session/player/PlayerData.h"
#include "session/player/team/TeamData.h"
#include "session/service/OnlineManager.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Tweens;
using Engine::Vector3;

namespace Client::UI::Match {

namespace {

std::string TwoDigits(std::int32_t number) {
    const std::string text = std::to_string(number);
    return text.size() < 2 ? "0" + text : text;
}

} // namespace

void MatchUIPresenter::Initialize() { tipsTxt->SetText(ClientUtil::GetBattleTips()); }

void MatchUIPresenter::BeginWaiting(std::int64_t begin) {
    iconParentTran->SetActive(true);
    FlushMatchData();
    matchObj->SetActive(true);
    matchSuccessTran->SetActive(false);

    since = begin;
    intTime = ClientUtil::GetPastSecond(since);
    // Without this, a second BeginWaiting would leave two repeating calls, each adding its own
    // second.
    CancelCalls("StartDownTime");
    StartDownTime();
    CallRepeatedly("StartDownTime", 1, 1, [this] {
        // intTime is already the next second to show, and the larger value wins, so the clock
        // jumps forward but never back. With 6 due and 65 seconds really past, it shows 01:05.
        intTime = std::max(intTime, ClientUtil::GetPastSecond(since)); // the client may have been asleep
        StartDownTime();
    });

    ReleaseSound();
    soundInstance = GetWorld().Part<Engine::Sounds>().Grab(UIAudioName::MatchIng);
    if (!soundInstance) return;
    soundInstance->SetLoop(true);
    soundInstance->Play();
}

void MatchUIPresenter::FlushMatchData() {
    PlayerData& player = PlayerData::Instance();
    // The team's battle replaces the player's own choice, in PlayerData too, so later readers of
    // BattleId get the team's.
    if (player.Info()->has_joined_team()) player.BattleId = player.TeamData->BattleId();
    const ConfigManager& tables = *ConfigManager::Instance();
    battleProp = tables.GetBattle(player.BattleId);
    if (!battleProp) return;
    modelNameTxt->SetText(tables.GetLocalization(battleProp->ModePrototype->I18NName));
    modelIconImg->SetSprite(ClientUtil::GetSprite("modelSelect", battleProp->ModePrototype->Icon));
    if (const Ptr<BattleScenePrototype> map = tables.GetScene(battleProp->SceneId))
        sceneNameTxt->SetText(tables.GetLocalization(map->I18NName));
    const bool isBoss = battleProp->ModeId() == BattleModeId::Boss;
    bossTypeImg->GetObject()->SetActive(isBoss);
    if (isBoss) bossTypeDesTxt->SetText(ClientUtil::GetBossModeTypeLocalization());
}

void MatchUIPresenter::StartDownTime() {
    time1Txt->SetText(TwoDigits(intTime / 60));
    time2Txt->SetText(TwoDigits(intTime % 60));
    ++intTime;
}

void MatchUIPresenter::ShowSuccess() {
    CancelCalls("StartDownTime");
    matchObj->SetActive(false);
    matchSuccessTran->SetActive(true);
    // A tween still running from an earlier success would fight over the scale, which now shrinks
    // from five times to normal.
    Tweens::Stop(matchSuccessTran);
    matchSuccessTran->SetLocalScale(Vector3(5));
    Tweens::Scale(matchSuccessTran, Vector3(1), {.seconds = 0.2f});
    GetWorld().Part<Engine::Sounds>().Play(UIAudioName::MatchSuccess);
}

void MatchUIPresenter::OnDisable() {
    CancelCalls("StartDownTime");
    ReleaseSound();
}

void MatchUIPresenter::ReleaseSound() {
    if (soundInstance) soundInstance->Release();
    soundInstance = nullptr;
}

} // namespace Client::UI::Match
