#pragma once

#include <utility>

#include "engine/ui/Image.h"

namespace Client::UI::BattleBox {

// Shows the picture in its own size.
inline void ShowPicture(Engine::Image& image, Ptr<Engine::Sprite> sprite) {
    image.SetSprite(std::move(sprite));
    image.SetNativeSize();
}

} // namespace Client::UI::BattleBox
