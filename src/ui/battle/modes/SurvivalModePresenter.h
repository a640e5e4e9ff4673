/*
 * Holds two texts, a title and a number, which the controller can set independently of each other.
 */
#pragma once

#include <cstdint>
#include <string>

#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Battle {

class SurvivalModePresenter : public PanelPresenter {
public:
    void SetTitle(const std::string& key); // of a text
    void SetTankNum(std::int32_t count);

private:
    Engine::Ref<Engine::Text> tankNumTxt, titleTxt;
};

} // namespace Client::UI::Battle
