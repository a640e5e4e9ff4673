/*
 * Opens the panel for picking a name and passes the input on: the "pickUpName" command reaches
 * PickUpName, which uses the request made in OnCreate. When "PickUpNameSuccess" is announced, the
 * panel is hidden.
 */
#include "ui/match/tutorial/PickUpNameController.h"

#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Newbie {

void PickUpNameController::Show() { ClientUtil::CreateUIPanel("UI/PickUpName/PickUpName"); }

void PickUpNameController::OnCreate() {
    PanelController::OnCreate();
    request = MakePtr<NickNameRequest>();
}

void PickUpNameController::Initialize() {
    NotificationCenter::DefaultCenter().AddObserver(this, "PickUpNameSuccess",
                                                    &PickUpNameController::PickUpNameSuccess);
}

void PickUpNameController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<PickUpNameController> commands{{"pickUpName", &PickUpNameController::PickUpName}};
    commands.Run(*this, command, args);
}

} // namespace Client::UI::Newbie
