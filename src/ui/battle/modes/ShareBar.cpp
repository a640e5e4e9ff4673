/*
 * Turns a value and its maximum into the fill of a bar and a percentage.
 */
#include "ui/battle/modes/ShareBar.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

#include "engine/core/Format.h"

namespace Client::UI::Battle {

void ShareBar::Show(const Engine::Ref<Engine::Image>& bar, const Engine::Ref<Engine::Text>& text,
                    double value, double most) {
    const bool isKnown = most > 0 && std::isfinite(value);
    bar->SetFill(isKnown ? static_cast<float>(value / most) : 0);
    // Multiplies first: 700 / 10000 * 100 is a little more than 7, which would become 8 percent.
    const double percent = isKnown ? std::ceil(100 * value / most) : 0;
    // The clamp shows a negative share as 0% and keeps a huge one within the range of int64_t,
    // where the cast is defined.
    text->SetText(Engine::Format("{0}%", static_cast<std::int64_t>(std::clamp(percent, 0.0, 1e9))));
}

} // namespace Client::UI::Battle
