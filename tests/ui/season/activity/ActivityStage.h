#pragma once

#include <functional>
#include <string>
#include <vector>

#include "data/config/ActivityConfig.h"
#include "engine/core/Format.h"
#include "engine/ui/Text.h"
#include "program/GameImageLoaderManager.h"
#include "session/player/fixture/Requests.h"
#include "session/player/fixture/SignedIn.h"
#include "session/player/season/ActivityData.h"

// A player, and the activities that a service has sent.
class ActivityStage : public SignedIn {
protected:
    ActivityStage() {
        clock.SetUtc(noon);
        stage.world.Create("Pictures")->Add<Client::GameImageLoaderManager>();
    }

    // An activity that is open from a day ago until tomorrow at this time. The rest is the text of a
    // PbActivity.
    static std::string Open(std::int32_t id, const std::string& more = "") {
        const auto activity = FromText<Pb::PbActivity>(
            Engine::Format("id: {0} a_type: 5 a_template: 'NewbieLogin' status: true time_type: 1 priority: "
                           "{0} show_time: {1}"
                           " begin_time: {1} end_time: {2} i18n_name {{ texts {{ text: 'Event {0}' }} }}",
                           id, noon - day, noon + day));
        activity->MergeFrom(*FromText<Pb::PbActivity>(more));
        return "acts { " + activity->ShortDebugString() + " } ";
    }
    static void Configure(const std::string& config) {
        ConfigManager::Instance()->ActivityConfigMgr =
            MakePtr<ActivityConfig>(*FromText<Pb::PbActivityConfig>(config));
    }
    // How far the player is: "activity_sub_id: 1 event_data { status: 1 }".
    static void Reach(std::int32_t activity, const std::string& record) {
        Player().ActivityData->OnPlayerActivityChanged(FromText<Pb::PlayerActivitys>(
            Engine::Format("activitys {{ activity_id: {0} {1} }}", activity, record)));
    }
    void Seconds(int count) {
        for (int i = 0; i < count * 10; ++i) {
            clock.Advance(100);
            stage.Step();
        }
    }

    static constexpr std::int64_t day = 86'400'000;
    static constexpr std::int64_t noon = 1'799'467'200'000; // by the server's clock; a Saturday
    Requests requests;
};
