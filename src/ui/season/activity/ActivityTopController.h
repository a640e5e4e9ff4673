#pragma once

#include <cstdint>
#include <string>

#include "data/records/activities/ActivityRecords.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Client::UI::Activity {

// The head of an activity's page: picture, title, dates, and a bubble that tells more. A layout may leave out
// any of its widgets.
class ActivityTopController : public Engine::Component {
public:
    // Shows the activity's dates, or overseas the time that is left, at whose end "FlushActivityUI" is
    // posted.
    void FlushActivityTime(const Ptr<ActivityPrototype>& activityProt);
    void FlushActivityStartTime(const Ptr<ActivityPrototype>& activityProt);
    static std::int64_t GetActivityStartAt(const Ptr<ActivityPrototype>& activityPrototype); // of this round
    void OnActivityInfoClick();

protected:
    void OnFrame() override;

private:
    std::string ShowTime(const ActivityPrototype& activityProt);
    static std::string GetStartTime(const Ptr<ActivityPrototype>& activityProt);
    void FlushTime(const ActivityPrototype& activityProt, const std::string& date);
    void SetBtnInfo(const std::string& description);
    void StartDownTime(); // every second
    std::string TimeLeft() const;

    Engine::Ref<Engine::Image> bgImg;
    Engine::Ref<Engine::Text> activityNameTxt, subTitleTxt, dateTxt;
    Engine::Ref<Engine::Object> timeFlagObj; // a clock beside the date
    Engine::Ref<Engine::Object> desBgObj;    // the bubble
    Engine::Ref<Engine::Object> infoBtnObj;
    Engine::Ref<Engine::Text> describeTxt;
    std::int64_t endAt = 0;
};

} // namespace Client::UI::Activity
