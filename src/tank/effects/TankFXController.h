#pragma once

#include <cstdint>
#include <string>

#include "battle/NotYet.h"
#include "data/records/items/ItemPrototype.h"
#include "data/records/skills/EffectPrototype.h"
#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace Client::Tank {

// What can be seen of a tank: its layers, dust, smoke, fire and end.
class TankFXController : public Engine::Component {
public:
    void ChangeTankMeshLayer() { NotYet("TankFXController.ChangeTankMeshLayer"); }
    void ForceLOD0() { NotYet("TankFXController.ForceLOD0"); }
    void ShowOutline(bool) { NotYet("TankFXController.ShowOutline"); }
    virtual void OnTankBoom(std::int32_t) { NotYet("TankFXController.OnTankBoom"); }
    virtual void Hide() { NotYet("TankFXController.Hide"); }
    void OnTankFire(bool) { NotYet("TankFXController.OnTankFire"); }
    void OnTrackBroken(const std::string&) { NotYet("TankFXController.OnTrackBroken"); }
    void RepairTrack(const std::string&) { NotYet("TankFXController.RepairTrack"); }
    void RepairTracks() { NotYet("TankFXController.RepairTracks"); }
    void OnCollisionOter(const Engine::Vector3&) { NotYet("TankFXController.OnCollisionOter"); }
    void OnCollisionTank(const Engine::Vector3&) { NotYet("TankFXController.OnCollisionTank"); }
    void PlayEffectFX(const Corvane::Ironvale::Common::Prototype::EffectPrototype&) {
        NotYet("TankFXController.PlayEffectFX");
    }
    void SetDecoration(const Ptr<ItemPrototype>&) { NotYet("TankFXController.SetDecoration"); }
    void SeGeneraltDecoration(const std::string&) { NotYet("TankFXController.SeGeneraltDecoration"); }
    void ShowProtectFX() { NotYet("TankFXController.ShowProtectFX"); }

    bool PlayerCanAim = false;
    // What a buff puts in the place of the impact effects of this tank's shells; empty for nothing.
    std::string ReplaceHitGroundFX, ReplaceHitTankFX;
};

} // namespace Client::Tank

using Client::Tank::TankFXController;
