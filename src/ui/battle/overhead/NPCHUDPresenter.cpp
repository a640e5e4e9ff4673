/*
 * Draws the health sign of a base and keeps it over its place on the screen. OnCreate has to run
 * first, as it fetches the rectangle and the number's start position that later calls use.
 * InitBuildHp sets the full bar and the side's colours; each SetBuildHp then updates the bar and
 * hands the loss to ShowReduced, which gathers it in one number.
 */
#include "ui/battle/overhead/NPCHUDPresenter.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/tween/Tweens.h"
#include "foundation/timing/TimerManager.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Ref;
using Engine::Tweens;
using Engine::Vector2;
using Engine::Vector3;

namespace Client::UI::Battle {

void NPCHUDPresenter::OnCreate() {
    rect = Get<Engine::Rectangle>();
    initPos = reduceHpTxt->GetObject()->LocalPosition();
}

void NPCHUDPresenter::InitBuildHp(float health, bool isAllience, const std::string& baseName,
                                  const std::string& tankTypeName) {
    // The health passed in counts as full, whatever its value.
    hpFill->SetFill(1);
    reduceFill->SetFill(1);
    reduceFill->GetObject()->SetActive(false);
    curHpTxt->SetText(Engine::Format("{0}", health));
    reduceHpTxt->SetText("");
    reduce = 0;

    const Engine::Color& color = isAllience ? teamColor : enemyColor;
    baseNameTxt->SetText(ConfigManager::Instance()->GetLocalization(baseName));
    baseNameTxt->SetColor(color);
    hpBgImg->SetColor(color);
    for (const Ref<Engine::Image>& fill : {hpFill, reduceFill})
        fill->SetColor(isAllience ? alphaTeamColor : alphaEnemyColor);
    tankTypeImg->SetSprite(ClientUtil::GetSprite("tanktype", tankTypeName));
    tankTypeImg->SetNativeSize();
    tankTypeImg->SetColor(color);
}

void NPCHUDPresenter::SetPosition(const Vector3& point) {
    const Ref<Engine::Camera> camera = Engine::Camera::Main(GetWorld());
    // Without a camera the sign keeps its last place and visibility.
    if (!camera) return;
    Vector3 place = camera->WorldToScreen(point);
    const auto& screen = GetWorld().Part<Engine::Screen>();
    const auto width = static_cast<float>(screen.Width()), height = static_cast<float>(screen.Height());
    // From close by, the bar would hang above the screen. It stays at the top edge while the base is in view.
    constexpr float kReach = 13; // from the bar's point down to the base
    // On a screen 1080 high, a point at 1300 is pulled down to 1080 and so passes the test for
    // visibility below.
    if (place.z > 0 && camera->Sees(point, kReach)) place.y = std::min(place.y, height);
    const Vector2 seen = Vector2(place) * (place.z < 0 ? -1.0f : 1.0f);
    const bool visible = seen.x >= 0 && seen.y >= 0 && seen.x <= width && seen.y <= height;
    if (GetObject()->IsActive() != visible) GetObject()->SetActive(visible);
    if (visible)
        rect->SetAnchoredPosition(
            Engine::Rectangle::Need(*GetObject()->Parent()).ScreenToLocal(Vector2(place)));
}

void NPCHUDPresenter::SetBuildHp(float health, float most, float reduced) {
    // A maximum of 0 gives an empty bar instead of a division by zero.
    const float share = most > 0 ? health / most : 0;
    hpFill->SetFill(share);
    Tweens::Stop(reduceFill);
    reduceFill->GetObject()->SetActive(false);
    Tweens::Fill(reduceFill, share,
                 {.seconds = 0.5f, .atEnd = [fill = reduceFill] { fill->GetObject()->SetActive(true); }});
    curHpTxt->SetText(Engine::Format("{0}", health));
    ShowReduced(reduced);
    HitPop::Blink(tankTypeImg);
}

// Adds up until nobody has hit the base for two seconds; then the number rises and goes.
void NPCHUDPresenter::ShowReduced(float reduced) {
    // A change without a loss neither alters the sum nor puts off the number's rise.
    if (reduced <= 0) return;
    const Ref<Engine::Object> number = reduceHpTxt->GetObject();
    // Hits of 100 and then 50 within the two seconds read -100 and then -150.
    reduce += reduced;
    reduceHpTxt->SetText(Engine::Format("-{0}", reduce));
    // A hit more than half a second after the last one puts the number back at its start, as it
    // may have been rising; quicker ones only change the text.
    if (pop.Begins(GetWorld().Time())) {
        Tweens::Stop(number);
        number->SetLocalPosition(initPos);
        number->SetLocalScale(Vector3(1));
        HitPop::Play(number);
    }
    // Each hit restarts the same timer, so the two seconds count from the latest one. The sum is
    // cleared only when the rise has ended, since the number must stay readable on its way up.
    TimerManager::Instance().Restart(hurtTimer, this, 2000, [this, number] {
        Tweens::Move(number, initPos + Vector3(0, 100, 0), {.seconds = 0.3f, .atEnd = [this] {
                                                                reduce = 0;
                                                                reduceHpTxt->SetText("");
                                                            }});
    });
}

} // namespace Client::UI::Battle
