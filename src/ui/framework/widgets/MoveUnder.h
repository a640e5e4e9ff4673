#pragma once

#include "engine/scene/Object.h"

namespace Client::UI {

// Gives a control another parent. It stays where it is seen and as large, whatever its anchors were.
void MoveUnder(const Engine::Ref<Engine::Object>& control, const Engine::Ref<Engine::Object>& parent);

} // namespace Client::UI
