/*
 * The view of one tank's row, which reports a press as a command with a number: the level's index
 * from 0, or the decoration's item id. The click handlers get no argument, so they rely on the
 * touch input still holding the pressed button as its selection.
 */
#pragma once

#include <cstddef>
#include <cstdint>
#include <string>

#include "engine/scene/Object.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::ScreenShot {

class ScreenShotRowPresenter : public PanelPresenter {
public:
    void SetName(const std::string& name) { tankNameText->SetText(name); }
    void AddLevel(std::int32_t index);
    void AddDecoration(std::size_t place, std::int32_t itemId);

    void OnLevelButtonClick() { Send("clickLevel", PressedNumber()); }
    void OnDecorationButtonClick() { Send("decoration", PressedNumber()); }

private:
    using Node = Engine::Ref<Engine::Object>;

    static void AddButton(const Node& original, const Node& parent, std::int32_t number,
                          const std::string& text);
    std::int32_t PressedNumber() const; // buttons are named by their numbers

    Engine::Ref<Engine::Text> tankNameText;
    Node levelButton, decorationButton, levelLayout, decorationLayout;
};

} // namespace Client::UI::ScreenShot
