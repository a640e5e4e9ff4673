/*
 * Draws a crew member's card from the values it is given. ShowCrew sets the common part, and one
 * of the other public Show methods or HideMaterial completes it. ShowProgress turns the bar on
 * again, so a card can be reused after HideMaterial.
 */
#include "ui/hall/crew/CrewIconPresenter.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "engine/scene/Object.h"
#include "engine/ui/Phrases.h"
#include "ui/hall/crew/CrewLevel.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Crew {

void CrewIconPresenter::ShowCrew(const CrewPrototype& crew, std::int32_t level, bool owned) {
    iconImg->SetImageScale(ClientUtil::GetSprite("crew", crew.Icon));
    crewNameTxt->SetText(ConfigManager::Instance()->GetLocalization(crew.GetI18NName(level)));
    // Qualities count from 1 and frames from 0, so quality 3 takes frame 2, and 0 or less takes
    // frame 0. A quality beyond the last frame leaves the present sprite.
    const auto frame = static_cast<std::size_t>(std::max(crew.Quality, 1) - 1);
    if (frame < qualitySprite.size()) qualityImg->SetSprite(qualitySprite[frame]);
    for (const auto& image : {careerImg, career1Img}) {
        image->SetSprite(ClientUtil::GetSprite("crewcareer", CareerKey(crew)));
        image->SetNativeSize();
    }
    collectObj->SetActive(owned);
    notCollectObj->SetActive(!owned);
    crewLevelTxt->SetText(std::to_string(level));
}

void CrewIconPresenter::ShowProgress(float share, bool isEnough) {
    sliderObj->SetActive(true);
    chipObj->SetActive(true);
    slider->SetValue(share);
    // Needs both sprites in the array, since at() throws for a missing one.
    slideImg->SetSprite(slideBgArr.at(isEnough ? 1 : 0));
    moveTran->SetActive(isEnough);
}

void CrewIconPresenter::ShowMaterial(std::int32_t held, std::int32_t need) {
    fragmentTxt->SetText(Engine::Format("{0}/{1}", held, need));
    const bool isEnough = held >= need;
    // With 5 of 20 the bar stands at 0.25, and with 26 of 20 at 1 instead of 1.3. A need of 0
    // counts as enough and never reaches the division.
    ShowProgress(isEnough ? 1 : static_cast<float>(held) / static_cast<float>(need), isEnough);
}

void CrewIconPresenter::ShowTop() {
    fragmentTxt->SetText(Engine::Phrases::Get("L252-MaxLevel"));
    // The bar is full, but there is no further level to pay for, so the sign for enough material
    // stays off.
    ShowProgress(1, false);
}

void CrewIconPresenter::ShowOrigin(const std::string& origin) { colletTxt->SetText(origin); }

void CrewIconPresenter::HideMaterial() {
    moveTran->SetActive(false);
    sliderObj->SetActive(false);
    chipObj->SetActive(false);
}

} // namespace Client::UI::Crew
