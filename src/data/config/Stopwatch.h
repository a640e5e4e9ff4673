#pragma once

#include <chrono>

namespace Corvane::Ironvale::Common {

class Stopwatch {
public:
    // Milliseconds since the last call, or since it was made.
    double Lap() {
        const auto now = std::chrono::steady_clock::now();
        const std::chrono::duration<double, std::milli> lap = now - begin;
        begin = now;
        return lap.count();
    }

private:
    std::chrono::steady_clock::time_point begin = std::chrono::steady_clock::now();
};

} // namespace Corvane::Ironvale::Common
