#include "foundation/timing/TimeoutHelper.h"

#include "engine/scene/Object.h"
#include "foundation/timing/TimerManager.h"

using Engine::Ref;

namespace {

Ref<TimeoutHelper>& Live() {
    static Ref<TimeoutHelper> instance;
    return instance;
}

} // namespace

Ref<TimeoutHelper> TimeoutHelper::Instance() { return Live(); }

void TimeoutHelper::OnCreate() {
    if (Live()) {
        GetObject()->Destroy();
        return;
    }
    Live() = this;
    GetObject()->KeepAcrossScenes();
}

void TimeoutHelper::OnFrame() { TimerManager::Instance().Check(); }
