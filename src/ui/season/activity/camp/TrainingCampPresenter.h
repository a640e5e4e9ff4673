/*
 * Declares the row of days on the training camp page: buttons copied from one template, a mark on
 * the selected one, and a "Day" command for a click on a day that has begun.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/scene/Object.h"
#include "ui/season/activity/ActivityPresenterBase.h"

namespace Client::UI::Activity {

class TrainingCampPresenter : public ActivityPresenterBase {
public:
    void CreateDayBtn(const std::vector<std::int32_t>& days, std::int32_t today,
                      const ActivityPrototype& activityProt);
    void SetSelectImage(std::int32_t day);
    void OnDayBtnClick(const Engine::Ref<Engine::Object>& button);

private:
    void FillDayBtn(const Engine::Ref<Engine::Object>& button, std::int32_t day, std::int32_t activityId);

    Engine::Ref<Engine::Object> dayParent;
    Engine::Ref<Engine::Object> dayObj; // the button to copy; its image marks the selected day
    Engine::Color normalCOlor, grayColor;
    // Today, as last given to CreateDayBtn; later days are gray and can't be picked.
    std::int32_t curDay = 0;
    OrderedMap<Engine::Ref<Engine::Object>, std::int32_t> dayIdDic; // the buttons that are in use
    // All buttons made so far, with those in use first and the hidden ones behind them.
    std::vector<Engine::Ref<Engine::Object>> dayObjList;
};

} // namespace Client::UI::Activity
