#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace Engine {

// Knows which film plays and since when; it shows no picture.
class VideoPlayer : public Component {
public:
    bool loop = false;

    // A path under assets. Throws std::runtime_error when there is no such file.
    void SetSource(const std::string& file);
    const std::string& Source() const { return source; }

    // Throws std::runtime_error without a source. A film that plays goes on.
    void Play();
    void Stop() { playing = false; }
    bool IsPlaying() const { return playing && IsRunning(); }

private:
    std::string source;
    bool playing = false;
};

} // namespace Engine
