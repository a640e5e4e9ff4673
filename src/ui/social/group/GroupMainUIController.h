#pragma once

#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListView.h"
#include "ui/social/group/GroupMainUIPresenter.h"

namespace Client::UI::ArmyGroup {

// Where a player without an army group finds one, or founds his own.
class GroupMainUIController : public PanelController<GroupMainUIPresenter, MenuBaseController> {
public:
    // Leads from a screen for players without an army group, if it is shown, to the player's group once he
    // has one.
    static void LeadOn(const MenuBaseController& screen);

    void Refresh(Arguments& args) override;
    void Hide() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

protected:
    void OnCreate() override;

private:
    void FlushGroup();
    void CreateGroup();
    void SearchGroup();
    void GetGroupRemommond(NotificationArgs& args);

    Engine::Ref<QRVListView::IUListView> listView;
};

} // namespace Client::UI::ArmyGroup
