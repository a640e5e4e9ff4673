/*
 * Passes damage to the presenter of the numbers over a tank. Hits go straight through, while the
 * ticks of buffs are first sorted by kind and their ids kept until RemoveBuff.
 */
#pragma once

#include <set>

#include "rules/hits/BuffDamagePacket.h"
#include "ui/battle/overhead/DropBloodPresenter.h"
#include "ui/framework/PanelController.h"

namespace Client::UI::Battle {

class DropBloodController : public PanelController<DropBloodPresenter> {
public:
    void SetBuffBlood(const BuffDamagePacket& tick);
    void RemoveBuff(const Buff& buff);
    void SetHurtAlpha(float alpha, float seconds) { Presenter().SetHurtAlpha(alpha, seconds, nullptr); }
    void SetHurtBlood(const Pb::DamagePacket& hit, bool ammunitionExplosion,
                      const Engine::Vector3& /*screenPosition*/) {
        Presenter().SetHurtSize(hit, ammunitionExplosion);
    }

private:
    // Sets, because each tick adds its id again.
    std::set<std::int32_t> buffIdList, debuffIdList; // that change the tank's health
};

} // namespace Client::UI::Battle
