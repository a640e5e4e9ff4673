#pragma once

#include <functional>
#include <string>

#include "ui/framework/PanelController.h"
#include "ui/framework/tips/ConfirmPanelPresenter.h"

namespace Client::UI {

// The shared dialog: a title, a message, an action, and where wanted a warning or a line to type. It is one
// object; opening it again fills it anew. A dialog without a close button, whose action is the only way on,
// can only be replaced by another one of that kind. A key is looked up in the texts of the player's language,
// a text is shown as it is.
class ConfirmPanelController : public PanelController<ConfirmPanelPresenter> {
public:
    using Action = std::function<void()>;
    using SendAction = std::function<void(const std::string&)>;

    static void Show(const std::string& titleKey, const std::string& warningKey, const std::string& text,
                     const std::string& buttonKey, Action action);
    static void ShowWithoutWorning(const std::string& titleKey, const std::string& text,
                                   const std::string& buttonKey, Action action);
    static void ShowWithoutTitle(const std::string& text, const std::string& buttonKey, Action action,
                                 Action closeAction = nullptr);
    // Opens a dialog that can only be left by its action.
    static void ShowWithoutCloseBtn(const std::string& text, const std::string& buttonKey, Action action);
    // Opens a dialog with a line to type; characters outside ASCII count two against the limit.
    static void ShowWithIptFile(const std::string& titleKey, const std::string& sendKey, int inputLimit,
                                SendAction sendAction, const std::string& inputKey);
    static void ShowWithSend(const std::string& titleKey, const std::string& sendKey, SendAction sendAction,
                             const std::string& text);
    // Closes the dialog without running any action.
    static void CloseConfirmPanel();

    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    static bool IsOnlyWay();
    static bool Open(bool canBeClosed);
    static void ShowAction(ConfirmPanelPresenter::ActionView view, Action action,
                           Action closeAction = nullptr);
    static void ShowSend(ConfirmPanelPresenter::SendView view, SendAction action);

    void OnDelete();
    void OnClose();
    void OnSend(std::string text);

    static Engine::Ref<ConfirmPanelController> deleteCtrl;
    Action deleteFunc;
    Action closeFunc;
    SendAction OnSendClick;
};

} // namespace Client::UI
