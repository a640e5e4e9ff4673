#include "engine/ui/TextInput.h"

#include <algorithm>

#include "engine/core/EngineLog.h"
#include "engine/core/Text.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "engine/ui/TouchInput.h"

namespace Engine {

namespace {

// Where each character begins, and the end.
std::vector<std::size_t> Places(std::string_view utf8) {
    std::vector<std::size_t> places{0};
    for (std::size_t at = 0; at < utf8.size(); places.push_back(at))
        NextCharacter(utf8, at);
    return places;
}

} // namespace

void TextInput::SetText(std::string_view value) {
    if (text == value) return;
    text = value;
    caretAt = std::min(caretAt, CountCharacters(text));
    Show();
    if (telling) return; // the outer call sees that the text has changed
    telling = true;
    // Handlers that never agree would go on for ever.
    constexpr int kMostRounds = 8;
    std::string told;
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
    caretAt = CountCharacters(text);
}

void TextInput::FinishEditing() { finished.Raise(*this, text); }

bool TextInput::Fits(char32_t letter) const {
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
    const std::vector<std::size_t> places = Places(text);
    const std::size_t place = std::min(caretAt, places.size() - 1);
    std::size_t room = limit > 0
                           ? static_cast<std::size_t>(limit) - std::min<std::size_t>(limit, places.size() - 1)
                           : typed.size();
    std::string taken;
    std::size_t count = 0;
    for (std::size_t at = 0; at < typed.size() && room > 0;) {
        const std::size_t start = at;
        if (!Fits(NextCharacter(typed, at))) continue;
        taken += typed.substr(start, at - start);
        ++count;
        --room;
    }
    Put(std::string(text).insert(places[place], taken), place + count);
}

void TextInput::Type(Key key) {
    if (!IsUsable()) return;
    const std::vector<std::size_t> places = Places(text);
    const std::size_t last = places.size() - 1, place = std::min(caretAt, last);
    const auto erase = [&](std::size_t character) {
        Put(std::string(text).erase(places[character], places[character + 1] - places[character]), character);
    };
    switch (key) {
    case Key::Backspace:
        if (place > 0) erase(place - 1);
        break;
    case Key::Delete:
        if (place < last) erase(place);
        break;
    case Key::Left: caretAt = place > 0 ? place - 1 : 0; break;
    case Key::Right: caretAt = std::min(place + 1, last); break;
    case Key::Home: caretAt = 0; break;
    case Key::End: caretAt = last; break;
    case Key::Enter: GetWorld().Part<TouchInput>().Select(nullptr); break;
    default: break;
    }
}

void TextInput::Put(std::string newText, std::size_t newCaret) {
    caretAt = newCaret;
    SetText(newText);
}

// --- Looks ---

void TextInput::OnCreate() {
    caretAt = CountCharacters(text);
    if (label) label->SetMarkup(false);
    Show();
}

void TextInput::Show() {
    if (label) label->SetText(masked ? std::string(CountCharacters(text), '*') : text);
    if (hint) hint->GetObject()->SetActive(text.empty());
}

void TextInput::OnLateFrame() {
    if (!caret) return;
    const bool isFocused = IsFocused();
    caret->GetObject()->SetActive(isFocused && ToInteger(GetWorld().RealTime() * 2) % 2 == 0);
    if (!label) return;
    const Ref<Object> view = label->GetObject()->Parent();
    Rectangle& lines = label->GetRectangle();
    const bool canMove = view && view->Get<Mask>();
    if (!isFocused) {
        if (canMove && lines.AnchoredPosition().x != 0)
            lines.SetAnchoredPosition({0, lines.AnchoredPosition().y});
        return;
    }
    const std::vector<Rect>& boxes = label->Lines().Boxes();
    const Vector2 corner = label->LinesCorner();
    const bool follows = caretAt > 0 && caretAt <= boxes.size();
    Rectangle& place = caret->GetRectangle();
    Vector3 at(corner.x, place.LocalPosition().y, 0);
    if (!boxes.empty()) {
        const Rect& box = follows ? boxes[caretAt - 1] : boxes[0];
        at.x += follows ? box.Right() : box.x;
        at.y = corner.y + box.Center().y;
    }
    place.GetObject()->SetLocalPosition(at);
    if (!canMove) return;
    // A line that is longer than its field moves along, so that the caret stays in sight.
    const float caretX = at.x - lines.Area().x, room = lines.Width() - place.Width();
    const Vector2 moved = lines.AnchoredPosition();
    lines.SetAnchoredPosition(
        {std::min(std::clamp(moved.x, -caretX, std::max(room - caretX, -caretX)), 0.0f), moved.y});
}

} // namespace Engine
