/*
 * Declares the view of one task row, which gets its contents as a single View and its remaining
 * time separately, as that changes every second.
 */
#pragma once

#include <cstdint>
#include <string>

#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::SeasonUI {

class TaskIconPresenter : public PanelPresenter {
public:
    enum class eBtnType : std::int32_t {
        // With this type SetTaskData hides all four state objects.
        None = 0,
        GoAhead = 1,
        CanGetAward = 2,
        AllReadyGetAward = 3,
        End = 4 // the week in which it could be done is over
    };
    // Everything a row shows except the time. The name is already translated and filled in.
    struct View {
        std::string name;
        std::int32_t value = 0, target = 0;
        // 0 leaves the amount blank.
        std::int32_t award = 0;
        eBtnType type = eBtnType::None;
    };
    static eBtnType GetBtnType(bool isClaimed, bool isDone, bool isPast);

    void SetTaskData(const View& view);
    void ShowTime(const std::string& left); // an empty text hides it

    // Sends the place along, which the controller hands to its callback.
    void OnGetAwardClick() { Send("getaward", clickTran); }
    void OnGoAheadClick();

private:
    Engine::Ref<Engine::Text> taskNameTxt, taskProcessTxt, awardNumTxt, timeTxt;
    Engine::Ref<Engine::Slider> taskSld;
    Engine::Ref<Engine::Object> canGetAardObj, goAheadObj, getAwardObj, endObj;
    Engine::Ref<Engine::Object> timeObj;
    Engine::Ref<Engine::Object> clickTran; // where the reward flies from
    Engine::Color normalColor, awardColor;
};

} // namespace Client::UI::SeasonUI
