#pragma once

#include <vector>

#include "engine/core/Ref.h"
#include "engine/draw/CullingGroup.h"
#include "engine/scene/Component.h"

namespace Client::Tank {
class GameTank;
}

namespace Client::Battle {

// Once it is initialised, enemies count as spotted while they are in the main camera's view. Nothing in the
// battle does that: there the tanks' own radars decide.
class VisibilityManager : public Engine::Component {
public:
    static Engine::Ref<VisibilityManager> Instance;

    // To be called once, when the tanks are there: later ones aren't watched.
    void Initialize();

protected:
    void OnCreate() override { Instance = this; }
    void OnFrame() override;

private:
    static constexpr std::size_t kMostTanks = 14;

    void StateChangedMethod(int index, bool visible);

    Engine::CullingGroup cullingGroup;                     // a sphere for each of the tanks
    std::vector<Engine::Ref<Tank::GameTank>> indexPlayers; // the enemies
    bool initialized = false;
};

} // namespace Client::Battle

using Client::Battle::VisibilityManager;
