/*
 * Fills one row of figures, either from a modifier of the tank or from a ready-made skill text.
 * The plain value comes first: FlushPropertyModifier stores the number from which
 * SetPropertyAddValue works out the gain.
 */
#include "ui/hall/crew/PropertyIconController.h"

#include <cmath>

#include "engine/core/Text.h"
#include "engine/scene/Object.h"

using Engine::NumberText;
using Engine::ReadableNumber;

namespace Client::UI::Crew {

namespace {

// Both texts round halves to the even neighbour, as the garage's figures do: std::nearbyint, not std::round.

std::string ValueText(const ModifyValue& change) {
    // The sign is dropped. A share is rounded to a tenth of a percent: 0.125 becomes 125, then
    // 12.5%.
    const float size = std::abs(change.Value);
    if (change.Type == ValueType::Numerical) return NumberText(size);
    return NumberText(std::nearbyint(size * 1000) / 10) + "%";
}

std::string AddedText(ValueType type, float before, float after) {
    // Rounding to thousandths removes float noise from the difference. From 0.1 to 0.125 gives
    // 0.025, shown as +2.5%; a reduction growing from -0.1 to -0.125 shows the same.
    const float added = std::nearbyint(after * 1000 - before * 1000) / 1000;
    return type == ValueType::Numerical ? NumberText(added)
                                        : "+" + ReadableNumber(std::abs(added * 100)) + "%";
}

} // namespace

void PropertyIconController::FlushPropertyModifier(const PropertyModifier& modifier,
                                                   const std::string& name) {
    propertyNameTxt->SetText(name);
    propertyValTxt->SetText(ValueText(modifier.Value));
    propertyAddTxt->GetObject()->SetActive(false);
    initData = modifier.Value.Value;
}

void PropertyIconController::SetPropertyAddValue(const PropertyModifier& next) {
    type = next.Value.Type;
    propertyAddTxt->SetText(AddedText(type, initData, next.Value.Value));
    propertyAddTxt->GetObject()->SetActive(true);
}

void PropertyIconController::FlushPropertyUISkillDes(const UISkillDes& figure) {
    propertyNameTxt->SetText(figure.TrueName);
    propertyValTxt->SetText(figure.KeyValue);
    propertyAddTxt->SetText("0");
    propertyAddTxt->GetObject()->SetActive(false);
}

// The full text replaces the plain value, so the separate gain stays hidden.
void PropertyIconController::SetPropertyAddVal(const UISkillDes& figure) {
    propertyValTxt->SetText(figure.FullValue);
}

void PropertyIconController::SetAddModifyTween(float end) {
    tweenTxt->SetEnds(0, end);
    tweenTxt->SetDuration(0.5f);
    tweenTxt->ResetToStart();
    tweenTxt->PlayForward();
}

void PropertyIconController::OnTweenFinish() {
    // Counting yields a bare number, so a percentage gets its signs at the end. The type is the
    // one SetPropertyAddValue stored last.
    if (type != ValueType::Numerical) propertyAddTxt->SetText("+" + propertyAddTxt->GetText() + "%");
}

} // namespace Client::UI::Crew
