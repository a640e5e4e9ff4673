#include "ui/framework/tips/TipsUIPresenter.h"

#include "engine/scene/Object.h"

namespace Client::UI {

void TipsUIPresenter::ShowTips(std::string_view text) {
    tipsObj->SetActive(true);
    tipsTxt->SetText(text);
    CancelCalls("Hide");
    CallLater("Hide", 1.5f, [this] { Send("close"); });
}

} // namespace Client::UI
