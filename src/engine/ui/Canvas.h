#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace Engine {

// The top of a tree of widgets that lie on the screen. Its rectangle is as large as the screen, in units that
// the scaler chooses. Switched off, it is neither drawn nor touched, but its components go on running. A
// canvas inside another one is only good for its own order and switches.
class Canvas : public Component {
public:
    // Blend: scale = (screen width / reference width)^(1 - weight) * (screen height / reference
    // height)^weight. Smaller: the smaller of the two ratios, so that the whole reference size is visible.
    enum class Match { Blend, Smaller };
    void SetScaler(Match newMatch, float newWeight);
    // Pixels in a unit.
    float Scale() const;
    Vector2 Size() const;

    // Higher ones lie on top. Inside another canvas it never lies below that one, and of equal ones the last
    // to be switched on is on top; 0 there means where it stands in the tree.
    int Order() const { return order; }
    void SetOrder(int value);

    // Off: touches pass through to what lies below.
    bool TakesTouches() const { return touchable; }
    void SetTakesTouches(bool on) { touchable = on; }

    bool IsInside() const; // another canvas
    // None when the object is on no canvas.
    static Ref<Canvas> Of(const Object& object);

    // The screen has another size.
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
