/*
 * Draws the tabs, the progress bar and the week buttons, and turns taps into commands for the
 * controller. What can be claimed is read from the season data at each drawing and isn't kept
 * here. CreateSeasonWeek sets curWeek, maxWeek and selectWeek before it fills the buttons, because
 * SetWeekObjData reads all three. OnWeekClick relies on the same curWeek and on the order of
 * weekObjList.
 */
#include "ui/season/tasks/SeasonTaskPresenter.h"

#include <algorithm>

#include "data/config/SeasonConfig.h"
#include "engine/core/Format.h"
#include "engine/scene/Object.h"
#include "engine/templates/Template.h"
#include "engine/ui/Phrases.h"
#include "engine/ui/Rectangle.h"
#include "session/player/Own.h"
#include "session/player/season/SeasonData.h"
#include "ui/hall/main/RedPoint.h"

using Engine::Object;
using Engine::Ref;

namespace Client::UI::SeasonUI {

namespace {

constexpr std::int32_t kMostWeeks = 53; // the bar has no room for more

// Without season data this is 0, so each week counts as future.
std::int32_t ShownWeek() {
    return Own::Season().seasonData() ? SeasonConfig::GetWeekOfSeason(*Own::Season().seasonData()) : 0;
}

} // namespace

// --- tabs

void SeasonTaskPresenter::SetTaskBtnActive(bool isWeekly) {
    const Engine::Color white;
    weekImg->SetSprite(btnArr.at(isWeekly ? 0 : 1));
    weekTxt->SetColor(isWeekly ? blackColor : white);
    seasonImg->SetSprite(btnArr.at(isWeekly ? 1 : 0));
    seasonTxt->SetColor(isWeekly ? white : blackColor);
    weekParent->SetActive(isWeekly);
    tipsObj->SetActive(!isWeekly);
    FlushTaskBtnRedDot();
}

void SeasonTaskPresenter::FlushTaskBtnRedDot() {
    const std::int32_t ofSeason = Own::Season().GetSeasonTaskRedDot(),
                       ofWeeks = Own::Season().GetSeasonWeekRedDot();
    MainScene::ShowRedPoint(seasonRedObj, seasonRedNumTxt, ofSeason);
    MainScene::ShowRedPoint(weekRedObj, weekRedNumTxt, ofWeeks);
    // This changes the look alone. The picture still takes taps, so OnOneKeyGetClick checks for
    // itself that there is something to claim.
    const bool canGet = ofSeason + ofWeeks >= 1;
    oneKeyGetImg->SetSprite(onceGetSpArr.at(canGet ? 0 : 1));
    oneKeyGetImg->SetColor({1, 1, 1, canGet ? 1.0f : 0.4f});
}

void SeasonTaskPresenter::OnWeekTaskClick() { Send("WeekTask", ShownWeek()); }

void SeasonTaskPresenter::OnOneKeyGetClick() {
    if (Own::Season().SeasonTaskRedDot() > 0) Send("OneKeyGet");
}

void SeasonTaskPresenter::SetFinished(std::int32_t finished, std::int32_t most) {
    finishTxt->SetText(Engine::Format(Engine::Phrases::Get("L338-Finish"), finished));
    // 3 of 12 fills a quarter of the bar. With no tasks the bar is empty, which also avoids a
    // division by zero.
    processSld->SetValue(most > 0 ? static_cast<float>(finished) / static_cast<float>(most) : 0);
}

// --- weeks

void SeasonTaskPresenter::CreateSeasonWeek(std::int32_t week) {
    curWeek = ShownWeek();
    const std::int32_t last = std::max(Own::Season().LastTaskWeek(), curWeek);
    // With 60 weeks in the season, tasks up to week 5 and week 7 running, 7 buttons are shown.
    maxWeek = std::min({Own::Season().MaxWeek(), last, kMostWeeks}); // some seasons never end
    selectWeek = week;
    // Buttons are added but not destroyed here; the loop below hides those beyond maxWeek, and a
    // later call can use them again.
    while (static_cast<std::int32_t>(weekObjList.size()) < maxWeek)
        weekObjList.push_back(Engine::Instantiate(weekBtnObj, weekParent));
    for (std::int32_t i = 0; i < static_cast<std::int32_t>(weekObjList.size()); ++i) {
        const Ref<Object>& button = weekObjList[static_cast<std::size_t>(i)];
        button->SetActive(i < maxWeek);
        if (i < maxWeek) SetWeekObjData(button, i + 1);
    }
}

void SeasonTaskPresenter::SetWeekObjData(const Ref<Object>& button, std::int32_t week) {
    const bool isFuture = week > curWeek;
    const std::int32_t count = isFuture ? 0 : Own::Season().GetWeekTaskRedDot(week);
    // 10 weeks get 156 each. maxWeek can't be 0 here, as the caller fills a button only when its
    // index is below it.
    Engine::Rectangle::Need(*button).SetWidth(btnSize / static_cast<float>(maxWeek));
    MainScene::ShowRedPoint(button->ChildByName("reddot"),
                            button->ChildByPath("reddot/dotNum")->Get<Engine::Text>(), count);
    button->ChildByName("selectweek")->SetActive(week == selectWeek);
    const auto label = button->ChildByName("Text")->Get<Engine::Text>();
    label->SetText(Engine::Format(Engine::Phrases::Get("L494-Week"), week));
    label->SetColor(isFuture ? grayColor : normalColor);
}

void SeasonTaskPresenter::OnWeekClick(const Ref<Object>& button) {
    // The place in the list gives the week: the button at index 2 is week 3.
    const auto week =
        static_cast<std::int32_t>(std::ranges::find(weekObjList, button) - weekObjList.begin()) + 1;
    if (week <= curWeek) Send("week", week);
}

} // namespace Client::UI::SeasonUI
