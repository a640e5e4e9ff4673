/*
 * Holds the training's state and the handlers that work on it. Each step has a begin function and
 * a check, which HandlersOf looks up by the step. The check runs every frame until FinishStep
 * raises stepFinished, and OnFrame then begins the next step. Commands from the presenter and
 * notifications from the battle come in beside this loop, so they can arrive during different
 * steps.
 */
#pragma once

#include <cstddef>
#include <functional>
#include <string>

#include "foundation/effects/ParticleFX.h"
#include "tank/GameTank.h"
#include "ui/battle/hud/GameSceneController.h"
#include "ui/framework/PanelController.h"
#include "ui/match/tutorial/BattleTutorialPresenter.h"
#include "ui/match/tutorial/BattleTutorialStep.h"
#include "ui/match/tutorial/NickNameRequest.h"

namespace Client::Tank {
// Declared only by name, as this header does no more than return references to them.
class TankDriveEngineController;
class TankLockController;
} // namespace Client::Tank

namespace Client::UI::Tutorial {

// Leads a new player through his first battle, step by step. The battle's server and the four computer tanks,
// which stand still until they are needed, only play along. A tank that is missing counts as destroyed. The
// steps stand in BattleTutorialSteps.cpp.
class BattleTutorialController : public PanelController<BattleTutorialPresenter> {
public:
    // OnCreate finds the computer tanks by these ids, so they have to match the ids the battle
    // gives them.
    struct Constants {
        static constexpr std::int64_t FirstAIPlayerId = -9999;
        static constexpr std::int64_t SecondAIPlayerId = -9998;
        static constexpr std::int64_t ThirdAIPlayerId = -9997;
        static constexpr std::int64_t ForthAIPlayerId = -9996;
    };

    void ProcessUserInput(const std::string& command, Arguments& args) override;
    BattleTutorialStep Step() const { return step; }

protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    using GameTankRef = Engine::Ref<Tank::GameTank>;
    // Both pointers have to be set, because BeginStep and OnFrame call them without a test. A step
    // with nothing to check uses CheckNothing.
    struct Handlers {
        void (BattleTutorialController::*begin)();
        void (BattleTutorialController::*check)(); // each frame
    };
    static const Handlers& HandlersOf(BattleTutorialStep step);

    // Commands and events
    void Open();
    void DialogueEnd();
    // Needs OnCreate to have run, which makes nickName and gives it ShowName as its callback.
    void PickUpName(const std::string& name) { nickName->Send(name); }
    void ShowName(const std::string& name);
    void PickUpNameSuccess();
    void StartTutorial();
    void EndTutorial();
    void OnPlayerUseWeaponSkill();
    void OnPlayerFire() {} // a place for patches

    // The course
    bool CheckChannelEnd();
    void BeginStep();
    // Leaves the step itself unchanged, so the rest of the calling handler still runs in its own
    // step.
    void FinishStep() { stepFinished = true; }
    void FinishTutorial();
    void TellEnd();
    // Without an endAction no tap sign appears, and a tap during a step merely hides the text.
    void ShowDialogue(BattleTutorialStep of, std::function<void()> endAction = nullptr);
    void Later(const char* name, float seconds, std::function<void()> action); // only while the step lasts

    void BeginStepGoForward();
    void BeginStepMoveTraining();
    void BeginStepSpoted();
    void BeginStepBeAttacked();
    void BeginStepLock();
    void BeginStepFire();
    void BeginStepBattleTraining3();
    void BeginStepBait();
    void BeginStepLock2();
    void BeginStepFire2();
    void BeginStepFireMissile();
    void BeginStepJoystickTips();
    void BeginStepGoToEnergyPoint();
    void BeginStepEndAnimation();

    void CheckMove();
    void CheckSpoted();
    void CheckBeAttacked();
    void CheckLock() { CheckLockOn(secondAITank); }
    void CheckFire();
    void CheckBattleTraining3();
    void CheckLock2() { CheckLockOn(forthAITank); }
    void CheckFire2();
    // For steps that are ended by something other than a check, such as a dialogue's endAction or
    // a delayed action.
    void CheckNothing() {}
    void CheckEndAnimation();

    // What steps have in common
    void BeginMove(std::size_t point, int hand, std::function<void()> onGo = nullptr);
    void CheckLockOn(const GameTankRef& target);
    void PointAt(const GameTankRef& target);
    void ShowWayTo(const GameTankRef& target); // by a hand that swipes
    void Call(const GameTankRef& tank, std::size_t point);
    void FireAtPlayer();
    static void SteadyGun(const GameTankRef& tank);
    void PlayEndAnimation();
    void SendToRoadPoint();

    void ShowTargetFX(std::size_t point);
    void HideTargetFX();
    Engine::Vector3 TargetPoint() const;
    static Engine::Vector3 BattlePoint(const char* list, std::size_t index);

    static void Show(const GameTankRef& tank, bool active);
    static void ShowHud(const GameTankRef& tank, bool show);
    static bool IsDestroyed(const GameTankRef& tank) { return !tank || tank->IsDestroyed(); }
    static void BreakSuspension(const GameTankRef& tank, bool broken);
    void SetTurnEnabled(bool on);
    Engine::Ref<Tank::TankDriveEngineController> Drive() const;
    Engine::Ref<Tank::TankLockController> Lock() const;

    // None until StartTutorial and Finished after the last step; in both OnFrame calls no handler.
    BattleTutorialStep step = BattleTutorialStep::None;
    // BeginStep clears it, FinishStep sets it and OnFrame acts on it.
    bool stepFinished = false;
    // Once set, OnFrame stops, actions planned with Later are dropped and EndTutorial reports
    // nothing more.
    bool isOver = false; // on the way to another scene
    // Belongs to the dialogue on show; it runs at most once and is replaced by the next dialogue.
    std::function<void()> dialogueEndAction;
    Engine::Ref<ParticleFX> targetFX;
    // Fetched once in OnCreate. One of them may be empty, so test it or use a helper that does.
    GameTankRef playerTank, firstAITank, secondAITank, thirdAITank, forthAITank;
    // Searched for below the panel's root and possibly empty, so test it before use.
    Engine::Ref<UI::Battle::GameSceneController> gameSceneController;
    std::size_t currentEndAnimRoadPathIndex = 0;
    bool playedEndAnimation = false;
    float targetPointRadius = 8;
    Ptr<Newbie::NickNameRequest> nickName;
};

} // namespace Client::UI::Tutorial
