#pragma once

#include <string>

#include "data/records/tanks/TankPrototype.h"
#include "ui/framework/PanelController.h"
#include "ui/match/versus/TankIconPresenter.h"

namespace Client::UI::VS {

// A card of a tank without a player; the board shows the boss on it.
class TankIconController : public PanelController<TankIconPresenter> {
public:
    void ShowBoss(const TankPrototype& tank, const std::string& difficulty) {
        Presenter().ShowBoss(tank, difficulty);
    }
};

} // namespace Client::UI::VS
