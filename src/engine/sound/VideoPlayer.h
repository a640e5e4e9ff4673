#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace Engine {

// Shows a film in the Image of its object. No video is decoded: a film is a still picture with a length. It
// is a text file with the video's name and the ending ".film", which holds the path of the picture and the
// seconds.
class VideoPlayer : public Component {
public:
    bool loop = false;

    // A path under assets. Shows the film's picture. Throws std::runtime_error when it can't be read.
    void SetSource(const std::string& file);
    const std::string& Source() const { return source; }

    // Throws std::runtime_error without a source. A film that plays goes on.
    void Play();
    void Stop() { playing = false; }
    bool IsPlaying() const;

private:
    std::string source;
    bool playing = false;
    double seconds = 0;
    double began = 0; // in the world's real time
};

} // namespace Engine
