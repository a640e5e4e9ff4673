/*
 * Switches the report menu between the list, the notice for an empty one, and neither of them.
 */
#pragma once

#include "engine/scene/Object.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::BattleReport {

class BattleReportPresenter : public PanelPresenter {
public:
    void ShowList(bool show) {
        reportParentTran->SetActive(show);
        emptyObj->SetActive(!show);
    }

    // Hides the notice too, as it would claim that there are no battles before the answer is in.
    void ShowNothing() {
        reportParentTran->SetActive(false);
        emptyObj->SetActive(false);
    }

    void OnCloseClick() { Send("close"); }

private:
    Engine::Ref<Engine::Object> reportParentTran;
    Engine::Ref<Engine::Object> emptyObj; // in place of an empty list
};

} // namespace Client::UI::BattleReport
