#include "battle/channel/VLAutoCreate.h"

#include "battle/channel/VLManager.h"
#include "engine/scene/Object.h"

Engine::Routine VLAutoCreate::Create() {
    while (VLManager::isJoiningChannel())
        co_await Engine::NextFrame();
    VLManager::Create(prefab, GetObject()->Position(), GetObject()->Rotation(), persistent);
    GetObject()->Destroy();
}
