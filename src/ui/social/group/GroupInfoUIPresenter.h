/*
 * Declares the view of a group's card, whose controller fills it with ShowGroup, sets the join
 * button with SetEnterBtnData and receives the tap as a command.
 */
#pragma once

#include <string>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "proto/group.pb.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::ArmyGroup {

class GroupInfoUIPresenter : public PanelPresenter {
public:
    void ShowGroup(const Pb::PbGroupInfo& group, int members);
    void SetEnterBtnData(bool shown, const std::string& textKey, bool grey);

    void OnEnterClick();

private:
    Engine::Ref<Engine::Image> groupIcon;
    Engine::Ref<Engine::Text> groupNameTxt, groupDesTxt, groupTypeTxt, joinCupsTxt, memberNumTxt;
    Engine::Ref<Engine::Object> enterObj; // the button to join
    Engine::Ref<Engine::Image> applyImg;
    Engine::Ref<Engine::Text> enterTxt;
    // True until the first SetEnterBtnData, then true just while the button is both shown and not
    // grey.
    bool isCanEnter = true;
};

} // namespace Client::UI::ArmyGroup
