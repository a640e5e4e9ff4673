#pragma once

#include <string_view>

#include "ui/framework/PanelController.h"
#include "ui/framework/tips/TipsUIPresenter.h"

namespace Client::UI {

// The toast: a short text that disappears by itself. There is one; a new text replaces the old one.
class TipsUIController : public PanelController<TipsUIPresenter> {
public:
    static void ShowTips(std::string_view text);

    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void Close();

    static Engine::Ref<TipsUIController> tipsCtrl;
};

} // namespace Client::UI
