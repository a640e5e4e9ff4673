/*
 * Builds the buttons of a row and finds out which one was pressed. AddButton writes a number into
 * the name of each copy, and PressedNumber parses the name of the selected object, so renaming a
 * button breaks its link to the level or decoration.
 */
#include "ui/player/screenshot/ScreenShotRowPresenter.h"

#include "engine/core/Format.h"
#include "engine/core/NumberFromText.h"
#include "engine/scene/World.h"
#include "engine/templates/Template.h"
#include "engine/ui/TouchInput.h"
#include "ui/helpers/ClientExtensions.h"

namespace Client::UI::ScreenShot {

void ScreenShotRowPresenter::AddButton(const Node& original, const Node& parent, std::int32_t number,
                                       const std::string& text) {
    const Node button = Engine::Instantiate(original, parent);
    ClientExtensions::ResetUI(button);
    button->SetActive(true);
    button->SetName(std::to_string(number));
    button->ChildByName("Text")->Get<Engine::Text>()->SetText(text);
}

void ScreenShotRowPresenter::AddLevel(std::int32_t index) {
    // The player reads levels from 1, the handlers count from 0: index 2 is named "2" but shows
    // "3".
    AddButton(levelButton, levelLayout, index, std::to_string(index + 1));
}

void ScreenShotRowPresenter::AddDecoration(std::size_t place, std::int32_t itemId) {
    AddButton(decorationButton, decorationLayout, itemId, Engine::Format("D:{0}", place));
}

std::int32_t ScreenShotRowPresenter::PressedNumber() const {
    const Node pressed = GetWorld().Part<Engine::TouchInput>().Selected();
    // No selection, or a name that isn't a number, gives 0: the first level, or for decorations no
    // change of paint.
    return pressed ? Engine::NumberFromText<std::int32_t>(pressed->Name()).value_or(0) : 0;
}

} // namespace Client::UI::ScreenShot
