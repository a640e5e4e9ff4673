#pragma once

#include <cstdint>
#include <functional>

#include "battle/NotYet.h"
#include "data/records/activities/ActivityRecords.h"
#include "ui/framework/lists/IUListItemView.h"

namespace Client::UI::Activity {

// A task of an activity with its rewards, as a row of a list.
class AccumulateRechargeIconController : public QRVListView::IUListItemView {
public:
    using ClaimTask = std::function<void(const Ptr<ActivityTaskPrototype>& task)>;

    void FlushAccumulateRechargeIcon(const Ptr<ActivityTaskPrototype>& /*task*/,
                                     const ClaimTask& /*backFunc*/, std::int32_t /*activityId*/) {
        NotYet("AccumulateRechargeIconController.FlushAccumulateRechargeIcon");
    }
};

} // namespace Client::UI::Activity
