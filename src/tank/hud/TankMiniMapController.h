#pragma once

#include <cstdint>

#include "engine/ui/Minimap.h"
#include "foundation/events/NotificationCenter.h"
#include "tank/TankControllerBase.h"

namespace Client::Tank {

// Marks a tank on the minimap; for the player's also what the camera sees, and how far rockets reach.
class TankMiniMapController : public TankControllerBase {
public:
    void Initialize();
    void Show(bool show);
    void Rebirth();
    void DestroyItem(); // the tank is destroyed
    void SetTankMiniMapSiblingIndex();
    static Engine::Color GetTankIconColor(bool ally, std::int64_t playerId);
    const Engine::Ref<Engine::MinimapItem>& MiNiMap() const { return miniMap; }

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    void GameStart(NotificationArgs&) { SetTankMiniMapSiblingIndex(); }
    void SetCameraMapImage(NotificationArgs& args);
    void RefreshMiniMapCamera();
    void RefreshRocketRangeCircleMiniMap(NotificationArgs& args);

    Engine::Ref<Engine::MinimapItem> miniMap;
    Engine::Ref<Engine::MinimapItem> cameraMap; // on the main camera
};

} // namespace Client::Tank

using Client::Tank::TankMiniMapController;
