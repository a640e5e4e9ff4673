#pragma once

#include <string_view>

#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI {

class TipsUIPresenter : public PanelPresenter {
public:
    void ShowTips(std::string_view text);

private:
    Engine::Ref<Engine::Object> tipsObj;
    Engine::Ref<Engine::Text> tipsTxt;
};

} // namespace Client::UI
