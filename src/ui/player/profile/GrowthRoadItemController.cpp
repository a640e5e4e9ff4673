/*
 * Sends the claim of a step's reward and finishes it when the success notification comes. The
 * presenter's tap arrives as a command, the claimed id is kept in getRewardId, and the answer is
 * matched against that id before the player's data and the cell are brought up to date.
 */
#include "ui/player/profile/GrowthRoadItemController.h"

#include <string>
#include <utility>

#include "data/config/ConfigManager.h"
#include "session/player/PlayerData.h"
#include "session/service/ServiceUtil.h"
#include "ui/shop/reveal/BattleBoxOpeningController.h"

namespace Client::UI::GrowthRoad {

void GrowthRoadItemController::Initialize() {
    NotificationCenter::DefaultCenter().AddObserver(this, "RewardGrowRoadItemSucceed",
                                                    &GrowthRoadItemController::RewardGrowRoadItemSucceed);
}

void GrowthRoadItemController::ProcessUserInput(const std::string& command, Arguments& args) {
    // The handlers' parameters follow the order of the values that OnClickReward sends: reward id,
    // index and, for "reward" alone, the item.
    static const Commands<GrowthRoadItemController> commands{
        {"reward", &GrowthRoadItemController::ClaimReward},
        {"RewardMode", &GrowthRoadItemController::ClaimMode}};
    commands.Run(*this, command, args);
}

void GrowthRoadItemController::ClaimReward(std::int32_t rewardId, std::int32_t, Ptr<ItemPrototype> item) {
    getRewardId = rewardId;
    myProto = std::move(item);
    ServiceUtil::ReceiveGrowthReward(rewardId);
}

void GrowthRoadItemController::ClaimMode(std::int32_t rewardId, std::int32_t index) {
    ClaimReward(rewardId, index, nullptr);
}

void GrowthRoadItemController::RewardGrowRoadItemSucceed(NotificationArgs& args) {
    // The notification is addressed to no cell in particular, so one without an open claim, or
    // with another id, ignores it.
    if (getRewardId == 0 || args.at(0).As<std::int32_t>() != getRewardId) return;
    // Clearing the id here keeps a repeated notification from adding the same claim twice.
    const std::int32_t claimed = std::exchange(getRewardId, 0);
    // Must come before SetData, which reads this list through IsClaimed to choose between the
    // claimable and the claimed mark.
    PlayerData::Instance().ExtraData->add_growth_rewarded(claimed);
    Presenter().SetData();
    const Ptr<GrowthPrototype> step = ConfigManager::Instance()->GetGrowthPrototype(claimed);
    if (!myProto && step && !step->Unlock.empty())
        BattleBox::BattleBoxOpeningController::Open({step->Unlock, std::string("unlock")});
}

} // namespace Client::UI::GrowthRoad
