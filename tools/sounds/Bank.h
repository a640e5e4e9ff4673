#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Recipe.h"
#include "Speech.h"

namespace SoundTool {

// One file to make.
struct Order {
    std::string place; // "FILE:LINE"
    int id = 0;
    std::string name, bus;
    std::optional<Recipe> recipe; // none for a voice line, which has the following
    std::string text;
    std::size_t language = 0; // in kLanguages
    Speaker speaker = Speaker::Male;
    double peak = kVoicePeak;

    std::string File() const;
};

// The sounds of the banks; assets/Sounds/README.md tells how they are written.
class Banks {
public:
    // A line with a fault is left out.
    void Add(const std::string& file, std::string_view text);

    const std::vector<Order>& Orders() const { return orders; }
    const std::vector<std::string>& Faults() const { return faults; }

private:
    struct Bus {
        std::string name;
        std::optional<Speaker> speaker;
        double peak = kVoicePeak;
        std::string nameEnd;
        int idShift = 0;
    };

    static Bus ReadBus(Engine::WordLine& line);
    void ReadSound(Engine::WordLine& line, const std::string& file, const std::vector<Bus>& buses);
    void Check(const Order& order) const;

    std::vector<Order> orders;
    std::vector<std::string> faults;
};

} // namespace SoundTool
