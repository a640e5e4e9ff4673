#include "ui/framework/tips/TipsUIController.h"

#include "engine/core/EngineLog.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI {

Engine::Ref<TipsUIController> TipsUIController::tipsCtrl;

void TipsUIController::ShowTips(std::string_view text) {
    Engine::EngineLog::Normal("Tip: {0}", text);
    if (!tipsCtrl) {
        const Engine::Ref<Engine::Object> panel = ClientUtil::CreateOverlayUIPanel("UI/Tips/TipsUI");
        if (!panel) return;
        tipsCtrl = panel->Get<TipsUIController>();
    }
    tipsCtrl->GetObject()->SetActive(true);
    tipsCtrl->Presenter().ShowTips(text);
}

void TipsUIController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<TipsUIController> commands{{"close", &TipsUIController::Close}};
    commands.Run(*this, command, args);
}

void TipsUIController::Close() { GetObject()->SetActive(false); }

} // namespace Client::UI
