/*
 * Adds heat and blur effects to the rendered picture and takes a small still of the scene. Each
 * effect registers a pass and later removes it by the number it was given; the pass uses its
 * component, so it must be gone before the component is.
 */
#include "ui/framework/widgets/ScreenEffects.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/Light.h"
#include "engine/draw/PictureEffects.h"
#include "engine/draw/RenderWorld.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"

using Engine::RenderWorld;

void ThermalVision::OnEnable() {
    pass = GetWorld().Part<RenderWorld>().AddPass(0, [this](Engine::Camera&, Engine::Texture& picture) {
        Engine::PictureEffects::ThermalVision(picture, minColor, midColor, maxColor);
    });
}

void ThermalVision::OnDisable() { GetWorld().Part<RenderWorld>().RemovePass(pass); }

void ScreenBlur::OnLateFrame() {
    // The pass reads strength whenever it runs, so a fade needs no new pass. At alpha 0 the pass
    // is removed.
    strength = Get<Engine::Image>()->GetColor().a;
    if (strength <= 0) return OnDisable();
    if (pass != 0) return;
    pass = GetWorld().Part<RenderWorld>().AddPass(500, [this](Engine::Camera&, Engine::Texture& picture) {
        // At half alpha, a picture 1000 high gives 0.006 * 0.5 * 1000, a reach of 3 pixels.
        const float pixels = reach * strength * static_cast<float>(picture.Height());
        Engine::PictureEffects::Blur(picture, static_cast<int>(std::lround(pixels)));
    });
}

// OnLateFrame() calls this too, in every frame without alpha, so the 0 keeps a pass from being
// removed twice.
void ScreenBlur::OnDisable() {
    if (pass != 0) GetWorld().Part<RenderWorld>().RemovePass(pass);
    pass = 0;
}

Engine::Ref<CaptureCameraShot> CaptureCameraShot::Instace;

void CaptureCameraShot::OnCreate() { Instace = this; }

void CaptureCameraShot::OnDestroy() { screenShot = nullptr; }

Ptr<Engine::Texture> CaptureCameraShot::CaptureScreen() {
    if (screenShot) return screenShot;
    RenderWorld& render = GetWorld().Part<RenderWorld>();
    if (!render.Lights().empty()) render.Lights().front()->intensity = 0.4f;
    mainCamera->GetObject()->SetActive(true);

    const Engine::Screen& screen = GetWorld().Part<Engine::Screen>();
    const auto side = [&](int pixels) {
        return std::max(static_cast<int>(static_cast<float>(pixels) * scale), 1);
    };
    // The longer side becomes the width even on an upright screen: 1080 by 1920 gives a picture of
    // 480 by 270 at a scale of 0.25.
    const int longer = std::max(screen.Width(), screen.Height());
    const int shorter = std::min(screen.Width(), screen.Height());
    auto picture = MakePtr<Engine::Texture>(side(longer), side(shorter));
    const bool blurredBefore = render.blur;
    render.blur = true;
    if (blur) blur->SetActive(true);
    mainCamera->Render(*picture);
    if (blur) blur->SetActive(false);
    render.blur = blurredBefore;
    return screenShot = picture;
}
