/*
 * Fills one row from a figure, and resets and hides the addition that a preview of the next level
 * may have left there.
 */
#include "ui/hall/PropertyIconController.h"

#include "engine/scene/Object.h"

namespace Client::UI::Crew {

void PropertyIconController::FlushPropertyUISkillDes(const UISkillDes& figure) {
    propertyNameTxt->SetText(figure.TrueName);
    propertyValTxt->SetText(figure.KeyValue);
    propertyAddTxt->SetText("0");
    propertyAddTxt->GetObject()->SetActive(false);
}

} // namespace Client::UI::Crew
