#pragma once

#include <functional>

#include "engine/core/Math.h"
#include "session/player/group/GroupNotice.h"
#include "ui/framework/PanelScript.h"

namespace Client::UI::ArmyGroup {

// A line among the notices of the player's army group. Lines are used again for other notices.
class BaseNotice : public PanelScript {
public:
    using Accept = std::function<void(const GroupNotice& notice, bool accept)>;
    using IconClick = std::function<void(const GroupNotice& notice, const Engine::Vector3& position)>;

    virtual void RefreshUI(const Ptr<GroupNotice>& notice, Accept accept, IconClick iconClick);
    virtual void HideUI();

    Ptr<GroupNotice> gNoice;

protected:
    Accept acceptFunc;
    IconClick OnIconClick;
};

} // namespace Client::UI::ArmyGroup
