#include "battle/objects/GameDropMark.h"

#include <utility>

#include "battle/session/BattleManager.h"
#include "tank/drive/TankRemoteMoveController.h"
#include "tank/fire/TankBaseFireController.h"

namespace Client::Battle {

namespace {

constexpr float kDelay = 1;  // s to get away
constexpr float kCircle = 6; // its width for an accuracy of 1

} // namespace

void GameDropMark::Initialize() {
    BattleManager::Instance->AddGameObject(PlayerId(), this);
    ApplyTurretAndGunProperties();
    AddComponent<Tank::TankRemoteMoveController>();
    SetColorAndSize();
    // When another client takes the mark over, this runs again, but it mustn't fire a second time.
    if (!std::exchange(isSet, true)) CallLater("Fire", kDelay, [this] { Fire(); });
}

void GameDropMark::SetColorAndSize() {
    const float width = kCircle * TankObject()->MainWeapon()->GetProperty(TankPropertyId::Accuracy);
    if (const auto circle = GetObject()->ChildByName("Circle")) circle->SetLocalScale({width, 100, width});
    const bool isFriend = Alliance() == BattleManager::Instance->PlayerAlliacne();
    if (mr) mr->OwnMaterial().SetColor("_Color", isFriend ? teamColor : enemyColor);
}

void GameDropMark::Fire() { FireCtrl()->Fire(); }

} // namespace Client::Battle
