#pragma once

#include "engine/scene/Component.h"

// Keeps its own rectangle out of the notch, also after the phone was turned in the background.
class NotchAdaptor : public Engine::Component {
protected:
    void OnStart() override { StartRoutine(Adapt()); }
    void OnApplicationFocus(bool focused) override {
        if (focused) StartRoutine(Adapt());
    }

private:
    Engine::Routine Adapt();
};

// A NotchAdaptor with hooks for patches at its start.
class ReSizeScreen : public NotchAdaptor {
public:
    void HotfixHook() {}
    void TestLua() {}

protected:
    void OnStart() override {
        NotchAdaptor::OnStart();
        HotfixHook();
        TestLua();
    }
};
