#pragma once

#include <string>

#include "engine/scene/Object.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/shop/offers/PopUpBase.h"

namespace Client::UI::PopUpBox {

class PopUpWindowPresenter : public PanelPresenter {
public:
    // Creates the content with the layout UI/PopUpBox/NAME, below the window's own controls. A name without
    // content is logged and gives none.
    Engine::Ref<PopUpBase> CreateContent(const std::string& name);
    const Engine::Ref<Engine::Object>& IconParent() const { return iconParent; }

    void OnBackClick() { Send("close"); }

private:
    Engine::Ref<Engine::Object> iconParent;
};

} // namespace Client::UI::PopUpBox
