#include "ui/framework/tips/ConfirmPresenter.h"

#include "engine/scene/Object.h"

namespace Client::UI {

void ConfirmPresenter::SetTexts(const std::string& content, const std::string& title,
                                const std::string& confirm, const std::string& cancel) {
    titleTxt->SetText(title);
    contentTxt->SetText(content);
    confirmTxt->SetText(confirm);
    cancleTxt->SetText(cancel);
}

void ConfirmPresenter::SetCancel(bool canCancel) { cancleBtnObj->SetActive(canCancel); }

void ConfirmPresenter::Answer(const std::string& command) {
    const Engine::Ref<Engine::Object> dialog = GetObject();
    dialog->SetActive(false);
    dialog->Destroy();
    Send(command);
}

} // namespace Client::UI
