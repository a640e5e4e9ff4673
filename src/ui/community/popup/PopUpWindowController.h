#pragma once

namespace Client::UI::PopUpBox {

// The windows that open by themselves in the hall.
class PopUpWindowController {
public:
    static inline bool PopupUIActive = false; // one of them is open
};

} // namespace Client::UI::PopUpBox
