/*
 * Holds the count and sort texts, and passes a click on sorting on as a command without sorting
 * anything itself.
 */
#pragma once

#include <cstdint>

#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Crew {

class CrewPresenter : public PanelPresenter {
public:
    void SetTitle(std::size_t owned, std::size_t all);
    void SetBtnTitle(std::int32_t order); // a CrewController::SortType

    void OnQualitySortClick() { Send("qualitysort"); }

private:
    Engine::Ref<Engine::Text> titleTxt, btnTxt;
};

} // namespace Client::UI::Crew
