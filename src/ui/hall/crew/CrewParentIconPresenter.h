/*
 * Switches a list row between its title and its parent for cards, showing exactly one of them, and
 * sizes the background to what the controller computed.
 */
#pragma once

#include "engine/ui/Rectangle.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Crew {

class CrewParentIconPresenter : public PanelPresenter {
public:
    void Show(const Engine::Vector2& size, bool isTitle) {
        bgRect->SetSize(size);
        titleObj->SetActive(isTitle);
        iconParentObj->SetActive(!isTitle);
    }
    const Engine::Ref<Engine::Object>& IconParent() const { return iconParentObj; }

private:
    Engine::Ref<Engine::Rectangle> bgRect;
    Engine::Ref<Engine::Object> titleObj, iconParentObj;
};

} // namespace Client::UI::Crew
