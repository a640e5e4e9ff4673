#pragma once

#include <cstdint>
#include <functional>

#include "data/records/seasons/SeasonRecords.h"
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Client::UI::SeasonUI {

// The reward for a certain number of finished tasks.
class TaskProcessController : public Engine::Component {
public:
    using Callback = std::function<void(const Ptr<SeasonWeekTaskReward>& reward,
                                        const Engine::Ref<Engine::Object>& place)>;

    enum class eBtnType : std::int32_t { None = 0, GoAhead = 1, CanGetAward = 2, AllReadyGetAward = 3 };

    void FlushTaskProcessData(const Ptr<SeasonWeekTaskReward>& reward, std::int32_t finished,
                              std::int32_t taskType, Callback callback);

    void OnExtraAwardClick();
    void OnGoAheadClick(); // to the hall, while tasks are missing

private:
    Engine::Ref<Engine::Image> awardImg;
    Engine::Ref<Engine::Text> awardTxt, processTxt;
    Engine::Ref<Engine::Object> cangetObj;
    Ptr<Engine::Sprite> huiSp; // in place of a claimed reward
    Engine::Color grayColor;

    Ptr<SeasonWeekTaskReward> seasonWeekTask;
    Callback OnExtraClick;
    eBtnType type = eBtnType::None;
};

} // namespace Client::UI::SeasonUI
