/*
 * Plays a video as a still picture with a length: a small text file names both, the picture goes
 * to the image of the same object, and the world's real time tells when the video is over.
 */
#include "engine/sound/VideoPlayer.h"

#include <filesystem>
#include <optional>
#include <sstream>
#include <stdexcept>

#include "engine/core/Files.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "engine/ui/Image.h"

namespace Engine {

void VideoPlayer::SetSource(const std::string& file) {
    const std::optional<std::string> film =
        Files::Read(Files::Asset(std::filesystem::path(file).replace_extension(".film").string()));
    if (!film) throw std::runtime_error("there is no video '" + file + "'");
    std::string picture;
    double length = 0;
    // The text is a picture's name without spaces, then its seconds, as in "intro.png 12.5".
    if (!(std::istringstream(*film) >> picture >> length) || !(length > 0))
        throw std::runtime_error("the video '" + file + "' needs a picture and its seconds");

    // A layout that shows the picture already saves decoding it once more.
    const Ref<Image> image = GetObject()->Get<Image>();
    if (image && (!image->GetSprite() || image->GetSprite()->name != picture)) {
        const Ptr<Texture> texture = Texture::Load(Files::Asset(picture));
        if (!texture) throw std::runtime_error("the video '" + file + "' has no picture " + picture);
        image->SetSprite(Sprite::Of(texture, picture));
    }
    // Set only after the checks, so a video that fails them leaves the earlier one in place. A new
    // source has to be started with Play.
    source = file;
    seconds = length;
    playing = false;
}

void VideoPlayer::Play() {
    if (source.empty()) throw std::runtime_error("no video was chosen");
    if (IsPlaying()) return;
    playing = true;
    began = GetWorld().RealTime();
}

bool VideoPlayer::IsPlaying() const {
    // The flag stays set when the time runs out; Play looks at this result instead, and so can
    // start a finished video again.
    return playing && IsRunning() && (loop || GetWorld().RealTime() - began < seconds);
}

} // namespace Engine
