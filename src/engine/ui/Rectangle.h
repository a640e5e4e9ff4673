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
// Every number is right at once: whoever asks for a size or a position also makes the layouts on the way do
// what they still have to do.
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

    // From the anchors to the lower left and to the upper right corner.
    Vector2 OffsetMin() const;
    Vector2 OffsetMax() const;
    void SetOffsets(const Vector2& min, const Vector2& max);
    // Over the whole parent.
    void Stretch();

    Vector2 Size() const;
    float Width() const { return Size().x; }
    float Height() const { return Size().y; }
    // By changing the size delta.
    void SetSize(const Vector2& size);
    void SetWidth(float width) { SetSize({width, Size().y}); }
    void SetHeight(float height) { SetSize({Size().x, height}); }

    // In coordinates of its own, whose origin is the pivot.
    Rect Area() const;

    // Pixels of the screen from its lower left corner. A rectangle outside every canvas takes the pixels for
    // units of its own world.
    Vector2 ScreenToLocal(const Vector2& pixel) const;
    Vector2 LocalToScreen(const Vector2& point) const;
    Rect ScreenArea() const; // of one that isn't turned
    bool ContainsPixel(const Vector2& pixel) const { return Area().Contains(ScreenToLocal(pixel)); }

    // What its contents would like to have; the present size without any that say so. The height is the one
    // for the present width.
    float PreferredWidth() const;
    float PreferredHeight() const;
    // Its contents would like to have another size.
    void ContentChanged();
    // The layouts in, on and below this object start afresh. Only needed after a change that they can't see.
    void RebuildLayout();
    // Rows, columns and grids above pass it over.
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
