/*
 * Turns a line of a script into a PlayStep, and a text into a PlayTarget, by taking words off a
 * WordLine from left to right. PlayStep::Read cuts off what holds for any step, then the first
 * word decides in ReadStep which readers take the rest, and End refuses words that are left over.
 * The readers share only the line, so the order of their calls is the grammar. A line that doesn't
 * fit ends in an exception.
 */
#include "engine/play/PlayStep.h"

#include <cmath>
#include <stdexcept>

#include "engine/core/NumberFromText.h"
#include "engine/core/WordLine.h"
#include "engine/reflect/Registry.h"

namespace Engine {

namespace {

using Verb = PlayStep::Verb;

constexpr float kDragSeconds = 0.3f;

// "0.5,1" is split at its first comma into 0.5 and 1. The sum of both is finite only if each of
// them is, so one test keeps out infinities and NaN.
std::optional<Vector2> ToPair(std::string_view text) {
    const std::size_t comma = text.find(',');
    if (comma == std::string_view::npos) return std::nullopt;
    const auto x = NumberFromText<float>(text.substr(0, comma)),
               y = NumberFromText<float>(text.substr(comma + 1));
    return x && y && std::isfinite(*x + *y) ? std::optional(Vector2(*x, *y)) : std::nullopt;
}

Vector2 ReadPair(WordLine& line) {
    const std::string& word = line.Word();
    if (const auto pair = ToPair(word)) return *pair;
    WordLine::Fail(word, "is no pair such as 0.5,1");
}

float ReadSeconds(WordLine& line) { return static_cast<float>(line.Number(0, 1e5)); }

// Quotes are looked for first, so a text in quotes that looks like a pair stays a text. A bare
// pair is a place on the screen. Anything else is a name, then perhaps a number, then perhaps "at"
// and a pair: List/Row[3] at 0.5,1 gives the name List/Row, the number 3 and that place.
PlayTarget ReadTarget(WordLine& line) {
    const bool isText = line.QuoteFollows();
    if (!isText && ToPair(line.Peek())) return {.at = ReadPair(line)};
    PlayTarget target{.kind = isText ? PlayTarget::Kind::Text : PlayTarget::Kind::Path, .name = line.Word()};
    std::string number; // "[3]", right behind a path or a word of its own behind a text
    // The search begins behind the first character, so the name can't become empty here. In a text
    // a bracket belongs to the words that are shown.
    if (const std::size_t bracket = target.name.find('[', 1); !isText && bracket != std::string::npos) {
        number = target.name.substr(bracket);
        target.name.resize(bracket);
    } else if (!line.QuoteFollows() && line.Peek().starts_with('[')) {
        number = line.Word();
    }
    if (!number.empty()) {
        // A missing end bracket, no digits or a zero all leave a number below 1, and so share one
        // message.
        if (number.ends_with(']'))
            target.number = NumberFromText<int>(number.substr(1, number.size() - 2)).value_or(0);
        if (target.number < 1) WordLine::Fail(number, "is no number such as [1]");
    }
    if (line.Take("at")) target.at = ReadPair(line);
    return target;
}

void End(WordLine& line) {
    if (!line.IsOver()) WordLine::Fail(line.Word(), "is too much");
}

Key ReadKey(WordLine& line) {
    const std::string& name = line.Word();
    const auto* const key = Reflect::FindEnumeration(typeid(Key))->Find(name);
    if (!key) WordLine::Fail(name, "is no key");
    return static_cast<Key>(key->number);
}

PlayStep ReadWait(WordLine& line) {
    if (line.IsOver()) return {.verb = Verb::Join};
    if (line.NumberFollows()) return {.verb = Verb::Pause, .seconds = ReadSeconds(line)};
    // With nothing behind them "log" and "gone" are names of widgets: "wait log" waits until a
    // widget called log is seen.
    if (line.Left() > 1 && line.Take("log")) return {.verb = Verb::Log, .text = line.Word()};
    const bool isMissed = line.Left() > 1 && line.Take("gone");
    return {.verb = isMissed ? Verb::Miss : Verb::See, .target = ReadTarget(line)};
}

PlayStep ReadDrag(WordLine& line) {
    PlayStep step{.verb = Verb::Drag, .target = ReadTarget(line)};
    if (line.Take("to"))
        step.goal = ReadTarget(line);
    else if (line.Take("by"))
        step.way = ReadPair(line);
    else
        throw std::runtime_error("a drag goes \"to\" a widget or \"by\" a way");
    step.seconds = line.IsOver() ? kDragSeconds : ReadSeconds(line);
    return step;
}

// The fields of a step are filled in the order in which they are written here.
PlayStep ReadStep(WordLine& line) {
    const std::string& verb = line.Word();
    if (verb == "tap") return {.verb = Verb::Tap, .target = ReadTarget(line)};
    if (verb == "hold") return {.verb = Verb::Hold, .target = ReadTarget(line), .seconds = ReadSeconds(line)};
    if (verb == "drag") return ReadDrag(line);
    if (verb == "stick")
        return {.verb = Verb::Stick,
                .target = ReadTarget(line),
                .way = ReadPair(line),
                .seconds = ReadSeconds(line)};
    // One word that is left is the text, as in "type hello", and goes to the field that is
    // selected by then. With more words the target comes first.
    if (verb == "type")
        return {.verb = Verb::Type,
                .target = line.Left() > 1 ? std::optional(ReadTarget(line)) : std::nullopt,
                .text = line.Word()};
    if (verb == "key")
        return {.verb = Verb::Key, .key = ReadKey(line), .seconds = line.IsOver() ? 0 : ReadSeconds(line)};
    if (verb == "wait") return ReadWait(line);
    if (verb == "picture") return {.verb = Verb::Picture, .text = line.Word()};
    if (verb == "quit") return {.verb = Verb::Quit};
    WordLine::Fail(verb, "is no step");
}

} // namespace

PlayTarget PlayTarget::Read(std::string_view text) {
    WordLine line(text);
    PlayTarget target = ReadTarget(line);
    End(line);
    return target;
}

std::optional<PlayStep> PlayStep::Read(std::string_view text) {
    WordLine line(text);
    if (line.IsOver()) return std::nullopt;
    // Both endings go before the step is read, because its readers ask how many words are left and
    // whether the line is over. "tap Play within 5 &" leaves "tap Play" to ReadStep.
    const bool isBeside = line.CutOff("&", 0).has_value();
    std::optional<WordLine> limit = line.CutOff("within", 1);
    PlayStep step = ReadStep(line);
    End(line);
    step.isBeside = isBeside;
    if (limit) step.limit = ReadSeconds(*limit);
    return step;
}

} // namespace Engine
