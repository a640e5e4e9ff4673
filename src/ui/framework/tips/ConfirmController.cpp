#include "ui/framework/tips/ConfirmController.h"

#include "engine/ui/Phrases.h"

namespace Client::UI {

void ConfirmController::SetActions(std::function<void()> confirm, std::function<void()> cancel) {
    confirmFunc = std::move(confirm);
    cancleFunc = std::move(cancel);
}

void ConfirmController::SetString(const std::string& content, const std::string& title,
                                  const std::string& confirm, const std::string& cancel) {
    const auto given = [](const std::string& text, const char* key) {
        return text.empty() ? Engine::Phrases::Get(key) : text;
    };
    Presenter().SetTexts(content, given(title, "L15-Tips"), given(confirm, "L17-Confirm"),
                         given(cancel, "L18-Cancle"));
}

void ConfirmController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<ConfirmController> commands{{"confirm", &ConfirmController::OnConfirm},
                                                      {"cancel", &ConfirmController::OnCancel}};
    commands.Run(*this, command, args);
}

void ConfirmController::OnConfirm() {
    if (confirmFunc) confirmFunc();
}

void ConfirmController::OnCancel() {
    if (cancleFunc) cancleFunc();
}

} // namespace Client::UI
