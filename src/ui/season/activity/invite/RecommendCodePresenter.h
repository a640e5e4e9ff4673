#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/config/RecordLists.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "ui/season/activity/ActivityPresenterBase.h"

namespace Client::UI::Activity {

class RecommendCodePresenter : public ActivityPresenterBase {
public:
    void FlushUI(const std::string& code, bool canWrite, std::int32_t count, std::int32_t total);
    // Fills the bar and places a mark for each task; marks without a task are hidden.
    void FlushTargetSld(std::int32_t count, std::int32_t total,
                        const RecordList<ActivityTaskPrototype>& tasks);
    void SetScrollRectSlide(bool isLong);
    void OnWriteCDKClick();
    void OnCopyClick(); // copies the code, and tells the player

private:
    void FlushWriteCDKBtn(bool canWrite);
    void FlushCopyBtn();
    void SetTargetData(std::size_t index, const ActivityTaskPrototype& task, std::int32_t total);

    Engine::Ref<Engine::ScrollView> scrollRect; // of the rewards
    Engine::Ref<Engine::Text> cdkNumTxt;        // the player's own code
    Engine::Ref<Engine::Text> recommondNumTxt;
    Engine::Ref<Engine::Image> fillImg;
    Engine::Ref<Engine::Text> writeRecommondTxt;
    Engine::Ref<Engine::Image> writeBtnImg;
    Engine::Ref<Engine::Text> copyTxt;
    Engine::Ref<Engine::Image> targetFillImg;
    std::vector<Engine::Ref<Engine::Object>> targetArr; // each with a text
    Engine::Color grayColor, yellowColor;               // of what was claimed, of what can be
    bool isCanFlush = true;                             // not copied yet
    bool isCanWrite = true;                             // no friend's code entered yet
};

} // namespace Client::UI::Activity
