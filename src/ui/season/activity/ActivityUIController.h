#pragma once

#include <cstdint>
#include <limits>
#include <vector>

#include "data/config/RecordLists.h"
#include "engine/core/OrderedMap.h"
#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/season/activity/ActivityBase.h"
#include "ui/season/activity/ActivityUIPresenter.h"

namespace Client::UI::Activity {

// The activities that are open: a tab for each, and the page of the selected one beside them. Every opening
// asks the service what there is.
class ActivityUIController : public PanelController<ActivityUIPresenter, MenuBaseController> {
public:
    void Refresh(Arguments& args) override;

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    using Activities = RecordList<ActivityPrototype>;

    void DownLoadActivitySuccess();
    void FlushActivityUI();
    static std::int64_t NextChange(const Activities& activities);
    void ShowActivities(bool keepsSelection);
    Activities InitUI(); // what is open, in the order of the tabs
    void CreateBtn(const Activities& activities);
    void OnBtnClick(const Ptr<ActivityPrototype>& activity, const Engine::Ref<ActivityBtnController>& button);
    void CreateActivity();
    void OnJumpFuncCallBack(const Ptr<ActivityPrototype>& activity, const Engine::Ref<ActivityBase>& page);
    void OnRefreshUI();

    static constexpr std::int64_t kNever = std::numeric_limits<std::int64_t>::max();
    std::int64_t changesAt = kNever; // when a day or an activity ends

    std::uint32_t shownChanges = 0; // the last ActivityData::Changes() that was handled
    bool isOpening = false;         // a panel that was just opened waits for its configuration

    bool isFlush = true;         // the next configuration selects the first activity
    std::int32_t activityId = 0; // the selected one; 0 for none
    std::vector<Engine::Ref<ActivityBtnController>> activityBtns; // those behind the last activity are hidden
    Engine::Ref<ActivityBtnController> selectBtn;
    OrderedMap<std::int32_t, Engine::Ref<ActivityBase>> activityDic; // the pages that were shown
};

} // namespace Client::UI::Activity
