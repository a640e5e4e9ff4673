/*
 * Default cell: it shows nothing, and takes an item's size from the data or else from its own
 * rectangle.
 */
#include "ui/framework/lists/IUListItemView.h"

#include "engine/scene/Object.h"

namespace QRVListView {

using Engine::Vector2;

void IUListItemView::SetData(const Value&) {}

Vector2 IUListItemView::GetItemSize(const Value& data) {
    const Vector2 given = data.Or(Vector2(0));
    return given != Vector2(0) ? given : RectTransform().Size();
}

Engine::Rectangle& IUListItemView::RectTransform() {
    // Found at first use, so a template's cell can measure before it is started.
    if (!rectTransform) rectTransform = &Engine::Rectangle::Need(*GetObject());
    return *rectTransform;
}

} // namespace QRVListView
