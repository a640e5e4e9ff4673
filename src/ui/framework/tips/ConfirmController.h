#pragma once

#include <functional>
#include <string>

#include "ui/framework/PanelController.h"
#include "ui/framework/tips/ConfirmPresenter.h"

namespace Client::UI {

// One simple dialog, made by ConfirmUI.
class ConfirmController : public PanelController<ConfirmPresenter> {
public:
    void SetActions(std::function<void()> confirm, std::function<void()> cancel);
    void SetCancel(bool canCancel) { Presenter().SetCancel(canCancel); }
    void SetString(const std::string& content, const std::string& title, const std::string& confirm,
                   const std::string& cancel);

    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void OnConfirm();
    void OnCancel();

    std::function<void()> confirmFunc;
    std::function<void()> cancleFunc;
};

} // namespace Client::UI
