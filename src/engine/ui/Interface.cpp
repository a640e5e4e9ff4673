/*
 * Keeps canvases fitted to the screen, runs layouts that are due, paints, and finds the graphic
 * below a pixel. LayoutDue() collects rectangles in a heap, and Settle() empties it through
 * RunLayouts() after refitting the canvases if the screen size has changed. Paint(), PaintObject()
 * and Hit() settle first, so they work on finished sizes. PaintTree() and HitTree() walk the same
 * objects in opposite order with the same Parts and Flat(), so a change to one usually needs its
 * counterpart in the other.
 */
#include "engine/ui/Interface.h"

#include <algorithm>

#include "engine/core/EngineLog.h"
#include "engine/draw/Painter.h"
#include "engine/scene/Object.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Rectangle.h"

namespace Engine {

Interface::Interface(World& world) : world(world), screen(world.Part<Screen>()) {
    // Both callbacks hold this object, so they may run only while it lives.
    world.Hooks().layOut = [this] { Settle(); };
    screen.SetCanvasPainter([this](Painter& painter) { Paint(painter); });
}

// --- Screen ---

void Interface::FitCanvases() {
    // Stored before the loop, so that a Settle() reached from Fit() does not start the fitting
    // again.
    fitted = ScreenSize();
    for (Canvas* canvas : canvases)
        if (!canvas->IsDestroyed()) canvas->Fit();
}

Vector3 Interface::PixelToWorld(const Vector2& pixel) const {
    const Vector2 size = ScreenSize();
    // The height alone sets the scale for both axes. On a screen 1000 pixels high a unit is 50
    // pixels, and a pixel at y 750 lies at (750 - 500) * 0.02 = 5.
    return {(pixel - size * 0.5f) * (kWorldHeight / size.y), 0};
}

Vector2 Interface::WorldToPixel(const Vector3& point) const {
    const Vector2 size = ScreenSize();
    return Vector2(point) * (size.y / kWorldHeight) + size * 0.5f;
}

// --- Layouts ---

void Interface::LayoutDue(Rectangle& rectangle) {
    // The flag keeps a rectangle from standing in the heap twice.
    if (rectangle.layoutDue) return;
    const Ref<Object> object = rectangle.GetObject();
    if (!object->Get<Layout>()) return;
    int depth = 0;
    for (const Object* above = object.Get(); above; above = above->Parent().Get())
        ++depth;
    rectangle.layoutDue = true;
    // The running number lets rectangles of equal depth take their turns in the order in which
    // they came.
    due.push_back({depth, ++nextDue, &rectangle});
    std::push_heap(due.begin(), due.end());
}

void Interface::RunLayouts() {
    // Layouts that drive each other in a circle would go on for ever.
    constexpr int kMostPasses = 100'000;
    // Keeps a Settle() called from within a layout from starting a nested run. What becomes due
    // meanwhile goes into the same heap and is taken by this loop.
    settling = true;
    for (int passes = 0; !due.empty(); ++passes) {
        std::pop_heap(due.begin(), due.end());
        const Ref<Rectangle> rectangle = std::move(due.back().rectangle);
        due.pop_back();
        if (!rectangle) continue;
        // Cleared before the layouts run, or a change that they cause could not queue this
        // rectangle again.
        rectangle->layoutDue = false;
        // Past the limit the heap is still emptied and the flags are cleared, but no layout runs;
        // the error is logged once per run.
        if (passes > kMostPasses) {
            if (passes == kMostPasses + 1)
                EngineLog::Error("Layouts never come to rest at {0}", rectangle->GetObject()->Path());
            continue;
        }
        for (const Ref<Layout>& layout : rectangle->GetObject()->GetAll<Layout>())
            if (layout && layout->IsEnabled()) layout->Apply();
    }
    settling = false;
}

// --- From the top to the bottom and back ---

namespace {

// The canvas's own order, or the higher one of a canvas that it stands in.
int Height(const Canvas* canvas) {
    // Starts at the parent to find the outer canvas. An order of 1 inside a canvas of 5 counts as
    // 5, an order of 7 stays 7.
    const Ref<Object> parent = canvas->GetObject()->Parent();
    const Ref<Canvas> outer = parent ? Canvas::Of(*parent) : nullptr;
    return outer ? std::max(canvas->Order(), Height(outer.Get())) : canvas->Order();
}

} // namespace

std::vector<Canvas*> Interface::InOrder() const {
    std::vector<Canvas*> found;
    for (Canvas* canvas : canvases) {
        if (canvas->IsDestroyed() || !canvas->IsRunning()) continue; // destroyed ones stay listed
        // An inner canvas of order 0 is painted with the tree that it stands in, so it gets no
        // turn here.
        if (canvas->Order() != 0 || !canvas->IsInside()) found.push_back(canvas);
    }
    // Stable, so canvases of equal height keep their order in the list.
    std::ranges::stable_sort(found, {}, Height);
    return found;
}

namespace {

// What stands on an object, found in one pass over its components.
struct Parts {
    Canvas* canvas = nullptr;
    Mask* mask = nullptr;
    bool hidden = false;

