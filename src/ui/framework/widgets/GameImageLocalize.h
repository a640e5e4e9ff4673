#pragma once

#include <vector>

#include "engine/core/Ptr.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Component.h"

// Gives its image the picture of the player's language.
class GameImageLocalize : public Engine::Component {
protected:
    void OnCreate() override;

private:
    std::vector<Ptr<Engine::Sprite>> localSpArr; // for zh_CN and all others, zh_TW, en_US
};
