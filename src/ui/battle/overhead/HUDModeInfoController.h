/*
 * Holds the logic of the line over a tank, between HUD, which feeds it, and the presenter, which
 * draws it.
 */
#pragma once

#include "engine/core/OrderedMap.h"
#include "rules/buffs/Buff.h"
#include "ui/battle/overhead/HUDModeInfoPresenter.h"
#include "ui/framework/PanelController.h"

class BuffGather;

namespace Client::UI::Battle {

class HUDModeInfoController : public PanelController<HUDModeInfoPresenter> {
public:
    void Initialize() override;

    void SetTankName(const std::string& name, bool ownSide, bool playerNameShown, std::int32_t level);
    void SetTankPoint(std::int32_t points);
    void SetBuff(const OrderedMap<BuffId, Ptr<Buff>>& buffs, const BattlePlayer::PbBuffs* changed);

private:
    std::int32_t Mode();
    void SetTankStar(std::int32_t points) { Presenter().SetStar(points); }

    // 0 until Mode() has got the battle's mode; read it through Mode().
    std::int32_t modeType = 0;
    // Created by the first SetBuff that has an icon to show.
    Engine::Ref<BuffGather> gater;
};

} // namespace Client::UI::Battle
