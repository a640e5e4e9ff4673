#pragma once

#include <string>
#include <utility>

#include "ui/framework/IController.h"
#include "ui/framework/IPresenter.h"
#include "ui/framework/PanelScript.h"

namespace Client::UI {

// Base of a panel's presenter. The layout fills its widgets and binds their events to its methods, which send
// commands to the controller.
class PanelPresenter : public PanelScript, public IPresenter {
public:
    void RegisterIController(IController* newController) override { controller = newController; }

    // For buttons without a command of their own yet.
    void OnButtonClick() { Send("command"); }

protected:
    template <class... Data>
    void Send(const std::string& command, Data&&... data) {
        Arguments args;
        (args.emplace_back(std::forward<Data>(data)), ...);
        SendAll(command, args);
    }
    void SendAll(const std::string& command, Arguments& args);

    IController* controller = nullptr;
};

} // namespace Client::UI
