#pragma once

#include <functional>
#include <memory>

#include "engine/scene/Component.h"
#include "engine/scene/StageOrders.h"
#include "foundation/timing/ActionQueue.h"

// The bridge to the main thread: other threads queue actions, each frame runs them before all else, then lets
// the game-service connection deliver its events, then fires the due timers. One for the whole process; it
// survives scene changes and later copies destroy themselves.
class ThreadHelper : public Engine::Component {
public:
    static Engine::Ref<ThreadHelper> Instance();

    // Can be called on any thread.
    void QueueAction(std::function<void()> action) { _todos->Add(std::move(action)); }
    void InvokeActions() { _todos->Run(); }

    // Sets what delivers the game service's events once a frame. The session does so.
    static void SetPacketPump(std::function<void()> pump);

protected:
    void OnCreate() override;
    void OnFrame() override;
    int StageOrder() const override { return Engine::StageOrders::kHandOff; }

private:
    // Shared with the hand-off hook: a worker may still queue when this object goes.
    std::shared_ptr<ActionQueue> _todos = std::make_shared<ActionQueue>();
};
