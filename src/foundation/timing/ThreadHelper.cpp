#include "foundation/timing/ThreadHelper.h"

#include "engine/scene/Object.h"
#include "foundation/timing/SafeInvoke.h"
#include "foundation/timing/TimerManager.h"

using Engine::Ref;

namespace {

Ref<ThreadHelper>& Live() {
    static Ref<ThreadHelper> instance;
    return instance;
}

} // namespace

Ref<ThreadHelper> ThreadHelper::Instance() { return Live(); }

void ThreadHelper::OnCreate() {
    if (Live()) {
        GetObject()->Destroy();
        return;
    }
    Live() = this;
    SafeInvoke::Install([queue = _todos](std::function<void()> action) { queue->Add(std::move(action)); });
    GetObject()->KeepAcrossScenes();
}

void ThreadHelper::OnFrame() {
    InvokeActions();
    TimerManager::Instance().Check();
}
