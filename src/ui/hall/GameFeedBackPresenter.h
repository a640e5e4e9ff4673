#pragma once

#include <cstdint>
#include <vector>

#include "engine/ui/TextInput.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Feedback {

class GameFeedBackPresenter : public PanelPresenter {
public:
    void Reset(); // no topic, no text

    void OnQuesitionClick(std::int32_t index);
    void OnCloseClick() { Send("close"); }
    void OnSubMitClick();

private:
    std::vector<Engine::Ref<Engine::Object>> selectObjArr; // the mark of each topic
    Engine::Ref<Engine::TextInput> iptField;
    std::int32_t selectIndex = -1;
};

} // namespace Client::UI::Feedback
