/*
 * Declares the view of the task panel, which keeps its widgets and the week numbers of the last
 * CreateSeasonWeek, and reports taps to its controller through Send.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::SeasonUI {

class SeasonTaskPresenter : public PanelPresenter {
public:
    void SetTaskBtnActive(bool isWeekly);
    void FlushTaskBtnRedDot();
    void SetFinished(std::int32_t finished, std::int32_t most);
    void CreateSeasonWeek(std::int32_t week); // with this week chosen

    const Engine::Ref<Engine::Object>& TaskParent() const { return taskTran; }

    void OnSeasonTaskClick() { Send("SeasonTask"); }
    void OnWeekTaskClick();
    void OnWeekClick(const Engine::Ref<Engine::Object>& button);
    void OnOneKeyGetClick();

private:
    void SetWeekObjData(const Engine::Ref<Engine::Object>& button, std::int32_t week);

    static constexpr float btnSize = 1560; // width of all weeks together

    Engine::Ref<Engine::Text> finishTxt;
    Engine::Ref<Engine::Slider> processSld;
    // weekBtnObj is the pattern that is copied into weekParent, once for each week button.
    Engine::Ref<Engine::Object> taskTran, weekParent, weekBtnObj, tipsObj;
    Engine::Ref<Engine::Image> seasonImg, weekImg, oneKeyGetImg;
    Engine::Ref<Engine::Text> seasonTxt, weekTxt;
    Engine::Ref<Engine::Object> seasonRedObj, weekRedObj;
    Engine::Ref<Engine::Text> seasonRedNumTxt, weekRedNumTxt;
    std::vector<Ptr<Engine::Sprite>> btnArr;       // the chosen tab, the other one
    std::vector<Ptr<Engine::Sprite>> onceGetSpArr; // there is something to claim, there isn't
    // The first two are for week labels, gray for weeks still to come; blackColor marks the label
    // of the chosen tab.
    Engine::Color normalColor, grayColor, blackColor;

    // All are 0 until CreateSeasonWeek runs. selectWeek and curWeek count from 1, while
    // weekObjList counts from 0.
    std::int32_t maxWeek = 0, selectWeek = 0, curWeek = 0;
    std::vector<Engine::Ref<Engine::Object>> weekObjList; // from the first week on
};

} // namespace Client::UI::SeasonUI
