#pragma once

#include <deque>

#include "engine/draw/Gradient.h"
#include "engine/draw/Renderer.h"

namespace Engine {

// Draws where its object has just been.
class TrailRenderer : public Renderer {
public:
    float time = 1; // seconds that a point stays
    float startWidth = 0.2f, endWidth = 0;
    Gradient colors;          // 0 is at the object
    float minDistance = 0.1f; // between two points
    bool soft = false;        // fades towards its edges, as smoke does

    // Forgets the way so far: an object that was put somewhere else draws no line to there.
    void ClearTrail() { points.clear(); }

    void Draw(View& view) override;

protected:
    void OnEnable() override;
    void OnPicture() override;

private:
    struct Point {
        Vector3 place;
        double born;
    };
    std::deque<Point> points; // the youngest first
};

} // namespace Engine
