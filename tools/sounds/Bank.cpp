/*
 * Turns the text of a bank into orders, one for each sound file to make. The buses of a text are
 * gathered as they come, and a sound line is read once for each bus above it: as a recipe where
 * the bus has no speaker, else as words with one order for each language. Orders and faults pile
 * up over the calls of Add, so an id or a name must be new among all the banks, not just in its
 * own.
 */
#include "Bank.h"

#include <algorithm>
#include <cctype>
#include <stdexcept>
#include <utility>

namespace SoundTool {

using Engine::WordLine;

namespace {

constexpr int kHighestId = 999'999;

// Whether the word can be a part of a file's name.
bool IsName(std::string_view word) {
    if (word.ends_with('*')) word.remove_suffix(1);
    return std::ranges::all_of(word, [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-'; });
}

// One text for each language.
std::vector<std::string> ReadTexts(WordLine& line) {
    if (!line.Take(":")) throw std::runtime_error("\":\" and the words are missing");
    std::vector<std::string> texts(1);
    while (!line.IsOver()) {
        if (line.Take("|"))
            texts.emplace_back();
        else
            texts.back() += line.Word() + " ";
    }
    // The orders count their language up along with these texts, so there must be exactly as many.
    if (texts.size() != kLanguages.size())
        throw std::runtime_error("a voice line is written as English | Chinese");
    return texts;
}

} // namespace

// Without a '*' find gives npos and the whole name stays. Id 12, "shot*" and the second language
// give "12-shot.zh_CN.wav".
std::string Order::File() const {
    const std::string key = kLanguages[language].key;
    return std::to_string(id) + "-" + name.substr(0, name.find('*')) + (key.empty() ? "" : "." + key) +
           ".wav";
}

void Banks::Add(const std::string& file, std::string_view text) {
    std::vector<Bus> buses;
    const auto read = [&](WordLine& line) {
        if (line.Take("bus"))
            buses.push_back(ReadBus(line));
        else
            ReadSound(line, file, buses);
    };
    WordLine::ReadEach(
        text, read, [&](const std::string& fault) { faults.push_back(file + ":" + fault); },
        WordLine::Indented::GoesOn);
}

Banks::Bus Banks::ReadBus(WordLine& line) {
    Bus bus{line.Word()};
    if (line.Take("male"))
        bus.speaker = Speaker::Male;
    else if (line.Take("female"))
        bus.speaker = Speaker::Female;
    if (bus.speaker && line.Take("peak")) bus.peak = line.Number(0.01, 0.95);
    if (bus.speaker && !line.IsOver()) {
        bus.nameEnd = line.Word();
        // With "-f 100" the sound 12 "fire" becomes 112 "fire-f" on this bus, so two buses can
        // share a line without a clash.
        bus.idShift = line.Count(1, kHighestId);
    }
    return bus;
}

void Banks::ReadSound(WordLine& line, const std::string& file, const std::vector<Bus>& buses) {
    if (buses.empty()) throw std::runtime_error("a bank begins with its bus");
    const int id = line.Count(1, kHighestId);
    const std::string name = line.Word();
    // Kept after the id and the name, so that each bus reads the rest from the same place.
    const WordLine sound = line;
    for (const Bus& bus : buses) {
        line = sound;
        Order order{file + ":" + std::to_string(line.Place()), id + bus.idShift, name + bus.nameEnd,
                    bus.name};
        // Comes before the split into languages, as those share an id and a name and would clash
        // with each other.
        Check(order);
        if (!bus.speaker) {
            order.recipe = Recipe::Read(line);
            orders.push_back(std::move(order));
            continue;
        }
        order.speaker = *bus.speaker;
        order.peak = bus.peak;
        for (const std::string& text : ReadTexts(line)) {
            order.text = text;
            orders.push_back(order);
            ++order.language;
        }
    }
}

void Banks::Check(const Order& order) const {
    if (!IsName(order.name)) WordLine::Fail(order.name, "is no name");
    for (const Order& other : orders) {
        if (other.id == order.id) throw std::runtime_error("this id is taken at " + other.place);
        // Names are compared up to the '*', so "shot" and "shot*" clash.
        const std::size_t star = other.name.find('*');
        if (order.name.substr(0, star) == other.name.substr(0, star))
            throw std::runtime_error("this name is taken at " + other.place);
    }
}

} // namespace SoundTool
