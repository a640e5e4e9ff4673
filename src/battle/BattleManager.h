#pragma once

#include "engine/core/Ref.h"
#include "engine/scene/Component.h"

namespace Client::Battle {

// The battle that runs in the battle's scene. There is none elsewhere.
class BattleManager : public Engine::Component {
public:
    static Engine::Ref<BattleManager> Instance;

    bool GameEnd = false;
};

} // namespace Client::Battle
