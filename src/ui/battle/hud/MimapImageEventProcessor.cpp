#include "ui/battle/hud/MimapImageEventProcessor.h"

#include "foundation/events/NotificationCenter.h"

namespace Client::UI::Battle {

void MimapImageEventProcessor::OnPointerClick(const Engine::Pointer& pointer) {
    constexpr float kSide = 426; // of the minimap; its middle is its pivot
    NotificationCenter::DefaultCenter().PostNotification(
        "OnMiniMapClicked", rectTransform->ScreenToLocal(pointer.pressPosition) / kSide);
}

} // namespace Client::UI::Battle
