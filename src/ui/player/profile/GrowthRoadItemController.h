#pragma once

#include <cstdint>

#include "data/records/items/ItemPrototype.h"
#include "ui/framework/PanelController.h"
#include "ui/player/profile/GrowthRoadItemPresenter.h"

namespace Client::UI::GrowthRoad {

// One step of the road of cups, and the claim of its reward.
class GrowthRoadItemController : public PanelController<GrowthRoadItemPresenter> {
public:
    void Initialize() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void ClaimReward(std::int32_t rewardId, std::int32_t index, Ptr<ItemPrototype> item);
    void ClaimMode(std::int32_t rewardId, std::int32_t index);
    void RewardGrowRoadItemSucceed(NotificationArgs& args);

    // The claim that was sent and isn't confirmed; 0 for none. A refused one stays until this cell's next
    // claim, as only its own answer confirms a claim.
    std::int32_t getRewardId = 0;
    Ptr<ItemPrototype> myProto; // the first reward; none for a mode
};

} // namespace Client::UI::GrowthRoad
