/*
 * Fills the growth fund page with its time, price and rewards, and handles the purchase. The "buy"
 * command doesn't buy at once: the request to the service sits in the callback given to the
 * confirmation.
 */
#include "ui/season/activity/fund/GrowthFundController.h"

#include "engine/ui/Phrases.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/FormatLiteral.h"
#include "ui/framework/tips/ConfirmPanelController.h"

using Assets::Scripts::Service::ServiceUtil;

namespace Client::UI::Activity {

void GrowthFundController::FlushUI(const Ptr<ActivityPrototype>& activityPrototype) {
    ActivityBase::FlushUI(activityPrototype);
    Presenter().FlushActivityStartTime(activityPrototype);
    Presenter().FlushCostData(activityPrototype);
    CreateAccumulateRechargeIcon(activityPrototype);
}

void GrowthFundController::ProcessUserInput(const std::string& command, Arguments& args) {
    if (command != "buy") return;
    // The argument is the price text that the presenter made, so the question names the price
    // shown on the page.
    ConfirmPanelController::ShowWithSend(
        "L763-BuyGrowthFund", "L17-Confirm", [](const std::string&) { ServiceUtil::BuyGrowthFund(); },
        FormatLiteral(Engine::Phrases::Get("L764-GrowthFundContent"), args.at(0).As<std::string>()));
}

} // namespace Client::UI::Activity
