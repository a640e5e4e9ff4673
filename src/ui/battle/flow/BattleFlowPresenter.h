#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/scene/Object.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "proto/battle_report.pb.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Battle {

// What lies over the whole battle at its begin, at its end and while the player waits. One panel at a time.
class BattleFlowPresenter : public PanelPresenter {
public:
    enum class BattleFlowType { None, StartBattle, BattleEnd, LifeDeath, WatchBattle, Rebirth };

    void Initialize() override;
    void Show(bool on); // the whole canvas
    void SetGameobjectActive(BattleFlowType type);

    void RunStartBanner(const std::string& mode, const std::string& goal, std::int32_t seconds);
    void ShowRespawn(std::int64_t respawnAt); // ms on the server's clock
    void StopRespawn();
    void EndRespawn(); // the player is back
    void ShowTanksLeft(std::int32_t count);
    void ShowLastTwo(); // says that only two are left; for a moment, once a battle
    void ShowWatch(const std::string& title, bool hasAllies);
    void ShowResult(Pb::BattleResult result);
    void ShowRank(std::int32_t rank);
    void ShowCircle(bool on) { circleObj->SetActive(on); }
    void SetBlur(bool show, bool stop);

    void OnExitClick() { Send("exit"); }
    void OnChangeWatchClick() { Send("changewatch", false); }
    void OnNonesurvivalSwitchCameraButtonClick() { Send("changewatch", true); }
    void OnClickResurrection();

protected:
    void OnFrame() override;

private:
    void CountDown();
    void ReadBuyBack();
    void SetBlurAlpha(float alpha);

    Engine::Ref<Engine::Text> modelNameTxt, modelTipTxt, battleTxt;
    Engine::Ref<Engine::Object> startBattleObj, battleEndObj, waitResurgenceObj, watchBattleObj,
        lifeAndDeathObj;
    Engine::Ref<Engine::Image> resultBgImg;
    Engine::Ref<Engine::Text> rankTxt, waitTimeTxt, tankNumTxt, survivalTitleTxt, resurrectionNum;
    Engine::Ref<Engine::Object> circleObj;
    Engine::Ref<Engine::Image> blurObj;
    std::vector<Ptr<Engine::Sprite>> rankArr; // the background of a win, and of other results
    Engine::Ref<Engine::Object> winObj, failObj, defeatObj;
    Engine::Ref<Engine::Object> resurrectionButton, nextAllyButton;

    bool startFade = false;
    float myTime = 0, fadeTime = 1; // seconds
    std::int32_t rebirthCost = 0;   // diamonds
    bool isShowDeadLife = false;
    std::int64_t waitTime = 0;    // when the player respawns, ms on the server's clock
    std::int64_t buyBackTime = 0; // seconds before the respawn in which he can buy himself back
};

} // namespace Client::UI::Battle
