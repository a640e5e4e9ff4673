#pragma once

#include "tank/effects/SummonFXController.h"

namespace Client::Tank {

// What can be seen of a bunker: it lies in ruins for a while before it goes.
class SummonBunkerFXController : public SummonFXController {
public:
    void OnTankBoom(std::int32_t reason) override;
    void Hide() override;
    void ShowBroken(bool broken);

protected:
    void OnEnable() override;
};

} // namespace Client::Tank

using Client::Tank::SummonBunkerFXController;
