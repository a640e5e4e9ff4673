/*
 * Lists a Sky in its world's RenderWorld while it is enabled, in the order of enabling.
 */
#include "engine/draw/Sky.h"

#include "engine/draw/RenderWorld.h"

namespace Engine {

void Sky::OnEnable() { GetWorld().Part<RenderWorld>().skies.push_back(this); }

void Sky::OnDisable() { std::erase(GetWorld().Part<RenderWorld>().skies, this); }

} // namespace Engine
