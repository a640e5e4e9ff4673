#pragma once

#include <string>

#include "engine/scene/Object.h"
#include "ui/community/popup/PopUpBase.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::PopUpBox {

class PopUpWindowPresenter : public PanelPresenter {
public:
    // From the layout UI/PopUpBox/NAME, below the window's own controls. None, and a line in the log, for a
    // name that no content has.
    Engine::Ref<PopUpBase> CreateContent(const std::string& name);
    const Engine::Ref<Engine::Object>& IconParent() const { return iconParent; }

    void OnBackClick() { Send("close"); }

private:
    Engine::Ref<Engine::Object> iconParent;
};

} // namespace Client::UI::PopUpBox
