/*
 * Fills an icon and a text, keeps them visible for a while, fades them and then calls the given
 * handler. The public methods that show a notice share SetIconData, which resets what an earlier
 * notice left behind, and finish with HideLater, which replaces any older countdown. The panel can
 * therefore be filled again at any moment.
 */
#include "ui/battle/tips/IconTextTipsPresenter.h"

#include <array>
#include <utility>

#include "engine/scene/Object.h"
#include "engine/tween/Tweens.h"
#include "foundation/timing/TimerManager.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Color;
using Engine::Tweens;

namespace Client::UI::Battle {

namespace {

// Colour channels run from 0 to 1, so the byte value 254 becomes 254 / 255, about 0.996.
constexpr Color kDebuffTint{254 / 255.0f, 64 / 255.0f, 82 / 255.0f}, kBuffTint{17 / 255.0f, 1, 135 / 255.0f},
    kWhite{1, 1, 1};

} // namespace

void IconTextTipsPresenter::ShowBuffTips(const std::string& text, const std::string& iconName, bool isDebuff,
                                         std::function<void()> atEnd) {
    tipsTxt->SetText(text);
    SetIconData(isDebuff ? kDebuffTint : kBuffTint, 1, ClientUtil::GetSprite("buff", iconName));
    HideLater(std::move(atEnd));
}

void IconTextTipsPresenter::ShowSkillTips(const std::string& text, const std::string& iconName,
                                          std::function<void()> atEnd) {
    tipsTxt->SetText(text);
    SetIconData(kWhite, 0.5f, ClientUtil::GetSprite("skill", iconName));
    HideLater(std::move(atEnd));
}

void IconTextTipsPresenter::SetTankLockTipsData(const std::string& text, const std::string& iconName,
                                                const std::string& tankName, const std::string& tankType,
                                                std::function<void()> atEnd) {
    tipsTxt->SetText(text);
    SetIconData(kWhite, 1, ClientUtil::GetSprite("gamescene", iconName));
    tankNameTxt->SetText(tankName);
    tankTypeImg->SetSprite(ClientUtil::GetSprite("tanktype", tankType));
    // Must follow SetIconData, which hides the tank's name and picture.
    ShowTank(true);
    HideLater(std::move(atEnd));
}

void IconTextTipsPresenter::SetIconData(const Color& tint, float scale, const Ptr<Engine::Sprite>& sprite) {
    tipsTxt->SetColor(kWhite);
    skillIconImg->SetSprite(sprite);
    skillIconImg->SetColor(tint);
    skillIconImg->SetNativeSize();
    skillIconImg->GetObject()->SetLocalScale(Engine::Vector3(scale));
    // The last notice may have ended at alpha 0, so everything is made visible again at once,
    // without a fade.
    SetSkillTipsAlpha(1, 0);
    ShowTank(false);
}

void IconTextTipsPresenter::ShowTank(bool show) {
    tankTypeImg->GetObject()->SetActive(show);
    tankNameTxt->GetObject()->SetActive(show);
}

void IconTextTipsPresenter::SetSkillTipsAlpha(float alpha, float seconds) {
    const std::array<Engine::Ref<Engine::Graphic>, 5> graphics{tipsBgImg, skillIconImg, tankTypeImg, tipsTxt,
                                                               tankNameTxt};
    for (const auto& graphic : graphics) {
        // An older fade would go on changing the alpha beside the new one.
        Tweens::Stop(graphic);
        Tweens::Alpha(graphic, alpha, {.seconds = seconds, .unscaled = true});
    }
}

void IconTextTipsPresenter::Cancel() {
    TimerManager::Instance().Remove(timer);
    CancelCalls("End");
}

void IconTextTipsPresenter::HideLater(std::function<void()> atEnd) {
    Cancel();
    TimerManager::Instance().Restart(timer, this, 2000, [this, atEnd = std::move(atEnd)] {
        // The handler waits as long as the fade, 0.5 seconds, so it runs when nothing is visible
        // any more. Cancel has to stop both stages: the timer, and the call named End.
        SetSkillTipsAlpha(0, 0.5f);
        CallLater("End", 0.5f, atEnd);
    });
}

} // namespace Client::UI::Battle
