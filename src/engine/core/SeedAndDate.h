#pragma once

#include <memory>
#include <string_view>

#include "engine/core/Clock.h"
#include "engine/core/RandomSource.h"
#include "engine/reflect/Marks.h"

namespace Engine {

// The options --seed and --now of a program. They hold for the process while this object lives.
class REFL(hidden) SeedAndDate {
public:
    SeedAndDate() = default;
    SeedAndDate(SeedAndDate&&) = default;
    ~SeedAndDate();

    static const char* const kHelp;
    static bool IsOption(std::string_view name) { return name == "--seed" || name == "--now"; }
    // To be called before there is a second thread. Throws std::invalid_argument with what is wrong.
    void Take(std::string_view name, std::string_view value);

private:
    std::unique_ptr<RandomSource> random;
    std::unique_ptr<Clock> clock;
};

} // namespace Engine
