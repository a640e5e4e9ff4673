#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "data/records/activities/ActivityRecords.h"
#include "engine/core/Math.h"
#include "proto/item.pb.h"
#include "session/player/season/ActivityData.h"
#include "ui/framework/PanelController.h"
#include "ui/season/activity/recharge/ContinuityRechargeIconPresenter.h"
#include "ui/season/activity/recharge/RechargeIconController.h"

namespace Client::UI::Activity {

// A day with its reward, or the large tile of the final award for all days.
class ContinuityRechargeIconController : public PanelController<ContinuityRechargeIconPresenter> {
public:
    // Takes the item that was touched and its place. For the final tile itself the item is empty.
    using ClickTile = std::function<void(const Engine::Ref<ContinuityRechargeIconController>& tile,
                                         const Pb::PlayerItem& item, const Engine::Vector3& position)>;

    static Engine::Ref<ContinuityRechargeIconController>
    ShowContinuityRechargeIcon(const Engine::Ref<Engine::Object>& parent);

    // Days count from 0. The task must have a reward.
    void FlushRechargeIcon(const Ptr<ActivityTaskPrototype>& task, ClickTile callback, std::int32_t index);
    // The final award opens once the rewards of totleCnt other tasks were claimed.
    void FlushBigAwardRechargeIcon(const Ptr<ActivityTaskPrototype>& task, ClickTile callback,
                                   const Engine::Vector2& size, std::int32_t totleCnt);
    void ProcessUserInput(const std::string& command, Arguments& args) override;

    Activity::ActivityState ActivityState() const { return activityState; }
    const Ptr<ActivityTaskPrototype>& ActivityTask() const { return activityTask; }

private:
    void OnItemClick(const Pb::PlayerItem& item, const Engine::Vector3& position);

    ClickTile backFunc;
    Ptr<ActivityTaskPrototype> activityTask;
    Activity::ActivityState activityState = Activity::ActivityState::None;
    Pb::PlayerItem playerItem; // of a day
    bool isBigAward = false;
    std::vector<Engine::Ref<RechargeIconController>> activityBaseIcons; // of the final award
};

} // namespace Client::UI::Activity
