#pragma once

#include <cstdint>

#include "engine/scene/Object.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Battle {

// The lists of the scoreboard and the heads of their columns, which differ by mode.
class BattleFieldPresenter : public PanelPresenter {
public:
    using Object = Engine::Object;

    void SetUIActive(std::int32_t mode);
    void OnCloseClick() { Send("close"); }

    const Engine::Ref<Object>& TeamParentTran() const { return teamParentTran; }
    const Engine::Ref<Object>& OppentParentTran() const { return oppentParentTran; }
    const Engine::Ref<Object>& BossParentTran() const { return bossParentTran; }

private:
    Engine::Ref<Object> teamParentTran, oppentParentTran; // of the rows of the two sides
    Engine::Ref<Object> bossParentTran;                   // of the rows in modes with a single list
    Engine::Ref<Object> singleObj, teamObj, oppentObj;
    Engine::Ref<Object> teamHuntObj, oppenHuntObj, teamBaseObj, oppentBaseObj, teamCaptureObj,
        oppenCaptureObj;
    Engine::Ref<Object> singleBossObj, singleSurvivalObj;
};

} // namespace Client::UI::Battle
