/*
 * Keeps the activity configuration, the player's activity records and the growth fund up to date
 * from the service's answers. A configuration that comes with the answer is installed first and
 * stored on the device afterwards; an answer without one falls back to the stored copy, unless a
 * configuration is installed already. A stored copy that can't be read is deleted and asked for
 * again. Most handlers end by posting an event that lets screens refresh.
 */
#include "session/service/callbacks/ActivityCallback.h"

#include <stdexcept>

#include "data/config/ConfigManager.h"
#include "data/records/ErrorCode.h"
#include "engine/core/Preferences.h"
#include "foundation/logging/Log.h"
#include "foundation/prefs/PreferenceKey.h"
#include "foundation/util/Protobuf.h"
#include "foundation/util/StringUtils.h"
#include "foundation/util/Util.h"
#include "session/player/season/ActivityData.h"
#include "session/service/OnlineManager.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/tips/KeyTips.h"

using Engine::Preferences;

namespace Assets::Scripts::Service::Callbacks {

void ActivityCallback::GetActivityConfig(const Ptr<Pb::PbActivityConfigResponse>& response) {
    Player().ActivityData->TakeConfiguration();
    if (response && !response->config().empty())
        TakeNew(*response);
    else if (!isAnalysisData)
        TakeStored();
    Post("DownLoadActivitySuccess");
}

// Both steps that can throw come before the assignment, so broken bytes leave the present
// configuration and the flag untouched. TakeNew and TakeStored rely on this and catch the
// exception.
void ActivityCallback::Install(const std::string& deflated) {
    const auto config = Protobuf::Deserialize<Pb::PbActivityConfig>(Util::DecompressBytes(deflated));
    ConfigManager::Instance()->ActivityConfigMgr = MakePtr<ActivityConfig>(*config);
    isAnalysisData = true;
}

void ActivityCallback::TakeNew(const Pb::PbActivityConfigResponse& response) {
    try {
        Install(response.config());
    } catch (const std::exception& e) {
        // The old version stays, so that the service sends this one again.
        logger->Error("The activities can't be read", e);
        return;
    }
    // The bytes are compressed binary data, so they are kept as hex text, which TakeStored turns
    // back. The version is written only after a successful install.
    Preferences::Current().SetText(PreferenceKey::ActivityData, StringUtils::ByteToHexStr(response.config()));
    Preferences::Current().SetText(PreferenceKey::ActivityVersion, response.version());
}

void ActivityCallback::TakeStored() {
    Preferences& preferences = Preferences::Current();
    const std::string stored = preferences.GetText(PreferenceKey::ActivityData);
    // With neither data nor version there is nothing to restore. This also ends the retry below:
    // once both are deleted, another empty answer stops here instead of asking again.
    if (stored.empty() && !preferences.Has(PreferenceKey::ActivityVersion)) return;
    try {
        // A version without data would keep the service from sending the configuration, so it's
        // treated like unreadable data and both are removed.
        if (stored.empty()) throw std::runtime_error("only their version is there");
        Install(StringUtils::StrToHexByte(stored));
    } catch (const std::exception& e) {
        logger->Error("The stored activities can't be read and are asked for again", e);
        preferences.Delete(PreferenceKey::ActivityData);
        preferences.Delete(PreferenceKey::ActivityVersion);
        ServiceUtil::GetActivityConfig();
    }
}

void ActivityCallback::ReceiveActivityReward(const Ptr<Pb::ReceiveActivityRewardResponse>& response) {
    if (!Has(response)) return;
    // Which reward was taken is read from the request.
    if (const auto request = Request<Pb::ReceiveActivityRewardRequest>())
        Player().ActivityData->SetPlayerGetAward(request->activity_id(), request->activity_sub_id());
    Post("FlushActivityUI");
    if (!response->show_items().items().empty()) ShowRewardsOf(response);
}

void ActivityCallback::BuyGrowthFund(const Ptr<Pb::SimpleResponse>&) {
    // The answer's content isn't used; the time of purchase is the server's present time.
    Player().ExtraData->set_growth_fund_buy_at(OnlineManager::ServerNowTimestamp());
    Client::UI::ShowTip("L762-BuyGrowthFundSuccess");
    Post("FlushActivityUI");
}

// The player has the fund already: the answer that said so was lost.
void ActivityCallback::Refused(const std::string& /*command*/) {
    if (Packet->Error != ErrorCode::ErrActivityGrowthFundAlreadyBuy) return;
    Player().ExtraData->set_growth_fund_buy_at(OnlineManager::ServerNowTimestamp());
    Post("FlushActivityUI");
}

void ActivityCallback::GetActivityInfo(const Ptr<Pb::PlayerActivitys>& activitys) {
    Player().ActivityData->SetPlayerActivity(activitys);
    Post("FlushActivityRedDot");
}

void ActivityCallback::ActivityChanged(const Ptr<Pb::PlayerActivitys>& activitys) {
    if (Has(activitys)) Player().ActivityData->OnPlayerActivityChanged(activitys);
}

} // namespace Assets::Scripts::Service::Callbacks
