#pragma once

#include "ui/framework/PanelController.h"
#include "ui/framework/tips/ChangeNamePresenter.h"

namespace Client::UI::Common {

class ChangeNameController : public PanelController<ChangeNamePresenter> {
public:
    void ShowChangeNamePanel(const std::string& currentName, const std::string& title,
                             const std::string& descripe, std::int32_t costItemId, std::int32_t costValue,
                             std::function<void(const std::string&)> sureCallBack) {
        Presenter().ShowChangeNamePanel(currentName, title, descripe, costItemId, costValue,
                                        std::move(sureCallBack));
    }
    void CloseChangeNamePanel() { Presenter().CloseChangeNamePanel(); }
};

// The panel that asks for a new name and tells its price. Its caller checks the name, sends it, and closes
// the panel when the server has agreed.
class ChangeNameCtr {
public:
    // Shows the texts as they are given. What was typed before stays until the panel is closed.
    static void ShowChangeNamePanel(const std::string& currentName, const std::string& title,
                                    const std::string& descripe, std::int32_t costItemId,
                                    std::int32_t costValue,
                                    std::function<void(const std::string&)> sureCallBack);
    static void CloseChangeNamePanel();

    static Engine::Ref<ChangeNameController> Create();

private:
    static ChangeNameController& Panel(); // made at first use and anew in each scene

    static Engine::Ref<ChangeNameController> panel;
};

} // namespace Client::UI::Common
