/*
 * Reads a recipe from a line: options for the whole sound up to ":", then layers with "+" between
 * them. A layer is an instrument, whose partials are copied from a table, then its pitches unless
 * it is noise, then its own options. Both kinds of options go through one reader, which maps a
 * word to an action that takes its numbers from the same line. Each layer is checked against the
 * loop as soon as it is read, which works because the loop stands before the ":".
 */
#include "Recipe.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <functional>
#include <map>
#include <sstream>
#include <stdexcept>
#include <string>

namespace SoundTool {

using Engine::WordLine;

namespace {

// Glides use the ratio of their ends, so 0 can't be allowed, and the filters need less than half
// the sample rate.
constexpr double kLowest = 10, kHighest = 16'000; // Hz
constexpr double kLongest = 120;                  // seconds

using enum Shape;
// After the shape come ratio, gain and haste. The last partial of the bell has haste 5 and so
// falls six times as quickly as its note. The strings are slightly out of tune with each other: at
// 440 Hz they sound at 439.12, 440 and 441.19.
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

// Reads options up to the word that ends them, which is taken too, or to the end of the line. True when that
// word came.
bool ReadOptions(WordLine& line, const Options& options, std::string_view end) {
    while (!line.IsOver()) {
        if (line.Take(end)) return true;
        const std::string& name = line.Word();
        const auto option = options.find(name);
        if (option == options.end()) WordLine::Fail(name, "means nothing here");
        // The action takes its own numbers, so the next word is an option or the end again. A
        // repeated option overwrites the earlier one.
        option->second();
    }
    return false;
}

Glide ReadGlide(WordLine& line) {
    const double from = line.Number(kLowest, kHighest);
    // A single number gives equal ends, which the other code takes as a pitch that stands still.
    return {from, line.NumberFollows() ? line.Number(kLowest, kHighest) : from};
}

double PitchOf(const std::string& note) {
    // The place of a letter is its number of semitones above C; the blanks are the black keys.
    constexpr std::string_view kScale = "C D EF G A B";
    constexpr int kStepOfA4 = 57;
    // 1 for a sharp, -1 for a flat. Three characters with neither in the middle give 0 and then
    // fail the test of the length.
    const int shift = note.size() != 3 ? 0 : (note[1] == '#') - (note[1] == 'b');
    if (note.size() != (shift == 0 ? 2 : 3) || kScale.find(note[0]) == kScale.npos || note.back() < '0' ||
        note.back() > '8')
        WordLine::Fail(note, "is no note");
    // "Eb3" gives 4 - 1 + 36 = 39, which is 18 semitones below A4, or about 155.6 Hz.
    const int step = static_cast<int>(kScale.find(note[0])) + shift + 12 * (note.back() - '0');
    return 440 * std::exp2((step - kStepOfA4) / 12.0);
}

// "A4", "C3,Eb3,G3", or "-" for a rest.
Chord ReadChord(WordLine& line) {
    Chord chord;
    // A rest still takes its place in the row, so the next chord comes one 'every' later.
    if (line.Take("-")) return chord;
    std::istringstream notes(line.Word());
    for (std::string note; std::getline(notes, note, ',');) {
        const double pitch = PitchOf(note);
        chord.push_back({pitch, pitch});
    }
    return chord;
}

std::vector<Chord> ReadChords(WordLine& line) {
    // A capital letter marks a note. The mask keeps the argument of isupper from being negative.
    const auto chordFollows = [&] { return line.Peek() == "-" || std::isupper(line.Peek()[0] & 0xff); };
    if (!chordFollows()) return {{ReadGlide(line)}};
    std::vector<Chord> chords;
    while (chordFollows())
        chords.push_back(ReadChord(line));
    return chords;
}

void Check(const Layer& layer, double loop) {
    // There is at least one chord and times is at least 1, so the count is never 0.
    const double count = static_cast<double>(layer.chords.size()) * layer.times;
    if (count > 1 && layer.every == 0) throw std::runtime_error("several notes need 'every'");
    // This is the start of the last note: 4 chords, 'times' 2, 'every' 0.5 and 'at' 1 give 1 + 7 *
    // 0.5 = 4.5, so a loop must be longer than 4.5 seconds.
    if (layer.at + (count - 1) * layer.every >= (loop > 0 ? loop : kLongest))
        throw std::runtime_error("a note begins after the end");
    if (layer.fall) return;
    if (loop == 0) throw std::runtime_error("a layer needs 'fall' unless the sound is a loop");
    // A steady note has to meet its own start when the loop comes round. The synthesizer also
    // reads 'fall' for any glide that moves, so a layer without it must have none.
    const auto glides = [](const std::optional<Glide>& glide) { return glide && glide->from != glide->to; };
    if (count > 1 || std::ranges::any_of(layer.chords[0], glides) || glides(layer.low) || glides(layer.high))
        throw std::runtime_error("a layer without 'fall' is steady: it can't glide or have several notes");
}

// True when another layer follows.
bool ReadLayer(WordLine& line, Layer& layer) {
    const std::string& name = line.Word();
    const auto instrument = kInstruments.find(name);
    if (instrument == kInstruments.end()) WordLine::Fail(name, "is no instrument");
    layer.partials = instrument->second;
    // Noise is made without a pitch, but the layer needs one chord with one glide in it to be
    // played at all.
    layer.chords = name == "noise" ? std::vector<Chord>{{{kLowest, kLowest}}} : ReadChords(line);
    const Options options = {
        {"at", [&] { layer.at = line.Number(0, kLongest); }},
        {"every", [&] { layer.every = line.Number(0.001, kLongest); }},
        {"times", [&] { layer.times = line.Count(1, 1000); }},
        {"rise", [&] { layer.rise = line.Number(0.0001, 10); }},
        {"hold", [&] { layer.hold = line.Number(0, 10); }},
        {"fall", [&] { layer.fall = line.Number(0.001, 10); }},
        {"low", [&] { layer.low = ReadGlide(line); }},
        {"high", [&] { layer.high = ReadGlide(line); }},
        {"gain", [&] { layer.gain = line.Number(0.001, 100); }},
        {"beat",
         [&] {
             layer.beat = line.Number(0.01, 1000);
             if (line.NumberFollows()) layer.beatDepth = line.Number(0, 1);
         }},
    };
    return ReadOptions(line, options, "+");
}

} // namespace

Recipe Recipe::Read(WordLine& line) {
    Recipe recipe;
    const Options options = {
        {"peak", [&] { recipe.peak = line.Number(0.01, 0.95); }},
        {"loop", [&] { recipe.loop = line.Number(0.1, kLongest); }},
        {"drive", [&] { recipe.drive = line.Number(0.1, 10); }},
        {"room",
         [&] {
             recipe.room = line.Number(0, 2);
             recipe.roomSeconds = line.Number(0.1, 10);
         }},
    };
    if (!ReadOptions(line, options, ":")) throw std::runtime_error("\":\" and the layers are missing");
    for (bool more = true; more;) {
        more = ReadLayer(line, recipe.layers.emplace_back());
        Check(recipe.layers.back(), recipe.loop);
    }
    return recipe;
}

} // namespace SoundTool
