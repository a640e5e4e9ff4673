#pragma once

#include <cstdint>
#include <vector>

#include "ui/battle/tips/KillTipIconController.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Battle {

// The last kills, the newest on top.
class KillTipsPresenter : public PanelPresenter {
public:
    void Initialize() override;

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    using Icon = Engine::Ref<KillTipIconController>;

    void ShowKillTips(NotificationArgs& args);
    void OnTipIconControllerHide(Icon icon);

    Engine::Ref<Engine::Object> killIconObj;
    std::int32_t maxIconCnt = 3;
    std::vector<Icon> killTipIconList, hideTipList; // shown and free, the oldest first
};

} // namespace Client::UI::Battle
