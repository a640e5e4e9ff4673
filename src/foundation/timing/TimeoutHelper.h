#pragma once

#include "engine/scene/Component.h"

// Checks the timers once more in every frame. One for the whole process, like ThreadHelper.
class TimeoutHelper : public Engine::Component {
public:
    static Engine::Ref<TimeoutHelper> Instance();

protected:
    void OnCreate() override;
    void OnFrame() override;
};
