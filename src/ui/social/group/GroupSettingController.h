#pragma once

#include <string>

#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/social/group/GroupSettingPresenter.h"

namespace Client::UI::ArmyGroup {

// What the officers of an army group may change. The name is changed apart from the rest, for a price.
class GroupSettingController : public PanelController<GroupSettingPresenter, MenuBaseController> {
public:
    void Initialize() override;
    void Refresh(Arguments& args) override;
    void Hide() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void ChooseBadge();
    void Save();
    void ChangeName();
    static void SendName(const std::string& name);

    void SaveGroupInfoSuccess();
    void SetGroupBadge(NotificationArgs& args);
    void ModifyGroupNameSuccess();
    void FollowGroup();

    Pb::PbGroupInfo shown; // as the group was when the form was filled
};

} // namespace Client::UI::ArmyGroup
