#include "foundation/timing/TimeoutHelper.h"

#include "engine/scene/KeepFirst.h"
#include "foundation/timing/TimerManager.h"

using Engine::Ref;

namespace {

Ref<TimeoutHelper>& Live() {
    static Ref<TimeoutHelper> instance;
    return instance;
}

} // namespace

Ref<TimeoutHelper> TimeoutHelper::Instance() { return Live(); }

void TimeoutHelper::OnCreate() { Engine::KeepFirst(Live(), *this); }

void TimeoutHelper::OnFrame() { TimerManager::Instance().Check(); }
