#pragma once

#include <cstdint>
#include <string>

#include "data/records/crews/DecorationPrototype.h"
#include "data/records/tanks/TankTables.h"
#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/hall/garage/GarageInfoPresenter.h"
#include "ui/hall/garage/UIGarageInfo.h"

namespace Client::UI::Garage {

// The screen of one tank, where it gets better: its figures, looks, skills and crew, and its next level. It
// is opened with a Ptr<TankEntity>, which may be a record made for a tank that the player doesn't own.
class GarageInfoController : public PanelController<GarageInfoPresenter, MenuBaseController> {
public:
    void Initialize() override;
    void Refresh(Arguments& args) override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

    // --- for the panels on the screen

    void SetBgBtnRaycast(bool on) { Presenter().SetBgBtnRaycast(on); }
    void OnClickCloseTip() { Presenter().OnClickCloseTip(); }
    void CloseAllHaveTip() { Presenter().CloseAllHaveTip(); }
    void SetAllListNormal() { Presenter().SetAllListNormal(); }
    bool ShowsOtherLevel() const { return showDisplay; }
    Ptr<TankEntity> ShownTank() const; // at the level that is shown

    // --- the sheets of figures (GarageSheets.cpp); plain ones leave out crew and decoration

    GarageSheet GetAllGarageInfo(std::int32_t level); // plain
    UIGarageInfo GetGarageInfoByModule(const TankPackageModule& module, std::int32_t level);
    float GetPropertyValue(std::int32_t type, std::int32_t propertyId, std::int32_t level, std::string& name);
    GarageSheet& SetCrewAndDecorateValue(GarageSheet& sheet);
    GarageSheet GetDecorationGarageInfo(const Ptr<DecorationPrototype>& decoration); // at the tank's level
    void InitPropertyList(bool upgrade); // fills the list again; after an upgrade its values count up
    void InitPropertyListByLevel(std::int32_t level);
    const GarageSheet& GetShowGarageInfo() const { return ShowGarageInfo; }
    void ClickProperty(NotificationArgs& args); // arguments: the group's type and its place

    std::int32_t currentType = 1; // the group whose tip was opened last
    bool isShowNext = false;      // tips tell what the next level changes

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void SetTankInfo(const Ptr<TankEntity>& tank);
    void ShowCombatPower(bool animated);
    bool IsOwned() const;
    void FillScreen();
    void CloseAllTip() { Presenter().CloseAllTip(); }

    void InitPlainList() { ShowList(false); }
    void UpdateList() { ShowList(true); }
    void ShowList(bool upgrade);
    void ShowNextLevelProperty();
    void CloseTip();
    void EquipTank();
    void UpgradeTank();
    void FullScreen();
    void ShowTopMenu();
    void ClickTankTypeTip() { Presenter().ShowTankDesTip(); }
    void Expression();
    void GetRankInfo();

    void ShowNextProperty(NotificationArgs& args);
    void EquipTankSuccess();
    void UpgradeItemSuccess(NotificationArgs& args);
    void SetModelItemNoraml(NotificationArgs& args);
    void SetTankRank(NotificationArgs& args);
    void ShowExpression();
    void RefreshCombatPower() { ShowCombatPower(true); }

    Ptr<TankEntity> currentTankEntity;
    std::int32_t wantedTankId = 0; // to be equipped; the player may look at another one when the answer comes
    std::int32_t rankedTankId = 0; // whose rank was asked for last
    GarageSheet ShowGarageInfo;    // at the tank's level, with crew and decoration
    GarageSheet NextLevelGarageInfo; // plain
    bool showDisplay = false;        // the list shows displayLevel
    std::int32_t displayLevel = 0;
};

} // namespace Client::UI::Garage
