#pragma once

#include <cstddef>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Rank {

class GroupRankPresenter : public PanelPresenter {
public:
    void Initialize() override;
    void SetGroupActive(bool isInGroup);
    void SetGroupCupsActive(std::size_t count); // the list, or what stands in place of an empty one

private:
    Engine::Ref<Engine::Object> scrollRect; // the list
    Engine::Ref<Engine::Object> noGlobeObj; // shown in place of an empty list
    Engine::Ref<Engine::Image> notJoinImg;  // shown when the player is in no army group
    Engine::Ref<Engine::Object> groupObj;   // his own group's line
};

} // namespace Client::UI::Rank
