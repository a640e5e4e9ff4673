/*
 * Takes a single picture of the screen on creation; without a capture camera it leaves the image
 * untouched.
 */
#include "ui/match/mvp/BlurScreenBgPresenter.h"

#include "engine/scene/Object.h"
#include "ui/framework/widgets/ScreenEffects.h"

namespace Client::UI {

void BlurScreenBgPresenter::OnCreate() {
    const Engine::Ref<CaptureCameraShot>& camera = CaptureCameraShot::Instace;
    if (!camera) return;
    bgRawImage->GetObject()->SetActive(true);
    bgRawImage->SetTexture(camera->CaptureScreen());
}

} // namespace Client::UI
