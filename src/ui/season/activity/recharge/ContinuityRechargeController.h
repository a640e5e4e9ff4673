/*
 * Keeps the tiles of the page between refreshes. FlushUI is the way in: it has one task list
 * fetched and given to both builders, so that they agree on which task is the last.
 */
#pragma once

#include <vector>

#include "data/config/RecordLists.h"
#include "engine/core/Math.h"
#include "proto/item.pb.h"
#include "ui/framework/PanelController.h"
#include "ui/season/activity/ActivityBase.h"
#include "ui/season/activity/recharge/ContinuityRechargeIconController.h"
#include "ui/season/activity/recharge/ContinuityRechargePresenter.h"

namespace Client::UI::Activity {

// A reward for each day, and a final one for claiming them all.
class ContinuityRechargeController : public PanelController<ContinuityRechargePresenter, ActivityBase> {
public:
    void FlushUI(const Ptr<ActivityPrototype>& activityPrototype) override;

private:
    using Tile = Engine::Ref<ContinuityRechargeIconController>;
    using Tasks = RecordList<ActivityTaskPrototype>;

    void CreateContinuityRechargeIcon(const ActivityPrototype& activityProt);
    void CreateNormalAward(const Tasks& tasks);
    void CreateBigAwardIcon(const Tasks& tasks);
    // Static, so a tile can keep it as its callback without holding on to this controller.
    static void OnItemIconClick(const Tile& tile, const Pb::PlayerItem& item,
                                const Engine::Vector3& position);

    // Only grows. Tile i belongs to task i, and spare tiles are hidden.
    std::vector<Tile> continuityRechargeIcons;
    // Null until a final task with a reward has come up.
    Tile rechargeIcon; // the final award's
};

} // namespace Client::UI::Activity
