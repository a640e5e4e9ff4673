#pragma once

#include <cstdint>

#include "engine/core/Ref.h"
#include "engine/scene/Component.h"

namespace Client {

// Guides new players: through their first battle, then through the hall.
class GameTutorialManager : public Engine::Component {
public:
    struct Constants {
        static constexpr std::int32_t T90TankId = 2000; // fights the first battle
        static constexpr std::int32_t NewbieBattleId = 501;
    };

    // The newest one; none before a scene has made one.
    static Engine::Ref<GameTutorialManager> Instance() { return instance; }

    static bool HasFinishBattleTutorial();
    // Queues the first battle.
    static void EnterBattleTutorial();
    static void TutorialQueue(std::int32_t battleId, std::int64_t tankEntityId);

    // The hall is there: from now on its guide may begin.
    void StarCheckSystemTutorial();
    void StopCheckSystemTutorial();
    // Whether a step of that guide runs: pop-ups wait then. The guide has no steps yet.
    static bool CurrentStepProcessing() { return false; }

protected:
    void OnCreate() override;

private:
    static Engine::Ref<GameTutorialManager> instance;
    bool starCheckSystemTutorial = false;
};

} // namespace Client
