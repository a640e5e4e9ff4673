/*
 * Keeps a pop-up's record and its two callbacks; a tap whose callback is unset does nothing.
 */
#include "ui/shop/offers/PopUpBase.h"

#include "data/config/ConfigManager.h"

namespace Client::UI::PopUpBox {

void PopUpBase::FlushUI(const Ptr<PopupPrototype>& popup, JumpAction jump) {
    prototype = popup;
    iconBackFunc = std::move(jump);
}

void PopUpBase::OnIconClick() {
    if (iconBackFunc) iconBackFunc(prototype);
}

void PopUpBase::OnClose() {
    if (closeFunc) closeFunc();
}

// Call only after FlushUI, since prototype is null until then.
const PopupPropertyPrototype& PopUpBase::Property() const {
    return *ConfigManager::Instance()->PopupConfigMgr->GetPopupProperty(prototype->PopupPropertyId);
}

} // namespace Client::UI::PopUpBox
