#pragma once

#include <cstdint>
#include <string>

#include "data/config/RecordLists.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListItemView.h"
#include "ui/season/activity/ActivityBase.h"
#include "ui/season/activity/ActivityIconController.h"
#include "ui/season/activity/invite/RecommendCodePresenter.h"

namespace Client::UI::Activity {

// The player's own invite code, a friend's code that he may enter once, and rewards for those who entered
// his.
class RecommendCodeController : public PanelController<RecommendCodePresenter, ActivityBase> {
public:
    void FlushUI(const Ptr<ActivityPrototype>& activityPrototype) override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    static std::string OwnCode();
    static std::int32_t GetTaskProcess(const ActivityTaskPrototype& task);
    void CreateActivityAwardIcon(const RecordList<ActivityTaskPrototype>& tasks);
    void RefreshItemIcon(const Engine::Ref<QRVListView::IUListItemView>& cell, const Value& data);
    static void OnActivityIconClick(const Engine::Ref<ActivityIconController>& icon);
    void WriteCDKClick();
    void CopyToClipboard();
};

} // namespace Client::UI::Activity
