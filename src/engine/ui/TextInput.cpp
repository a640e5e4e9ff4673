/*
 * Edits a string through a caret and a mark, both counted in characters, while the string itself
 * is UTF-8 bytes; Places converts between the two. Typed text and editing keys end in Replace,
 * which moves the caret and then calls SetText, and that updates the label and tells the handlers.
 * Focus belongs to the world's TouchInput, which sends the typing here. Each late frame places the
 * caret from the label's layout, so the label must show one character for each one in the text.
 */
#include "engine/ui/TextInput.h"

#include <algorithm>
#include <cmath>

#include "engine/core/EngineLog.h"
#include "engine/core/Text.h"
#include "engine/device/Device.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Interface.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "engine/ui/TouchInput.h"

namespace Engine {

namespace {

// The bytes at which the characters begin, and the end.
std::vector<std::size_t> Places(std::string_view utf8) {
    // Holds one entry more than there are characters, so the end of a range can be looked up too:
    // "aé" gives 0, 1, 3.
    std::vector<std::size_t> places{0};
    for (std::size_t at = 0; at < utf8.size(); places.push_back(at))
        NextCharacter(utf8, at);
    return places;
}

std::size_t LineOf(const TextLayout& lines, std::size_t character) {
    // Finds the first line that begins after the character and steps back one. With lines
    // beginning at 0 and 5, character 4 is on the first and 5 on the second. There must be a line
    // that begins at or before the character, or the subtraction wraps.
    const auto next = std::ranges::upper_bound(lines.Lines(), static_cast<int>(character), {},
                                               &TextLayout::Line::firstCharacter);
    return static_cast<std::size_t>(next - lines.Lines().begin()) - 1;
}

// The middle of the edge before a character, from the upper left corner of the lines.
Vector2 PlaceBefore(const TextLayout& lines, std::size_t character) {
    const TextLayout::Line& line = lines.Lines()[LineOf(lines, character)];
    const bool isFirst = character == static_cast<std::size_t>(line.firstCharacter);
    // Uses the right edge of the character before, so the place after the last character works
    // too. At the beginning of a line that character would be on the line above.
    return {isFirst ? line.box.x : lines.Boxes()[character - 1].Right(), line.box.Center().y};
}

} // namespace

void TextInput::SetText(std::string_view value) {
    if (text == value) return;
    text = value;
    // Places counted in the old text may lie beyond the end of the new one, and Show and the
    // handlers come next.
    caretAt = std::min(caretAt, CountCharacters(text));
    markAt = std::min(markAt, CountCharacters(text));
    Show();
    if (telling) return; // the outer call sees that the text has changed
    telling = true;
    // Handlers that keep changing the text would go on for ever.
    constexpr int kMostRounds = 8;
    std::string told;
    // If a handler turns "ab" into "a", the inner call only stores and shows it; the second round
    // then tells "a" and the loop ends. Handlers get the copy, which stays as it is while they
    // change the text.
    for (int round = 0; round < kMostRounds && (round == 0 || told != text); ++round) {
        told = text;
        changed.Raise(*this, told);
    }
    telling = false;
}

void TextInput::SetMasked(bool on) {
    masked = on;
    Show();
}

// --- Typing ---

bool TextInput::IsFocused() const { return GetWorld().Part<TouchInput>().Selected() == GetObject(); }

void TextInput::Focus() {
    GetWorld().Part<TouchInput>().Select(GetObject());
    MoveCaret(CountCharacters(text), false);
}

void TextInput::FinishEditing() { finished.Raise(*this, text); }

void TextInput::OnPointerDown(const Pointer& pointer) {
    Control::OnPointerDown(pointer);
    // The caret goes to the end of a text; a number is marked, so that typing replaces it.
    Type(content == Content::Digits ? Key::MarkAll : Key::End, false);
}

TextInput::Range TextInput::Marked() const { return {std::min(caretAt, markAt), std::max(caretAt, markAt)}; }

bool TextInput::Fits(char32_t letter) const {
    if (letter == '\n' && multiline) return true;
    if (letter < 0x20 || letter == 0x7F) return false;
    switch (content) {
    case Content::Digits: return letter >= '0' && letter <= '9';
    case Content::Name: return letter != ' ' && letter != 0x3000;
    case Content::Any: break;
    }
    return true;
}

void TextInput::Type(std::string_view typed) {
    if (!IsUsable()) return;
    const Range old = Marked();
    // Marked characters are about to go, so they make room: with a limit of 10, 8 characters and 3
    // of them marked, 5 more fit.
    const auto most = static_cast<std::size_t>(limit), left = CountCharacters(text) - (old.to - old.from);
    // The inner min keeps the unsigned difference from wrapping when the text is already over the
    // limit. Without a limit the byte count is enough, as no text has more characters than bytes.
    std::size_t room = limit > 0 ? most - std::min(most, left) : typed.size();
    std::string taken;
    for (std::size_t at = 0; at < typed.size() && room > 0;) {
        const std::size_t start = at;
        // A refused character is skipped without using up room, so "1a2" typed into a digits field
        // gives "12".
        if (!Fits(NextCharacter(typed, at))) continue;
        taken += typed.substr(start, at - start);
        --room;
    }
    // If nothing was accepted, the marked text stays.
    if (!taken.empty()) Replace(old, taken);
}

void TextInput::Type(Key key, bool withShift) {
    if (!IsUsable()) return;
    const auto [from, to] = Marked();
    const bool isMarked = from < to;
    const std::size_t last = CountCharacters(text);
    switch (key) {
    // With nothing marked, the range grows by the character before the caret; at the very
    // beginning it stays empty.
    case Key::Backspace: Replace({isMarked || from == 0 ? from : from - 1, to}, ""); break;
    case Key::Delete: Replace({from, isMarked || to == last ? to : to + 1}, ""); break;
    case Key::Left:
        // Without shift, a marked range collapses to its beginning instead of moving the caret one
        // further.
        MoveCaret(isMarked && !withShift ? from : caretAt - std::min<std::size_t>(caretAt, 1), withShift);
        break;
    case Key::Right: MoveCaret(isMarked && !withShift ? to : std::min(caretAt + 1, last), withShift); break;
    case Key::Up: MoveCaret(OnOtherLine(-1), withShift); break;
    case Key::Down: MoveCaret(OnOtherLine(1), withShift); break;
    case Key::Home: MoveCaret(0, withShift); break;
    case Key::End: MoveCaret(last, withShift); break;
    case Key::MarkAll:
        MoveCaret(0, false);
        MoveCaret(last, true);
        break;
    case Key::Copy: CopyMarked(); break;
    case Key::Cut:
        CopyMarked();
        // Masked text isn't copied, so cutting it would lose it.
        if (!masked) Replace({from, to}, "");
        break;
    case Key::Paste: Type(Device::Current().Clipboard()); break;
    case Key::Tab: GoToNextField(withShift); break;
    case Key::Enter:
        if (multiline) return Type("\n");
        // Selecting nothing makes TouchInput call FinishEditing on this field. The branch below
        // keeps the selection and so has to call it itself.
        if (entered.IsEmpty()) return GetWorld().Part<TouchInput>().Select(nullptr);
        FinishEditing();
        entered.Raise(*this, text);
        break;
    default: break;
    }
}

void TextInput::Replace(const Range& old, std::string_view with) {
    const std::vector<std::size_t> places = Places(text);
    // The caret moves before SetText, so that handlers of the change already find it behind the
    // inserted text.
    MoveCaret(old.from + CountCharacters(with), false);
    SetText(std::string(text).replace(places[old.from], places[old.to] - places[old.from], with));
}

void TextInput::MoveCaret(std::size_t to, bool marks) {
    caretAt = to;
    if (!marks) markAt = to;
}

void TextInput::CopyMarked() const {
    const std::vector<std::size_t> places = Places(text);
    const auto [from, to] = Marked();
    if (from < to && !masked)
        Device::Current().SetClipboard(
            std::string_view(text).substr(places[from], places[to] - places[from]));
}

// Selects the next field in this window, or the first one after the last. Its text is marked, so that typing
// replaces it.
void TextInput::GoToNextField(bool back) {
    const Ref<Canvas> window = Canvas::Of(*GetObject());
    if (!window) return;
    std::vector<Ref<TextInput>> fields = window->GetObject()->GetAllInChildren<TextInput>();
    std::erase_if(fields, [this](const Ref<TextInput>& field) {
        const Rectangle& place = Rectangle::Need(*field->GetObject());
        const Ref<Graphic> top = GetWorld().Part<Interface>().Hit(place.LocalToScreen(place.Area().Center()));
        // A field counts as reached only if the topmost graphic at its middle belongs to it, which
        // leaves out fields covered by something else.
        const bool isReached = top && top->GetObject()->IsChildOf(*field->GetObject());
        // This field stays in the list whatever its state, since the search below relies on
        // finding it. If it is the only one, it is selected again.
        return field.Get() != this && (!field->IsUsable() || !isReached);
    });
    if (back) std::ranges::reverse(fields);
    const auto self = std::ranges::find(fields, this, &Ref<TextInput>::Get);
    const Ref<TextInput> next = self + 1 == fields.end() ? fields.front() : *(self + 1);
    next->Focus();
    next->Type(Key::MarkAll, false);
}

// --- Looks ---

void TextInput::OnCreate() {
    caretAt = CountCharacters(text);
    // Tags must appear as they were typed, or the label's boxes would no longer match the
    // characters of the text.
    if (label) label->SetMarkup(false);
    Show();
}

void TextInput::Show() {
    if (label) label->SetText(masked ? std::string(CountCharacters(text), '*') : text);
    if (hint) hint->GetObject()->SetActive(text.empty());
}

// The character on the line above or below that is nearest to the caret.
std::size_t TextInput::OnOtherLine(int way) const {
    if (!label) return caretAt;
    const TextLayout& lines = label->Lines();
    const std::vector<TextLayout::Line>& all = lines.Lines();
    const std::size_t line = LineOf(lines, caretAt) + static_cast<std::size_t>(way); // wraps below 0
    // Up from the first line goes to the beginning of the text, down from the last one to its end.
    if (line >= all.size()) return way < 0 ? 0 : CountCharacters(text);
    const auto distance = [&, x = PlaceBefore(lines, caretAt).x](std::size_t character) {
        return std::abs(PlaceBefore(lines, character).x - x);
    };
    auto nearest = static_cast<std::size_t>(all[line].firstCharacter);
    // Distances shrink and then grow along a line, so the walk can stop at the first character
    // that is no nearer.
    while (nearest < CountCharacters(text) && LineOf(lines, nearest + 1) == line &&
           distance(nearest + 1) < distance(nearest))
        ++nearest;
    return nearest;
}

void TextInput::OnLateFrame() {
    if (!caret) return;
    const bool isFocused = IsFocused();
    // Shown for half of every second and hidden for the other half.
    caret->GetObject()->SetActive(isFocused && ToInteger(GetWorld().RealTime() * 2) % 2 == 0);
    if (!label) return;
    const auto [from, to] = Marked();
    label->Light(from, isFocused ? to : from);
    const Ref<Object> view = label->GetObject()->Parent();
    Rectangle& lines = label->GetRectangle();
    const bool canMove = view && view->Get<Mask>();
    if (!isFocused) {
        if (canMove && lines.AnchoredPosition().x != 0)
            lines.SetAnchoredPosition({0, lines.AnchoredPosition().y});
        return;
    }
    Rectangle& place = caret->GetRectangle();
    const Vector3 at(label->LinesCorner() + PlaceBefore(label->Lines(), caretAt), 0);
    place.GetObject()->SetLocalPosition(at);
    if (!canMove) return;
    // A line that is longer than its field moves along, so that the caret stays in sight.
    const float caretX = at.x - lines.Area().x, room = lines.Width() - place.Width();
    const Vector2 moved = lines.AnchoredPosition();
    // Keeps caretX plus the shift between 0 and room, changing the shift only as far as needed.
    // With a room of 100, a caret at 130 shifts the line to -30; going back to 20 shifts it to
    // -20. The inner max keeps the bounds in order if the caret is wider than the field, and the
    // outer min stops the line from moving right of its resting place.
    lines.SetAnchoredPosition(
        {std::min(std::clamp(moved.x, -caretX, std::max(room - caretX, -caretX)), 0.0f), moved.y});
}

} // namespace Engine
