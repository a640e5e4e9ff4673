/*
 * Draws one circle's state and keeps its sign over the circle on the screen. SetPosition works
 * from the current camera, so it has to be called again whenever the camera or the point moves.
 */
#include "ui/battle/overhead/CircleHUDController.h"

#include <algorithm>

#include "battle/session/BattleManager.h"
#include "engine/draw/Screen.h"

namespace Client::UI::Battle {

void CircleHUDController::InitCircleHUD() {
    SetHUDProcess(0, 0);
    SetFlagColor(0);
}

void CircleHUDController::SetHUDProcess(float own, float enemy) {
    // A share of 0.6 fills 0.3 of the ring, so both sides fit even when each has its full share.
    selfImg->SetFill(own * 0.5f);
    enemyImg->SetFill(enemy * 0.5f);
}

void CircleHUDController::SetFlagColor(std::int32_t alliance) {
    const bool isOwn = alliance != 0 && alliance == BattleManager::Instance->PlayerAlliacne();
    flagImg->SetColor(alliance == 0 ? Engine::Color() : isOwn ? greenColor : redColor);
}

void CircleHUDController::SetPosition(const Engine::Vector3& point) {
    constexpr float kTop = 200; // pixels at the top of the screen, where the panels are
    const Engine::Ref<Engine::Camera> camera = Engine::Camera::Main(GetWorld());
    if (!camera) return;
    const auto& screen = GetWorld().Part<Engine::Screen>();
    const auto width = static_cast<float>(screen.Width()), height = static_cast<float>(screen.Height());
    const Engine::Vector3 place = camera->WorldToScreen(point);
    // y stops below the panels: on a screen 1080 high, 1000 becomes 880. A point above the top
    // edge can therefore still show, while one below the bottom is hidden.
    const float x = place.z < 0 ? -place.x : place.x, y = std::min(place.y, height - kTop);
    const bool visible = x >= 0 && y >= 0 && x <= width && y <= height;
    if (GetObject()->IsActive() != visible) GetObject()->SetActive(visible);
    if (visible)
        rect->SetAnchoredPosition(
            Engine::Rectangle::Need(*GetObject()->Parent()).ScreenToLocal({place.x, y}));
}

} // namespace Client::UI::Battle
