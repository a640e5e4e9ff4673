/*
 * Keeps the options and the index of the chosen one, and builds a fresh copy of the row for each
 * option whenever the list opens. A tap on a copy closes the list and then chooses its option. New
 * options close the list as well, because the copies hold indexes into the old ones.
 */
#include "engine/ui/DropDown.h"

#include <algorithm>

#include "engine/scene/World.h"
#include "engine/templates/Template.h"
#include "engine/ui/ClickSound.h"
#include "engine/ui/Phrases.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "engine/ui/TouchInput.h"

namespace Engine {

void DropDown::OnCreate() {
    if (row) row->SetActive(false);
    if (list) list->SetActive(false);
    Show();
}

void DropDown::OnDisable() {
    Control::OnDisable();
    Open(false);
}

void DropDown::SetOptions(std::vector<std::string> texts) {
    options = std::move(texts);
    Open(false);
    Show();
}

void DropDown::AddOptions(const std::vector<std::string>& texts) {
    std::vector<std::string> all = options;
    all.insert(all.end(), texts.begin(), texts.end());
    SetOptions(std::move(all));
}

void DropDown::Show() {
    // Without options both bounds are -1. With three, 7 becomes 2, and a -1 left from an empty
    // list becomes 0.
    chosen = std::clamp(chosen, options.empty() ? -1 : 0, static_cast<int>(options.size()) - 1);
    if (caption) caption->SetText(Phrases::Get(ChosenText()));
}

const std::string& DropDown::ChosenText() const {
    static const std::string nothing;
    return chosen < 0 ? nothing : options.at(static_cast<std::size_t>(chosen));
}

void DropDown::Choose(int option) {
    const int before = chosen;
    chosen = option;
    Show();
    // Compares after Show has clamped: with three options and 2 chosen, Choose(9) raises nothing.
    if (chosen != before) changed.Raise(*this, chosen);
}

bool DropDown::IsOpen() const { return list && list->IsActive(); }

void DropDown::Open(bool on) {
    if (!list || !row || on == list->IsActive()) return;
    for (const Ref<Object>& old : rows)
        if (old) old->Destroy();
    rows.clear();
    list->SetActive(on);
    for (int i = 0; on && i < static_cast<int>(options.size()); ++i) {
        const Ref<Object> made = Instantiate(row, row->Parent());
        rows.push_back(made);
        made->SetActive(true);
        if (const Ref<Text> text = made->GetInChildren<Text>(true))
            text->SetText(Phrases::Get(options[static_cast<std::size_t>(i)]));
        if (const Ref<Button> button = made->Get<Button>())
            button->click.Add(Ref<Component>(this), [this, i] {
                // Destroys the button whose click is being raised. Event::Raise runs a copy of
                // this handler, so the captured index is still there for Choose.
                Open(false);
                Choose(i);
            });
    }
}

void DropDown::OnPointerClick(const Pointer&) {
    if (!IsUsable()) return;
    ClickSound::PlayFor(*this);
    Open(!IsOpen());
}

// A press elsewhere closes the list.
void DropDown::OnFrame() {
    const TouchInput& input = GetWorld().Part<TouchInput>();
    if (!IsOpen() || !input.PointerWentDown()) return;
    const Rectangle *place = Rectangle::Of(*GetObject()), *area = Rectangle::Of(*list);
    // A press on the drop-down itself is left to OnPointerClick. If the list closed here, that
    // click would find it closed and open it again.
    if (place && place->ContainsPixel(input.PointerPosition())) return;
    if (!area || !area->ContainsPixel(input.PointerPosition())) Open(false);
}

} // namespace Engine
