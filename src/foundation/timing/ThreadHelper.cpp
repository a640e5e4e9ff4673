/*
 * Drives the frame's hand-off: queued actions, packet pump and timers, in that order, so a timer
 * that the first two set for now can already be looked at in the same frame.
 */
#include "foundation/timing/ThreadHelper.h"

#include "engine/core/Sandbox.h"
#include "engine/scene/KeepFirst.h"
#include "engine/scene/Object.h"
#include "foundation/timing/SafeInvoke.h"
#include "foundation/timing/TimerManager.h"

using Engine::Ref;

namespace {

Ref<ThreadHelper>& LiveThreadHelper() {
    static Ref<ThreadHelper> instance;
    return Engine::Sandbox::Own(instance);
}

std::function<void()>& PacketPump() {
    static std::function<void()> pump;
    return Engine::Sandbox::Own(pump);
}

} // namespace

void ThreadHelper::SetPacketPump(std::function<void()> pump) { PacketPump() = std::move(pump); }

Ref<ThreadHelper> ThreadHelper::Instance() { return LiveThreadHelper(); }

void ThreadHelper::OnCreate() {
    if (!Engine::KeepFirst(LiveThreadHelper(), *this)) return;
    // Captures the queue and not this object, so the hook stays valid after the object is gone.
    SafeInvoke::Install([queue = _todos](std::function<void()> action) { queue->Add(std::move(action)); });
}

void ThreadHelper::OnFrame() {
    InvokeActions();
    if (const auto pump = PacketPump()) pump(); // a copy: it may be replaced while it runs
    TimerManager::Instance().Check();
}
