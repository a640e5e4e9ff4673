#pragma once

#include <vector>

#include "engine/draw/Renderer.h"

namespace Engine {

// Strips on the ground that wheels and tracks leave behind. The oldest marks make room for new ones.
class Skidmarks : public Renderer {
public:
    float width = 0.35f;
    int most = 1024; // marks at once

    // Continues the strip whose last mark has the given number; -1 begins a new one. Returns the number of
    // the new mark.
    int AddMark(const Vector3& point, const Vector3& normal, float intensity, int previous);

    void Draw(View& view) override;

private:
    struct Mark {
        Vector3 left, right;
        float intensity;
        int previous; // -1: a strip begins here
    };
    std::vector<Mark> marks; // mark n lies at n % most
    int count = 0;
};

} // namespace Engine
