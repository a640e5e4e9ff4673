#pragma once

#include <cstdint>

#include "engine/core/OrderedMap.h"
#include "engine/scene/StageOrders.h"
#include "proto/battle_event.pb.h"
#include "rules/BattlePlayer.h"
#include "rules/hits/BuffDamagePacket.h"
#include "tank/TankControllerBase.h"

class HUD;

namespace Client::Tank {

// Gives every tank but the player's what hangs over it, and keeps that up to date.
class TankHUDController : public TankControllerBase {
public:
    void CreateHUD();
    void InitializeHud(); // also after a respawn
    void ShowHud(bool show);
    void HideHud(); // the tank is destroyed
    void IsLocked(bool locked);
    void SetPoint(std::int32_t points);
    void InitTankBlood(float current, float most);
    void SetBlood(float health, const Pb::DamagePacket& hit);
    void SetBuffBlood(float health, const BuffDamagePacket& tick);
    void RemoveBuff(const Corvane::Ironvale::Common::Buff& buff);
    // All buffs of the tank, and those that were added just now.
    void SetBuff(const OrderedMap<BuffId, Ptr<Corvane::Ironvale::Common::Buff>>& buffs,
                 const BattlePlayer::PbBuffs* added);
    void ShowRevenge(bool show);
    void SetExpression(std::int32_t itemId);
    void SetBuffAimActive(bool active);
    void SetTeamNameActive(bool active);

protected:
    void OnCreate() override;
    void OnEnable() override { UpdateHud(); }
    void OnDisable() override { UpdateHud(); }
    void OnPicture() override;
    int StageOrder() const override { return Engine::StageOrders::kOverheadWidgets; }

private:
    void UpdateHud(); // hidden with a wreck, and with a summon whose time is over
    void TellHealth();

    Engine::Ref<HUD> hud; // none over the player's tank, and outside a battle
    bool isBoss = false;
    bool isLocked = false;
    bool showHud = true;
};

} // namespace Client::Tank

using Client::Tank::TankHUDController;
