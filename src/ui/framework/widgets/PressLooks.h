#pragma once

#include "engine/core/Math.h"
#include "engine/core/Ptr.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Text.h"

// How things look while a finger presses them.

// For images that a layout names in the press and release events of a button.
class ButtonColorPress : public Engine::Component {
public:
    void OnInfoBtnDownClick(const Engine::Ref<Engine::Image>& image) { image->SetColor(pressColor); }
    void OnInfoBtnUpClick(const Engine::Ref<Engine::Image>& image) { image->SetColor(normalCorlor); }

private:
    Engine::Color normalCorlor{1, 1, 1, 1};
    Engine::Color pressColor{200 / 255.0f, 200 / 255.0f, 200 / 255.0f, 128 / 255.0f};
};

class ButtonPressColor : public Engine::Component, public Engine::PressHandler {
public:
    void OnPointerDown(const Engine::Pointer&) override { text->SetColor(pressColor); }
    void OnPointerUp(const Engine::Pointer&) override { text->SetColor(normalColor); }

private:
    Engine::Ref<Engine::Text> text;
    Engine::Color normalColor{0, 0, 0, 1}, pressColor{0, 0, 0, 1};
};

class ButtonImgPress : public Engine::Component, public Engine::PressHandler {
public:
    void OnPointerDown(const Engine::Pointer&) override { img->SetSprite(pressImg); }
    void OnPointerUp(const Engine::Pointer&) override { img->SetSprite(normalImg); }

private:
    Engine::Ref<Engine::Image> img;
    Ptr<Engine::Sprite> normalImg, pressImg;
};
