/*
 * Makes and runs one line for a group notice. RefreshUI stores the notice and callbacks in the
 * base and then draws the notice; later the icon, accept and refuse commands hand that stored
 * notice to the callbacks.
 */
#include "ui/social/group/GroupNoticeIconController.h"

#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::ArmyGroup {

Engine::Ref<BaseNotice>
GroupNoticeIconController::CreateGroupNoticeIcon(const Engine::Ref<Engine::Object>& parent) {
    const Engine::Ref<Engine::Object> row = ClientUtil::Create("UI/ArmyGroup/GroupNoticeIcon", parent);
    ClientExtensions::ResetUI(row);
    // The prefab has to carry this controller, which callers get as a BaseNotice.
    return row->Get<GroupNoticeIconController>();
}

void GroupNoticeIconController::RefreshUI(const Ptr<GroupNotice>& notice, Accept accept,
                                          IconClick iconClick) {
    BaseNotice::RefreshUI(notice, std::move(accept), std::move(iconClick));
    // The notice is dereferenced here, so it must not be null.
    Presenter().Show(*notice);
}

void GroupNoticeIconController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<GroupNoticeIconController> commands{
        {"icon", &GroupNoticeIconController::OnIcon},
        {"accept", &GroupNoticeIconController::OnAccept},
        {"refuse", &GroupNoticeIconController::OnRefuse}};
    commands.Run(*this, command, args);
}

void GroupNoticeIconController::Answer(bool accept) {
    // Callbacks and notice are set together in RefreshUI, so a callback that is present has a
    // notice to go with it; before that a tap does nothing.
    if (acceptFunc) acceptFunc(*gNoice, accept);
}

void GroupNoticeIconController::OnIcon(Engine::Vector3 position) {
    if (OnIconClick) OnIconClick(*gNoice, position);
}

} // namespace Client::UI::ArmyGroup
