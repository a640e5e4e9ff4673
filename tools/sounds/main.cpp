#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <tuple>

#include "../MadeFolder.h"
#include "Bank.h"
#include "Speech.h"
#include "Synthesizer.h"

using namespace SoundTool;
namespace fs = std::filesystem;

namespace {

std::string Read(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw std::runtime_error("can't read " + path.string());
    return (std::ostringstream() << file.rdbuf()).str();
}

void Write(const fs::path& path, const std::string& content) {
    if (!(std::ofstream(path, std::ios::binary) << content << std::flush))
        throw std::runtime_error("can't write " + path.string());
}

Engine::Wave Make(const Order& order) {
    try {
        return order.recipe ? Synthesize(*order.recipe)
                            : Speak(order.text, kLanguages[order.language], order.speaker, order.peak);
    } catch (const std::runtime_error& error) {
        throw std::runtime_error(order.place + ": " + error.what());
    }
}

void MakeAll(std::vector<Order> orders, const fs::path& folder) {
    // Sorted, so that each voice is loaded only once. English comes first in the list, since it also serves
    // the languages that have no voice.
    std::ranges::stable_sort(orders, {},
                             [](const Order& order) { return std::tie(order.language, order.speaker); });
    const MadeFolder made(folder);
    std::ostringstream list;
    list << "# Made by the build from assets/Sounds: id name seconds bus file language\n";
    for (const Order& order : orders) {
        const Engine::Wave wave = Make(order);
        Write(made.Aside() / order.File(), wave.Encode());
        list << order.id << ' ' << order.name << ' ' << wave.Seconds() << ' ' << order.bus << ' '
             << order.File() << ' ' << kLanguages[order.language].key << '\n';
    }
    Write(made.Aside() / "list.txt", list.str());
    made.Publish();
}

} // namespace

// make_sounds FOLDER BANK...: makes a WAV file of each sound of the banks, and list.txt, which the game
// reads. Older WAV files of the folder are removed.
int main(int count, char** arguments) {
    if (count < 3) {
        std::fputs("usage: make_sounds FOLDER BANK...\n", stderr);
        return 2;
    }
    try {
        Banks banks;
        for (int i = 2; i < count; ++i)
            banks.Add(arguments[i], Read(arguments[i]));
        for (const std::string& fault : banks.Faults())
            std::fprintf(stderr, "%s\n", fault.c_str());
        if (!banks.Faults().empty()) return 1;
        MakeAll(banks.Orders(), arguments[1]);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
