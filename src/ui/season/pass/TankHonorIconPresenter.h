/*
 * Holds the widgets of a tank cell, which FlushData fills anew for each tank.
 */
#pragma once

#include <vector>

#include "data/inventory/TankEntity.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::SeasonUI {

class TankHonorIconPresenter : public PanelPresenter {
public:
    void FlushData(const TankEntity& tank);

private:
    Engine::Ref<Engine::Text> tankNameTxt, tankCupsTxt, tankHonorTxt;
    Engine::Ref<Engine::Image> tankTypeImg, tankQualityImg, tankIcon;
    // Indexed by quality less one; a quality beyond the end leaves the picture unchanged.
    std::vector<Ptr<Engine::Sprite>> qualityArrSp;
    Engine::Color normalColor, goldColor;
};

} // namespace Client::UI::SeasonUI
