/*
 * Shared helpers for the chest bars: counting a number up, sizing the fill and switching an
 * effect.
 */
#include "ui/hall/fly/ChestBar.h"

#include <cstdlib>

#include "engine/ui/Rectangle.h"
#include "foundation/effects/FXManager.h"

using namespace Engine;

namespace Client::UI::MainScene {

void ChestBar::CountTo(const Ref<NumberTween>& number, std::int32_t to, float seconds) {
    const std::string shown = number->Get<Text>()->GetText();
    // strtof reads the leading number and gives 0 when there is none.
    number->SetEnds(std::strtof(shown.c_str(), nullptr), static_cast<float>(to));
    number->SetDuration(seconds);
    number->Restart();
}

void ChestBar::SetFill(const Ref<Image>& fill, float share) {
    // Only the width follows the share: 0.5 gives 148.42.
    fill->GetRectangle().SetSize({share * length, height});
}

void ChestBar::ShowEffect(Ref<Object>& effect, const std::string& name, const Ref<Object>& parent, bool on) {
    // The caller's reference keeps the effect between calls. Switching off an effect that was
    // never made creates nothing.
    if (!effect) {
        if (!on) return;
        if (const Ref<ParticleFX> made = FXManager::Instance().CreateUIFX(name, parent))
            effect = made->GetObject();
    }
    if (!effect) return;
    effect->SetActive(on);
    FXManager::Instance().SetParticleSystemActive(effect, on);
}

} // namespace Client::UI::MainScene
