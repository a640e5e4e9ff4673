#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/ui/Control.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "ui/framework/ImageScale.h"
#include "ui/hall/guide/NewbieStepConfig.h"

namespace Client {

// Guides new players: through their first battle, then through the hall (HallGuide.cpp), where it explains
// things and lifts the button to press next above a dark mask. It stays when the scene changes.
class GameTutorialManager : public Engine::Component {
public:
    struct Constants {
        static constexpr std::int32_t T90TankId = 2000; // fights the first battle
        static constexpr std::int32_t NewbieBattleId = 501;
        static constexpr float PersonWidth = 318; // room for the speaker beside the text
    };

    // The newest one; none before a scene has made one.
    static Engine::Ref<GameTutorialManager> Instance() { return instance; }

    static bool HasFinishBattleTutorial();
    // Queues the first battle. When that fails, a new player is told and sent back to the start.
    static void EnterBattleTutorial();
    static void TutorialQueue(std::int32_t battleId, std::int64_t tankEntityId);
    static void CreateNewbieBattleTutorialUI();

    // The hall is there: from now on its guide may begin.
    void StarCheckSystemTutorial();
    void StopCheckSystemTutorial() { starCheckSystemTutorial = false; }
    // Begins a step now instead of in the next frame, for callers that have to let the guide go first.
    void BeginNextStep();

    bool InSystemTutorial() const; // a step runs, and the hall can't be touched freely
    static bool CurrentStepProcessing() { return instance && instance->currentStep; }
    bool CurrentStepIsTankUpgrade() const { return IsRunning(ClientNewbieStep::TankUpgrade); }
    bool CurrentStepIsCrewUpgrade() const { return IsRunning(ClientNewbieStep::CrewUpgrade); }

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    using Introduction = NewbieStepConfig::NewbieIntroduceData;
    // A control of the hall that stands above the mask, with its place in its own panel. An empty object
    // keeps that place meanwhile, or its neighbours in a row would move up.
    struct Lifted {
        Engine::Ref<Engine::Object> control, standIn;
        Engine::Vector2 anchorMin{0}, anchorMax{0}, position{0}, sizeDelta{0};
        Engine::Vector3 scale{1};
    };

    bool IsRunning(ClientNewbieStep step) const { return currentStep && currentStep->Step == step; }
    void LoadSteps();
    void CheckNewbieStep();
    void ProcessCurrentNewbieStep();
    void FinishCurrentStep();
    Engine::Routine ShowIntroducePanel(const Introduction& introduction);
    void ShowDialogue(const Introduction& introduction);
    void Advance();
    void HideIntroducePanel();

    void PointAt(const Engine::Ref<Engine::Object>& control); // and lifts it
    void FollowWindow();
    void Lift(const Engine::Ref<Engine::Object>& control);
    void PutBack();
    bool IsAtHome() const; // whether the current step can go on here
    void LetGo();
    void ResizeDialogue(const Introduction& introduction);
    void SetIntroducePanelPosition(const Engine::Ref<Engine::Object>& target);
    Engine::Ref<Engine::Object> FindAtPath(const std::string& path) const;

    static Engine::Ref<GameTutorialManager> instance;

    Engine::Ref<Engine::Rectangle> dialogueRect, dialogueTextBgRect;
    Engine::Ref<Engine::Text> dialogueText, npcText;
    Engine::Ref<Engine::Object> lineTrans;
    Engine::Ref<UI::ImageScale> headImage;
    Engine::Ref<Engine::Button> blackMask;       // darkens the hall
    Engine::Ref<Engine::Object> transparentMask; // invisible, only catches touches
    Engine::Ref<Engine::Object> handAnimGo;
    bool isEnable = true; // whether the hall's guide runs at all

    std::vector<NewbieStepConfig::NewbieStepData> newbieStepsConfig;
    const NewbieStepConfig::NewbieStepData* currentStep = nullptr;
    std::int32_t currentStepProgressIndex = 0;
    bool starCheckSystemTutorial = false;
    std::optional<Lifted> lifted;
    Engine::Vector2 liftedFor{0};                         // the size that the canvas had then
    std::optional<Engine::Ref<Engine::Object>> following; // a control put back until its page fits the window
    Engine::Ref<Engine::Object> hand;                     // the copy that points now
    int controlHandler = -1;
};

} // namespace Client
