#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Math.h"
#include "engine/reflect/Marks.h"
#include "engine/ui/TouchInput.h"

namespace Engine {

// What a step means on the screen.
struct REFL(hidden) PlayTarget {
    enum class Kind { Screen, Path, Text };
    Kind kind = Kind::Screen;
    std::string name;          // the end of a path, or all of a text; * stands for anything
    int number = 0;            // which of several, from 1; 0 for the first that will do
    std::optional<Vector2> at; // in shares of its width and height, from the lower left corner

    // Throws std::runtime_error with what is wrong.
    static PlayTarget Read(std::string_view text);
};

// One line of a script; README.md has the language.
struct REFL(hidden) PlayStep {
    enum class Verb { Tap, Hold, Drag, Stick, Type, Key, Pause, See, Miss, Log, Join, Picture, Quit };
    Verb verb = Verb::Join;
    std::optional<PlayTarget> target;
    std::optional<PlayTarget> goal; // of a drag that isn't given by its way
    Vector2 way{0};                 // of a drag in shares of the screen; the axes of a stick
    std::string text;               // typed, looked for in the log, or a file
    Key key{};
    float seconds = 0;
    float limit = 30; // seconds in which it has to land
    bool isBeside = false;

    // None for a line without a step. Throws std::runtime_error with what is wrong.
    static std::optional<PlayStep> Read(std::string_view line);
};

} // namespace Engine
