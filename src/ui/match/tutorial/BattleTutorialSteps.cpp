// What happens in each step of the training, and when it is done.

#include <array>
#include <cmath>
#include <exception>

#include "ai/TankAIMoveController.h"
#include "battle/cameras/CameraManager.h"
#include "battle/session/BattleManager.h"
#include "data/config/JsonReading.h"
#include "data/records/tanks/TankPropertyId.h"
#include "engine/core/EngineLog.h"
#include "engine/trees/BehaviorTree.h"
#include "engine/tween/Tweens.h"
#include "foundation/effects/FXManager.h"
#include "tank/TankCameraController.h"
#include "tank/drive/DriveControlInput.h"
#include "tank/drive/TankDriveEngineController.h"
#include "tank/effects/TankFXController.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/hits/TankLockController.h"
#include "tank/hud/TankHUDController.h"
#include "ui/battle/overhead/HUDCanvas.h"
#include "ui/match/tutorial/BattleTutorialController.h"

using Engine::Ref;
using Engine::Vector3;

namespace Client::UI::Tutorial {

namespace {

using Step = BattleTutorialStep;

// These names tell the presenter which button to highlight. A step that switches a highlight on
// has to see it switched off with the same name.
constexpr const char* kFireButton = "MainGunFireButton";
constexpr const char* kLockButton = "AimButton";
constexpr const char* kMissileButton = "InitiativeSkill1";

// An index into "target_positions". ShowTargetFX compares with it too, and turns on the "energy"
// part of the mark for this point alone.
constexpr std::size_t kEnergyPoint = 4;
// In the order in which the tank drives them. The first one also decides when the end animation
// starts, so moving it changes more than the route.
const std::array endAnimationRoadPath{Vector3(293.42f, 5.4f, 409.89f), Vector3(289.6f, 5.2f, 438.9f),
                                      Vector3(279.1f, 6.2f, 464.5f), Vector3(264, 8.2f, 491.8f),
                                      Vector3(259.9f, 9.1f, 519.7f)};

// Replaces the value of one property on one part of a tank. A null part is skipped, so callers
// needn't test the weapon or turret they pass.
template <class T>
void Override(const Ptr<T>& part, std::int32_t property, float value) {
    if (part) part->ModifyProperty(property, {ValueType::Override, value});
}

} // namespace

const BattleTutorialController::Handlers& BattleTutorialController::HandlersOf(BattleTutorialStep step) {
    using Self = BattleTutorialController;
    // The rows must stand in the order of the enum, because the step's number picks the row: Bait
    // is 7 and gets the eighth one, BeginStepBait with CheckMove. A new step needs a row at the
    // same place and a larger array size.
    static constexpr std::array<Handlers, 14> kHandlers{{
        {&Self::BeginStepGoForward, &Self::CheckMove},
        {&Self::BeginStepMoveTraining, &Self::CheckMove},
        {&Self::BeginStepSpoted, &Self::CheckSpoted},
        {&Self::BeginStepBeAttacked, &Self::CheckBeAttacked},
        {&Self::BeginStepLock, &Self::CheckLock},
        {&Self::BeginStepFire, &Self::CheckFire},
        {&Self::BeginStepBattleTraining3, &Self::CheckBattleTraining3},
        {&Self::BeginStepBait, &Self::CheckMove},
        {&Self::BeginStepLock2, &Self::CheckLock2},
        {&Self::BeginStepFire2, &Self::CheckFire2},
        {&Self::BeginStepFireMissile, &Self::CheckNothing},
        {&Self::BeginStepJoystickTips, &Self::CheckNothing},
        {&Self::BeginStepGoToEnergyPoint, &Self::CheckMove},
        {&Self::BeginStepEndAnimation, &Self::CheckEndAnimation},
    }};
    // Only steps 0 to 13 may be asked for. None (-1) turns into a huge index and Finished (14) is
    // one past the end, so at() throws for both.
    return kHandlers.at(static_cast<std::size_t>(step));
}

// --- driving

void BattleTutorialController::BeginStepGoForward() {
    if (gameSceneController) gameSceneController->SetJoystickKeySimulation(false);
    Presenter().HideInitiativeSkill2();
    // Turning is taken away only when the dialogue calls back, together with the release of the
    // tank. CheckMove gives it back on arrival.
    BeginMove(0, 0, [this] { SetTurnEnabled(false); });
}

void BattleTutorialController::BeginStepMoveTraining() { BeginMove(2, 1); }

void BattleTutorialController::BeginStepBait() { BeginMove(3, 0); }

void BattleTutorialController::BeginStepGoToEnergyPoint() { BeginMove(kEnergyPoint, 0); }

// The tank can't drive until the player has read where to go.
void BattleTutorialController::BeginMove(std::size_t point, int hand, std::function<void()> onGo) {
    BreakSuspension(playerTank, true);
    ShowTargetFX(point);
    Presenter().ShowHandAnimation(hand);
    // The callback outlives this call, so onGo is moved into it. Steps without an extra action
    // leave it empty, and it is skipped.
    ShowDialogue(step, [this, onGo = std::move(onGo)] {
        BreakSuspension(playerTank, false);
        if (onGo) onGo();
    });
}

// Shared by the four steps that end at a mark. While the tank is farther away than
// targetPointRadius, the arrow is turned to the mark and nothing else happens; at exactly the
// radius it has arrived. Without a player's tank the distance isn't tested and the step ends at
// once.
void BattleTutorialController::CheckMove() {
    // The hand goes away with the first input, not on arrival, because by then the player has
    // understood it.
    if (const auto drive = Drive(); drive && !drive->NoInput) Presenter().HideHandAnimation();
    if (playerTank && glm::distance(playerTank->GetObject()->Position(), TargetPoint()) > targetPointRadius)
        return Presenter().PointTo(TargetPoint());
    Presenter().HideHandAnimation();
    HideTargetFX();
    // Undoes what BeginStepGoForward did. The other steps that share this check just set it once
    // more.
    SetTurnEnabled(true);
    FinishStep();
}

// --- the first opponent: spotted, hit, and hit back

void BattleTutorialController::BeginStepSpoted() {
    Show(firstAITank, true);
    ShowHud(firstAITank, true);
    // The player stands still from here on. The steps after this one leave it so, until
    // BeginMove's callback releases him in Bait.
    BreakSuspension(playerTank, true);
    CameraManager::Instance->BlockRotationInput(true);
    ShowDialogue(step, [this] { FireAtPlayer(); });
}

// The opponent fires again and again, since a shot may miss.
void BattleTutorialController::FireAtPlayer() {
    BattleManager::Instance->StopAI = false;
    if (IsDestroyed(firstAITank) || !playerTank) return;
    firstAITank->SetComponentEnabled<Engine::BehaviorTree>(true);
    // Its behaviour tree runs now, and this keeps it from driving off while it shoots.
    BreakSuspension(firstAITank, true);
    firstAITank->FireCtrl()->TargetTransform(playerTank->GetObject());
    constexpr float kAtOnce = 3600; // degrees a second
    Override(firstAITank->TankObject()->MainWeapon(), TankPropertyId::TraverseSpeed, kAtOnce);
    Override(firstAITank->TankObject()->Turret, TankPropertyId::TraverseSpeed, kAtOnce);
    // Has to follow the two traverse speeds, since SteadyGun ends by applying the turret's and the
    // gun's properties, and that one call then serves all three overrides.
    SteadyGun(firstAITank);
    firstAITank->FireCtrl()->IsHoldAccuracy(true); // otherwise so quick a turn would make many shots miss
    // The repeated call ends itself by its own name once the step has changed or the opponent is
    // destroyed, so CheckSpoted doesn't have to stop it.
    CallRepeatedly("FireAtPlayer", 1, 3, [this] {
        if (step == Step::Spoted && !IsDestroyed(firstAITank))
            firstAITank->FireCtrl()->Fire();
        else
            CancelCalls("FireAtPlayer");
    });
}

void BattleTutorialController::CheckSpoted() {
    // An attacker known to the player's fire controller is the normal end. A destroyed opponent or
    // a missing player's tank ends the step too, because nobody would be shot at any more and the
    // training would hang.
    if (IsDestroyed(firstAITank) || !playerTank || playerTank->FireCtrl()->AttackerTransform) FinishStep();
}

void BattleTutorialController::BeginStepBeAttacked() {
    if (const auto& canvas = HUDCanvas::root) canvas->GetObject()->SetActive(true);
    // Stops the opponent that FireAtPlayer set going. Call lets the computer's tanks act again
    // when the next one is needed.
    BattleManager::Instance->StopAI = true;
    ShowDialogue(step, [this] {
        CameraManager::Instance->BlockRotationInput(false);
        Presenter().SetSwipeAnimationVisible(true);
    });
}

void BattleTutorialController::CheckBeAttacked() {
    // Must come before the clean-up below: PointAt switches the highlight and perhaps the swipe
    // hint on again at each check, also at the last one.
    PointAt(firstAITank);
    if (!IsDestroyed(firstAITank)) return;
    CameraManager::Instance->BlockRotationInput(false); // the dialogue that does this may still be up
    Presenter().SetSwipeAnimationVisible(false);
    Presenter().HighlightButton(kFireButton, false);
    FinishStep();
}

// The button shines when a shot would hit. An automatic lock doesn't tell that: it comes when the sight is
// near.
void BattleTutorialController::PointAt(const GameTankRef& target) {
    const Ref<Tank::TankLockController> lock = Lock();
    if (!lock || !target) return;
    // The two hints exclude each other. With a manual lock or a gun that can hit, the button
    // shines and the swipe hint is hidden; otherwise it is the other way round, and ShowWayTo
    // chooses the direction of the swipe.
    const bool isAimed = lock->ManualLockTarget() || target->FXCtrl()->PlayerCanAim;
    Presenter().HighlightButton(kFireButton, true);
    Presenter().SetHighlightVisible(isAimed);
    Presenter().SetSwipeAnimationVisible(!isAimed);
    if (!isAimed) ShowWayTo(target);
}

// Compares where the player aims with where the target is, first sideways and then in height. If
// the target is 30 degrees off to one side, the sign of the angle picks the swipe's direction; at
// 1 degree the side counts as right, and the hint changes to up or down. Without an aim target the
// hint keeps its last direction.
void BattleTutorialController::ShowWayTo(const GameTankRef& target) {
    const Ref<Tank::TankLockController> lock = Lock();
    if (!lock || !lock->AimTarget()) return;
    // Height is dropped, so that a target on a hill doesn't add to the sideways angle. The
    // player's tank needs no test here, because Lock() gives nothing without it.
    const auto wayTo = [this](const Vector3& point) {
        const Vector3 way = point - playerTank->GetObject()->Position();
        return Vector3(way.x, 0, way.z);
    };
    const float turn = Engine::SignedAngle(wayTo(lock->AimTarget()->Position()),
                                           wayTo(target->GetObject()->Position()), Engine::kUp);
    constexpr float kAligned = 2; // degrees
    if (std::abs(turn) > kAligned) return Presenter().SetSwipeAnimationDirection(turn > 0);
    const Ref<Engine::Object> eye = CameraManager::Instance->MainCamera()->GetObject();
    // In the camera's own space y is 0 at the height of its axis, so a positive value means that
    // the target's middle is above it.
    Presenter().SetSwipeAnimationUpright(eye->ToLocalPoint(target->Center()).y > 0);
}

// At these distances a new tank's gun mostly misses, and nobody would know why.
void BattleTutorialController::SteadyGun(const GameTankRef& tank) {
    if (!tank) return;
    constexpr float kSpread = 0.5f; // at a distance of 100
    Override(tank->TankObject()->MainWeapon(), TankPropertyId::Accuracy, kSpread);
    tank->ApplyTurretAndGunProperties();
}

// --- the second one: locked, then shot

void BattleTutorialController::BeginStepLock() {
    ShowHud(firstAITank, false);
    Call(secondAITank, 0);
    // Call lets the computer's tanks act, so this one drives to its point. Its gun is marked as
    // broken, unlike that of the third opponent.
    if (secondAITank) secondAITank->FireCtrl()->SetGunBreakdown(true);
    Presenter().HighlightButton(kLockButton, true);
    ShowDialogue(step);
}

void BattleTutorialController::CheckLockOn(const GameTankRef& target) {
    const Ref<Tank::TankLockController> lock = Lock();
    // Waits only while there is a lock controller, no manual lock and a target that isn't
    // destroyed. Everything else falls through to the end of the step, so a target shot before it
    // was locked doesn't hold up the training.
    if (lock && !lock->ManualLockTarget() && !IsDestroyed(target)) {
        // Only what is in view can be locked.
        const bool isInView = target->InCameraView();
        Presenter().SetSwipeAnimationVisible(!isInView);
        if (!isInView) ShowWayTo(target);
        return;
    }
    Presenter().SetSwipeAnimationVisible(false);
    Presenter().HighlightButton(kLockButton, false);
    FinishStep();
}

void BattleTutorialController::BeginStepFire() {
    Presenter().HighlightButton(kFireButton, true);
    ShowDialogue(step);
}

void BattleTutorialController::CheckFire() {
    // Only the destruction counts, not the number of shots or whether the lock still holds.
    if (!IsDestroyed(secondAITank)) return;
    Presenter().HighlightButton(kFireButton, false);
    FinishStep();
}

// --- the third one, without help

void BattleTutorialController::BeginStepBattleTraining3() {
    ShowHud(secondAITank, false);
    Call(thirdAITank, 1);
    Presenter().HighlightButton(kFireButton, true);
    // The highlight belongs to the fire button here, so the lock button has to be opened
    // separately. CheckBattleTraining3 closes it again.
    Presenter().MakeButtonReachable(kLockButton, true);
    ShowDialogue(step, [this] { Presenter().SetSwipeAnimationVisible(true); });
}

void BattleTutorialController::CheckBattleTraining3() {
    // Before the test for the same reason as in CheckBeAttacked: what PointAt switches on in the
    // last check is switched off below.
    PointAt(thirdAITank);
    if (!IsDestroyed(thirdAITank)) return;
    Presenter().SetSwipeAnimationVisible(false);
    Presenter().HighlightButton(kFireButton, false);
    Presenter().MakeButtonReachable(kLockButton, false);
    FinishStep();
}

// --- the last one, who gives the player the fury for his missile

void BattleTutorialController::BeginStepLock2() {
    // Holds the player through the shot, the missile and the settings. BeginMove's callback in
    // GoToEnergyPoint is what lets him drive again.
    BreakSuspension(playerTank, true);
    ShowHud(thirdAITank, false);
    Call(forthAITank, 2);
    if (forthAITank) forthAITank->FireCtrl()->SetGunBreakdown(true);
    Presenter().HighlightButton(kLockButton, true);
    ShowDialogue(step);
}

void BattleTutorialController::BeginStepFire2() {
    Presenter().HighlightButton(kFireButton, true);
    // Shows the dialogue of the earlier Fire step, where other steps pass their own number.
    ShowDialogue(Step::Fire);
}

void BattleTutorialController::CheckFire2() {
    // There are two ways out. If the opponent is still alive but the player's anger is full, the
    // missile can already be used and the step ends; if the opponent is destroyed first, it ends
    // whatever the anger is.
    if (!IsDestroyed(forthAITank) && !BattleManager::Instance->Player()->AngerIsFull()) return;
    Presenter().HighlightButton(kFireButton, false);
    FinishStep();
}

void BattleTutorialController::BeginStepFireMissile() {
    Presenter().HighlightButton(kMissileButton, true);
    ShowDialogue(step);
    if (!playerTank) return;
    // Looks for the first skill that has a weapon and costs anger, and makes only that weapon
    // steer faster. A skill with a weapon but a cost of 0 is passed over.
    for (const auto& [id, skill] : playerTank->Player()->Skills->SkillById) {
        const Ptr<TankGunModule> weapon = playerTank->FireCtrl()->GetSkillWeapon(skill);
        if (!weapon || skill->RequiredAnger() <= 0) continue;
        constexpr float kSharply = 180; // degrees a second
        Override(weapon, TankPropertyId::MaximumSteeringAngleSpeed, kSharply);
        break;
    }
}

// Ends FireMissile, whose check in the table does nothing. In other steps the use of a skill is
// ignored. The delay leaves the missile time to fly before the training goes on.
void BattleTutorialController::OnPlayerUseWeaponSkill() {
    if (step != Step::FireMissile) return;
    Later("MissileFlown", 4, [this] {
        ShowTargetFX(kEnergyPoint);
        HideTargetFX();
        Presenter().HighlightButton(kMissileButton, false);
        FinishStep();
    });
}

void BattleTutorialController::BeginStepJoystickTips() {
    Presenter().ShowSettingUI(true);
    // This callback is the only end of the step, as its check does nothing. The settings are
    // closed and the control type is set up before the next step begins.
    ShowDialogue(step, [this] {
        Presenter().ShowSettingUI(false);
        if (gameSceneController) gameSceneController->Presenter().InitPlayerCtrlType();
        FinishStep();
    });
}

// --- the way out

void BattleTutorialController::BeginStepEndAnimation() {
    CameraManager::Instance->SetCameraRotationTargetAnglesY(-15.5f);
    CameraManager::Instance->BlockRotationInput(true);
    BattleManager::Instance->StopAI = true;
    currentEndAnimRoadPathIndex = 0;
    if (playerTank) {
        if (const auto input = playerTank->Get<DriveControlInput>()) input->InputEnabled = false;
        playerTank->BornPosition = playerTank->GetObject()->Position(); // its path finder starts there
        // SendToRoadPoint looks for this component and does nothing without it. The player's input
        // is off by now and the behaviour tree is switched off next, so that the road points alone
        // steer the tank.
        playerTank->AddComponent<Tank::TankAIMoveController>();
        playerTank->SetComponentEnabled<Engine::BehaviorTree>(false);
    }
    if (gameSceneController) gameSceneController->HideGameSceneUI();
    Presenter().HideNotReachableParent();
    Presenter().HideHandAnimation();
    ShowHud(forthAITank, false);
    if (const Ref<Engine::Object> arrows = GetWorld().Find("TankMoveHint")) arrows->SetActive(false);
    // Until this call StopAI holds the tank, and the new move controller has been given no road
    // point.
    Later("SendToRoadPoint", 0.1f, [this] {
        BattleManager::Instance->StopAI = false;
        SendToRoadPoint();
    });
    // Makes sure that the animation comes even if the tank gets stuck far from the road.
    // CheckEndAnimation may start it earlier, and then this call changes nothing.
    Later("PlayEndAnimation", 5, [this] { PlayEndAnimation(); });
}

void BattleTutorialController::SendToRoadPoint() {
    if (const auto driver = playerTank ? playerTank->Get<Tank::TankAIMoveController>() : nullptr)
        driver->TargetPosition = endAnimationRoadPath.at(currentEndAnimRoadPathIndex);
}

void BattleTutorialController::CheckEndAnimation() {
    // PlayEndAnimation does nothing without a tank, so the step has to be ended here.
    if (!playerTank) return FinishStep();
    constexpr float kPassed = 5, kNear = 40;
    const Vector3 place = playerTank->GetObject()->Position();
    // The index stops at the last point: with five points it goes from 0 to 4, and 4 + 1 is no
    // longer less than 5. That keeps at() in range here and in SendToRoadPoint.
    if (currentEndAnimRoadPathIndex + 1 < endAnimationRoadPath.size() &&
        glm::distance(place, endAnimationRoadPath.at(currentEndAnimRoadPathIndex)) < kPassed) {
        ++currentEndAnimRoadPathIndex;
        SendToRoadPoint();
    }
    // Measured from the first point, whatever the index is. At a distance of 30 the animation
    // already starts, though the tank is not within 5 of that point and still drives towards it.
    if (glm::distance(place, endAnimationRoadPath.front()) < kNear) PlayEndAnimation();
}

void BattleTutorialController::PlayEndAnimation() {
    // Both the timer and the check call this, the check again and again, so the flag lets only one
    // call through.
    if (playedEndAnimation || !playerTank) return;
    playedEndAnimation = true;
    CameraManager& rig = *CameraManager::Instance;
    const Ref<Engine::Object> tank = playerTank->GetObject();
    rig.BlockRotationInput(true);
    playerTank->CameraController()->ResetCameraPos();
    if (const auto lock = Lock()) lock->SetEnabled(false);
    playerTank->FireCtrl()->TargetPosition(tank->Position() + tank->Forward() * 60.0f);
    // The camera has to leave the tank and its scripts have to stop before the tween starts,
    // otherwise they would go on placing it too. It then rises by 18 in 3 seconds.
    playerTank->CameraController()->DetachCamera();
    rig.SetCameraScriptsEnable(false);
    const Ref<Engine::Object> camera = rig.MainCamera()->GetObject();
    Engine::Tweens::MoveInWorld(camera, camera->Position() + Engine::kUp * 18.0f,
                                {.seconds = 3, .ease = Engine::Ease::Linear, .atEnd = [self = Ref(this)] {
                                     // The controller may be gone when the tween ends, so the
                                     // callback holds a reference that it can test instead of a
                                     // bare pointer.
                                     if (!self) return;
                                     BreakSuspension(self->playerTank, true);
                                     Show(self->playerTank, false);
                                     self->FinishStep();
                                 }});
}

// --- what steps have in common

void BattleTutorialController::Call(const GameTankRef& tank, std::size_t point) {
    // Done even without a tank, since it concerns all computer tanks. The points 0, 1 and 2 are
    // those of the second, third and fourth opponent; the first is only shown where it stands.
    BattleManager::Instance->StopAI = false;
    if (!tank) return;
    Show(tank, true);
    ShowHud(tank, true);
    if (const auto driver = tank->Get<Tank::TankAIMoveController>())
        driver->TargetPosition = BattlePoint("ai_target_positions", point);
}

void BattleTutorialController::Show(const GameTankRef& tank, bool active) {
    if (tank) tank->GetObject()->SetActive(active);
}

void BattleTutorialController::ShowHud(const GameTankRef& tank, bool show) {
    if (tank && tank->Hud()) tank->Hud()->ShowHud(show);
}

// Despite its name this is the brake of the training: true holds a tank in place, false lets it
// go. Without a tank, or with another kind of engine controller, nothing happens.
void BattleTutorialController::BreakSuspension(const GameTankRef& tank, bool broken) {
    const auto drive = tank ? tank->Engine().As<Tank::TankDriveEngineController>() : nullptr;
    if (drive) drive->IsSuspensionBreakdown = broken;
}

void BattleTutorialController::SetTurnEnabled(bool on) {
    if (const auto drive = Drive()) drive->TurnEnabled = on;
}

// Null without a player's tank or with another kind of engine, so each caller has to test the
// result.
Ref<Tank::TankDriveEngineController> BattleTutorialController::Drive() const {
    return playerTank ? playerTank->Engine().As<Tank::TankDriveEngineController>() : nullptr;
}

Ref<Tank::TankLockController> BattleTutorialController::Lock() const {
    return playerTank ? playerTank->Get<Tank::TankLockController>() : nullptr;
}

// --- the mark where the player has to go

void BattleTutorialController::ShowTargetFX(std::size_t point) {
    // The effect is made once and then moved from point to point. If it couldn't be made, the next
    // call tries again.
    if (!targetFX) targetFX = FXManager::Instance().CreateSceneFX("P_zhishi", nullptr);
    if (!targetFX) return;
    if (const auto energy = targetFX->GetObject()->ChildByName("energy"))
        energy->SetActive(point == kEnergyPoint);
    targetFX->GetObject()->SetPosition(BattlePoint("target_positions", point));
    targetFX->Play();
}

void BattleTutorialController::HideTargetFX() {
    Presenter().HideMarkArrow();
    // Only hidden, not released, so TargetPoint still gives the last place and ShowTargetFX can
    // use the effect again.
    if (targetFX) targetFX->Hide();
}

Vector3 BattleTutorialController::TargetPoint() const {
    return targetFX ? targetFX->GetObject()->Position() : Vector3(0);
}

// Reads one point of a list in the battle's parameters, so [12, 3, 40] becomes Vector3(12, 3, 40).
// A standard exception on the way is logged and gives the zero point, so that a mistake in the
// data doesn't end the step with an exception.
Vector3 BattleTutorialController::BattlePoint(const char* list, std::size_t index) {
    try {
        const Json& point =
            JsonAt(JsonAt(*BattleManager::Instance->BattlePrototype->BattleParameters, list), index);
        const auto number = [&](std::size_t i) { return JsonAt(point, i).get<float>(); };
        return {number(0), number(1), number(2)};
    } catch (const std::exception& error) {
        Engine::EngineLog::Error("{0}", error.what());
        return Vector3(0);
    }
}

} // namespace Client::UI::Tutorial
