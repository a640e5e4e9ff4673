/*
 * Passes damage, fade time, end action and angle on to the presenter and keeps no state itself.
 * The end action is moved along, so it isn't copied again here.
 */
#pragma once

#include "ui/battle/signs/SourceIconPresenter.h"
#include "ui/framework/PanelController.h"

namespace Client::UI::Battle {

class SourceIconController : public PanelController<SourceIconPresenter> {
public:
    void SetDamageNum(std::int32_t damage, float seconds, std::function<void()> atEnd,
                      std::int32_t breakdown) {
        this->Presenter().SetDamageNum(damage, seconds, std::move(atEnd), breakdown);
    }
    void HideNumber() { this->Presenter().HideNumber(); }
    void SetAngle(float degrees) { this->Presenter().SetAngle(degrees); }
};

} // namespace Client::UI::Battle
