#pragma once

#include <string>

#include "engine/scene/Object.h"
#include "foundation/effects/ParticleFX.h"
#include "ui/season/activity/ActivityBaseIconController.h"

namespace Client::UI::Activity {

// One of the rewards that a final award brings.
class RechargeIconController : public ActivityBaseIconController {
public:
    static Engine::Ref<RechargeIconController>
    CreateActivityBaseIcon(const Engine::Ref<Engine::Object>& parent);

    void FlushItemData(const Pb::PlayerItem& item, ActivityState activityState, ClickItem callback);

private:
    Engine::Ref<Engine::Object> effectParent;
    std::string canGetEff; // an effect, while it can be claimed
    Engine::Ref<ParticleFX> freeFx;
};

} // namespace Client::UI::Activity
