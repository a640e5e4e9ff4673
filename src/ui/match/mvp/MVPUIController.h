#pragma once

#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"
#include "proto/battle_report.pb.h"

namespace Client::UI::Battle {

// Shows the best of the winners on the battlefield.
class MVPUIController : public Engine::Component {
public:
    static Engine::Ref<MVPUIController> ShowMVPUI(); // made at the first use

    void FlushMVPUI(const Ptr<Pb::PbBattleReport>& report);
};

} // namespace Client::UI::Battle
