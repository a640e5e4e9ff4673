#include "ui/hall/fly/CommonFlyManager.h"

#include "engine/core/EngineLog.h"

namespace Client::UI::MainScene {

CommonFlyManager& CommonFlyManager::Instance() {
    static CommonFlyManager instance;
    return instance;
}

void CommonFlyManager::ClearList() { Engine::EngineLog::Normal("No icons fly in the hall yet"); }

} // namespace Client::UI::MainScene
