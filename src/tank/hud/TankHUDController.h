#pragma once

#include <cstdint>

#include "battle/NotYet.h"
#include "proto/battle_event.pb.h"
#include "tank/TankControllerBase.h"

namespace Client::Tank {

// Shows a tank's bar above it.
class TankHUDController : public TankControllerBase {
public:
    void ShowHud(bool) { NotYet("TankHUDController.ShowHud"); }
    void InitializeHud() { NotYet("TankHUDController.InitializeHud"); }
    void HideHud() { NotYet("TankHUDController.HideHud"); }
    void IsLocked(bool) { NotYet("TankHUDController.IsLocked"); }
    void SetPoint(std::int32_t) { NotYet("TankHUDController.SetPoint"); }
    void InitTankBlood(float, float) { NotYet("TankHUDController.InitTankBlood"); }
    void SetBlood(float, const Pb::DamagePacket&) { NotYet("TankHUDController.SetBlood"); }
    void SetExpression(std::int32_t) { NotYet("TankHUDController.SetExpression"); }
};

} // namespace Client::Tank

using Client::Tank::TankHUDController;
