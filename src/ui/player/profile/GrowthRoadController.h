/*
 * Declares the controller side of the profile screen: the presenter's taps arrive as named
 * commands in ProcessUserInput, and private handlers stand ready for avatars, statistics and a new
 * name.
 */
#pragma once

#include <string>

#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/player/profile/GrowthRoadPresenter.h"

namespace Client::UI::GrowthRoad {

// The player's profile: who he is, and what his cups bring him.
class GrowthRoadController : public PanelController<GrowthRoadPresenter, MenuBaseController> {
public:
    void Initialize() override { SetData(); }
    void Refresh(Arguments& args) override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;
    void BackFromAvatar();

private:
    void SetData();
    void ShowAll();
    void OnSeason();
    void ChangeNameSuccess(NotificationArgs& args);

    void OpenAvatars();
    void OpenOwnProfile();
    void OpenStatistics();
    // Sends nothing yet: the presenter checks the typed name and the credits, then passes an
    // accepted name back as the command "ensureChangeName".
    void AskForName() { Presenter().ShowChangeNamePanel(); }
    void SendName(const std::string& name);
};

} // namespace Client::UI::GrowthRoad
