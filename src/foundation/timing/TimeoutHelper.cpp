/*
 * Keeps the first instance as the live one and checks the timers each frame, on the same
 * TimerManager that ThreadHelper checks, so one frame may check them twice.
 */
#include "foundation/timing/TimeoutHelper.h"

#include "engine/core/Sandbox.h"
#include "engine/scene/KeepFirst.h"
#include "foundation/timing/TimerManager.h"

using Engine::Ref;

namespace {

Ref<TimeoutHelper>& LiveTimeoutHelper() {
    static Ref<TimeoutHelper> instance;
    return Engine::Sandbox::Own(instance);
}

} // namespace

Ref<TimeoutHelper> TimeoutHelper::Instance() { return LiveTimeoutHelper(); }

void TimeoutHelper::OnCreate() { Engine::KeepFirst(LiveTimeoutHelper(), *this); }

void TimeoutHelper::OnFrame() { TimerManager::Instance().Check(); }
