#include "ui/match/mvp/MVPUIController.h"

#include "battle/NotYet.h"

namespace Client::UI::Battle {

Engine::Ref<MVPUIController> MVPUIController::ShowMVPUI() {
    NotYet("MVPUIController.ShowMVPUI");
    return nullptr;
}

void MVPUIController::FlushMVPUI(const Ptr<Pb::PbBattleReport>&) {}

} // namespace Client::UI::Battle
