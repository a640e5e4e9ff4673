/*
 * Declares a tab that keeps no flag for being selected: callers pass it in, and a click sets the
 * selected look.
 */
#pragma once

#include <functional>

#include "data/records/activities/ActivityRecords.h"
#include "engine/scene/Object.h"
#include "engine/ui/Text.h"

namespace Client::UI::Activity {

// An activity's tab.
class ActivityBtnController : public Engine::Component {
public:
    using ClickTab = std::function<void(const Ptr<ActivityPrototype>& activity,
                                        const Engine::Ref<ActivityBtnController>& button)>;

    void SetBtnData(const Ptr<ActivityPrototype>& activityPrototype, bool isSelect, ClickTab BackFunc);
    // Changes the look only; the panel passes false to the tab that a click replaces.
    void SetSelectActive(bool active);
    void OnBtnClick();

private:
    // Reads activityProt, so SetBtnData has to store that first.
    void FlushRedDot(bool isSelect);

    Engine::Ref<Engine::Object> hotObj, recommondObj, limitObj; // labels
    Engine::Ref<Engine::Object> redDotObj;
    Engine::Ref<Engine::Text> redDotNumTxt;
    Engine::Ref<Engine::Text> btnNameTxt, btnNameOutLineTxt; // the second one while it is selected
    Engine::Ref<Engine::Object> selectObj;
    Ptr<ActivityPrototype> activityProt;
    ClickTab backFunc;
};

} // namespace Client::UI::Activity
