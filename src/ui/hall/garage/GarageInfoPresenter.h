#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/inventory/TankEntity.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/effects/ParticleFX.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/hall/garage/UIGarageInfo.h"

namespace Client::UI::Garage {

class GarageCrewPanelController;
class GarageInfoDecorateController;
class GarageInfoPropertyController;
class GarageInfoSkilController;
class GarageLevelUpgrdeController;
class GarageModelPanelController;

// Shows one tank, on the hall's stage and in figures. The screen has three looks: everything; the tank alone
// ("full screen"); and the tank at another level ("preview"). Its upgrade stands in GarageUpgrade.cpp.
class GarageInfoPresenter : public PanelPresenter {
public:
    void Initialize() override;

    // Fills the whole screen. "have": the player owns the tank. "upgrade": it has just reached a new level.
    void SetInfo(const Ptr<TankEntity>& tank, bool have, bool upgrade);
    void SetCombatPower(std::int32_t power, bool tween);
    void SetRank(std::int32_t rank);     // below 1 for none
    void SetExpressionIsOpen();          // the button of the emotes, with the tank's first one
    void FullScreen(std::int32_t level); // the preview of a level
    void HideSkillAndCrew(bool flag);    // the decoration's details take their place
    void RefreshCrew(const Ptr<TankEntity>& tank, std::int32_t risenId); // 0 without a new level
    void CollapsePanels();
    // Whether the details of a paint, or the crew, are open or moving: only one of them can be.
    bool IsPaintShown() const;
    bool IsCrewShown() const;
    void EndWaiting(); // the screen is hidden: cancels what is still pending

    // The list of figures, the panel of the next level.
    void ShowPropertyList(const GarageSheet& plain, const GarageSheet& shown, const Ptr<TankEntity>& tank,
                          bool upgrade);
    void ShowDetailList(std::int32_t type, const std::vector<UIPropertyItem>& rows,
                        const std::vector<UIPropertyItem>& reference, std::int32_t index);
    void ShowNextDetailList(std::int32_t type, const std::vector<UIPropertyItem>& rows,
                            const std::vector<UIPropertyItem>& next, std::int32_t index);
    void SetAllListNormal();
    void ShowLevelUpPanel(const Ptr<TankEntity>& tank, const GarageSheet& now, const GarageSheet& next);

    // Tips. Behind an open one lies a button that closes it wherever the player taps.
    void CloseAllTip();
    void CloseAllHaveTip(); // but leaves that button
    void HideCrewCard();
    void SetBgBtn(bool open) { SetBgBtnRaycast(open); }
    void SetBgBtnRaycast(bool on) { bgBtn->SetTouchable(on); }
    bool TipIsOpen() const { return propertyTip->IsActive(); }
    void ShowTankDesTip();

    // What the next level costs, for its panel.
    const std::string& GetCost() const { return costTxt->GetText(); }
    const Ptr<Engine::Sprite>& GetCostType() const { return costType->GetSprite(); }
    const Engine::Color& GetCostColor() const { return costTxt->GetColor(); }
    const Ptr<Engine::Sprite>& GetUpgradeSprite() const { return btnUpgrade->GetSprite(); }

    void OnClickUpgrade(); // the first tap shows what changes, the second one asks for the new level
    void OnClickEquipTank() { Send("EquipTank"); }
    void OnClickFullScreen();
    void OnClickCloseTip();
    void OnClickCloseDown() { SetBgBtnRaycast(false); }
    void OnClickCloseUp() { SetBgBtnRaycast(true); }
    void OnClickCupsTip();
    void OnClickTankTypeTip() { Send("clickTankTypeTip"); }
    void OnExpressionClick() { Send("Expression"); }
    void JumpToRank();
    void JumpToShop();

    std::int32_t ClickCount = 0; // taps on the upgrade button since the list was shown

protected:
    void OnFrame() override;

private:
    void PutOnStage();
    void ShowHonour(std::int32_t cups);
    void SetLevel(std::int32_t level);
    void SetDescription(std::int32_t level);
    void SetSlider(const TankEntity& tank, bool have);
    void SetCosts(const TankEntity& tank);
    void UpgradeEffect();
    void SetObjAll(bool show);
    void ExitFullScreen();
    void BackFullScreen();
    void OnTapped();
    bool StageIsCovered() const; // taps on the tank mean nothing now

    Ptr<TankEntity> myTankEntity;
    std::int32_t notEnoughCount = 0; // materials that the next level still needs
    std::int32_t upgradeCostItemId = 0;
    bool CanClickTank = false; // full screen: a tap ends it
    bool jishi = false;        // a tap is being timed
    float myTime = 0;
    bool isyulan = false; // the preview is shown

    // Name, level, honour and rank.
    Engine::Ref<Engine::Text> tankName, tankLevel, tankLevel1, txtDesTank;
    Engine::Ref<Engine::Image> imgquality, imgTankType;
    std::vector<Ptr<Engine::Sprite>> sprQuality; // the first for quality 1
    Engine::Ref<Engine::Text> honorLevel, honorLevelProcess, txtCupDes;
    Engine::Ref<Engine::Image> imgHonorProcess;
    Engine::Ref<Engine::Object> objHonor, objCupTip, objDes, objQuality;
    Engine::Ref<Engine::Object> objRank, objExpression;
    Engine::Ref<Engine::Text> txtRank;
    Engine::Ref<Engine::Image> imgRankBG, imgExpression;
    std::vector<Ptr<Engine::Sprite>> sprRankBg; // of the first three places and all others

    // The way to the next level.
    Engine::Ref<Engine::Image> tankLevelProcess, costType, btnUpgrade;
    Engine::Ref<Engine::Object> fullSlider, bgUgrade, btnBattle, objJumpRewardMat, objJumpRewardTank;
    Engine::Ref<Engine::Object> objEffect; // on the upgrade button; hidden, for patches to show
    Engine::Ref<Engine::Text> sourceTxt;   // where a tank comes from that the player doesn't own
    Engine::Ref<Engine::Text> tankCount, xiegangTxt, tankNeedCount, tankUpgradeDescripe, costTxt;
    Ptr<Engine::Sprite> spr_normal, spr_hover, spr_canLevelUp;
    Engine::Ref<ParticleFX> upgradeNormal, upgradeSpecial;

    // The three looks.
    Engine::Ref<Engine::Object> objAll, objExtra, objLogo, objLockTip, objProperty, objPropertyAndSkill;
    Engine::Ref<Engine::Object> objModeList, objFullScreenBtn;
    Engine::Ref<Engine::Text> lockTipDes;

    Engine::Ref<Engine::Object> propertyTip;
    Engine::Ref<Engine::Graphic> bgBtn;
    Engine::Ref<GarageInfoSkilController> skillCtr;
    Engine::Ref<GarageInfoDecorateController> decorateCtr;
    Engine::Ref<GarageLevelUpgrdeController> levelUpPanelCtr;
    Engine::Ref<GarageCrewPanelController> crewPanelCtr;
    Engine::Ref<GarageModelPanelController> garageModelCtr;
    Engine::Ref<GarageInfoPropertyController> garagePropertyCtr;
};

} // namespace Client::UI::Garage
