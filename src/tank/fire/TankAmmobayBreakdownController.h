#pragma once

#include <vector>

#include "tank/TankControllerBase.h"

namespace Client::Tank {

class TankArmor;
class Turret_Horizontal_CS;

// Blows the turret off when the ammunition explodes, and puts it back.
class TankAmmobayBreakdownController : public TankControllerBase {
public:
    void PlayAnimation();
    void Revert();

protected:
    void OnStart() override;

private:
    void Initialize();
    void AddColliders(bool rockets, const std::vector<Engine::Ref<TankArmor>>& armors);

    Engine::Ref<Turret_Horizontal_CS> turret;
};

} // namespace Client::Tank

using Client::Tank::TankAmmobayBreakdownController;
