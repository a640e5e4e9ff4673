#pragma once

#include <string>

#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI {

class ConfirmPresenter : public PanelPresenter {
public:
    void SetTexts(const std::string& content, const std::string& title, const std::string& confirm,
                  const std::string& cancel);
    void SetCancel(bool canCancel);

    void OnConfirmClick() { Answer("confirm"); }
    void OnCancelClick() { Answer("cancel"); }

private:
    // The dialog closes even when its action throws.
    void Answer(const std::string& command);

    Engine::Ref<Engine::Text> titleTxt;
    Engine::Ref<Engine::Text> contentTxt;
    Engine::Ref<Engine::Text> confirmTxt;
    Engine::Ref<Engine::Text> cancleTxt;
    Engine::Ref<Engine::Object> cancleBtnObj;
};

} // namespace Client::UI
