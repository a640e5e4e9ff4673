#pragma once

#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/social/group/CreateGroupPresenter.h"

namespace Client::UI::ArmyGroup {

// Where an army group is founded. Opened with any argument it begins anew.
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
