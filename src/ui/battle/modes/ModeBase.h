#pragma once

#include <cstdint>

#include "engine/ui/Text.h"
#include "ui/framework/PanelScript.h"

namespace Client::UI::Battle {

// Base of the panels that belong to one mode each. It counts the battle's time down.
class ModeBase : public PanelScript {
public:
    virtual void FlushModelData() {}
    virtual void FlushModeDownTime(std::int64_t end) { ShowBattleTimeDownTime(end); }

    void ShowBattleTimeDownTime(std::int64_t end); // ms on the server's clock
    void DownTime();
    void ShowDownTime(std::int32_t seconds);

protected:
    Engine::Ref<Engine::Text> leftTimeTxt, rightTimeTxt; // minutes and seconds
    std::int64_t endTime = 0;
};

} // namespace Client::UI::Battle
