/*
 * Declares the view of the statistics panel, with separate setters for the profile and the battles
 * won, so that each can be filled when its data is there; a click on close goes out as a command.
 */
#pragma once

#include <cstdint>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "proto/player.pb.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::GrowthRoad {

class DataStatisticsPresenter : public PanelPresenter {
public:
    void SetPlayerData(const Pb::PbPlayerData& player);
    void SetPlayerWinData(std::int32_t survival, std::int32_t hunt, std::int32_t base);
    void OnCloseClick() { Send("close"); }

private:
    Engine::Ref<Engine::Image> playerHeadImg;
    Engine::Ref<Engine::Text> playerNameTxt, playerLvTxt, groupNameTxt, createAtTxt, maxCupTxt;
    Engine::Ref<Engine::Text> SurvivalCupTxt, huntModeCupTxt, baseModeCupTxt; // battles won
};

} // namespace Client::UI::GrowthRoad
