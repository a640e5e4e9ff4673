/*
 * Runs the one shared dialog for a line of text. Show makes or reuses the panel, stores the
 * callback and passes the looked-up texts and the limit to the presenter. The presenter's commands
 * come back through ProcessUserInput. Closing only hides the panel, so the same object serves the
 * next Show.
 */
#include "ui/season/activity/ConfirmInputDialogController.h"

#include <utility>

#include "engine/ui/Phrases.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Phrases;
using Engine::Ref;

namespace Client::UI::Activity {

Ref<ConfirmInputDialogController> ConfirmInputDialogController::DialogCtrl;

void ConfirmInputDialogController::Show(const std::string& titleId, const std::string& btnId,
                                        std::int32_t limitCnt, SendText sendCallBack) {
    ShowConfirmInputDialog()->FlushDialogUI(titleId, btnId, limitCnt, std::move(sendCallBack));
}

Ref<ConfirmInputDialogController> ConfirmInputDialogController::ShowConfirmInputDialog() {
    // Made at first use and kept in the static reference; later calls only activate it.
    if (!DialogCtrl)
        DialogCtrl = ClientUtil::CreateOverlayUIPanel("UI/Activity/ConfirmInputDialog")
                         ->Get<ConfirmInputDialogController>();
    DialogCtrl->GetObject()->SetActive(true);
    return DialogCtrl;
}

void ConfirmInputDialogController::CloseConfirmPanel() {
    if (DialogCtrl) DialogCtrl->GetObject()->SetActive(false);
}

void ConfirmInputDialogController::FlushDialogUI(const std::string& titleId, const std::string& btnId,
                                                 std::int32_t limitCnt, SendText callBack) {
    // Replaces the callback of the previous opening, so the text goes to the latest caller.
    sendCallBack = std::move(callBack);
    Presenter().FlushUI(Phrases::Get(titleId), Phrases::Get(btnId), limitCnt);
}

void ConfirmInputDialogController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<ConfirmInputDialogController> commands{
        {"close", &ConfirmInputDialogController::OnClose}, {"send", &ConfirmInputDialogController::OnSend}};
    commands.Run(*this, command, args);
}

// The action is copied, as it may open the dialog again with another one.
void ConfirmInputDialogController::OnSend(const std::string& text) {
    // Closes before the action runs: closing afterwards would hide a dialog that the action has
    // just opened.
    CloseConfirmPanel();
    if (const SendText action = sendCallBack) action(text);
}

} // namespace Client::UI::Activity
