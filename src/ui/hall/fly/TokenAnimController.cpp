/*
 * Runs one flight of icons together with the number above it. The number appears half a second
 * after the start and goes when the icons leave, while TokenFlyAnim does the flying and reports
 * the landing.
 */
#include "ui/hall/fly/TokenAnimController.h"

#include <utility>

using namespace Engine;

namespace Client::UI::MainScene {

void TokenAnimController::SetTokenAnimTarget(const Ref<Object>& target, std::int32_t count,
                                             TokenAwardController::AwardType type,
                                             std::function<void()> landed) {
    awardNumTxt->SetText("");
    // The object is used again, so a wait from its previous flight could still be running.
    number.Stop();
    number = Tweens::Later(this, 0.5f, [this, count] { ShowNumber(count); }, true);
    flyAnim->SetTokenAnim(
        target, count, static_cast<std::int32_t>(type),
        [this] {
            // If the icons leave within the half second, the number must not appear after them.
            number.Stop();
            awardNumTxt->SetText("");
        },
        std::move(landed));
}

void TokenAnimController::ShowNumber(std::int32_t count) {
    // Each other flight with a visible number adds 100, so with two of them this one stands at
    // 400.
    float height = 200; // above the numbers of other flights
    for (const Ref<Object>& other : GetObject()->Parent()->Children())
        if (const auto flight = other->Get<TokenAnimController>();
            flight && flight.Get() != this && !flight->awardNumTxt->GetText().empty())
            height += 100;
    awardNumTxt->GetObject()->SetLocalPosition(flyAnim->GetObject()->LocalPosition() + Vector3(0, height, 0));
    awardNumTxt->SetText(count < 1 ? "" : "+" + std::to_string(count));
}

} // namespace Client::UI::MainScene
