/*
 * Shows one buff as a coloured icon and, for the own tank, lets it drain with the time left and
 * counts the seconds. FlushBuffIcon resets the icon and then shows a buff without an end, starts
 * the countdown or ends it at once. DownTime takes off one second per call, and below one
 * DoOnBuffHideFunction hides the icon and, for the own tank, reports the buff through the
 * callback.
 */
#include "ui/battle/own/BuffIconPresenter.h"

#include <algorithm>

#include "battle/SideColors.h"
#include "engine/core/Format.h"
#include "engine/scene/Object.h"
#include "engine/tween/Tweens.h"
#include "rules/SkillManager.h"
#include "session/service/OnlineManager.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Tweens;

namespace Client::UI::Battle {

Engine::Color BuffIconPresenter::GetBuffColor(eColor color) {
    switch (color) {
    case eColor::gray: return {0.34901962f, 0.34901962f, 0.34901962f};
    case eColor::red: return kEnemyColor;
    case eColor::blue: return {0.09803922f, 1, 0.5647059f};
    }
    return {0, 0, 0};
}

// The icon may have shown another buff before: nothing of that one stays.
void BuffIconPresenter::FlushBuffIcon(const Ptr<Buff>& newBuff, bool self, BuffHide onHide) {
    CancelCalls("DownTime");
    Tweens::Stop(blackImg);
    buff = newBuff;
    isSelf = self;
    OnBuffHide = std::move(onHide);
    if (!buff->Prototype || buff->Prototype->Icon.empty()) {
        GetObject()->SetActive(false);
        return;
    }
    GetObject()->SetActive(true);
    SetBuffIcon();
    totleSecond = 0;
    const std::int64_t end = buff->ExpiredAt(), now = OnlineManager::ServerNowTimestamp();
    if (end < 0) {
        timeTxt->SetText("");
        blackImg->SetFill(1);
    } else if (now < end) {
        // Rounded up to whole seconds, and the direct DownTime call below takes one off again:
        // 4200 ms give 5, the text shows 4, and the icon goes after 4 seconds. With 800 ms left it
        // goes at once.
        totleSecond = static_cast<std::int32_t>((end - now + 999) / 1000);
        SetAnim(isSelf);
        // Scheduled before the direct call, because that one may end the countdown, and its Hide
        // must find the timer to cancel it.
        CallRepeatedly("DownTime", 1, 1, [this] { DownTime(); });
        DownTime();
    } else {
        DoOnBuffHideFunction();
    }
}

void BuffIconPresenter::SetBuffIcon() {
    const Ptr<Engine::Sprite> picture = ClientUtil::GetSprite("buff", buff->Prototype->Icon);
    const bool debuff = SkillManager::IsDebuff(static_cast<std::int32_t>(buff->Id()));
    const Engine::Color kind = GetBuffColor(debuff ? eColor::red : eColor::blue);
    for (const auto& image : {buffIconImg, blackImg}) {
        image->SetSprite(picture);
        image->SetNativeSize();
    }
    // For the own tank the icon is grey and the copy that drains has the colour; for others the
    // copy is hidden, so the icon itself is coloured.
    buffIconImg->SetColor(isSelf ? GetBuffColor(eColor::gray) : kind);
    blackImg->SetColor(kind);
    blackImg->GetObject()->SetActive(isSelf);
}

void BuffIconPresenter::SetAnim(bool self) {
    timeTxt->SetText(Engine::Format("{0}", totleSecond));
    // The row restarts all icons whenever one buff changes, so the fill begins at what is left.
    const auto whole = static_cast<float>(buff->ExpiredAt() - buff->CreatedAt()),
               left = static_cast<float>(buff->ExpiredAt() - OnlineManager::ServerNowTimestamp());
    // A buff of 10 seconds with 4 left starts at 0.4 and reaches 0 in 4 seconds.
    blackImg->SetFill(std::clamp(left / whole, 0.0f, 1.0f));
    Tweens::Fill(blackImg, 0, {.seconds = left / 1000, .ease = Engine::Ease::Linear});
    blackImg->GetObject()->SetActive(self);
    timeTxt->GetObject()->SetActive(self);
}

void BuffIconPresenter::DownTime() {
    --totleSecond;
    timeTxt->SetText(Engine::Format("{0}", totleSecond));
    if (totleSecond < 1) DoOnBuffHideFunction();
}

void BuffIconPresenter::Hide() {
    CancelCalls("DownTime");
    GetObject()->SetActive(false);
}

void BuffIconPresenter::DoOnBuffHideFunction() {
    // Hidden first, so the timer is cancelled before the callback runs.
    Hide();
    if (OnBuffHide && isSelf) OnBuffHide(buff);
}

} // namespace Client::UI::Battle
