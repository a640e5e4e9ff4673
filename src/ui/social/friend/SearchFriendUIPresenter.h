#pragma once

#include <string>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/TextInput.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Friend {

class SearchFriendUIPresenter : public PanelPresenter {
public:
    void ShowNothing(); // as before the first search
    void ShowFailure();
    void ShowResults(bool hasSome);

    void OnEditEnd();
    void OnClearClick();
    void OnSearchClick();

private:
    Engine::Ref<Engine::TextInput> iptFile;
    Engine::Ref<Engine::Object> scrllObj;    // the list
    Engine::Ref<Engine::Object> iconParent;  // the list with everything around it
    Engine::Ref<Engine::Object> nobodyObj;   // instead of an empty list
    Engine::Ref<Engine::Object> noSearchObj; // in place of all that when a search failed
    Engine::Ref<Engine::Object> closeObj;    // empties the input
    Engine::Ref<Engine::Image> searchImg;
};

} // namespace Client::UI::Friend
