#include "battle/channel/VLManager.h"

#include "engine/core/EngineLog.h"
#include "engine/scene/Object.h"

Engine::Ref<VLManager> VLManager::mInstance;

void VLManager::OnCreate() {
    if (mInstance) {
        GetObject()->Destroy();
        return;
    }
    mInstance = this;
    GetObject()->KeepAcrossScenes();
}

void VLManager::Disconnect() { Engine::EngineLog::Normal("There is no battle channel to disconnect yet"); }

void VLManager::StopUDP() { Engine::EngineLog::Normal("There is no battle channel to stop yet"); }
