/*
 * Shows a random part of the icons under an object, plays a burst animation on them and then sends
 * them to a target. Burst starts the animator, and the last mark of the animation calls
 * OnAnimPlayEnd, which runs OnLeave and moves the icons by tweens that end in OnArrive. OnDisable
 * stops all this and puts the icons back for the next flight.
 */
#include "ui/hall/fly/FlyAnim.h"

#include <algorithm>
#include <utility>

#include "engine/core/RandomSource.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"

using namespace Engine;

namespace Client::UI::MainScene {

void RunOnce(std::function<void()>& action) {
    if (const std::function<void()> running = std::exchange(action, nullptr)) running();
}

const std::vector<Ref<Object>>& FlyAnim::Icons() {
    // Collected at the first use and then kept. The object's own image is left out, since hiding
    // it in Burst would hide the whole flight.
    if (tranList.empty())
        for (const Ref<Image>& icon : GetObject()->GetAllInChildren<Image>(true))
            if (icon->GetObject() != GetObject()) tranList.push_back(icon->GetObject());
    return tranList;
}

void FlyAnim::Burst(std::string_view state, int count, const Ptr<Sprite>& sprite) {
    std::vector<Ref<Object>> hidden = Icons();
    for (const Ref<Object>& icon : hidden)
        icon->SetActive(false);
    // A negative count shows none and too large a one shows all: of 12 icons, 40 gives 12.
    const auto shown = std::min(static_cast<std::size_t>(std::max(count, 0)), hidden.size());
    for (std::size_t i = 0; i < shown; ++i) {
        const auto chosen = hidden.begin() + RandomSource::Current().Integer(0, std::ssize(hidden));
        (*chosen)->Get<Image>()->SetSprite(sprite);
        (*chosen)->SetActive(true);
        // Out of the list, so that no icon is chosen twice.
        hidden.erase(chosen);
    }
    anim->SetEnabled(true);
    anim->Play(state);
}

void FlyAnim::OnAnimPlayEnd() {
    anim->SetEnabled(false);
    if (!targetTran) return;
    OnLeave();
    RunOnce(AnimPlayEnd);
    const Vector3 end = targetTran->Position();
    for (const Ref<Object>& icon : Icons()) {
        // Measured in the parent's units to match moveSpeed: 600 units at 1200 a second take half
        // a second.
        const float way = glm::length(icon->Parent()->ToLocalPoint(end) - icon->LocalPosition());
        Tweens::Stop(icon);
        Tweens::MoveInWorld(icon, end,
                            {.seconds = way / moveSpeed, .ease = Ease::InQuad, .atEnd = [self = Ref(this)] {
                                 // Runs for each icon, but once OnArrive has hidden the flight,
                                 // the later icons find it inactive and do nothing.
                                 if (self && self->GetObject()->IsActive()) self->OnArrive();
                             }});
    }
}

void FlyAnim::OnDisable() {
    if (IsDestroyed()) return;
    GetObject()->SetActive(false); // even if only something above it was hidden
    anim->SetEnabled(false);
    for (const Ref<Object>& icon : Icons()) {
        Tweens::Stop(icon);
        icon->SetLocalPosition(Vector3(0));
    }
}

} // namespace Client::UI::MainScene
