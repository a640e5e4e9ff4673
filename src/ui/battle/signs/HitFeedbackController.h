/*
 * Keeps the hit feedback panel switched off after OnCreate until a "FlushPlayerData" notification
 * makes FlushBattleHitType switch it on.
 */
#pragma once

#include "ui/battle/signs/HitFeedbackPresenter.h"
#include "ui/framework/PanelController.h"

namespace Client::UI::Battle {

class HitFeedbackController : public PanelController<HitFeedbackPresenter> {
public:
    void Initialize() override;

protected:
    void OnCreate() override;
    void OnStart() override {} // OnCreate has done this already

private:
    void FlushBattleHitType(Arguments&);
};

} // namespace Client::UI::Battle