    explicit Parts(const Object& object, bool top) {
        // A mask counts only while it runs, but a canvas is noted in any state, because a disabled
        // one hides its whole subtree.
        for (const auto& component : object.Components()) {
            if (auto* c = dynamic_cast<Canvas*>(component.get())) canvas = c;
            if (auto* m = dynamic_cast<Mask*>(component.get()); m && m->IsRunning()) mask = m;
        }
        // A canvas with an order of its own has its own turn, see InOrder.
        hidden = !top && canvas && (canvas->Order() != 0 || !canvas->IsEnabled());
    }
};

// The transform from the object to its parent, seen flat from the front: a card that turns about its upright
// edge grows narrow.
Transform2 Flat(const Vector3& position, const Quaternion& rotation, const Vector3& scale) {
    if (rotation == kNoRotation) return {{scale.x, 0}, {0, scale.y}, Vector2(position)};
    // The first two columns show where the x and y axes go; leaving out their z flattens them. A
    // turn of 60 degrees about the upright edge halves the width.
    const glm::mat3 turn = glm::mat3_cast(rotation);
    return {Vector2(turn[0]) * scale.x, Vector2(turn[1]) * scale.y, Vector2(position)};
}

Transform2 Flat(const Object& object) {
    return Flat(object.LocalPosition(), object.LocalRotation(), object.LocalScale());
}

// The determinant is the area that a unit square keeps. Near 0, as for a card seen edge-on, there
// is nothing to paint and no inverse for HitTree().
bool IsFlatToNothing(const Transform2& m) { return std::abs(m[0].x * m[1].y - m[0].y * m[1].x) < 1e-9f; }

void PaintGraphic(Painter& painter, Graphic& graphic) {
    const Gradient& colors = graphic.ColorsByHeight();
    if (!colors.keys.empty()) painter.PushColors(graphic.PaintedArea(), colors);
    graphic.Paint(painter);
    if (!colors.keys.empty()) painter.Pop();
}

// Paints an object's own graphics, then its children in order, so later ones lie on top. For the
// top object the caller has already set the transform.
void PaintTree(Painter& painter, const Object& object, bool top) {
    if (!object.IsActive()) return;
    const Parts parts(object, top);
    if (parts.hidden) return;
    if (!top) {
        const Transform2 way = Flat(object);
        if (IsFlatToNothing(way)) return;
        painter.PushTransform(way);
    }
    for (const auto& component : object.Components())
        if (component->IsRunning())
            if (auto* graphic = dynamic_cast<Graphic*>(component.get())) PaintGraphic(painter, *graphic);
    const Rectangle* const window = parts.mask ? Rectangle::Of(object) : nullptr;
    // Pushed after the object's own graphics, so the mask cuts only the children.
    if (window) painter.PushClip(window->Area(), parts.mask->Radius());
    for (int i = 0; i < object.ChildCount(); ++i)
        PaintTree(painter, *object.Child(i), false);
    if (window) painter.Pop();
    if (!top) painter.Pop();
}

// Takes the point in the parent's coordinates, or in the object's own for the top one. Children
// are asked from the last to the first and before the object itself, so what was painted last is
// found first.
Graphic* HitTree(const Object& object, Vector2 point, bool top) {
    if (!object.IsActive()) return nullptr;
    const Parts parts(object, top);
    if (parts.hidden || (parts.canvas && !parts.canvas->TakesTouches())) return nullptr;
    if (!top) {
        const Transform2 way = Flat(object);
        if (IsFlatToNothing(way)) return nullptr;
        // Undoes the object's transform: with an offset of 10 and a scale of 2, a point at 30
        // becomes 10.
        point = glm::inverse(glm::mat2(way[0], way[1])) * (point - way[2]);
    }
    const Rectangle* place = Rectangle::Of(object);
    const bool inside = place && place->Area().Contains(point);
    // Without a mask children may stick out of the rectangle, so they are asked even when the
    // point is outside it.
    if (!parts.mask || inside)
        for (int i = object.ChildCount() - 1; i >= 0; --i)
            if (Graphic* found = HitTree(*object.Child(i), point, false)) return found;
    if (!inside) return nullptr;
    for (const auto& component : object.Components())
        if (component->IsRunning())
            if (auto* graphic = dynamic_cast<Graphic*>(component.get()))
                if (graphic->IsTouchable()) return graphic;
    return nullptr;
}

} // namespace

void Interface::Paint(Painter& painter) {
    Settle();
    for (Canvas* canvas : InOrder()) {
        const Object& object = *canvas->GetObject();
        const float pixels = ScreenSize().y / kWorldHeight;
        const Vector3 position(WorldToPixel(object.Position()), 0);
        // The scale also carries the pixels per world unit, so everything below can be painted in
        // canvas units.
        painter.PushTransform(Flat(position, object.Rotation(), object.Scale() * pixels));
        PaintTree(painter, object, true);
        painter.Pop();
    }
}

void Interface::PaintObject(Painter& painter, const Object& object) {
    Settle();
    PaintTree(painter, object, true);
}

Ref<Graphic> Interface::Hit(const Vector2& pixel) const {
    // Although const for its callers, this may run layouts and so change sizes.
    const_cast<Interface*>(this)->Settle();
    std::vector<Canvas*> order = InOrder();
    for (auto canvas = order.rbegin(); canvas != order.rend(); ++canvas) {
        const Object& object = *(*canvas)->GetObject();
        if (Graphic* found = HitTree(object, Vector2(object.ToLocalPoint(PixelToWorld(pixel))), true))
            return found;
    }
    return nullptr;
}

} // namespace Engine
