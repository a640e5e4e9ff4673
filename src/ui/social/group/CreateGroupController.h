#pragma once

#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/social/group/CreateGroupPresenter.h"

namespace Client::UI::ArmyGroup {

// The form in which a player founds an army group. Opened with any argument, it begins empty.
class CreateGroupController : public PanelController<CreateGroupPresenter, MenuBaseController> {
public:
    void Initialize() override;
    void Show() override;
    void Refresh(Arguments& args) override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void ChooseBadge();
    void Create();
    void BackManUI();
    void SetGroupBadge(NotificationArgs& args);
};

} // namespace Client::UI::ArmyGroup
