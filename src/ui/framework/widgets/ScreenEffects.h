#pragma once

#include "engine/core/Math.h"
#include "engine/core/Ptr.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Component.h"

// Shows what all cameras see as a heat camera does, while it is switched on.
class ThermalVision : public Engine::Component {
protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    Engine::Color minColor{0, 0, 1, 1}, midColor{1, 0.92f, 0.016f, 1}, maxColor{1, 0, 0, 1};
    int pass = 0;
};

// Blurs what all cameras see by the alpha of the image beside it, which itself isn't drawn.
class ScreenBlur : public Engine::Component {
protected:
    void OnLateFrame() override;
    void OnDisable() override;

private:
    float reach = 0.006f; // at full alpha, as a share of the picture's height
    float strength = 0;
    int pass = 0; // 0 while the picture is clear
};

// Takes the blurred picture of the scene that lies behind a panel.
class CaptureCameraShot : public Engine::Component {
public:
    static Engine::Ref<CaptureCameraShot> Instace; // none where the scene has no such object

    // Taken at the first call and kept until the object goes. The scene stays darkened.
    Ptr<Engine::Texture> CaptureScreen();

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    Engine::Ref<Engine::Camera> mainCamera;
    Engine::Ref<Engine::Object> blur; // shown while the picture is taken
    float scale = 0.25f;              // of the screen's size
    Ptr<Engine::Texture> screenShot;
};
