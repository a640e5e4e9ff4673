#pragma once

#include <functional>

#include "data/records/notices/NoticeRecords.h"
#include "ui/framework/PanelScript.h"

namespace Client::UI::PopUpBox {

// Base of what a pop-up shows, except for activities: `class PopUpShopController : public
// PanelController<PopUpShopPresenter, PopUpBase>`. The window makes one for each pop-up.
class PopUpBase : public PanelScript {
public:
    using JumpAction = std::function<void(const Ptr<PopupPrototype>& popup)>;

    // Derived classes call this first, then fill themselves.
    virtual void FlushUI(const Ptr<PopupPrototype>& popup, JumpAction jump);
    void RegistCloseFunc(std::function<void()> close) { closeFunc = std::move(close); }

    void OnIconClick(); // goes to where the pop-up leads
    void OnClose();

protected:
    const PopupPropertyPrototype& Property() const;

    Ptr<PopupPrototype> prototype;
    JumpAction iconBackFunc;
    std::function<void()> closeFunc;
};

} // namespace Client::UI::PopUpBox
