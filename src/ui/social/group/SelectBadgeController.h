#pragma once

#include <cstdint>
#include <vector>

#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/social/group/SelectBadgePresenter.h"

namespace Client::UI::ArmyGroup {

// The badges of army groups. "SetGroupBadge" tells which one was chosen.
class SelectBadgeController : public PanelController<SelectBadgePresenter, MenuBaseController> {
public:
    void Refresh(Arguments& args) override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void Choose(std::int32_t badgeId);

    std::vector<Engine::Ref<Engine::Object>> badgeObjList;
};

} // namespace Client::UI::ArmyGroup
