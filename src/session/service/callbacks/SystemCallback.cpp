/*
 * Takes in answers and pushes that concern the program as a whole: the clock, the newbie steps,
 * cheats, feedback and the hotfix configuration. The handlers keep nothing themselves but pass
 * each value on to its owner or tell a screen.
 */
#include "session/service/callbacks/SystemCallback.h"

#include "data/config/ConfigManager.h"
#include "data/records/Enumerations.h"
#include "engine/core/EngineLog.h"
#include "foundation/util/Protobuf.h"
#include "proto/player.pb.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/tips/KeyTips.h"
#include "ui/hall/GameFeedBackController.h"

namespace Assets::Scripts::Service::Callbacks {

void SystemCallback::Timestamp(const Ptr<Pb::TimestampResponse>& response) {
    if (Has(response)) ServiceUtil::SeverTimestampResp(response->time());
}

void SystemCallback::DoNewbieStep(const Ptr<Pb::DoNewbieStepResponse>& response) {
    if (!Has(response)) return;
    Engine::EngineLog::Error("Do Newbie Step response step {0}", response->step());
    Player().SetNewbieStep(response->step());
    // Steps other than PickNickName end here, with just their number stored. Only that step has a
    // name to take over and a screen to tell.
    if (response->step() != static_cast<std::int32_t>(ClientNewbieStep::PickNickName)) return;
    // The player may have tried several names. The request that was answered has the one that was taken.
    if (const auto request = Request<Pb::DoNewbieStepRequest>())
        Player().Info()->set_name(Protobuf::Deserialize<Pb::NameNation>(request->data())->name());
    Post("PickUpNameSuccess");
}

// A null answer counts as a failure: it is logged and no event goes out.
void SystemCallback::Cheat(const Ptr<Pb::CheatResponse>& response) {
    if (response && response->success())
        Post("CheatCallBack");
    else
        Engine::EngineLog::Error("修改失败");
}

void SystemCallback::Feedback(const Ptr<Pb::SimpleResponse>&) {
    Client::UI::ShowTip("L761-FeedBackTips");
    Client::UI::Feedback::GameFeedBackController::CloseFeedBackUI();
}

void SystemCallback::GetHotfixConfig(const Ptr<Pb::PbHotfixConfig>& config) {
    if (Has(config)) ConfigManager::Instance()->SetHotfixConfig(*config);
}

// A pushed configuration takes the same way as a requested one.
void SystemCallback::NotifyHotfixConfigChanged(const Ptr<Pb::PbHotfixConfig>& config) {
    if (Has(config)) ConfigManager::Instance()->SetHotfixConfig(*config);
}

// Other refused commands are passed over without an event.
void SystemCallback::Refused(const std::string& command) {
    if (command == "DoNewbieStep") Post("NewbieStepRefused");
}

} // namespace Assets::Scripts::Service::Callbacks
