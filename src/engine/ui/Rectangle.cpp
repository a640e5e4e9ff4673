/*
 * Works out sizes and local positions of interface objects from anchors, pivot, anchored position
 * and size delta, going up through the parents' rectangles. Size, position and the values derived
 * from them first let the Interface settle the layouts that are due, then use RawSize and
 * AnchorPoint, which don't settle anything themselves. A change of size goes the other way: it
 * reports the new pose and marks this rectangle, its parent and its stretched descendants as due
 * for layout.
 */
#include "engine/ui/Rectangle.h"

#include <algorithm>

#include "engine/scene/World.h"
#include "engine/ui/Interface.h"
#include "engine/ui/Layout.h"

namespace Engine {

Rectangle* Rectangle::Of(const Object& object) { return dynamic_cast<Rectangle*>(object.GetPlacement()); }

Rectangle& Rectangle::Need(Object& object) {
    if (Rectangle* there = Of(object)) return *there;
    return *object.Add<Rectangle>();
}

Interface& Rectangle::Ui() const {
    if (!ui) ui = &GetWorld().Part<Interface>();
    return *ui;
}

// Looks only at the direct parent; one without a rectangle ends the chain. The result is kept
// until OnMoved or OnCopied clears it, while a failed search is repeated at the next call.
const Rectangle* Rectangle::Above() const {
    if (!above)
        if (const Ref<Object> parent = GetObject()->Parent()) above = Of(*parent);
    return above.Get();
}

// --- Anchors, position, size ---

void Rectangle::SetAnchors(const Vector2& min, const Vector2& max) {
    if (anchorMin == min && anchorMax == max) return;
    anchorMin = min;
    anchorMax = max;
    SizeChanged();
}

void Rectangle::SetPivot(const Vector2& value) {
    if (pivot == value) return;
    pivot = value;
    GetObject()->PoseChanged();
}

Vector2 Rectangle::AnchoredPosition() const {
    Ui().Settle();
    return position;
}

void Rectangle::SetAnchoredPosition(const Vector2& value) {
    if (position == value) return;
    position = value;
    GetObject()->PoseChanged();
}

Vector2 Rectangle::SizeDelta() const {
    Ui().Settle();
    return sizeDelta;
}

void Rectangle::SetSizeDelta(const Vector2& value) {
    if (sizeDelta == value) return;
    sizeDelta = value;
    SizeChanged();
}

Vector2 Rectangle::OffsetMin() const { return AnchoredPosition() - sizeDelta * pivot; }

Vector2 Rectangle::OffsetMax() const { return AnchoredPosition() + sizeDelta * (Vector2(1) - pivot); }

void Rectangle::SetOffsets(const Vector2& min, const Vector2& max) {
    // With a pivot of 0.5, min (10, 20) and max (-10, -20) give a size delta of (-20, -40) and a
    // position of (0, 0): a margin inside stretched anchors.
    SetSizeDelta(max - min);
    SetAnchoredPosition(min + (max - min) * pivot);
}

void Rectangle::Stretch() {
    SetAnchors({0, 0}, {1, 1});
    SetOffsets({0, 0}, {0, 0});
}

Vector2 Rectangle::RawSize() const {
    // Where the anchors meet, the parent's size has no influence. Otherwise the sizes are worked
    // out up the chain: in a parent 400 wide, anchors from 0 to 1 and a delta of -20 give 380.
    if (anchorMin == anchorMax) return sizeDelta;
    const Rectangle* parent = Above();
    return parent ? parent->RawSize() * (anchorMax - anchorMin) + sizeDelta : sizeDelta;
}

Vector2 Rectangle::Size() const {
    Ui().Settle();
    return RawSize();
}

// Isn't computed from the present size: that would round, and a layout that sets the same size again would
// never come to rest.
void Rectangle::SetSize(const Vector2& size) {
    Ui().Settle();
    // In a parent 400 wide with anchors from 0 to 0.5, a wanted width of 250 becomes a delta of
    // 50.
    const Rectangle* parent = anchorMin == anchorMax ? nullptr : Above();
    SetSizeDelta(parent ? size - parent->RawSize() * (anchorMax - anchorMin) : size);
}

Rect Rectangle::Area() const {
    const Vector2 size = Size();
    return {-size.x * pivot.x, -size.y * pivot.y, size.x, size.y};
}

// --- The object's pose ---

Vector2 Rectangle::AnchorPoint() const {
    // The point in the anchors' span that the pivot picks, measured from the parent's pivot. In a
    // parent 400 wide with pivot 0.5, anchors from 0 to 1 and an own pivot of 0 give 400 * (0 -
    // 0.5) = -200, the parent's left edge.
    const Rectangle* parent = Above();
    if (!parent) return {0, 0};
    return parent->RawSize() * (anchorMin + (anchorMax - anchorMin) * pivot - parent->pivot);
}

Vector3 Rectangle::LocalPosition() const {
    Ui().Settle();
    return {AnchorPoint() + position, depth};
}

// Object::SetLocalPosition calls this and then reports the change.
void Rectangle::SetLocalPosition(const Vector3& place) {
    // The anchor point depends on the parent's size, so that has to be settled before the place is
    // turned into an anchored position.
    Ui().Settle();
    position = Vector2(place) - AnchorPoint();
    depth = place.z;
}

void Rectangle::OnMoved() { above = nullptr; }

// --- What follows from a change ---

void Rectangle::SizeChanged() {
    GetObject()->PoseChanged();
    // The parent's layout may depend on the size of its children, so it is due as well.
    if (const Rectangle* parent = Above()) Ui().LayoutDue(const_cast<Rectangle&>(*parent));
    SizeChangedBelow();
}

void Rectangle::SizeChangedBelow() {
    Ui().LayoutDue(*this);
    const Ref<Object> object = GetObject();
    for (int i = 0; i < object->ChildCount(); ++i) {
        Rectangle* child = Of(*object->Child(i));
        // A child whose anchors meet keeps its size whatever its parent does, so nothing beneath
        // it needs a new layout on this account and the descent stops there.
        if (child && child->anchorMin != child->anchorMax) child->SizeChangedBelow();
    }
}

void Rectangle::OnChildrenChanged() { Ui().LayoutDue(*this); }

void Rectangle::ContentChanged() { Ui().LayoutDue(*this); }

void Rectangle::RebuildLayout() {
    const Ref<Object> object = GetObject();
    for (const Ref<Layout>& layout : object->GetAllInChildren<Layout>(true))
        if (Rectangle* place = Of(*layout->GetObject())) Ui().LayoutDue(*place);
    if (const Rectangle* parent = Above()) Ui().LayoutDue(const_cast<Rectangle&>(*parent));
    // Settles at once, so the new sizes are in place when the call returns.
    Ui().Settle();
}

void Rectangle::OnCopied() {
    // Both values speak of the original: its parent, and its own pending layout. They are reset
    // before SizeChanged looks up the parent and reports the copy as due.
    above = nullptr;
    layoutDue = false;
    SizeChanged();
}

void Rectangle::SetFree(bool on) {
    free = on;
    if (const Rectangle* parent = Above()) Ui().LayoutDue(const_cast<Rectangle&>(*parent));
}

// --- Points and wishes ---

Vector2 Rectangle::ScreenToLocal(const Vector2& pixel) const {
    return GetObject()->ToLocalPoint(Ui().PixelToWorld(pixel));
}

Vector2 Rectangle::LocalToScreen(const Vector2& point) const {
    return Ui().WorldToPixel(GetObject()->ToWorldPoint({point, 0}));
}

Rect Rectangle::ScreenArea() const {
    const Rect area = Area();
    const Vector2 corner = LocalToScreen(area.Corner()),
                  size = LocalToScreen(area.Corner() + area.Size()) - corner;
    return {corner.x, corner.y, size.x, size.y};
}

float Rectangle::PreferredWidth() const {
    // Starting below 0 lets a wish of 0 count, while negative answers are treated as no wish. The
    // largest wish wins.
    float width = -1;
    for (const auto& component : GetObject()->Components())
        if (const auto* one = dynamic_cast<const Preferring*>(component.get()))
            width = std::max(width, one->PreferredWidth());
    return width < 0 ? Width() : width;
}

float Rectangle::PreferredHeight() const {
    float height = -1;
    for (const auto& component : GetObject()->Components())
        if (const auto* one = dynamic_cast<const Preferring*>(component.get()))
            height = std::max(height, one->PreferredHeight());
    return height < 0 ? Height() : height;
}

} // namespace Engine
