#pragma once

#include <cstdint>
#include <vector>

#include "data/inventory/TankEntity.h"
#include "engine/scene/Component.h"
#include "engine/ui/DropDown.h"

// What the panels of testers that change the skills of a tank have in common. The server changes the player's
// record; when it has, the panel changes the client's.
class TankCheatPanel : public Engine::Component {
public:
    // Adds the player's tanks to the list; every call adds them once more.
    void ShowDropDown();
    void CloseUI();
    // The server has agreed, to this panel or to another one: the tank that was sent last gets its new
    // skills.
    void CheatCallBack();

protected:
    void OnCreate() override;
    void OnDestroy() override;

    virtual std::vector<std::int32_t> NewSkills(const TankPrototype& tank) const = 0;
    // The id of the chosen tank. Throws std::invalid_argument when none is chosen.
    std::int32_t ChosenTank() const;

    Engine::Ref<Engine::DropDown> dropdown;
    std::int32_t tankId = 0;
};
