#pragma once

#include "engine/core/Math.h"
#include "engine/draw/Material.h"
#include "engine/draw/Texture.h"

namespace Engine::PictureEffects {

void Grey(Texture& picture);
// Softens over so many pixels to each side.
void Blur(Texture& picture, int reach);
// Colours by brightness, as a heat camera does.
void ThermalVision(Texture& picture, const Color& darkest, const Color& middle, const Color& brightest);
// A disturbed television picture. Line jitter: (distance, threshold); jump: (amount, phase); shake: amount;
// drift: (amount, phase); distances are shares of the picture.
void Glitch(Texture& picture, const Vector2& jitter, const Vector2& jump, float shake, const Vector2& drift);

// Applies the effect that the material's shader names, with the material's values: "UI/ImageGrayShader",
// "Blur" ("_Reach"), "Hidden/ThermalVision" ("_MinColor", "_MidColor", "_MaxColor"), or any with
// "_ScanLineJitter" ("_VerticalJump", "_HorizontalShake", "_ColorDrift"). False when the material is none of
// these; the picture then stays.
bool Apply(Texture& picture, const Material& material);

} // namespace Engine::PictureEffects
