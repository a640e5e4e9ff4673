#pragma once

#include <vector>

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace Engine {

// Flies its object, usually a camera, along a smooth line through points of the world.
class PathFlight : public Component {
public:
    std::vector<Vector3> points;
    float seconds = 10; // for the whole way
    bool loop = false;
    bool playOnStart = false;
    Ref<Object> lookAt; // none: looks where it flies

    void Play(); // from where it stands; from the start once it has arrived
    void Pause() { playing = false; }
    void Seek(float share); // 0 is the start, 1 the end
    bool IsPlaying() const { return playing; }

protected:
    void OnStart() override;
    void OnFrame() override;

private:
    Vector3 PointAt(float share) const;

    float way = 0; // share of the way that it has flown
    bool playing = false;
};

} // namespace Engine
