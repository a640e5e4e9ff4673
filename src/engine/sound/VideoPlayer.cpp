#include "engine/sound/VideoPlayer.h"

#include <filesystem>
#include <stdexcept>

#include "engine/core/Files.h"

namespace Engine {

void VideoPlayer::SetSource(const std::string& file) {
    if (!std::filesystem::is_regular_file(Files::Asset(file)))
        throw std::runtime_error("there is no video '" + file + "'");
    source = file;
    playing = false;
}

void VideoPlayer::Play() {
    if (source.empty()) throw std::runtime_error("no video was chosen");
    playing = true;
}

} // namespace Engine
