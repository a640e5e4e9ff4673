#pragma once

#include "engine/scene/Object.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::BattlePatternUI {

class BattlePatternUIPresenter : public PanelPresenter {
public:
    // Covers everything but the slot that asks for the size of the party.
    void ShowMask(bool on) { maskObj->SetActive(on); }

    void OnCloseClick() { Send("close"); }
    void OnMaskClick() { Send("mask"); }

private:
    Engine::Ref<Engine::Object> maskObj;
};

} // namespace Client::UI::BattlePatternUI
