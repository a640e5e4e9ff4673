#pragma once

#include <string>

#include "engine/scene/Object.h"
#include "engine/ui/Text.h"
#include "proto/item.pb.h"
#include "ui/season/activity/ActivityPresenterBase.h"

namespace Client::UI::Activity {

class GrowthFundPresenter : public ActivityPresenterBase {
public:
    // A purchase counts for the round of the activity in which it was made.
    static bool CheckGrowthFundIsBuy(const Ptr<ActivityPrototype>& activityProt);
    void FlushCostData(const Ptr<ActivityPrototype>& activityProt);
    void OnBuyGrowthFundClick();

private:
    Engine::Ref<Engine::Object> buyObj; // price and button
    Engine::Ref<Engine::Text> costTxt;
    Pb::PlayerItem item; // the price
    std::string des;     // the price as a text
};

} // namespace Client::UI::Activity
