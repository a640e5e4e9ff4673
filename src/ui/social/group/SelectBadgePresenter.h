#pragma once

#include "engine/scene/Object.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::ArmyGroup {

class SelectBadgePresenter : public PanelPresenter {
public:
    Engine::Ref<Engine::Object> AddCell();

    void OnBadgeClick(const Engine::Ref<Engine::Object>& cell); // its name is the badge's id

private:
    Engine::Ref<Engine::Object> badgeTran; // the cells' parent
    Engine::Ref<Engine::Object> badgeObj;  // the cell to copy
};

} // namespace Client::UI::ArmyGroup
