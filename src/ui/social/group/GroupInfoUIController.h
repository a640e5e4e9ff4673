#pragma once

#include <string>

#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListView.h"
#include "ui/social/group/GroupInfoUIPresenter.h"

namespace Client::UI::ArmyGroup {

// The card of another army group, with its members and the way to join it. It is opened with a
// Ptr<Pb::PbGroupProfile>.
class GroupInfoUIController : public PanelController<GroupInfoUIPresenter, MenuBaseController> {
public:
    void Initialize() override;
    void Refresh(Arguments& args) override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void ShowMembers(const Ptr<Pb::PbGroupProfile>& profile);
    void ShowEnterButton();
    void Enter(std::string cupsRequired); // asks for a message to the group, if the player has the cups
    void Apply(const std::string& text);
    void GetGroupDetailSuccess();

    Engine::Ref<QRVListView::IUListView> listView;
    Ptr<Pb::PbGroupInfo> groupInfo;
    bool wasOutside = false; // the player was in no group when the card was opened
};

} // namespace Client::UI::ArmyGroup
