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
    // A level of -1 is the player's own, a tank of -1 none. A fallen tank drops onto its turntable.
    void CreateTank(int tankId, int level, bool fallen);
    void SetTankDecoration(int decorationId);
    void ChangeModelBackGround(int sceneId);
    void HideCurrentTank();
    int CurrentTankId() const { return currentTankId; } // -1 without one

    // The hall's demo run: the tank drives onto its turntable and fires.
    void PlayTankAnimation();
    void StopPlayTankAnimation();
    bool IsPlayTankAnimation = false;

private:
    int currentTankId = 0;
};

} // namespace Client::UI
