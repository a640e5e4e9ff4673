#pragma once

#include <string>
#include <vector>

#include "data/inventory/TankEntity.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/hall/garage/GarageLevelUpSkillItemController.h"
#include "ui/hall/garage/UIGarageInfo.h"

namespace Client::UI::Garage {

class GarageInfoPresenter;

class GarageLevelUpgrdePresenter : public PanelPresenter {
public:
    // Shows only groups whose key value changes, and in them only the rows that change.
    void ShowLevelUpPanel(const Ptr<TankEntity>& tank, const GarageSheet& now, const GarageSheet& next);

    void ClickUpdate();
    void ClickCloseTip();

private:
    void CopyPrice();
    int ShowGroup(std::size_t place, const UIGarageInfo& now, const UIGarageInfo& next, std::size_t& row);
    void SetLength(const std::vector<int>& rows); // how many rows each shown group has
    void ShowSkillInfo(const Ptr<TankEntity>& tank);
    Engine::Ref<GarageLevelUpSkillItemController> SkillAt(std::size_t place);

    Engine::Ref<GarageInfoPresenter> grageInfoPresent;
    Engine::Ref<Engine::Image> upgradeBtn, costType;
    Engine::Ref<Engine::Text> cost;
    std::vector<Engine::Ref<Engine::Object>> TParent;  // the groups,
    std::vector<Engine::Ref<Engine::Rectangle>> imgbg; // and what lies behind them
    Engine::Ref<Engine::Rectangle> rectProperty, imgBigBg;
    Engine::Ref<Engine::Object> baseProperty; // the object of rectProperty, for patches
    Engine::Ref<Engine::Object> infoItem;     // a row with the texts "name", "value" and "addvalue", to copy
    Engine::Ref<Engine::Image> nowIcon, nextIcon;
    Engine::Ref<Engine::Object> chetiLevelUp;                // shown when the tank will look different
    Engine::Ref<GarageLevelUpSkillItemController> skillItem; // to copy
    std::vector<Engine::Ref<Engine::Object>> ListCell;
    std::vector<Engine::Ref<GarageLevelUpSkillItemController>> ListSkill;
};

} // namespace Client::UI::Garage
