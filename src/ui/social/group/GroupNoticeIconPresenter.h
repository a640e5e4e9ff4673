/*
 * Holds the widgets of one notice line and turns clicks on it into the commands "icon", "accept"
 * and "refuse".
 */
#pragma once

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "session/player/group/GroupNotice.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::ArmyGroup {

class GroupNoticeIconPresenter : public PanelPresenter {
public:
    void Show(const GroupNotice& notice);

    // The command carries the position of clickTran, because the menu for the notice's author is
    // placed by the point that was clicked.
    void OnIconClick() { Send("icon", clickTran->Position()); }
    void OnAcceptClick() { Send("accept"); }
    void OnRefuseClick() { Send("refuse"); }

private:
    Engine::Ref<Engine::Text> playerName;
    Engine::Ref<Engine::Image> avatarImg;
    Engine::Ref<Engine::Text> timeTxt;
    Engine::Ref<Engine::Text> desTxt; // beside the two buttons
    Engine::Ref<Engine::Object> acceptObj, refuseObj;
    Engine::Ref<Engine::Text> joinDesTxt; // without them
    Engine::Ref<Engine::Object> newObj, clickTran;
};

} // namespace Client::UI::ArmyGroup
