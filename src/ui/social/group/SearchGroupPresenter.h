#pragma once

#include <string>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/TextInput.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::ArmyGroup {

class SearchGroupPresenter : public PanelPresenter {
public:
    void Initialize() override { GreySearch(true); }
    void ShowGroups(bool hasAny);
    void Clear(); // as when the screen is opened

    void OnEndEdit(const std::string& text);
    void OnSearchClick();
    void OnClearClick();

private:
    void GreySearch(bool grey);

    Engine::Ref<Engine::Object> closeBtnObj; // clears the name
    Engine::Ref<Engine::Object> parent;      // of the list
    Engine::Ref<Engine::TextInput> iptField;
    Engine::Ref<Engine::Image> searchImg;
    Engine::Ref<Engine::Object> noGroupObj; // nothing was found
};

} // namespace Client::UI::ArmyGroup
