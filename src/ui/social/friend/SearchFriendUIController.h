#pragma once

#include <string>

#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListView.h"
#include "ui/social/friend/SearchFriendUIPresenter.h"

namespace Client::UI::Friend {

// Finds players by their names.
class SearchFriendUIController : public PanelController<SearchFriendUIPresenter, MenuBaseController> {
public:
    // With an argument the search begins anew.
    void Refresh(Arguments& args) override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

protected:
    void OnCreate() override;

private:
    void OnSearchFriendResult(Arguments& args); // Ptr<Pb::SearchPlayerResponse>
    void OnFriendSearch(std::string text);
    void OnClose();

    Engine::Ref<QRVListView::IUListView> listView;
};

} // namespace Client::UI::Friend
