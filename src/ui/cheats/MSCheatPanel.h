#pragma once

#include "engine/ui/TextInput.h"
#include "ui/cheats/TankCheatPanel.h"

// Gives a tank one skill instead of those that it has.
class MSCheatPanel : public TankCheatPanel {
public:
    static Engine::Ref<MSCheatPanel> Show();
    void OnChangeTankSkillClick();

protected:
    std::vector<std::int32_t> NewSkills(const TankPrototype& tank) const override;

private:
    static Engine::Ref<MSCheatPanel> chestPanel;

    Engine::Ref<Engine::TextInput> iptFiled;
    std::int32_t skillId = 0;
};
