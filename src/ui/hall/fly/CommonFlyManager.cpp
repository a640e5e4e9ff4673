/*
 * Starts icon flights and keeps them in a list for reuse, so a new one is created only when none
 * is idle. SetAnimFinialTarget takes a flight from TakeIdle and hands it the whole order; the
 * flight hides itself on arrival and thereby becomes idle again.
 */
#include "ui/hall/fly/CommonFlyManager.h"

#include <algorithm>

#include "engine/core/Sandbox.h"
#include "ui/helpers/ClientUtil.h"

using namespace Engine;

namespace Client::UI::MainScene {

CommonFlyManager& CommonFlyManager::Instance() {
    static CommonFlyManager manager;
    return Sandbox::Own(manager);
}

// Dead references have to go first, since the search below dereferences each entry.
Ref<CommonFlyAnim> CommonFlyManager::TakeIdle(const Ref<Object>& origin) {
    // Flights are destroyed along with their panels.
    std::erase_if(flyAnimList, [](const Ref<CommonFlyAnim>& one) { return !one; });
    const auto idle = std::ranges::find_if(
        flyAnimList, [](const Ref<CommonFlyAnim>& one) { return !one->GetObject()->IsActive(); });
    if (idle != flyAnimList.end()) {
        (*idle)->GetObject()->SetParent(origin);
        // Still inactive at this point; SetAnim activates it, and until then another call could
        // pick the same one.
        return *idle;
    }
    const Ref<Object> made = ClientUtil::Create("Animation/Prefab/Animation03", origin);
    return made ? flyAnimList.emplace_back(made->Get<CommonFlyAnim>()) : nullptr;
}

void CommonFlyManager::SetAnimFinialTarget(const Ref<Object>& origin, const Ref<Object>& target,
                                           const Ptr<Sprite>& icon, std::int32_t count,
                                           const std::string& soundName,
                                           const std::function<void()>& callback) {
    // When no flight can be made, nothing is shown and the callback doesn't run.
    if (const Ref<CommonFlyAnim> flight = TakeIdle(origin))
        flight->SetAnim(origin, target, icon, count, soundName, callback);
}

} // namespace Client::UI::MainScene
