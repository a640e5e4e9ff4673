/*
 * Builds chains of arrows around the own tank and shows the one that fits the stick. OnFrame calls
 * FindTank until the tank exists; that builds the hints and fetches the drive controller. From
 * then on the object follows the tank, and the hints are switched when the direction or the sniper
 * view changes. It destroys itself once the tank is destroyed or the battle is over. In debug mode
 * the hints are made at the start, without a tank.
 */
#include "ui/battle/controls/TankMoveHint.h"

#include "battle/session/BattleManager.h"
#include "engine/draw/Renderer.h"
#include "engine/physics/BoxCollider.h"
#include "engine/scene/World.h"
#include "engine/templates/Template.h"
#include "session/player/PlayerData.h"
#include "tank/GameTank.h"
#include "tank/TankCameraController.h"
#include "tank/drive/TankDriveEngineController.h"

namespace Client::UI::Battle {

using Engine::Ref;
using Engine::Vector3;

void TankMoveHint::OnStart() {
    // Otherwise the hints wait for FindTank, as their distance depends on the tank's length.
    if (DebugMode) CreateAllHint();
}

void TankMoveHint::CreateAllHint() {
    // Stands in debug mode, where there is no tank to measure.
    firstDistance = 30;
    if (!DebugMode) {
        const Ref<Object> box = mStats->GetObject()->ChildByName("PhysicsCollider");
        // Half the collider's length leads from the middle of the tank to its end: a length of 8
        // and a firstArrowDistance of 3 put the first arrow at 7.
        firstDistance = firstArrowDistance + box->Get<Engine::BoxCollider>()->Size().z / 2;
    }
    // For long tanks spacing and size are doubled. This changes the fields themselves, so
    // CreateAllHint should run once per object: a second call would double them again.
    if (firstDistance > 20) {
        ArrowDistance *= 2;
        Arrow->SetLocalScale(Arrow->LocalScale() * 2.0f);
    }
    // Returns a reference, so that the assignments below write into the array.
    const auto hint = [this](DirectionTag direction) -> Ref<Object>& {
        return hints[static_cast<std::size_t>(direction)];
    };
    hint(DirectionTag::Up) = CreateHint("ForwardHint", true, false, 0);
    hint(DirectionTag::Down) = CreateHint("BackwardHint", false, true, 0);
    hint(DirectionTag::Left) = CreateHint("TurnLeftHint", true, true, -ArrowRotation);
    hint(DirectionTag::Right) = CreateHint("TurnRightHint", true, true, ArrowRotation);
    // These two are for turning without driving, and bend by 20 degrees from arrow to arrow.
    hint(DirectionTag::ORight) = CreateHint("TurnRightOrigin", true, true, 20);
    hint(DirectionTag::OLeft) = CreateHint("TurnLeftOrigin", true, true, -20);
    ShowHint(DirectionTag::Stop, true);
}

// A hint to one side is the chain itself. One to both sides gets a parent, so that ShowHint can
// switch the two chains as one object.
Ref<TankMoveHint::Object> TankMoveHint::CreateHint(const char* name, bool front, bool back, float turn) {
    if (!back) return CreateChain(name, true, turn);
    if (!front) return CreateChain(name, false, turn);
    const Ref<Object> both = GetWorld().Create(name, GetObject());
    CreateChain("Front", true, turn)->SetParent(both);
    CreateChain("Back", false, turn)->SetParent(both);
    return both;
}

// Places the arrows outwards, each turned a little further than the one before, and less transparent.
Ref<TankMoveHint::Object> TankMoveHint::CreateChain(const char* name, bool front, float turn) {
    const Ref<Object> chain = GetWorld().Create(name, GetObject());
    Vector3 place(0, 0, front ? firstDistance : -firstDistance);
    // 90 about x lays the arrow flat, so that its y axis points ahead, or back with 180 about y.
    Vector3 tilt(90, front ? 0 : 180, 0);
    Engine::Color color = front ? ForwardColor : BackwardColor;
    for (int i = 1; i <= ArrowNum; ++i) {
        const Ref<Object> arrow = Engine::Instantiate(Arrow, chain);
        // One step in the arrow's present direction. As tilt.y grows after each arrow, the chain
        // bends: with a turn of 8, four arrows point to 0, 8, 16 and 24 degrees.
        const Vector3 along = Engine::FromEuler(tilt) * Engine::kUp * ArrowDistance;
        arrow->SetLocalRotation(Engine::FromEuler(tilt));
        // The last arrow is 1.5 times as large and stands half a step further out.
        arrow->SetLocalPosition(i == ArrowNum ? place + along * 0.5f : place);
        if (i == ArrowNum) arrow->SetLocalScale(arrow->LocalScale() * 1.5f);
        place += along;
        tilt.y += turn;
        // With four arrows the alpha runs 0.475, 0.55, 0.625, 0.7.
        color.a = 0.4f + 0.3f * static_cast<float>(i) / static_cast<float>(ArrowNum);
        if (const auto look = arrow->GetInChildren<Engine::Renderer>(true)) look->color = color;
        arrow->SetActive(true);
    }
    return chain;
}

// mStats must be set before CreateAllHint, which measures its collider. While it stays null,
// OnFrame tries again in the next frame.
void TankMoveHint::FindTank() {
    mStats = BattleManager::Instance ? BattleManager::Instance->GetTank(PlayerData::OwnId()) : nullptr;
    if (!mStats) return;
    if (mStats->IsDestroyed() || BattleManager::Instance->GameEnd) {
        GetObject()->Destroy();
        return;
    }
    CreateAllHint();
    driveCtr = mStats->Engine().As<Tank::TankDriveEngineController>();
}

void TankMoveHint::OnFrame() {
    if (DebugMode) return;
    if (!mStats) {
        FindTank();
        return;
    }
    if (mStats->IsDestroyed() || !BattleManager::Instance || BattleManager::Instance->GameEnd) {
        GetObject()->Destroy();
        return;
    }
    GetObject()->SetPosition(mStats->GetObject()->Position() + Vector3(0, 0.3f, 0));
    GetObject()->SetRotation(mStats->GetObject()->Rotation());

    const DirectionTag direction = CurrentDirection();
    const bool sniper = mStats->CameraController() && mStats->CameraController()->IsSniper();
    if (direction == Dir && sniper == mySniper) return;
    Dir = direction;
    mySniper = sniper;
    ShowHint(direction, sniper);
}

void TankMoveHint::OnPicture() {
    if (mStats) GetObject()->ShowWith(*mStats->GetObject());
}

TankMoveHint::DirectionTag TankMoveHint::CurrentDirection() const {
    // Without a drive controller the stick counts as resting.
    const Engine::Vector2 input = driveCtr ? driveCtr->inputData : Engine::Vector2(0);
    if (input.x == 0) {
        if (input.y == 0) return DirectionTag::Stop;
        return input.y > 0 ? DirectionTag::Up : DirectionTag::Down;
    }
    if (input.y == 0) return input.x > 0 ? DirectionTag::ORight : DirectionTag::OLeft;
    // Forward with right and backward with left both give Right: the front chain of that hint
    // bends to the right, its back chain to the left.
    return (input.x > 0) == (input.y > 0) ? DirectionTag::Right : DirectionTag::Left;
}

// For Stop nothing is shown, as its slot in hints is empty.
void TankMoveHint::ShowHint(DirectionTag direction, bool hidden) {
    for (std::size_t i = 0; i < hints.size(); ++i)
        if (hints[i]) hints[i]->SetActive(!hidden && i == static_cast<std::size_t>(direction));
}

} // namespace Client::UI::Battle
