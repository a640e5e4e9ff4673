#include "ui/framework/tips/ConfirmUI.h"

#include "ui/framework/tips/ConfirmController.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI {

namespace {

struct Texts {
    std::string content, title, confirm, cancel;
};

void Open(const Texts& texts, bool canCancel, ConfirmUI::Action confirm, ConfirmUI::Action cancel) {
    const Engine::Ref<Engine::Object> panel = ClientUtil::CreateUIPanel("UI/Confirm/ConfirmUI");
    if (!panel) return;
    const Engine::Ref<ConfirmController> dialog = panel->Get<ConfirmController>();
    dialog->SetActions(std::move(confirm), std::move(cancel));
    dialog->SetCancel(canCancel);
    dialog->SetString(texts.content, texts.title, texts.confirm, texts.cancel);
}

} // namespace

void ConfirmUI::Alert(const std::string& content, Action confirm) {
    Open({.content = content}, false, std::move(confirm), nullptr);
}

void ConfirmUI::Confirm(const std::string& content, Action confirm) {
    Confirm(content, std::move(confirm), nullptr);
}

void ConfirmUI::Confirm(const std::string& content, Action confirm, Action cancel) {
    Open({.content = content}, true, std::move(confirm), std::move(cancel));
}

void ConfirmUI::Confirm(const std::string& content, const std::string& title, Action confirm, Action cancel) {
    Open({.content = content, .title = title}, true, std::move(confirm), std::move(cancel));
}

void ConfirmUI::Confirm(const std::string& content, const std::string& title, const std::string& confirmLabel,
                        const std::string& cancelLabel, Action confirm, Action cancel) {
    Open({content, title, confirmLabel, cancelLabel}, true, std::move(confirm), std::move(cancel));
}

} // namespace Client::UI
