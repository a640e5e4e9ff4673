/*
 * Declares the panel that sends only a tank's id, as the skills follow from the tank's prototype.
 */
#pragma once

#include "ui/cheats/TankCheatPanel.h"

// Unlocks all skills of a tank.
class UTSCheatPanel : public TankCheatPanel {
public:
    static Engine::Ref<UTSCheatPanel> Show();
    void OnChangeTankSkillClick();

protected:
    std::vector<std::int32_t> NewSkills(const TankPrototype& tank) const override;

private:
    static Engine::Ref<UTSCheatPanel> chestPanel;
};
