/*
 * The view of the result screen. Its controller calls the setters, and clicks travel back to it as
 * the short commands sent below.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Battle {

class MVPUIPresenter : public PanelPresenter {
public:
    void FlushUI(std::int32_t result); // a Pb::BattleResult
    void PlaceIcon(const Engine::Ref<Engine::Object>& icon, std::size_t position);
    void SetShareActive();
    void SetBtnObjActive(bool show); // off while a picture is taken for sharing

    void OnContinueClick() { Send("continue"); }
    void OnShareClick() { Send("share"); }

private:
    Engine::Ref<Engine::Image> bg1Img, bg2Img;
    // Indexed by the result's distance from Pb::Lose, so the order has to follow the enum.
    std::vector<Ptr<Engine::Sprite>> bgArr; // lost, draw, won
    // One parent for each card position; a position beyond the last throws.
    std::vector<Engine::Ref<Engine::Object>> iconParent;
    Engine::Ref<Engine::Object> shareObj, continueObj;
    Engine::Ref<Engine::Object> winObj, failObj, defeatObj;
};

} // namespace Client::UI::Battle
