/*
 * Draws an activity's tab with its label, name and red dot, and passes clicks to the panel. The
 * tab changes its own look first and then calls back with itself; the panel unselects the former
 * tab and shows the page.
 */
#include "ui/season/activity/ActivityBtnController.h"

#include <string>
#include <utility>

#include "engine/ui/Phrases.h"
#include "session/player/PlayerData.h"
#include "session/player/season/ActivityData.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Activity {

void ActivityBtnController::SetBtnData(const Ptr<ActivityPrototype>& activityPrototype, bool isSelect,
                                       ClickTab BackFunc) {
    activityProt = activityPrototype;
    backFunc = std::move(BackFunc);
    hotObj->SetActive(activityProt->ALable == ActivityLable::Hot);
    recommondObj->SetActive(activityProt->ALable == ActivityLable::Recommend);
    limitObj->SetActive(activityProt->ALable == ActivityLable::TimeLimit);
    const std::string name = ClientUtil::GetActivityLocalization(&activityProt->I18nName);
    btnNameTxt->SetText(name);
    btnNameOutLineTxt->SetText(name);
    FlushRedDot(isSelect);
    SetSelectActive(isSelect);
}

void ActivityBtnController::FlushRedDot(bool isSelect) {
    const ActivityData& activities = *PlayerData::Instance().ActivityData;
    // The mark for a new activity goes before the number: with a count of 3, an unselected new tab
    // shows the L133-New text, and 3 once it is selected. With neither, the dot is hidden.
    const bool isNew = !isSelect && activities.CheckActivetyRedDot(activityProt->Id);
    const std::int32_t waiting = activities.GetActivityRedDotById(activityProt->Id);
    redDotObj->SetActive(isNew || waiting > 0);
    redDotNumTxt->SetText(isNew ? Engine::Phrases::Get("L133-New") : std::to_string(waiting));
}

void ActivityBtnController::SetSelectActive(bool active) {
    selectObj->SetActive(active);
    btnNameOutLineTxt->GetObject()->SetActive(active);
    btnNameTxt->GetObject()->SetActive(!active);
}

void ActivityBtnController::OnBtnClick() {
    SetSelectActive(true);
    // Drops the new mark at once, as the panel updates the model's red dot only during the
    // callback.
    FlushRedDot(true);
    if (backFunc) backFunc(activityProt, this);
}

} // namespace Client::UI::Activity
