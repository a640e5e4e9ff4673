/*
 * Writes the crew screen's two texts: the count of owned crew members out of all, and the label
 * for the current sort order.
 */
#include "ui/hall/crew/CrewPresenter.h"

#include "engine/core/Format.h"
#include "engine/ui/Phrases.h"
#include "ui/hall/crew/CrewController.h"

using Engine::Phrases;

namespace Client::UI::Crew {

void CrewPresenter::SetTitle(std::size_t owned, std::size_t all) {
    titleTxt->SetText(Engine::Format(Phrases::Get("L463-SelectNum"), owned, all));
}

void CrewPresenter::SetBtnTitle(std::int32_t order) {
    const auto key = [&] {
        switch (static_cast<CrewController::SortType>(order)) {
        case CrewController::SortType::QualityLow: return "L465-QualitySort";
        case CrewController::SortType::QualityHight: return "L462-QualitySort";
        case CrewController::SortType::Level: return "L516-SortByLevel";
        case CrewController::SortType::LevelUp: return "L517-SortByLevelMat";
        // The cast takes any number, so an order without a case of its own still gets a label.
        default: return "L518-SortByTankType";
        }
    };
    btnTxt->SetText(Phrases::Get(key()));
}

} // namespace Client::UI::Crew
