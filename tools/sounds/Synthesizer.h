#pragma once

#include "Recipe.h"
#include "engine/sound/Wave.h"

namespace SoundTool {

// Makes the sound, with the same samples every time. A loop's end leads into its start without a seam. Throws
// std::runtime_error when the recipe gives silence.
Engine::Wave Synthesize(const Recipe& recipe);

} // namespace SoundTool
