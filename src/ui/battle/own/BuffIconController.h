/*
 * Passes the calls of the buff row on to the icon's presenter. DoBuffBackFunc hides the icon and
 * can run the end callback; Hide leaves the callback out.
 */
#pragma once

#include "ui/battle/own/BuffIconPresenter.h"
#include "ui/framework/PanelController.h"

namespace Client::UI::Battle {

class BuffIconController : public PanelController<BuffIconPresenter> {
public:
    void FlushBuffIcon(const Ptr<Buff>& buff, bool isSelf, BuffIconPresenter::BuffHide onHide) {
        this->Presenter().FlushBuffIcon(buff, isSelf, std::move(onHide));
    }
    void Hide() { this->Presenter().Hide(); }
    void DoBuffBackFunc() { this->Presenter().DoOnBuffHideFunction(); }
};

} // namespace Client::UI::Battle
