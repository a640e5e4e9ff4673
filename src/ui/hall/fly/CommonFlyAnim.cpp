/*
 * Flies a burst of icons from one object to another, then hides itself and runs the callback.
 * Being inactive is what marks a flight as free for reuse.
 */
#include "ui/hall/fly/CommonFlyAnim.h"

#include <algorithm>
#include <utility>

#include "engine/sound/Sounds.h"
#include "foundation/effects/UIAudioName.h"

using namespace Engine;

namespace Client::UI::MainScene {

namespace {

constexpr std::int32_t kMostIcons = 25;

} // namespace

void CommonFlyAnim::SetAnim(const Ref<Object>& origin, const Ref<Object>& target, const Ptr<Sprite>& icon,
                            std::int32_t count, const std::string& soundName, std::function<void()> arrives) {
    GetObject()->SetPosition(origin->Position());
    targetTran = target;
    OnBackFunc = std::move(arrives);
    GetObject()->SetActive(true);
    // At most 25 icons fly, even for a count of 40.
    Burst("Animation03", std::min(count, kMostIcons), icon);
    GetWorld().Part<Sounds>().Play(soundName.empty() ? UIAudioName::TankPartBurstAudio : soundName);
}

void CommonFlyAnim::OnArrive() {
    // Taken out before hiding, because OnDisable clears the callback. It runs last, when this
    // flight is already hidden and can be started again.
    std::function<void()> arrived = std::exchange(OnBackFunc, nullptr);
    GetObject()->SetActive(false);
    RunOnce(arrived);
}

void CommonFlyAnim::OnDisable() {
    FlyAnim::OnDisable();
    OnBackFunc = nullptr;
}

} // namespace Client::UI::MainScene
