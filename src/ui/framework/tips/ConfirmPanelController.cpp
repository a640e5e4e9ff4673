#include "ui/framework/tips/ConfirmPanelController.h"

#include "engine/core/EngineLog.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI {

Engine::Ref<ConfirmPanelController> ConfirmPanelController::deleteCtrl;

bool ConfirmPanelController::IsOnlyWay() {
    return deleteCtrl && deleteCtrl->GetObject()->IsActiveInScene() && !deleteCtrl->Presenter().CanBeClosed();
}

bool ConfirmPanelController::Open(bool canBeClosed) {
    if (canBeClosed && IsOnlyWay()) return false;
    if (!deleteCtrl) {
        const Engine::Ref<Engine::Object> panel = ClientUtil::CreateOverlayUIPanel("UI/Mail/ConfirmPanel");
        if (!panel) return false;
        deleteCtrl = panel->Get<ConfirmPanelController>();
    }
    deleteCtrl->GetObject()->SetActive(true);
    return true;
}

void ConfirmPanelController::ShowAction(ConfirmPanelPresenter::ActionView view, Action action,
                                        Action closeAction) {
    if (!Open(view.canBeClosed)) return;
    Engine::EngineLog::Normal("Dialog: {0}", view.text);
    deleteCtrl->deleteFunc = std::move(action);
    deleteCtrl->closeFunc = std::move(closeAction);
    deleteCtrl->Presenter().ShowAction(view);
}

void ConfirmPanelController::ShowSend(ConfirmPanelPresenter::SendView view, SendAction action) {
    if (!Open(true)) return;
    deleteCtrl->deleteFunc = nullptr;
    deleteCtrl->closeFunc = nullptr;
    deleteCtrl->OnSendClick = std::move(action);
    deleteCtrl->Presenter().ShowSend(view);
}

void ConfirmPanelController::Show(const std::string& titleKey, const std::string& warningKey,
                                  const std::string& text, const std::string& buttonKey, Action action) {
    ShowAction({.titleKey = titleKey, .warningKey = warningKey, .text = text, .buttonKey = buttonKey},
               std::move(action));
}

void ConfirmPanelController::ShowWithoutWorning(const std::string& titleKey, const std::string& text,
                                                const std::string& buttonKey, Action action) {
    ShowAction({.titleKey = titleKey, .text = text, .buttonKey = buttonKey}, std::move(action));
}

void ConfirmPanelController::ShowWithoutTitle(const std::string& text, const std::string& buttonKey,
                                              Action action, Action closeAction) {
    ShowAction({.text = text, .buttonKey = buttonKey}, std::move(action), std::move(closeAction));
}

void ConfirmPanelController::ShowWithoutCloseBtn(const std::string& text, const std::string& buttonKey,
                                                 Action action) {
    ShowAction({.text = text, .buttonKey = buttonKey, .canBeClosed = false}, std::move(action));
}

void ConfirmPanelController::ShowWithIptFile(const std::string& titleKey, const std::string& sendKey,
                                             int inputLimit, SendAction sendAction,
                                             const std::string& inputKey) {
    ShowSend({.titleKey = titleKey, .sendKey = sendKey, .inputKey = inputKey, .inputLimit = inputLimit},
             std::move(sendAction));
}

void ConfirmPanelController::ShowWithSend(const std::string& titleKey, const std::string& sendKey,
                                          SendAction sendAction, const std::string& text) {
    ShowSend({.titleKey = titleKey, .sendKey = sendKey, .text = text}, std::move(sendAction));
}

void ConfirmPanelController::CloseConfirmPanel() {
    if (deleteCtrl) deleteCtrl->GetObject()->SetActive(false);
}

void ConfirmPanelController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<ConfirmPanelController> commands{{"delete", &ConfirmPanelController::OnDelete},
                                                           {"close", &ConfirmPanelController::OnClose},
                                                           {"send", &ConfirmPanelController::OnSend}};
    commands.Run(*this, command, args);
}

// The dialog closes first and the action is a copy: the action may open the dialog again with another one.

void ConfirmPanelController::OnDelete() {
    GetObject()->SetActive(false);
    if (const Action action = deleteFunc) action();
}

void ConfirmPanelController::OnClose() {
    GetObject()->SetActive(false);
    if (const Action action = closeFunc) action();
}

void ConfirmPanelController::OnSend(std::string text) {
    GetObject()->SetActive(false);
    if (const SendAction action = OnSendClick) action(text);
}

} // namespace Client::UI
