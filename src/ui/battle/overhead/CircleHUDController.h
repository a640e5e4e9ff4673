#pragma once

#include <cstdint>

#include "engine/draw/Camera.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"

namespace Client::UI::Battle {

// Hangs over a circle that the sides can take. Shows what each has earned there, and the owner's flag.
class CircleHUDController : public Engine::Component {
public:
    void InitCircleHUD();
    void SetHUDProcess(float own, float enemy); // shares of the total; each covers up to half of the ring
    void SetFlagColor(std::int32_t alliance);   // 0 for nobody's
    void SetPosition(const Engine::Vector3& point);

protected:
    void OnCreate() override { rect = Get<Engine::Rectangle>(); }

private:
    Engine::Ref<Engine::Image> selfImg, enemyImg, flagImg;
    Engine::Color redColor, greenColor;
    Engine::Ref<Engine::Rectangle> rect;
};

} // namespace Client::UI::Battle
