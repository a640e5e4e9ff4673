#pragma once

#include <vector>

#include "ui/battle/signs/MissileWarningPresenter.h"
#include "ui/framework/PanelController.h"

namespace Client::UI::Battle {

class MissileWarningController : public PanelController<MissileWarningPresenter> {
public:
    void Initialize() override; // forgets the missiles of earlier battles

protected:
    void OnFrame() override;

private:
    std::vector<float> angles;
};

} // namespace Client::UI::Battle
