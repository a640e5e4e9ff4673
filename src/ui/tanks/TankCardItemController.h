#pragma once

#include "engine/core/Math.h"
#include "ui/framework/PanelController.h"
#include "ui/tanks/TankCardItemPresenter.h"

namespace Client::UI::Garage {

// A tank as a card: in the garage, in the result of a battle, in a player's profile.
class TankCardItemController : public PanelController<TankCardItemPresenter> {
public:
    // With openGarage a tap leads to the tank's own screen.
    void SetGarageData(const Ptr<TankEntity>& tank, bool openGarage);
    void SetGarageLockData(const Ptr<TankPrototype>& tank,
                           bool openGarage); // a tank that the player doesn't own

    // The tank of any player.
    void SetPlayerInfoTankData(const Ptr<TankPrototype>& tank, bool isShowLv, std::int32_t level,
                               std::int32_t cups);
    void SetTankInfoWithoutIcon(const Ptr<TankPrototype>& tank, bool isShowLv, std::int32_t level,
                                std::int32_t cups);
    void SetPlayerInfoTankData(const Ptr<TankPrototype>& tank, bool isShowLv, std::int32_t level,
                               std::int32_t cups, bool openGarage);
    void SetTankCardInfo(const Ptr<TankPrototype>& tank, bool isShowLv, const Engine::Vector3& scale,
                         std::int32_t level, std::int32_t cups, bool openGarage, bool showSpecialBg);

    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void Keep(Ptr<TankEntity> entity, Ptr<TankPrototype> record, bool openGarage);
    void OnClick();

    Ptr<TankEntity> tankEntity; // none for a tank that isn't the player's
    Ptr<TankPrototype> tankPrototype;
    bool isOpenGarage = false;
};

} // namespace Client::UI::Garage
