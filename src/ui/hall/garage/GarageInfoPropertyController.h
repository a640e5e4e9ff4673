#pragma once

#include "ui/framework/PanelController.h"
#include "ui/hall/garage/GarageInfoPropertyPresenter.h"

namespace Client::UI::Garage {

// The figures of a tank: its combat power, a row for each group, and a tip with all of a group.
class GarageInfoPropertyController : public PanelController<GarageInfoPropertyPresenter> {
public:
    void ShowPropertyList(const GarageSheet& plain, const GarageSheet& shown, const Ptr<TankEntity>& tank,
                          bool upgrade) {
        Presenter().ShowPropertyList(plain, shown, tank, upgrade);
    }
    void SetCombatPower(std::int32_t power, bool animate) { Presenter().SetCombatPower(power, animate); }
    void ShowDetailList(std::int32_t type, const std::vector<UIPropertyItem>& rows,
                        const std::vector<UIPropertyItem>& reference, std::int32_t index) {
        Presenter().ShowDetailList(type, rows, reference, index);
    }
    void ShowNextDetailList(std::int32_t type, const std::vector<UIPropertyItem>& rows,
                            const std::vector<UIPropertyItem>& next, std::int32_t index) {
        Presenter().ShowNextDetailList(type, rows, next, index);
    }
    void SetAllListNormal() { Presenter().SetAllListNormal(); }
};

} // namespace Client::UI::Garage
