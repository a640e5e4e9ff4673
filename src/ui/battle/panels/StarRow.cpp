/*
 * Fits a row of stars to its width: Room gives the limit, Show adds missing stars and switches
 * surplus ones off for later use.
 */
#include "ui/battle/panels/StarRow.h"

#include <algorithm>

#include "engine/core/Math.h"
#include "engine/templates/Template.h"
#include "engine/ui/Groups.h"
#include "engine/ui/Rectangle.h"

namespace Client::UI::Battle {

namespace {

std::int32_t Room(Engine::Object& star, Engine::Object& row) {
    const auto layout = row.Get<Engine::Group>();
    const float gap = layout ? layout->Spacing().x : 0;
    // n stars need n widths but only n - 1 gaps, hence the extra gap: 95 wide with stars of 20 and
    // gaps of 5 gives 100 / 25 = 4.
    return Engine::ToInteger((Engine::Rectangle::Need(row).Width() + gap) /
                             (Engine::Rectangle::Need(star).Width() + gap));
}

} // namespace

std::int32_t StarRow::Show(Stars& stars, std::int32_t points, const Engine::Ref<Engine::Object>& star,
                           const Engine::Ref<Engine::Object>& row) {
    const std::int32_t count = points > 0 ? std::min(points, Room(*star, *row)) : 0;
    while (std::ssize(stars) < count)
        stars.push_back(Engine::Instantiate(star, row));
    for (std::int32_t i = 0; i < std::ssize(stars); ++i)
        stars[static_cast<std::size_t>(i)]->SetActive(i < count);
    return count;
}

} // namespace Client::UI::Battle
