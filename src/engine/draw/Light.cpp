/*
 * Keeps a light in its world's RenderWorld list from OnEnable to OnDisable.
 */
#include "engine/draw/Light.h"

#include "engine/draw/RenderWorld.h"

namespace Engine {

void Light::OnEnable() { GetWorld().Part<RenderWorld>().lights.push_back(this); }

void Light::OnDisable() { std::erase(GetWorld().Part<RenderWorld>().lights, this); }

} // namespace Engine
