#pragma once

#include "engine/scene/Component.h"

// Stands between a battle, or the first screen, and the hall while the pictures of one make room for those of
// the other.
class InterimUI : public Engine::Component {
protected:
    void OnCreate() override;
    void OnStart() override { StartRoutine(LoadHall()); }
    void OnDestroy() override;

private:
    Engine::Routine LoadHall();
};
