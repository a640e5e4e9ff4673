#pragma once

#include <cstddef>
#include <cstdint>
#include <utility>
#include <vector>

#include "engine/core/RandomSource.h"

namespace Corvane::Tidewire::Common {

// Draws from the random source of the run. Part of Util.
class RandomPicks {
public:
    static Engine::RandomSource& Random() { return Engine::RandomSource::Current(); }

    // minimum <= value < maximum
    static double RandomRange(double minimum, double maximum) {
        return minimum + (maximum - minimum) * Random().Unit();
    }
    // minimum <= value <= maximum
    static std::int32_t RandomIntRange(std::int32_t minimum, std::int32_t maximum) {
        return static_cast<std::int32_t>(Random().Integer(minimum, std::int64_t{maximum} + 1));
    }

    // An empty value for an empty list.
    template <class T>
    static T RandomItem(const std::vector<T>& list) {
        return list.empty() ? T() : list[Index(list.size())];
    }
    template <class T>
    static T RandomItem(std::vector<T>& list, bool remove) {
        if (list.empty()) return T();
        const std::size_t index = Index(list.size());
        if (!remove) return list[index];
        T item = std::move(list[index]);
        list.erase(list.begin() + static_cast<std::ptrdiff_t>(index));
        return item;
    }

    template <class T>
    static void Shuffle(std::vector<T>& list) {
        for (std::size_t n = list.size(); n > 1; --n)
            std::swap(list[Index(n)], list[n - 1]);
    }

    // "count" different elements, or all of them if the list has fewer.
    template <class T>
    static std::vector<T> Sample(std::vector<T> list, std::int32_t count) {
        std::vector<T> drawn;
        for (std::size_t left = list.size(); left > 0 && static_cast<std::int32_t>(drawn.size()) < count;
             --left) {
            const std::size_t index = Index(left);
            drawn.push_back(list[index]);
            list[index] = list[left - 1];
        }
        return drawn;
    }

private:
    static std::size_t Index(std::size_t size) {
        return static_cast<std::size_t>(Random().Integer(0, static_cast<std::int64_t>(size)));
    }
};

} // namespace Corvane::Tidewire::Common
