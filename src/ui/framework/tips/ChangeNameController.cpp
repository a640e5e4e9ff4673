#include "ui/framework/tips/ChangeNameController.h"

#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Common {

Engine::Ref<ChangeNameController> ChangeNameCtr::panel;

Engine::Ref<ChangeNameController> ChangeNameCtr::Create() {
    const Engine::Ref<Engine::Object> made = ClientUtil::CreateUIPanel("UI/Confirm/ChangeNamePanel");
    return made ? made->Get<ChangeNameController>() : nullptr;
}

ChangeNameController& ChangeNameCtr::Panel() {
    if (!panel) panel = Create();
    return *panel;
}

void ChangeNameCtr::ShowChangeNamePanel(const std::string& currentName, const std::string& title,
                                        const std::string& descripe, std::int32_t costItemId,
                                        std::int32_t costValue,
                                        std::function<void(const std::string&)> sureCallBack) {
    Panel().ShowChangeNamePanel(currentName, title, descripe, costItemId, costValue, std::move(sureCallBack));
}

void ChangeNameCtr::CloseChangeNamePanel() { Panel().CloseChangeNamePanel(); }

} // namespace Client::UI::Common
