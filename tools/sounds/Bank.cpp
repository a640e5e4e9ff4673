#include "Bank.h"

#include <algorithm>
#include <cctype>
#include <utility>

namespace SoundTool {

namespace {

constexpr int kHighestId = 999'999;

// It becomes a part of a file's name.
bool IsName(std::string_view word) {
    if (word.ends_with('*')) word.remove_suffix(1);
    return std::ranges::all_of(word, [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-'; });
}

// One text for each language.
std::vector<std::string> ReadTexts(Words& words) {
    if (!words.Skip(":")) words.Fail("':' and the words are missing");
    std::vector<std::string> texts(1);
    while (!words.AtEnd()) {
        if (words.Skip("|"))
            texts.emplace_back();
        else
            texts.back() += words.Take("a word") + " ";
    }
    if (texts.size() != kLanguages.size()) words.Fail("a voice line is written as English | Chinese");
    return texts;
}

} // namespace

std::string Order::File() const {
    const std::string key = kLanguages[language].key;
    return std::to_string(id) + "-" + name.substr(0, name.find('*')) + (key.empty() ? "" : "." + key) +
           ".wav";
}

void Banks::Add(const std::string& file, std::string_view text) {
    std::vector<Bus> buses;
    for (Words& words : Words::Split(file, text)) {
        try {
            if (words.Skip("bus"))
                buses.push_back(ReadBus(words));
            else
                ReadSound(words, buses);
        } catch (const Fault& fault) {
            faults.emplace_back(fault.what());
        }
    }
}

Banks::Bus Banks::ReadBus(Words& words) {
    Bus bus{words.Take("the bus's name")};
    if (words.Skip("male"))
        bus.speaker = Speaker::Male;
    else if (words.Skip("female"))
        bus.speaker = Speaker::Female;
    if (bus.speaker && !words.AtEnd()) {
        bus.nameEnd = words.Take("the ending of the names");
        bus.idShift = words.Whole("what is added to the ids", 1, kHighestId);
    }
    if (!words.AtEnd()) words.Fail("unknown word '" + words.Take("a word") + "'");
    return bus;
}

void Banks::ReadSound(Words& words, const std::vector<Bus>& buses) {
    const std::string place = words.Place();
    if (buses.empty()) words.Fail("a bank begins with its bus");
    const int id = words.Whole("the id", 1, kHighestId);
    const std::string name = words.Take("the name");
    for (const Bus& bus : buses) {
        Words rest = words;
        Order order{place, id + bus.idShift, name + bus.nameEnd, bus.name};
        if (!bus.speaker) {
            order.recipe = Recipe::Read(rest);
            Enter(std::move(order));
            continue;
        }
        order.speaker = *bus.speaker;
        for (const std::string& text : ReadTexts(rest)) {
            order.text = text;
            Enter(order);
            ++order.language;
        }
    }
}

void Banks::Enter(Order order) {
    if (!IsName(order.name)) throw Fault(order.place, "'" + order.name + "' is no name");
    for (const Order& other : orders) {
        if (other.language != order.language) continue;
        if (other.id == order.id) throw Fault(order.place, "this id is taken at " + other.place);
        const std::size_t star = other.name.find('*');
        if (order.name.substr(0, star) == other.name.substr(0, star))
            throw Fault(order.place, "this name is taken at " + other.place);
    }
    orders.push_back(std::move(order));
}

} // namespace SoundTool
