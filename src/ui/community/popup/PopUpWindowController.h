#pragma once

#include <functional>

#include "battle/NotYet.h"
#include "data/records/notices/NoticeRecords.h"

namespace Client::UI::PopUpBox {

// The windows that open by themselves in the hall.
class PopUpWindowController {
public:
    static inline bool PopupUIActive = false; // one of them is open

    // The action runs when it is closed.
    static void ShowPopUpWindow(const Ptr<PopupPrototype>& /*popup*/,
                                const std::function<void()>& /*closed*/) {
        NotYet("PopUpWindowController.ShowPopUpWindow");
    }
    static void SetPopUpUIActive(bool /*active*/) { NotYet("PopUpWindowController.SetPopUpUIActive"); }
};

} // namespace Client::UI::PopUpBox
