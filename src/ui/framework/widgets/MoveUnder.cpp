/*
 * Notes a control's size and position before the change of parent and anchors, then writes them
 * back, since either change may alter how they are worked out.
 */
#include "ui/framework/widgets/MoveUnder.h"

#include "engine/ui/Rectangle.h"

namespace Client::UI {

void MoveUnder(const Engine::Ref<Engine::Object>& control, const Engine::Ref<Engine::Object>& parent) {
    Engine::Rectangle& place = Engine::Rectangle::Need(*control);
    const Engine::Vector2 size = place.Size();
    const Engine::Vector3 position = control->Position();
    control->SetParent(parent);
    place.SetAnchors(Engine::Vector2(0.5f), Engine::Vector2(0.5f));
    place.SetSize(size);
    control->SetPosition(position);
}

} // namespace Client::UI
