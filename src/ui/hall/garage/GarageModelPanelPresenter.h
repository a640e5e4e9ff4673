/*
 * Declares the strip of looks: modeList holds what is shown and ListModel the icons that show it,
 * matched by index. SetLevelUpModelList fills both, CheckArrow takes the index of the marked icon,
 * and the arrow buttons step from there to its neighbour.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/Object.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/hall/garage/GarageModelItemController.h"

namespace Client::UI::Garage {

class GarageModelPanelPresenter : public PanelPresenter {
public:
    void SetLevelUpModelList(const Ptr<TankPrototype>& tank, std::int32_t level);
    const std::vector<Ptr<SubTankPrototype>>& GetModelList() const { return modeList; }
    void CheckArrow(int index); // the look that is marked now

    void OnButtonClickLeft() { ClickIcon(mySelectIndex - 1); }
    void OnButtonClickRight() { ClickIcon(mySelectIndex + 1); }

private:
    // An index outside modeList does nothing, so stepping past either end is harmless.
    void ClickIcon(int index);

    Engine::Ref<GarageModelItemController> objCellModelItem; // to copy
    Engine::Ref<Engine::Object> objLeftArrow, objRightArrow;
    std::vector<Ptr<SubTankPrototype>> modeList; // the first level of each look
    // Doesn't shrink: icons past the end of modeList stay here, hidden, for a longer list.
    std::vector<Engine::Ref<GarageModelItemController>> ListModel;
    int mySelectIndex = 0;
};

} // namespace Client::UI::Garage
