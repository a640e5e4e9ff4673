/*
 * Declares the controller between the search panel and the list of groups found. Each opening
 * resets the panel through Refresh.
 */
#pragma once

#include <string>

#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListView.h"
#include "ui/social/group/SearchGroupPresenter.h"

namespace Client::UI::ArmyGroup {

// Searches for army groups by name.
class SearchGroupController : public PanelController<SearchGroupPresenter, MenuBaseController> {
public:
    void Initialize() override;
    void Refresh(Arguments& args) override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void Search(std::string name);
    // Handles the notification registered in Initialize. The player's own press goes to Search
    // instead.
    void SearchGroup(NotificationArgs& args);

    Engine::Ref<QRVListView::IUListView> listView;
};

} // namespace Client::UI::ArmyGroup
