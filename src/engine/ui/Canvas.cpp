/*
 * Fits the outermost canvas to the screen: its rectangle gets the screen's size in units, and its
 * object a scale that makes that height equal Interface::kWorldHeight. A canvas inside another
 * takes its scale from the one above, and Fit leaves its rectangle alone. Interface lists canvases
 * by plain pointer, from OnCreate until OnDestroy.
 */
#include "engine/ui/Canvas.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "engine/ui/Interface.h"
#include "engine/ui/Rectangle.h"

namespace Engine {

void Canvas::SetScaler(Match newMatch, float newWeight) {
    match = newMatch;
    weight = newWeight;
    Fit();
}

float Canvas::Scale() const {
    if (IsInside()) return Of(*GetObject()->Parent())->Scale();
    const Vector2 ratio = GetWorld().Part<Interface>().ScreenSize() / reference;
    if (match == Match::Smaller) return std::min(ratio.x, ratio.y);
    // With ratios 2 and 0.5 and weight 0.5 this gives 1, where Smaller gives 0.5.
    return std::pow(ratio.x, 1 - weight) * std::pow(ratio.y, weight);
}

Vector2 Canvas::Size() const { return GetWorld().Part<Interface>().ScreenSize() / Scale(); }

void Canvas::SetOrder(int value) { order = value; }

bool Canvas::IsInside() const {
    const Ref<Object> parent = GetObject()->Parent();
    return parent && parent->GetInParents<Canvas>();
}

Ref<Canvas> Canvas::Of(const Object& object) { return object.GetInParents<Canvas>(); }

void Canvas::Fit() {
    if (IsInside()) return;
    const Ref<Object> object = GetObject();
    Rectangle& place = Rectangle::Need(*object);
    place.SetAnchors({0, 0}, {0, 0});
    place.SetPivot({0.5f, 0.5f});
    place.SetAnchoredPosition({0, 0});
    place.SetSizeDelta(Size());
    const float unit = Interface::kWorldHeight / Size().y;
    object->SetLocalScale({unit, unit, unit});
}

void Canvas::OnCreate() {
    GetWorld().Part<Interface>().canvases.push_back(this);
    Fit();
}

void Canvas::OnEnable() {
    if (!IsInside()) return;
    std::vector<Canvas*>& canvases = GetWorld().Part<Interface>().canvases;
    // Erasing first keeps one entry per canvas and moves this one to the end, as the last switched
    // on.
    std::erase(canvases, this);
    canvases.push_back(this);
}

void Canvas::OnDestroy() { std::erase(GetWorld().Part<Interface>().canvases, this); }

} // namespace Engine
