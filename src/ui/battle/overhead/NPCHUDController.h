/*
 * Passes calls about a base's health sign straight on to NPCHUDPresenter and keeps no state of its
 * own; HUDCanvas also looks for this component to find the signs that get room after the tanks.
 */
#pragma once

#include "ui/battle/overhead/NPCHUDPresenter.h"
#include "ui/framework/PanelController.h"

namespace Client::UI::Battle {

class NPCHUDController : public PanelController<NPCHUDPresenter> {
public:
    void InitBuildHp(float health, bool isAllience, const std::string& baseName,
                     const std::string& tankTypeName) {
        Presenter().InitBuildHp(health, isAllience, baseName, tankTypeName);
    }
    void SetBuildHp(float health, float most, float reduced) {
        Presenter().SetBuildHp(health, most, reduced);
    }
    void SetPosition(float x, float y, float z) { Presenter().SetPosition({x, y, z}); }
};

} // namespace Client::UI::Battle
