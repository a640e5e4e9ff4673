#pragma once

#include <cstdint>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "proto/item.pb.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::SeasonUI {

class SeasonLevelUpPresenter : public PanelPresenter {
public:
    void InitUI(std::int32_t level, std::int32_t maxLevel);

    void OnSelectLevelClick(std::int32_t option); // 0: one level; otherwise the larger offer
    void OnLevelUpClick();
    void OnCloseClick() { Send("close"); }

private:
    void SetDes(std::int32_t level);
    void CalculateCost();

    Engine::Ref<Engine::Text> curLevelTxt, nextLevelTxt, levelDesTxt, addLevel1, addLevel2, costTxt;
    Engine::Ref<Engine::Object> levelMaskObj, nextMaskObj; // mark the chosen offer
    Engine::Ref<Engine::Object> levelUpObj, lv1Tran;       // the larger offer; the one of one level
    Engine::Ref<Engine::Image> costImg;

    std::int32_t curLevel = 0;
    std::int32_t nextMaxLevel = 0; // of the larger offer
    std::int32_t nextLevel = 0;    // of the chosen one
    Pb::PlayerItem allCost;
};

} // namespace Client::UI::SeasonUI
