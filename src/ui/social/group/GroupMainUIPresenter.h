/*
 * Switches the recommendation screen between its list and the object shown instead, and passes
 * button taps on as commands.
 */
#pragma once

#include "engine/scene/Object.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::ArmyGroup {

class GroupMainUIPresenter : public PanelPresenter {
public:
    void ShowGroups(bool hasAny) {
        // The two objects take opposite states from one flag, so exactly one is active after each
        // call.
        groupParentTran->SetActive(hasAny);
        groupRecmmmond->SetActive(!hasAny);
    }

    void OnFlushClick() { Send("flushgroup"); }
    void OnCreateClick() { Send("creategroup"); }
    void OnSearchClick() { Send("searchgroup"); }

private:
    Engine::Ref<Engine::Object> groupParentTran;
    Engine::Ref<Engine::Object> groupRecmmmond; // in place of an empty list
};

} // namespace Client::UI::ArmyGroup
