#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Component.h"
#include "engine/ui/Image.h"

namespace Client::UI::Battle {

// Lies on the ground where the own ballistic missile would come down. The colour says whether it is ready.
class BallisticMissileAimCircle : public Engine::Component {
public:
    void SetState(bool ready) { circle->SetColor(ready ? readyColor : prepareColor); }
    void SetRadius(int radius);

    Engine::Color readyColor, prepareColor;
    Engine::Ref<Engine::Image> circle; // 100 across
};

} // namespace Client::UI::Battle
