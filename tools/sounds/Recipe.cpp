#include "Recipe.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <functional>
#include <map>
#include <sstream>
#include <string>

namespace SoundTool {

namespace {

constexpr double kLowest = 10, kHighest = 16'000; // Hz
constexpr double kLongest = 120;                  // seconds

using enum Shape;
const std::map<std::string, std::vector<Partial>> kInstruments = {
    {"sine", {{Sine}}},
    {"triangle", {{Triangle}}},
    {"saw", {{Saw}}},
    {"square", {{Square}}},
    {"noise", {{Noise}}},
    {"bell", {{Sine}, {Sine, 2, 0.3, 1}, {Sine, 3.01, 0.12, 2}, {Sine, 4.2, 0.06, 5}}},
    {"metal",
     {{Sine}, {Sine, 1.59, 0.7, 0.3}, {Sine, 2.14, 0.6, 0.6}, {Sine, 2.92, 0.4, 1}, {Sine, 4.06, 0.3, 2}}},
    {"strings", {{Saw, 0.998, 0.4}, {Saw, 1, 0.5}, {Saw, 1.0027, 0.3}}},
};

using Options = std::map<std::string, std::function<void()>>;

// Until the word that ends them, which is taken too, or the end of the words. Whether that word came.
bool ReadOptions(Words& words, const Options& options, std::string_view end) {
    while (!words.AtEnd()) {
        if (words.Skip(end)) return true;
        const std::string name = words.Take("a word");
        const auto option = options.find(name);
        if (option == options.end()) words.Fail("unknown word '" + name + "'");
        option->second();
    }
    return false;
}

Glide ReadGlide(Words& words, const std::string& wanted) {
    const double from = words.Number(wanted, kLowest, kHighest);
    return {from, words.NumberFollows() ? words.Number(wanted, kLowest, kHighest) : from};
}

double PitchOf(const std::string& note, const Words& words) {
    constexpr std::string_view kScale = "C D EF G A B";
    constexpr int kStepOfA4 = 57;
    const int shift = note.size() != 3 ? 0 : (note[1] == '#') - (note[1] == 'b');
    if (note.size() != (shift == 0 ? 2 : 3) || kScale.find(note[0]) == kScale.npos || note.back() < '0' ||
        note.back() > '8')
        words.Fail("'" + note + "' is no note");
    const int step = static_cast<int>(kScale.find(note[0])) + shift + 12 * (note.back() - '0');
    return 440 * std::exp2((step - kStepOfA4) / 12.0);
}

// "A4", "C3,Eb3,G3", or "-" for a rest.
Chord ReadChord(Words& words) {
    Chord chord;
    if (words.Skip("-")) return chord;
    std::istringstream notes(words.Take("a note"));
    for (std::string note; std::getline(notes, note, ',');) {
        const double pitch = PitchOf(note, words);
        chord.push_back({pitch, pitch});
    }
    return chord;
}

std::vector<Chord> ReadChords(Words& words) {
    const auto chordFollows = [&] { return words.Peek() == "-" || std::isupper(words.Peek()[0] & 0xff); };
    if (!chordFollows()) return {{ReadGlide(words, "the pitch")}};
    std::vector<Chord> chords;
    while (chordFollows())
        chords.push_back(ReadChord(words));
    return chords;
}

void Check(const Layer& layer, double loop, const Words& words) {
    const double count = static_cast<double>(layer.chords.size()) * layer.times;
    if (count > 1 && layer.every == 0) words.Fail("several notes need 'every'");
    if (layer.at + (count - 1) * layer.every >= (loop > 0 ? loop : kLongest))
        words.Fail("a note begins after the end");
    if (layer.fall) return;
    if (loop == 0) words.Fail("a layer needs 'fall' unless the sound is a loop");
    const auto glides = [](const std::optional<Glide>& glide) { return glide && glide->from != glide->to; };
    if (count > 1 || std::ranges::any_of(layer.chords[0], glides) || glides(layer.low) || glides(layer.high))
        words.Fail("a layer without 'fall' is steady: it can't glide or have several notes");
}

// Whether another one follows.
bool ReadLayer(Words& words, Layer& layer) {
    const std::string name = words.Take("an instrument");
    const auto instrument = kInstruments.find(name);
    if (instrument == kInstruments.end()) words.Fail("unknown instrument '" + name + "'");
    layer.partials = instrument->second;
    layer.chords = name == "noise" ? std::vector<Chord>{{{kLowest, kLowest}}} : ReadChords(words);
    const Options options = {
        {"at", [&] { layer.at = words.Number("'at'", 0, kLongest); }},
        {"every", [&] { layer.every = words.Number("'every'", 0.001, kLongest); }},
        {"times", [&] { layer.times = words.Whole("'times'", 1, 1000); }},
        {"rise", [&] { layer.rise = words.Number("'rise'", 0.0001, 10); }},
        {"hold", [&] { layer.hold = words.Number("'hold'", 0, 10); }},
        {"fall", [&] { layer.fall = words.Number("'fall'", 0.001, 10); }},
        {"low", [&] { layer.low = ReadGlide(words, "'low'"); }},
        {"high", [&] { layer.high = ReadGlide(words, "'high'"); }},
        {"gain", [&] { layer.gain = words.Number("'gain'", 0.001, 100); }},
        {"beat",
         [&] {
             layer.beat = words.Number("'beat'", 0.01, 1000);
             if (words.NumberFollows()) layer.beatDepth = words.Number("the beat's depth", 0, 1);
         }},
    };
    return ReadOptions(words, options, "+");
}

} // namespace

Recipe Recipe::Read(Words& words) {
    Recipe recipe;
    const Options options = {
        {"peak", [&] { recipe.peak = words.Number("'peak'", 0.01, 0.95); }},
        {"loop", [&] { recipe.loop = words.Number("'loop'", 0.1, kLongest); }},
        {"drive", [&] { recipe.drive = words.Number("'drive'", 0.1, 10); }},
        {"room",
         [&] {
             recipe.room = words.Number("the room's share", 0, 2);
             recipe.roomSeconds = words.Number("the room's seconds", 0.1, 10);
         }},
    };
    if (!ReadOptions(words, options, ":")) words.Fail("':' and the layers are missing");
    for (bool more = true; more;) {
        more = ReadLayer(words, recipe.layers.emplace_back());
        Check(recipe.layers.back(), recipe.loop, words);
    }
    return recipe;
}

} // namespace SoundTool
