#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/inventory/TankEntity.h"
#include "engine/ui/Groups.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "ui/framework/ImageScale.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/hall/garage/GarageInfoItemController.h"
#include "ui/hall/garage/UIGarageInfo.h"

namespace Client::UI::Garage {

class GarageInfoPresenter;

class GarageInfoPropertyPresenter : public PanelPresenter {
public:
    // Shows the groups of "shown"; after an upgrade they count up one after the other.
    void ShowPropertyList(const GarageSheet& plain, const GarageSheet& shown, const Ptr<TankEntity>& tank,
                          bool upgrade);
    void SetCombatPower(std::int32_t power, bool animate); // counts only upwards
    // Shows a group's figures. Those that differ from the reference are marked.
    void ShowDetailList(std::int32_t type, std::vector<UIPropertyItem> rows,
                        std::vector<UIPropertyItem> reference, std::int32_t index);
    // Shows a group's figures with what the next level changes about them.
    void ShowNextDetailList(std::int32_t type, const std::vector<UIPropertyItem>& rows,
                            const std::vector<UIPropertyItem>& next, std::int32_t index);
    void SetAllListNormal();

private:
    struct Row {
        std::string name, value, added;
        Engine::Color valueColor{1}, addedColor{1};
        bool shown = true;
    };
    void OpenTip();
    void ShapeDetails(std::int32_t type);
    void ShowRow(std::size_t place, const Row& row);
    Row DetailOf(const UIPropertyItem& row, const UIPropertyItem* reference) const;

    Engine::Ref<Engine::Text> combatPowerText;
    std::vector<Engine::Ref<GarageInfoItemController>> ListCell;
    Engine::Ref<Engine::Object> propertyTip;
    Engine::Ref<Engine::Text> tipTitle, tipDes;
    Engine::Ref<ImageScale> tipIcon;
    Engine::Ref<Engine::Rectangle> detailList;
    Engine::Ref<Engine::Rectangle> rectBg;
    Engine::Ref<Engine::Fitter> sizeFitter; // of the tip, for patches
    Engine::Ref<Engine::Object> detailItem; // a row with the texts "name", "value" and "addvalue", to copy
    Engine::Ref<GarageInfoPresenter> infoPresenter;

    std::vector<Engine::Ref<Engine::Object>> ListDetail;
    GarageSheet myAll;
    Ptr<TankEntity> myTankEntity;
};

} // namespace Client::UI::Garage
