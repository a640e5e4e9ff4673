#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace Engine {

// The top of a tree of widgets that lie on the screen. Its rectangle is as large as the screen, in units that
// the scaler chooses. Switched off, it is neither drawn nor touched, but its components go on running. A
// canvas inside another one only has an order and switches of its own.
class Canvas : public Component {
public:
    // Blend: scale = (screen width / reference width)^(1 - weight) * (screen height / reference
    // height)^weight. Smaller: the smaller of the two ratios, so that the whole reference size is visible.
    enum class Match { Blend, Smaller };
    void SetScaler(Match newMatch, float newWeight);
    // Pixels in a unit.
    float Scale() const;
    Vector2 Size() const;

    // Canvases with a higher order lie on top. An inner canvas never lies below its outer one, and of equal
    // inner ones the last to be switched on is on top; with order 0 it is drawn at its place in the tree.
    int Order() const { return order; }
    void SetOrder(int value);

    // Off: touches pass through to what lies below.
    bool TakesTouches() const { return touchable; }
    void SetTakesTouches(bool on) { touchable = on; }

    bool IsInside() const; // whether it stands inside another canvas
    // None when the object is on no canvas.
    static Ref<Canvas> Of(const Object& object);

    // Adapts the rectangle to the screen's present size.
    void Fit();

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDestroy() override;

private:
    Match match = Match::Blend;
    float weight = 0.5f;
    Vector2 reference{2435, 1370};
    int order = 0;
    bool touchable = true;
};

} // namespace Engine
