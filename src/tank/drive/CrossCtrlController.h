#pragma once

#include "engine/scene/Component.h"

// The cross pad, which drives in place of the stick.
class CrossCtrlController : public Engine::Component {
public:
    static bool touching;
};
