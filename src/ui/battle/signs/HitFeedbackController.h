#pragma once

#include "ui/battle/signs/HitFeedbackPresenter.h"
#include "ui/framework/PanelController.h"

namespace Client::UI::Battle {

class HitFeedbackController : public PanelController<HitFeedbackPresenter> {
protected:
    void OnCreate() override;

private:
    void FlushBattleHitType(Arguments&);
};

} // namespace Client::UI::Battle
