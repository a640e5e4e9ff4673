#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "data/records/battles/BattlePrototype.h"
#include "engine/scene/Object.h"
#include "engine/tween/TweenPlayer.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "proto/battle_report.pb.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/social/team/TankTitleController.h"

namespace Client::UI::Account {

// Tells one after the other what the battle brought. Each step calls the next one after a while.
class AccountUIPresenter : public PanelPresenter {
public:
    void FlushUI(const Ptr<Pb::PbBattleReport>& battleReport);
    void StopAnim(); // cancels the steps that are still to come

    void OnTryAgainClick() { Send("tryagain"); }
    void OnExitClick() { Send("exit"); }

private:
    // The steps, in their order.
    void PlayUIAnim(); // hides all that comes later
    void ShowTankInfo(const Ptr<Pb::PbBattleReport>& battleReport);
    void FlushTopUIInfo();
    void ShowExpAwardUI();
    void FlushExpAwardUI();
    void ShowWinExp();
    void ShowPlayerExp();
    void ShowMedalAwardAnim();
    void FlushTokenAwardUI();
    void ShowWinToken();
    void ShowDoubleToken();
    void ShowHonorData(float delay);
    void ShowBtnAnim(float delay);

    void ShowTank();
    void ShowResult();
    void ShowRank();
    void ShowExpBar();
    void OnLevelUp(std::int32_t level, float end);

    // Where the player stands within his level. At the top level the bar is full.
    struct Progress {
        std::int32_t total = 0, before = 0; // experience, after and before the battle
        std::int32_t level = 0, oldLevel = 0;
        std::int32_t begin = 0, span = 0; // of the present level

        float Share(std::int32_t experience) const;
    };
    Progress OwnProgress() const;
    const Pb::PbBattleRewards& Rewards() const { return report->personal().rewards(); }
    std::int32_t Reward(std::int32_t item) const; // 0 without one
    std::int32_t Bonus(Pb::BonusToken::Type type) const;
    std::int32_t TokenSum() const;
    bool IsWon() const { return report->personal().result() == Pb::Win; }
    bool IsStorm() const { return modeType == BattleModeId::Survival; }

    // Counts from the time at which the present step was due, so that frames don't add up to a delay.
    void After(float seconds, std::function<void()> step);
    void Play(const char* sound);
    static void Pop(const Engine::Ref<Engine::Object>& object);
    static void CountTo(const Engine::Ref<Engine::NumberTween>& tween, std::int32_t value, float seconds);

    std::int32_t modeType = BattleModeId::Hunt; // Survival stands for both of its modes
    Ptr<Pb::PbBattleReport> report;
    std::int32_t heldDoublers = 0;
    std::vector<Engine::TweenHandle> steps;
    double due = 0; // of the present step, on the world's clock

    Engine::Ref<Engine::Object> topObj;
    Engine::Ref<Engine::Text> modelNameTxt, sceneNameTxt;
    Engine::Ref<Engine::Image> modelIconImg;
    Engine::Ref<Engine::Object> bossTypeImg;
    Engine::Ref<Engine::Text> bossTypeDesTxt;
    Engine::Ref<Engine::Object> winMedalOnj;

    Engine::Ref<Engine::Object> leftObj;
    Engine::Ref<Engine::Image> resultBg1, resultBg2;
    std::vector<Ptr<Engine::Sprite>> resultBgArr; // lost, draw, won
    Engine::Ref<Engine::Object> winObj, failObj, defeatObj, rankBgObj;
    Engine::Ref<Engine::Text> mingTxt, mingColor, killNumTxt, cupsNumTxt;
    Engine::Ref<Engine::Object> killNumObj, tankCupsObj;
    Engine::Ref<Team::TankTitleController> tankTitleCtrl;

    Engine::Ref<Engine::Object> ExpAwardBg;
    Engine::Ref<Engine::Image> headImg;
    Engine::Ref<Engine::Text> playerLevelTxt, expNumTxt, totleExpNumTxt;
    Engine::Ref<Engine::Slider> expSld;
    Engine::Ref<Engine::NumberTween> expNumTween;
    Engine::Ref<Engine::Object> winAwardObj, mvpObj;
    Engine::Ref<Engine::Text> winExpTxt, mvpExpTxt, winTxt;

    Engine::Ref<Engine::Object> medalAwardObj, medalWinObj, medalLvUpObj, medalUpObj;
    Engine::Ref<Engine::Text> medalWinTxt, medalWinNumTxt, medalLevelTxt, medalUpTxt;
    Engine::Ref<Engine::Object> totalMedalObj, totleAwardObj, doubleAwardObj;
    Engine::Ref<Engine::Text> totleNumTxt, multipleTxt;
    Engine::Ref<Engine::NumberTween> totleNumTween, doubleTokenTween;

    Engine::Ref<Engine::Object> honorObj;
    Engine::Ref<Engine::Text> honorNumTxt;
    Engine::Ref<Engine::Object> TryObj, ExitObj, teamObj;
    Engine::Ref<Engine::Text> continueTxt;
};

} // namespace Client::UI::Account
