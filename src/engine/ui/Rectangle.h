#pragma once

#include "engine/core/Math.h"
#include "engine/draw/Rect.h"
#include "engine/scene/Component.h"
#include "engine/scene/Object.h"

namespace Engine {

class Interface;

// The place of an interface object: a rectangle that hangs on its parent's. Its size is the parent's size
// times the span of the anchors, plus the size delta. Its pivot stands at the anchors' place in the parent,
// plus the anchored position. Lengths are canvas units, y goes up.
//
// Every number is up to date: asking for a size or a position first runs the layouts that are due.
class Rectangle : public Component, public Placement {
public:
    const Vector2& AnchorMin() const { return anchorMin; }
    const Vector2& AnchorMax() const { return anchorMax; }
    // Leaves position and size delta, and with them the offsets, as they are.
    void SetAnchors(const Vector2& min, const Vector2& max);
    const Vector2& Pivot() const { return pivot; }
    void SetPivot(const Vector2& value);

    Vector2 AnchoredPosition() const;
    void SetAnchoredPosition(const Vector2& value);
    Vector2 SizeDelta() const;
    void SetSizeDelta(const Vector2& value);

    // The way from the anchors to the lower left corner, and to the upper right one.
    Vector2 OffsetMin() const;
    Vector2 OffsetMax() const;
    void SetOffsets(const Vector2& min, const Vector2& max);
    // Makes it cover the whole parent.
    void Stretch();

    Vector2 Size() const;
    float Width() const { return Size().x; }
    float Height() const { return Size().y; }
    // Sets the size by changing the size delta.
    void SetSize(const Vector2& size);
    void SetWidth(float width) { SetSize({width, Size().y}); }
    void SetHeight(float height) { SetSize({Size().x, height}); }

    // The rectangle in its own coordinates, whose origin is the pivot.
    Rect Area() const;

    // Pixels of the screen from its lower left corner. A rectangle outside every canvas takes the pixels for
    // units of its own world.
    Vector2 ScreenToLocal(const Vector2& pixel) const;
    Vector2 LocalToScreen(const Vector2& point) const;
    Rect ScreenArea() const; // right only if it isn't turned
    bool ContainsPixel(const Vector2& pixel) const { return Area().Contains(ScreenToLocal(pixel)); }

    // The size that its contents would like to have, or the present one if none of them has a wish. The
    // height is the one for the present width.
    float PreferredWidth() const;
    float PreferredHeight() const;
    // To be called when its contents would like to have another size.
    void ContentChanged();
    // Runs the layouts on this object, below it and on its parent again. Only needed after a change that they
    // can't see.
    void RebuildLayout();
    // A free rectangle is left out by the row, column or grid above it.
    bool IsFree() const { return free; }
    void SetFree(bool on);

    // None when the object has no rectangle.
    static Rectangle* Of(const Object& object);
    // Gives the object one when it has none.
    static Rectangle& Need(Object& object);

    Vector3 LocalPosition() const override;
    void SetLocalPosition(const Vector3& position) override;
    void OnMoved() override;
    void OnChildrenChanged() override;

protected:
    void OnCopied() override;

private:
    friend class Interface;

    Interface& Ui() const;
    const Rectangle* Above() const;
    Vector2 RawSize() const;
    Vector2 AnchorPoint() const; // in the parent's own coordinates
    void SizeChanged();
    void SizeChangedBelow();

    Vector2 anchorMin{0.5f}, anchorMax{0.5f}, pivot{0.5f};
    Vector2 position{0}, sizeDelta{100, 100};
    float depth = 0;
    bool free = false;

    mutable Interface* ui = nullptr;
    mutable Ref<Rectangle> above;
    bool layoutDue = false;
};

} // namespace Engine
