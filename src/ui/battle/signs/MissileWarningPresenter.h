#pragma once

#include <vector>

#include "engine/scene/Object.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Battle {

// Signs around the middle of the screen, one for each missile that flies at the own tank.
class MissileWarningPresenter : public PanelPresenter {
public:
    void SetActive(bool active);
    void RefreshSignsRotation(const std::vector<float>& angles); // degrees, counterclockwise from up

private:
    Engine::Ref<Engine::Object> missileProto, scanGo, missileSignParent;
    std::vector<Engine::Ref<Engine::Object>> missileSigns;
};

} // namespace Client::UI::Battle
