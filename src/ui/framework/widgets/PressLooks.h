#pragma once

#include "engine/core/Math.h"
#include "engine/core/Ptr.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Text.h"

// Other looks while a finger presses something. A button that is hidden under a finger isn't told of its
// release, so it takes its usual look again by itself.

// For images that a layout names in the press and release events of a button.
class ButtonColorPress : public Engine::Component {
public:
    void OnInfoBtnDownClick(const Engine::Ref<Engine::Image>& image) {
        pressed = image;
        image->SetColor(pressColor);
    }
    void OnInfoBtnUpClick(const Engine::Ref<Engine::Image>& image) {
        pressed = nullptr;
        image->SetColor(normalCorlor);
    }

protected:
    void OnDisable() override {
        if (const Engine::Ref<Engine::Image> image = pressed) OnInfoBtnUpClick(image);
    }

private:
    Engine::Color normalCorlor{1, 1, 1, 1};
    Engine::Color pressColor{200 / 255.0f, 200 / 255.0f, 200 / 255.0f, 128 / 255.0f};
    Engine::Ref<Engine::Image> pressed;
};

class ButtonPressColor : public Engine::Component, public Engine::PressHandler {
public:
    void OnPointerDown(const Engine::Pointer&) override { Show(true); }
    void OnPointerUp(const Engine::Pointer&) override { Show(false); }

protected:
    void OnDisable() override {
        if (pressed && text) Show(false);
    }

private:
    void Show(bool isPressed) {
        pressed = isPressed;
        text->SetColor(pressed ? pressColor : normalColor);
    }

    Engine::Ref<Engine::Text> text;
    Engine::Color normalColor{0, 0, 0, 1}, pressColor{0, 0, 0, 1};
    bool pressed = false;
};

class ButtonImgPress : public Engine::Component, public Engine::PressHandler {
public:
    void OnPointerDown(const Engine::Pointer&) override { Show(true); }
    void OnPointerUp(const Engine::Pointer&) override { Show(false); }

protected:
    void OnDisable() override {
        if (pressed && img) Show(false);
    }

private:
    void Show(bool isPressed) {
        pressed = isPressed;
        img->SetSprite(pressed ? pressImg : normalImg);
    }

    Engine::Ref<Engine::Image> img;
    Ptr<Engine::Sprite> normalImg, pressImg;
    bool pressed = false;
};
