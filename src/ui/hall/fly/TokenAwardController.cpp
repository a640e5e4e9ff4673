#include "ui/hall/fly/TokenAwardController.h"

#include "battle/NotYet.h"

namespace Client::UI::MainScene {

Engine::Ref<TokenAwardController> TokenAwardController::CreateCupsAward() {
    NotYet("The bar of the blue chest");
    return {};
}

void TokenAwardController::SetCupsAwardBackFunc(const std::function<void()>&) { CreateCupsAward(); }
void TokenAwardController::HideCupsAward() {}
void TokenAwardController::SetClickActive(bool) {}

void TokenAwardController::PlayTokenFlyAnim(const Engine::Vector3&, std::int32_t, std::int32_t, bool,
                                            std::int32_t, const std::function<void()>& callback) {
    CreateCupsAward();
    if (callback) callback();
}

void TokenAwardController::PlayStarTokenFlyAnim(const Engine::Vector3&, const Engine::Ref<Engine::Object>&,
                                                std::int32_t, AwardType,
                                                const std::function<void()>& callback) {
    CreateCupsAward();
    if (callback) callback();
}

} // namespace Client::UI::MainScene
