#pragma once

#include <string>

#include "ui/framework/PanelController.h"
#include "ui/match/tutorial/NickNameRequest.h"
#include "ui/match/tutorial/PickUpNamePresenter.h"

namespace Client::UI::Newbie {

// Lets a new player choose his name outside the training. It stays open until the server takes one.
class PickUpNameController : public PanelController<PickUpNamePresenter> {
public:
    static void Show();

    void Initialize() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

protected:
    void OnCreate() override;

private:
    void PickUpName(const std::string& name) { request->Send(name); }
    void PickUpNameSuccess() { GetObject()->SetActive(false); }

    Ptr<NickNameRequest> request;
};

} // namespace Client::UI::Newbie
