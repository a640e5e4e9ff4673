/*
 * Switches the panels that lie over the battle and runs their timing. SetGameobjectActive picks
 * one panel, and the Show and Run methods fill it. The start banner runs on two delays in a row,
 * while the respawn countdown calls itself again under the name "CountDown", by which it can be
 * cancelled. Clicks and the end of the banner go to the controller through Send. The blur is
 * separate from the panels: SetBlur sets its state and OnFrame fades it out.
 */
#include "ui/battle/flow/BattleFlowPresenter.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "data/records/items/ItemIds.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Format.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "foundation/util/StringUtils.h"
#include "session/player/PlayerData.h"
#include "ui/battle/voice/BattleVoiceManager.h"
#include "ui/framework/tips/TipsUIController.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Tweens;
using Engine::Vector3;

namespace Client::UI::Battle {

void BattleFlowPresenter::Initialize() {
    SetGameobjectActive(BattleFlowType::None);
    // The blur's object stays active all the time; only its alpha decides whether it is seen.
    blurObj->GetObject()->SetActive(true);
    SetBlurAlpha(0);
}

void BattleFlowPresenter::Show(bool on) { Get<Engine::Canvas>()->SetEnabled(on); }

void BattleFlowPresenter::SetGameobjectActive(BattleFlowType type) {
    battleEndObj->SetActive(type == BattleFlowType::BattleEnd);
    waitResurgenceObj->SetActive(type == BattleFlowType::Rebirth);
    lifeAndDeathObj->SetActive(type == BattleFlowType::LifeDeath);
    watchBattleObj->SetActive(type == BattleFlowType::WatchBattle);
    // In the newbie battle startBattleObj keeps the state it has, whichever type is asked for.
    if (ClientUtil::GetModelType(PlayerData::Instance().BattleId) != BattleModeId::Newbie)
        startBattleObj->SetActive(type == BattleFlowType::StartBattle);
}

// --- the begin

// The first half of the time belongs to the mode and its goal, the second to the call to battle.
void BattleFlowPresenter::RunStartBanner(const std::string& mode, const std::string& goal,
                                         std::int32_t seconds) {
    SetGameobjectActive(BattleFlowType::StartBattle);
    modelNameTxt->SetText(mode);
    modelTipTxt->SetText(goal);
    const auto callToBattle = [this](bool call) {
        modelNameTxt->GetObject()->SetActive(!call);
        modelTipTxt->GetObject()->SetActive(!call);
        battleTxt->GetObject()->SetActive(call);
    };
    const auto begin = [this] {
        SetGameobjectActive(BattleFlowType::None);
        Send("animationComplete");
    };
    callToBattle(seconds <= 0);
    // Nothing is left to wait for, so the banner is skipped and the battle begins within this
    // call.
    if (seconds <= 0) {
        begin();
        return;
    }
    // Whole seconds are halved: 10 gives 5 and 5, but 5 gives 2 and 2, so the battle begins after
    // about 4.
    const std::int32_t whole = seconds / 2;
    const auto half = static_cast<float>(whole);
    Tweens::Later(
        this, half,
        [=, this] {
            callToBattle(true);
            Tweens::Later(
                this, half,
                [=] {
                    if (const auto voice = BattleVoiceManager::Instance)
                        voice->PlayBattleVoice(BattleVoiceType::StartGame);
                    begin();
                },
                true);
        },
        true);
}

// --- the player waits

void BattleFlowPresenter::ShowRespawn(std::int64_t respawnAt) {
    waitTime = respawnAt;
    SetGameobjectActive(BattleFlowType::Rebirth);
    resurrectionButton->SetActive(false);
    waitTimeTxt->GetObject()->SetLocalScale(Vector3(1));
    ReadBuyBack();
    CancelCalls("CountDown");
    CountDown();
}

void BattleFlowPresenter::ReadBuyBack() {
    const Ptr<BattlePrototype::Json>& parameters =
        ConfigManager::Instance()->GetBattle(PlayerData::Instance().BattleId)->BattleParameters;
    const auto read = [&](const char* key) {
        // Reading a key that is absent from a constant JSON object is undefined, hence the check.
        // A missing entry becomes null.
        return parameters && parameters->contains(key) ? (*parameters)[key] : BattlePrototype::Json();
    };
    const BattlePrototype::Json time = read("buyback_time"), price = read("buyback_credits");
    // The duration is parsed in milliseconds and kept in seconds. Without an entry it is 0, and
    // since CountDown compares it with at least 1, the button never appears.
    buyBackTime = time.is_string() ? StringUtils::ParseDuration(time.get<std::string>()) / 1000 : 0;
    if (price.is_number()) {
        rebirthCost = price.get<std::int32_t>();
        resurrectionNum->SetText(Engine::Format("{0}", rebirthCost));
    } else {
        Engine::EngineLog::Error("没配置复活价格!!!");
    }
}

void BattleFlowPresenter::CountDown() {
    const std::int32_t left = ClientUtil::GetEndSecond(waitTime);
    waitTimeTxt->SetText(Engine::Format("{0}", std::max(left, 0)));
    // At 0 the panel closes by itself, even if no rebirth has been reported yet.
    if (left < 1) {
        EndRespawn();
        return;
    }
    // With a buyBackTime of 10 the button is hidden at 11 seconds and appears at 10, together with
    // the larger number.
    if (buyBackTime >= left) {
        resurrectionButton->SetActive(true);
        waitTimeTxt->GetObject()->SetLocalScale(Vector3(1.5f));
    }
    CallLater("CountDown", ClientUtil::GetNextStep(waitTime), [this] { CountDown(); });
}

void BattleFlowPresenter::StopRespawn() { CancelCalls("CountDown"); }

void BattleFlowPresenter::EndRespawn() {
    StopRespawn();
    // Only the respawn panel is closed. A rebirth that is reported late must not hide the result
    // or the panel for watching.
    if (waitResurgenceObj->IsActive()) SetGameobjectActive(BattleFlowType::None);
}

void BattleFlowPresenter::OnClickResurrection() {
    if (PlayerData::Instance().ItemEntities->GetItemCount(ItemId::Credits) < rebirthCost)
        TipsUIController::ShowTips(ConfigManager::Instance()->GetLocalization("L652-NotEnoughDiamond"));
    else
        Send("rebirth");
}

void BattleFlowPresenter::ShowWatch(const std::string& title, bool hasAllies) {
    survivalTitleTxt->SetText(title);
    nextAllyButton->SetActive(hasAllies);
    StopRespawn();
    SetGameobjectActive(BattleFlowType::WatchBattle);
}

void BattleFlowPresenter::ShowTanksLeft(std::int32_t count) {
    tankNumTxt->SetText(Engine::Format("{0}", count));
    // Only a count of exactly 2 triggers the sign; a fall from 3 to 1 passes it by.
    if (count == 2) ShowLastTwo();
}

void BattleFlowPresenter::ShowLastTwo() {
    if (isShowDeadLife) return;
    isShowDeadLife = true;
    // Switched directly rather than through SetGameobjectActive, so that a panel such as the one
    // for watching stays open below it.
    lifeAndDeathObj->SetActive(true);
    Tweens::Later(this, 3, [this] { lifeAndDeathObj->SetActive(false); }, true);
}

// --- the end

void BattleFlowPresenter::ShowResult(Pb::BattleResult result) {
    rankTxt->GetObject()->SetActive(false);
    resultBgImg->GetObject()->SetActive(true);
    // Sprite 0 belongs to a win, sprite 1 to a loss and a draw alike. Of the three objects,
    // failObj stands for a loss and defeatObj for a draw.
    resultBgImg->SetSprite(rankArr.at(result == Pb::Win ? 0 : 1));
    winObj->SetActive(result == Pb::Win);
    failObj->SetActive(result == Pb::Lose);
    defeatObj->SetActive(result == Pb::Even);
}

void BattleFlowPresenter::ShowRank(std::int32_t rank) {
    for (const Engine::Ref<Engine::Object>& other : {resultBgImg->GetObject(), winObj, failObj, defeatObj})
        other->SetActive(false);
    rankTxt->GetObject()->SetActive(true);
    rankTxt->SetText(Engine::Format(ConfigManager::Instance()->GetLocalization("L99-Rank"), rank));
}

// --- the blur

void BattleFlowPresenter::SetBlur(bool show, bool stop) {
    startFade = !show && !stop;
    myTime = 0;
    if (!startFade) SetBlurAlpha(stop ? 0 : 1);
}

void BattleFlowPresenter::OnFrame() {
    if (!startFade) return;
    myTime += GetWorld().FrameSeconds();
    startFade = myTime < fadeTime;
    // The blur mustn't come back: it may have ended with the player's death, before its buff ends.
    SetBlurAlpha(startFade ? std::min(blurObj->GetColor().a, 1 - myTime / fadeTime) : 0);
}

void BattleFlowPresenter::SetBlurAlpha(float alpha) {
    Engine::Color color = blurObj->GetColor();
    color.a = alpha;
    blurObj->SetColor(color);
}

} // namespace Client::UI::Battle
