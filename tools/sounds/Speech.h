#pragma once

#include <array>
#include <string>

#include "engine/sound/Wave.h"

namespace SoundTool {

struct Language {
    const char* key;   // as the game names it; empty for the one that serves all others too
    const char* voice; // of espeak-ng
};

// In the order in which a bank gives the words. Plain "cmn" would read the tones out as English numbers.
inline constexpr std::array<Language, 2> kLanguages = {{{"", "en-us"}, {"zh_CN", "cmn-latn-pinyin"}}};

enum class Speaker { Male, Female };

inline constexpr double kVoicePeak = 0.8; // where the bank gives none

// Speaks the text as it comes out of a tank's radio. A change of language or speaker takes longer than a
// line. Throws std::runtime_error when the voice isn't installed or the text gives silence.
Engine::Wave Speak(const std::string& text, const Language& language, Speaker speaker, double peak);

} // namespace SoundTool
