/*
 * Flies medals or cups to a target with the sprite, size and sounds of their type. SetTokenAnim
 * stores the target and both actions and starts the burst; OnLeave adds the sound of the
 * departure. The first arrival hides the object, and it is OnDisable that then runs the landing
 * action.
 */
#include "ui/hall/fly/TokenFlyAnim.h"

#include "engine/sound/Sounds.h"
#include "engine/ui/Image.h"
#include "foundation/effects/UIAudioName.h"
#include "ui/hall/fly/TokenAwardController.h"

using namespace Engine;

namespace Client::UI::MainScene {

namespace {

using AwardType = TokenAwardController::AwardType;

// Doubled medals come by the dozen: an icon stands for several.
int IconsFor(AwardType type, std::int32_t count, std::size_t all) {
    if (type != AwardType::DoubleToken) return count;
    // 60 gives 5 * (2 + 1) = 15 icons and 99 gives 20; from 100 on all are shown. Burst cuts the
    // number to the icons there are.
    return count < 100 ? 5 * (count / 25 + 1) : static_cast<int>(all);
}

} // namespace

void TokenFlyAnim::SetTokenAnim(const Ref<Object>& target, std::int32_t count, std::int32_t type,
                                std::function<void()> leaves, std::function<void()> arrives) {
    const auto kind = static_cast<AwardType>(type);
    targetTran = target;
    tokenType = type;
    AnimPlayEnd = std::move(leaves);
    OnBackFunc = std::move(arrives);
    // The last arrival left the object hidden.
    GetObject()->SetActive(true);
    // The type must have its sprite in tokenArr: for None, -1 turns into a huge index and at()
    // throws.
    Burst("Animation02", IconsFor(kind, count, Icons().size()), tokenArr.at(static_cast<std::size_t>(type)));
    const float scale = kind == AwardType::WinToken ? 0.5f : 1;
    for (const Ref<Object>& icon : Icons()) {
        // Sprites of different types may differ in size, and the icons keep the size of the last
        // flight.
        icon->Get<Image>()->SetNativeSize();
        icon->SetLocalScale(Vector3(scale));
    }
    GetWorld().Part<Sounds>().Play(kind == AwardType::Cups ? UIAudioName::CupsAudio
                                                           : UIAudioName::TokenBurstAudio);
}

void TokenFlyAnim::OnLeave() {
    GetWorld().Part<Sounds>().Play(static_cast<AwardType>(tokenType) == AwardType::Cups
                                       ? UIAudioName::CupsFlyAudio
                                       : UIAudioName::TokenFlyAudio);
}

void TokenFlyAnim::OnDisable() {
    // First puts the icons back, as the actions below may start the next flight.
    FlyAnim::OnDisable();
    if (IsDestroyed()) return;
    // Empty after a normal flight, where it ran as the icons left. It still runs here when the
    // flight is hidden earlier, and before the landing action.
    RunOnce(AnimPlayEnd);
    RunOnce(OnBackFunc);
}

} // namespace Client::UI::MainScene
