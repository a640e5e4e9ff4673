/*
 * Draws the row of day buttons and reports the day that the player picks. CreateDayBtn reuses the
 * buttons of earlier calls, notes the day of each one in use in dayIdDic, marks today and scrolls.
 * Selection and clicks both go through that map, so it has to match what the buttons show.
 */
#include "ui/season/activity/camp/TrainingCampPresenter.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/templates/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/Phrases.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "session/player/PlayerData.h"
#include "session/player/season/ActivityData.h"
#include "ui/hall/main/RedPoint.h"

using Engine::Object;
using Engine::Ref;

namespace Client::UI::Activity {

namespace {

std::int32_t RewardsOf(std::int32_t activityId, std::int32_t day) {
    return PlayerData::Instance().ActivityData->GetTaskDayCangetRedDot(activityId, day);
}

} // namespace

void TrainingCampPresenter::CreateDayBtn(const std::vector<std::int32_t>& days, std::int32_t today,
                                         const ActivityPrototype& activityProt) {
    // Set before the buttons are filled, as FillDayBtn picks the label's color by it.
    curDay = today;
    dayIdDic.Clear();
    while (dayObjList.size() < days.size())
        dayObjList.push_back(Engine::Instantiate(dayObj, dayParent));
    for (std::size_t i = 0; i < dayObjList.size(); ++i) {
        const Ref<Object>& button = dayObjList[i];
        button->SetActive(i < days.size());
        // A button that is left over is hidden and stays out of dayIdDic, so a click on it would
        // find no day.
        if (i >= days.size()) continue;
        dayIdDic[button] = days[i];
        FillDayBtn(button, days[i], activityProt.Id);
    }
    SetSelectImage(today);
    // Scrolls to the first day with rewards to claim, or else to today.
    auto shown = std::ranges::find_if(
        days, [&](std::int32_t day) { return day <= today && RewardsOf(activityProt.Id, day) > 0; });
    if (shown == days.end()) shown = std::ranges::find(days, today);
    const auto place = shown - days.begin();
    const auto last = std::ssize(days) - 1;
    // The position is the share of the way from first to last: of 7 days the third has place 2 and
    // last 6, about 0.33. If today isn't among the days, place is one past last and the row stays
    // where it is. A single day is left out, as it would divide by 0.
    if (place <= last && last > 0)
        dayParent->GetInParents<Engine::ScrollView>()->SetHorizontalPosition(static_cast<float>(place) /
                                                                             static_cast<float>(last));
}

void TrainingCampPresenter::FillDayBtn(const Ref<Object>& button, std::int32_t day, std::int32_t activityId) {
    const auto label = button->ChildByName("Text")->Get<Engine::Text>();
    label->SetText(Engine::Format(Engine::Phrases::Get("L628-Day"), day));
    label->SetColor(day <= curDay ? normalCOlor : grayColor);
    MainScene::ShowRedPoint(button->ChildByName("reddot"),
                            button->ChildByPath("reddot/dotNum")->Get<Engine::Text>(),
                            RewardsOf(activityId, day));
}

void TrainingCampPresenter::SetSelectImage(std::int32_t day) {
    // Goes through all buttons in use, so the old mark goes off as the new one comes on.
    for (const auto& [button, itsDay] : dayIdDic)
        button->Get<Engine::Image>()->SetEnabled(itsDay == day);
}

void TrainingCampPresenter::OnDayBtnClick(const Ref<Object>& button) {
    const std::int32_t* const day = dayIdDic.Find(button);
    // Days after today can't be opened yet.
    if (!day || *day > curDay) return;
    SetSelectImage(*day);
    Send("Day", *day);
}

} // namespace Client::UI::Activity
