#include "ui/hall/fly/CommonFlyManager.h"

#include "battle/NotYet.h"

namespace Client::UI::MainScene {

CommonFlyManager& CommonFlyManager::Instance() {
    static CommonFlyManager manager;
    return manager;
}

void CommonFlyManager::SetAnimFinialTarget(const Engine::Ref<Engine::Object>&,
                                           const Engine::Ref<Engine::Object>&, const Ptr<Engine::Sprite>&,
                                           std::int32_t, const std::string&,
                                           const std::function<void()>& callback) {
    NotYet("Flying icons");
    if (callback) callback();
}

void CommonFlyManager::ClearList() { NotYet("Flying icons"); }

} // namespace Client::UI::MainScene
