#pragma once

#include "ui/framework/PanelController.h"
#include "ui/social/group/BaseNotice.h"
#include "ui/social/group/GroupNoticeIconPresenter.h"

namespace Client::UI::ArmyGroup {

// What a member wrote to the group, or somebody who wants to join it.
class GroupNoticeIconController : public PanelController<GroupNoticeIconPresenter, BaseNotice> {
public:
    static Engine::Ref<BaseNotice> CreateGroupNoticeIcon(const Engine::Ref<Engine::Object>& parent);

    void RefreshUI(const Ptr<GroupNotice>& notice, Accept accept, IconClick iconClick) override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void Answer(bool accept);
    void OnAccept() { Answer(true); }
    void OnRefuse() { Answer(false); }
    void OnIcon(Engine::Vector3 position);
};

} // namespace Client::UI::ArmyGroup
