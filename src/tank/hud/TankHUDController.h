#pragma once

#include <cstdint>

#include "battle/NotYet.h"
#include "proto/battle_event.pb.h"
#include "rules/BattlePlayer.h"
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
    // All that he has, and what he got just now.
    void SetBuff(const OrderedMap<BuffId, Ptr<Corvane::Ironvale::Common::Buff>>&,
                 const BattlePlayer::PbBuffs*) {
        NotYet("TankHUDController.SetBuff");
    }
    void ShowRevenge(bool) { NotYet("TankHUDController.ShowRevenge"); }
    void SetExpression(std::int32_t) { NotYet("TankHUDController.SetExpression"); }
};

} // namespace Client::Tank

using Client::Tank::TankHUDController;
