#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "ui/framework/PanelController.h"
#include "ui/season/activity/ConfirmInputDialogPresenter.h"

namespace Client::UI::Activity {

// Asks for a line of text. There is one dialog: opening it again fills it anew.
class ConfirmInputDialogController : public PanelController<ConfirmInputDialogPresenter> {
public:
    using SendText = std::function<void(const std::string& text)>;

    // The first two are keys of texts. Characters outside ASCII count two against the limit.
    static void Show(const std::string& titleId, const std::string& btnId, std::int32_t limitCnt,
                     SendText sendCallBack);
    static Engine::Ref<ConfirmInputDialogController> ShowConfirmInputDialog();
    static void CloseConfirmPanel();

    void FlushDialogUI(const std::string& titleId, const std::string& btnId, std::int32_t limitCnt,
                       SendText callBack);
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void OnClose() { CloseConfirmPanel(); }
    void OnSend(const std::string& text);

    static Engine::Ref<ConfirmInputDialogController> DialogCtrl;
    SendText sendCallBack;
};

} // namespace Client::UI::Activity
