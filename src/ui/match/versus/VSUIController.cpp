#include "ui/match/versus/VSUIController.h"

#include "battle/NotYet.h"

namespace Client::UI::VS {

Engine::Ref<VSUIController> VSUIController::CreateVSUI(const Engine::Ref<Engine::Object>&) {
    NotYet("VSUIController.CreateVSUI");
    return nullptr;
}

void VSUIController::SetData(std::int32_t, const std::vector<BattleData>&, std::int64_t, bool) {}

} // namespace Client::UI::VS
