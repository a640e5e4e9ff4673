#pragma once

#include "engine/scene/Component.h"

namespace Client::UI {

// The hall's stage: the backdrop and the tank that stand behind the menus. There is none outside the hall.
class TankModelStage : public Engine::Component {
public:
    static Engine::Ref<TankModelStage> Instance;

    // The main backdrop, or the one of the profile road.
    void ShowMainBg(bool main);
    void Show(bool visible);
    // A level of -1 is the player's own.
    void CreateTank(int tankId, int level, bool withEffect);
    void SetTankDecoration(int decorationId);
    void ChangeModelBackGround(int sceneId);
};

} // namespace Client::UI
