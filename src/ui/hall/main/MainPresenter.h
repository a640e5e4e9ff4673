#pragma once

#include <cstdint>
#include <string>

#include "engine/tween/TweenPlayer.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::MainScene {

class MainTopMenuPresenter;

// The widgets of the hall's main screen, but for its top bar and the blue chest.
class MainPresenter : public PanelPresenter {
public:
    enum class TipType : std::int32_t { None, goldchest, bluechest, ModelTips, StarToken };

    // --- the way into a battle
    void SetBattleButton(const std::string& text, bool ready);
    void RefreshBattleButtonHandVisible();
    void SetModeData(const std::string& map, const std::string& mode, const Ptr<Engine::Sprite>& icon);
    void ShowBossMode(bool on) { bossModeTypeImg->SetActive(on); }
    void SetBossModeData();
    void ShowModeToken(bool on) { tokenTran->SetActive(on); } // a star medal can be won
    void ShowNewMode(bool on) { newActiveTran->SetActive(on); }
    void SetModeClock(const std::string& text) { freshTxt->SetText(text); }
    Engine::Vector3 ModeNamePosition() const { return modelNameTxt->GetObject()->Position(); }

    // --- what waits behind the buttons
    void SetGarageRedPoint(std::int32_t count, bool isNew);
    void SetCrewRedPoint(std::int32_t count);
    void SetMailRedPoint(std::int32_t count);
    void SetGroupRedPoint(std::int32_t count, bool locked);
    void SetSeasonRedPoint(std::int32_t count, bool locked);
    void SetActivityRedPoint(std::int32_t count);
    void SetShopMark(std::int32_t kind); // a ShopData::ShopRedDotType
    void SetExpression(bool open, const Ptr<Engine::Sprite>& icon);

    struct SeasonView {
        std::string level, season, progress;
        float share = 0; // of the way to the next level
        bool showsCoin = false;
    };
    void SetSeason(const SeasonView& view);

    // --- medals
    void SetStarChest(const Ptr<Engine::Sprite>& icon) { fixCestIcon->SetSprite(icon); }
    void SetStarTokens(std::int32_t count, float seconds);
    void SetObtainableTokens(const std::string& text, bool renews);
    void SetRenewal(const std::string& text) { timeObtainTokenLabel->SetText(text); }

    // --- tips and the advert
    void SetTipsActive(TipType type); // shows this tip and no other
    void ShowActive(TipType type);    // the same, or closes it when it is open
    void RefreshAdButton();

    // --- taps on the tank
    bool CanClickTank = true;
    void SetClick(); // allows taps again in a second

    // --- where flights begin and end
    Engine::Ref<Engine::Object> starTokenTran, objFirstToken, targetTokenTran, tankCup, tankCupsTran;

    // --- for the layout
    void OnBattleButtonClick() { Send("Battle"); }
    void OnMatchBtnClick() { Send("Match"); }
    void OnPatternBtnClick() { Send("Pattern"); }
    void OnModelInfoClick() { Send("modelinfo"); }
    void OnGarageButtonClick() { Send("Garage"); }
    void OnCrewButtonClick() { Send("Crew"); }
    void OnGarageInfoClick() { Send("GarageInfo"); }
    void OnBingButtonClick() { Send("Bing"); }
    void OnExpressionClick() { Send("Expression"); }
    void OnClickGrowthRoad();
    void OnSocialClick() { Send("Social"); }
    void OnFriendClick() { Send("Friend"); }
    void OnRankClick() { Send("Rank"); }
    void OnAnnouncementClick() { Send("Announcement"); }
    void OnShopClick() { Send("Shop"); }
    void OnSeasonClick() { Send("Season"); }
    void OnActivityClick() { Send("activity"); }
    void OnWebActivityClick() { Send("webActivity"); } // for patches
    void OnHallClick() { Send("hall"); }
    void OnStarTokensBoxClick() { Send("ClickStarTokensBox"); }
    void OnModelTipClick() { ShowActive(TipType::ModelTips); }
    void OnFirstAwardClick() { ShowActive(TipType::StarToken); }
    void OnADClick();

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    using Node = Engine::Ref<Engine::Object>;

    void CloseTipsOnPress();
    void WatchTank();
    bool IsTankAt(const Engine::Vector2& pixel) const;
    void CountAdDown();

    Engine::Ref<Engine::Text> battleTxt, sceneNameTxt, modelNameTxt, bossTypeTxt, freshTxt;
    Engine::Ref<Engine::Image> modelIconImg;
    Node maskObj, battleButtonHand, bossModeTypeImg, tokenTran, newActiveTran;

    Node garageRedPoint, garageNew, crewRedPoint, crewNew, mailRedPoint, activityRedDotObj;
    Node groupRedDotObj, groupLockObj, seasonRedDotObj, seasonLockObj, freeObj, newObj, objExpression;
    Engine::Ref<Engine::Text> garageRedPointCount, crewRedPointCount, mailRedPointCount, activityDotNumTxt;
    Engine::Ref<Engine::Text> groupRedDotNumTxt, seasonRedDotNumTxt;
    Engine::Ref<Engine::Image> imgExpression;

    Engine::Ref<Engine::Text> seasonLevelTxt, seasonNumTxt, seasonAwardNumTxt;
    Engine::Ref<Engine::Image> seasonProcess;
    Node seasonCoin;

    Engine::Ref<Engine::Image> fixCestIcon, imgTokenSlider;
    Engine::Ref<Engine::Text> firstTokenLabel, starTokenChestCount, canObtainTokenLabel, timeObtainTokenLabel;
    Engine::Ref<Engine::NumberTween> firstTokenTween;
    Node objStarTokenRedPoint, objStarTokenCanOpen, effectCanRewardParent, effectCanReward;
    std::string effectCanRewardName;

    Node objChestTip, objStarChestTip, modelTipsOj, firstTipsObj;
    Engine::Ref<Engine::Text> starTokenTxtDes, firstokenTxtDes;
    TipType curTipe = TipType::None;

    Engine::Ref<Engine::Text> adButtonCountDown; // its parent is the button

    Engine::Ref<MainTopMenuPresenter> topMenu;

    float myTime = 0;   // seconds since the press
    bool jishi = false; // pressed on the stage, and not yet let go of
};

} // namespace Client::UI::MainScene
