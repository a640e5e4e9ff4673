/*
 * Feeds one tank card from an owned tank, a locked one or the tank of any player. Each setter
 * first stores its data through Keep and then picks one of the presenter's three displays. The
 * stored data matters again on a tap, when OnClick opens the garage screen with the owned entity
 * or with one made from the record.
 */
#include "ui/tanks/TankCardItemController.h"

#include <utility>

#include "engine/scene/Object.h"
#include "session/player/NewTanks.h"
#include "session/player/PlayerData.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Garage {

// Replaces the three fields together, so a card used again can't open the tank it showed before.
void TankCardItemController::Keep(Ptr<TankEntity> entity, Ptr<TankPrototype> record, bool openGarage) {
    tankEntity = std::move(entity);
    tankPrototype = std::move(record);
    isOpenGarage = openGarage;
}

void TankCardItemController::SetGarageData(const Ptr<TankEntity>& tank, bool openGarage) {
    Keep(tank, tank->Prototype(), openGarage);
    const std::int32_t id = tank->PrototypeId();
    Presenter().ShowOwned(*tank, id == PlayerData::Instance().CurrentTankId(), NewTanks::Has(id));
}

void TankCardItemController::SetGarageLockData(const Ptr<TankPrototype>& tank, bool openGarage) {
    Keep(nullptr, tank, openGarage);
    Presenter().ShowLocked(*tank, ClientUtil::GetOriginDescription(tank->Origin, tank->OriginValue));
}

// Without an openGarage argument the card is only for show: OnClick returns at once.
void TankCardItemController::SetPlayerInfoTankData(const Ptr<TankPrototype>& tank, bool isShowLv,
                                                   std::int32_t level, std::int32_t cups) {
    Keep(nullptr, tank, false);
    Presenter().ShowPlayed(*tank, {.level = level, .cups = cups, .showLevel = isShowLv});
}

void TankCardItemController::SetTankInfoWithoutIcon(const Ptr<TankPrototype>& tank, bool isShowLv,
                                                    std::int32_t level, std::int32_t cups) {
    Keep(nullptr, tank, false);
    Presenter().ShowPlayed(*tank, {.level = level, .cups = cups, .showLevel = isShowLv, .showIcon = false});
}

// Apart from the tap, this overload differs from the shorter one by the unlocked mark, which it
// shows even when openGarage is false.
void TankCardItemController::SetPlayerInfoTankData(const Ptr<TankPrototype>& tank, bool isShowLv,
                                                   std::int32_t level, std::int32_t cups, bool openGarage) {
    Keep(nullptr, tank, openGarage);
    Presenter().ShowPlayed(*tank, {.level = level, .cups = cups, .showLevel = isShowLv, .isUnlocked = true});
}

void TankCardItemController::SetTankCardInfo(const Ptr<TankPrototype>& tank, bool isShowLv,
                                             const Engine::Vector3& scale, std::int32_t level,
                                             std::int32_t cups, bool openGarage, bool showSpecialBg) {
    Keep(nullptr, tank, openGarage);
    // The scale stays on the card: the other setters don't set it back.
    GetObject()->SetLocalScale(scale);
    Presenter().ShowPlayed(
        *tank, {.level = level, .cups = cups, .showLevel = isShowLv, .specialBackground = showSpecialBg});
}

void TankCardItemController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<TankCardItemController> commands{{"Click", &TankCardItemController::OnClick}};
    commands.Run(*this, command, args);
}

void TankCardItemController::OnClick() {
    if (!isOpenGarage) return;
    Ptr<TankEntity> shown = tankEntity;
    // Without an owned entity the screen still needs one, so it is made from the record at level
    // 1. Keep doesn't store the level shown, so a card at level 7 also opens at level 1.
    if (!shown) {
        const auto record = MakePtr<Pb::PlayerTank>();
        // There is no inventory id for such a tank, so the prototype's id serves as both.
        record->set_id(tankPrototype->Id);
        record->set_prototype_id(tankPrototype->Id);
        record->set_level(1);
        shown = MakePtr<TankEntity>(PlayerData::Instance().ItemEntities.Get(), record);
    }
    MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::GarageInfo, {shown});
}

} // namespace Client::UI::Garage
