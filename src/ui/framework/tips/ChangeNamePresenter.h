#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Common {

class ChangeNamePresenter : public PanelPresenter {
public:
    void ShowChangeNamePanel(const std::string& currentName, const std::string& title,
                             const std::string& descripe, std::int32_t costItemId, std::int32_t costValue,
                             std::function<void(const std::string&)> sureCallBack);
    void CloseChangeNamePanel();

    void OnclikSure();

private:
    Engine::Ref<Engine::Text> titleTxt, descripeTxt, currentNameTxt, costTxt;
    Engine::Ref<Engine::Image> costImg;
    Engine::Ref<Engine::TextInput> ifName;
    std::function<void(const std::string&)> callBack;
};

} // namespace Client::UI::Common
