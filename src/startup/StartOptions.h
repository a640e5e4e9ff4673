#pragma once

#include <string>
#include <vector>

#include "engine/core/SeedAndDate.h"
#include "engine/reflect/Marks.h"

namespace Client {

// The options of the command line that only the game has, besides the engine's.
struct REFL(hidden) StartOptions {
    std::string gate; // host of the gate and of the test accounts, in place of the built-in ones
    std::vector<std::string> press; // buttons to press one after the other, by the names of their objects
    std::string play;               // the file of a script; "-" is the standard input
    Engine::SeedAndDate seedAndDate;

    static constexpr const char* kFirstScene = "SplashScene";
    static const char* const kHelp;
    // Takes its own options out of the arguments. Throws std::invalid_argument with what is wrong.
    static StartOptions Take(std::vector<const char*>& arguments);
    // To be called before the first scene.
    void Apply() const;
};

} // namespace Client
