/*
 * Starts the notice of one kill from player ids and, through Hidden, tells the caller which
 * controller has finished, so one handler can serve several.
 */
#pragma once

#include <cstdint>
#include <functional>

#include "ui/battle/tips/KillTipIconPresenter.h"
#include "ui/framework/PanelController.h"

namespace Client::UI::Battle {

class KillTipIconController : public PanelController<KillTipIconPresenter> {
public:
    using Hidden = std::function<void(const Engine::Ref<KillTipIconController>&)>;

    void SetIconData(std::int64_t attackerId, std::int64_t victimId, std::int32_t victimPoints,
                     Pb::DeadReason reason, Hidden hidden);
};

} // namespace Client::UI::Battle
