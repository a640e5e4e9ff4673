#include "engine/play/PlayStep.h"

#include <algorithm>
#include <cmath>
#include <deque>
#include <stdexcept>

#include "engine/core/NumberFromText.h"
#include "engine/reflect/Registry.h"

namespace Engine {

namespace {

using Verb = PlayStep::Verb;

constexpr float kDragSeconds = 0.3f;
constexpr std::string_view kBlanks = " \t\r";

std::optional<float> ToNumber(std::string_view text) {
    const std::optional<float> number = NumberFromText<float>(text);
    return number && std::isfinite(*number) ? number : std::nullopt;
}

std::optional<Vector2> ToPair(std::string_view text) {
    const std::size_t comma = text.find(',');
    if (comma == std::string_view::npos) return std::nullopt;
    const auto x = ToNumber(text.substr(0, comma)), y = ToNumber(text.substr(comma + 1));
    return x && y ? std::optional(Vector2(*x, *y)) : std::nullopt;
}

// The words of a line, taken from the front.
class Words {
public:
    explicit Words(std::string_view line) {
        for (;;) {
            line.remove_prefix(std::min(line.find_first_not_of(kBlanks), line.size()));
            if (line.empty() || line.front() == '#') return;
            words.push_back(line.front() == '"' ? CutQuoted(line) : CutBare(line));
        }
    }

    std::size_t Count() const { return words.size(); }
    bool AtNumber() const { return AtBare() && ToNumber(words.front().text); }
    bool Skip(std::string_view word) {
        if (!AtBare() || words.front().text != word) return false;
        words.pop_front();
        return true;
    }
    bool SkipLast(std::string_view word) {
        if (words.empty() || words.back().isQuoted || words.back().text != word) return false;
        words.pop_back();
        return true;
    }
    // Of "within 60" at the end.
    std::optional<float> Limit() {
        if (Count() < 2 || words[Count() - 2].isQuoted || words[Count() - 2].text != "within") return {};
        const float limit = ToSeconds(words.back().text);
        words.resize(Count() - 2);
        return limit;
    }

    std::string Text(const char* what) {
        if (words.empty()) throw std::invalid_argument(std::string(what) + " is missing");
        std::string text = std::move(words.front().text);
        words.pop_front();
        return text;
    }
    float Seconds() { return ToSeconds(Text("the time")); }
    Vector2 Pair() {
        const std::string text = Text("a pair such as 0.5,1");
        if (const auto pair = ToPair(text)) return *pair;
        throw std::invalid_argument("'" + text + "' is no pair such as 0.5,1");
    }
    PlayTarget Target() {
        if (AtBare() && ToPair(words.front().text)) return {.at = Pair()};
        PlayTarget target{.kind = AtBare() ? PlayTarget::Kind::Path : PlayTarget::Kind::Text};
        target.name = Text("the widget");
        if (AtBare() && words.front().text.starts_with('[')) {
            const std::string text = Text("");
            if (text.ends_with(']'))
                target.number = NumberFromText<int>(text.substr(1, text.size() - 2)).value_or(0);
            if (target.number < 1) throw std::invalid_argument("'" + text + "' is no number such as [1]");
        }
        if (Skip("at")) target.at = Pair();
        return target;
    }
    void End() const {
        if (!words.empty()) throw std::invalid_argument("'" + words.front().text + "' is too much");
    }

private:
    struct Word {
        std::string text;
        bool isQuoted = false;
    };

    bool AtBare() const { return !words.empty() && !words.front().isQuoted; }

    static float ToSeconds(const std::string& text) {
        const float seconds = ToNumber(text).value_or(-1);
        if (seconds < 0) throw std::invalid_argument("'" + text + "' is no time in seconds");
        return seconds;
    }
    static Word CutBare(std::string_view& line) {
        const Word word{
            std::string(line.substr(0, std::min(line.find_first_of(kBlanks), line.find('[', 1))))};
        line.remove_prefix(word.text.size());
        return word;
    }
    static Word CutQuoted(std::string_view& line) {
        Word word{.isQuoted = true};
        for (std::size_t i = 1; i < line.size(); ++i) {
            if (line[i] == '"') {
                line.remove_prefix(i + 1);
                return word;
            }
            const bool isEscaped = line[i] == '\\' && i + 1 < line.size();
            if (isEscaped) ++i;
            word.text += isEscaped && line[i] == 'n' ? '\n' : line[i];
        }
        throw std::invalid_argument("a text doesn't end");
    }

    std::deque<Word> words;
};

Key ToKey(const std::string& name) {
    const auto* const key = Reflect::FindEnumeration(typeid(Key))->Find(name);
    if (!key) throw std::invalid_argument("there is no key '" + name + "'");
    return static_cast<Key>(key->number);
}

PlayStep ReadWait(Words& words) {
    if (words.Count() == 0) return {.verb = Verb::Join};
    if (words.AtNumber()) return {.verb = Verb::Pause, .seconds = words.Seconds()};
    if (words.Count() > 1 && words.Skip("log")) return {.verb = Verb::Log, .text = words.Text("")};
    const bool isMissed = words.Count() > 1 && words.Skip("gone");
    return {.verb = isMissed ? Verb::Miss : Verb::See, .target = words.Target()};
}

PlayStep ReadDrag(Words& words) {
    PlayStep step{.verb = Verb::Drag, .target = words.Target()};
    if (words.Skip("to"))
        step.goal = words.Target();
    else if (words.Skip("by"))
        step.way = words.Pair();
    else
        throw std::invalid_argument("a drag goes 'to' a widget or 'by' a way");
    step.seconds = words.Count() > 0 ? words.Seconds() : kDragSeconds;
    return step;
}

// The fields of a step are filled in the order in which they are written here.
PlayStep ReadStep(Words& words) {
    const std::string verb = words.Text("the step");
    if (verb == "tap") return {.verb = Verb::Tap, .target = words.Target()};
    if (verb == "hold") return {.verb = Verb::Hold, .target = words.Target(), .seconds = words.Seconds()};
    if (verb == "drag") return ReadDrag(words);
    if (verb == "stick")
        return {
            .verb = Verb::Stick, .target = words.Target(), .way = words.Pair(), .seconds = words.Seconds()};
    if (verb == "type")
        return {.verb = Verb::Type,
                .target = words.Count() > 1 ? std::optional(words.Target()) : std::nullopt,
                .text = words.Text("the text")};
    if (verb == "key")
        return {.verb = Verb::Key,
                .key = ToKey(words.Text("the key")),
                .seconds = words.Count() > 0 ? words.Seconds() : 0};
    if (verb == "wait") return ReadWait(words);
    if (verb == "picture") return {.verb = Verb::Picture, .text = words.Text("the file")};
    if (verb == "quit") return {.verb = Verb::Quit};
    throw std::invalid_argument("there is no step '" + verb + "'");
}

} // namespace

PlayTarget PlayTarget::Read(std::string_view text) {
    Words words(text);
    PlayTarget target = words.Target();
    words.End();
    return target;
}

std::optional<PlayStep> PlayStep::Read(std::string_view line) {
    Words words(line);
    if (words.Count() == 0) return std::nullopt;
    const bool isBeside = words.SkipLast("&");
    const std::optional<float> limit = words.Limit();
    PlayStep step = ReadStep(words);
    words.End();
    step.isBeside = isBeside;
    step.limit = limit.value_or(step.limit);
    return step;
}

} // namespace Engine
