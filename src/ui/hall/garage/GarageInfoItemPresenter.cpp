/*
 * Draws one row of figures: the value, the change beside it, the name, the icon and the stars.
 * Values either appear at once or count over time, and delayed calls then set the final text and
 * look. The row's index delays its start, so that the rows move one after another.
 */
#include "ui/hall/garage/GarageInfoItemPresenter.h"

#include <cmath>

#include "engine/core/EngineLog.h"
#include "engine/core/Format.h"
#include "engine/core/NumberFromText.h"
#include "engine/scene/Object.h"
#include "engine/ui/Phrases.h"
#include "ui/helpers/ClientUtil.h"

using namespace Engine;

namespace Client::UI::Garage {

void GarageInfoItemPresenter::ShowLook(const Look& look) {
    if (!look.icon.empty()) icon->SetImageScale(ClientUtil::GetSprite("propertyicon", look.icon));
    if (!look.name.empty()) nametxt->SetText(look.name);
    // A grade of 2.5 fills stars 0 and 1, halves star 2, since 2 is below 2.5 but not below the
    // whole part, and leaves the rest empty. A grade of 3 gives three full stars and no half.
    const float whole = std::floor(look.grade);
    EngineLog::Normal("Grade {0}, half {1}", look.grade, look.grade > whole);
    for (std::size_t i = 0; i < star.size(); ++i) {
        const auto place = static_cast<float>(i);
        star[i]->SetSprite(place < whole ? fullStar : place < look.grade ? halfStar : emptyStar);
    }
    canLevelUp->SetActive(false);
}

// Stopping the counts isn't enough: a delayed call still waiting would write the previous value
// over the new one.
void GarageInfoItemPresenter::EndCounting() {
    ClientUtil::StopRollNum(value);
    ClientUtil::StopRollNum(addValue);
    CancelAllCalls();
}

void GarageInfoItemPresenter::ShowValue(const std::string& text) {
    EndCounting();
    value->SetText(text);
    addValue->SetText("");
    SetNormal();
}

float GarageInfoItemPresenter::ShownAdded() const {
    // A negative change is written without a plus, so it reads as 0 and the next count starts from
    // there.
    const std::string& text = addValue->GetText();
    return text.starts_with('+') ? NumberFromText<float>(std::string_view(text).substr(1)).value_or(0) : 0;
}

void GarageInfoItemPresenter::CountTo(const std::string& text, std::int32_t index) {
    EndCounting();
    // With durations of 0.3, row 2 starts after 0.6 seconds and gets its exact text after 0.95. If
    // the old or the new text is no number, there is nothing to count and the text is set at once.
    const float delay = duration * static_cast<float>(index);
    const std::optional<float> before = NumberFromText<float>(value->GetText()),
                               after = NumberFromText<float>(text);
    if (before && after) {
        ClientUtil::RollNum(value, *before, *after, duration, delay, "{0}");
        // The count shows whole numbers only, so the exact value follows at its end.
        CallLater("ShowEnd", delay + duration + 0.05f, [this, text] {
            ClientUtil::StopRollNum(value);
            value->SetText(text);
        });
    } else {
        value->SetText(text);
    }
    // Without a change beside the value the row is normal at once; otherwise the change first
    // counts down to 0.
    if (addValue->GetText().empty()) return SetNormal();
    ClientUtil::RollNum(addValue, ShownAdded(), 0, duration, delay, "+{0}");
    CallLater("SetNormal", duration1 * static_cast<float>(index + 1), [this] { SetNormal(); });
}

void GarageInfoItemPresenter::ShowNext(const UIGarageInfo& now, const UIGarageInfo& next,
                                       std::int32_t index) {
    const char* const kinds[] = {"", "Attack", "Defense", "Maneuver"};
    value->SetText(now.KeyValue);
    // The fraction is cut off towards zero: from 10.9 to 12.5 shows +1. A text that is no number
    // counts as 0. A negative change brings its own sign, hence the two formats below.
    const float change = std::trunc(NumberFromText<float>(next.KeyValue).value_or(0) -
                                    NumberFromText<float>(now.KeyValue).value_or(0));
    const float delay = duration1 * static_cast<float>(index);
    ClientUtil::RollNum(addValue, ShownAdded(), change, duration, delay, change >= 0 ? "+{0}" : "{0}");
    if (now.TypeName >= 1 && now.TypeName <= 3)
        nametxt->SetText(Format(Phrases::Get(kinds[now.TypeName]), now.TrueName));
    // Waits as long as the count above, so that the highlight and the number start together.
    CallLater("ShowNext", delay, [this] {
        noramlTransform->SetSprite(levelUp);
        canLevelUp->SetActive(true);
    });
}

// Leaves canLevelUp as it is; in this class ShowLook is what hides it again.
void GarageInfoItemPresenter::SetNormal() {
    noramlTransform->SetSprite(noraml);
    objSelect->SetActive(false);
}

void GarageInfoItemPresenter::OnPress() { noramlTransform->SetSprite(levelUp); }

} // namespace Client::UI::Garage
