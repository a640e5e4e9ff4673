/*
 * Writes the tank's name, points and buff picture into the widgets of the line over it. Each call
 * stands alone and overwrites what the one before it set.
 */
#include "ui/battle/overhead/HUDModeInfoPresenter.h"

#include "engine/core/EngineLog.h"
#include "engine/core/Format.h"
#include "engine/tween/Tweens.h"
#include "rules/SkillManager.h"
#include "rules/buffs/BuffManager.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Tweens;

namespace Client::UI::Battle {

void HUDModeInfoPresenter::ShowModeHUD(std::int32_t mode) {
    huntModeObj->SetActive(mode == BattleModeId::Hunt);
}

void HUDModeInfoPresenter::SetTankName(const std::string& name, const Engine::Color& color,
                                       bool belowPlayerName, std::int32_t level) {
    tankNameTxt->SetText(Engine::Format("Lv.{0} {1}", level, name));
    tankNameTxt->SetColor(color);
    // The line moves up from -1 to -35 when no player name is shown above it.
    tankNameTxt->GetObject()->SetLocalPosition({25, belowPlayerName ? -1 : -35, 0});
}

void HUDModeInfoPresenter::SetTankBattery(std::int32_t count) {
    batteryNumTxt->SetText(Engine::Format("{0}", count));
    batteryObj->SetActive(count > 0);
}

void HUDModeInfoPresenter::SetStar(std::int32_t count) {
    starNumText->SetText(Engine::Format("{0}", count));
    // Unlike the battery, which needs a count above 0, the star also shows for a negative one.
    tankStarParent1->SetActive(count != 0);
}

void HUDModeInfoPresenter::SetBuffImg(const BattlePlayer::PbBuffs& changed) {
    // Get(0) below needs at least one entry.
    if (changed.empty()) return;
    const std::int32_t id = changed.Get(0).id();
    const Ptr<BuffPrototype> buff = Corvane::Ironvale::Common::BuffManager::GetBuffPrototype(id);
    if (!buff) {
        Engine::EngineLog::Error("buff数据查找不到：{0}", id);
        return;
    }
    // A harmless buff leaves the picture of an earlier one to fade as it was.
    if (!SkillManager::IsDebuff(id) || buff->Icon.empty()) return;
    buffImg->SetSprite(ClientUtil::GetSprite("buff", buff->Icon));
    buffImg->SetNativeSize();
    buffImg->GetObject()->SetActive(true);
    // Without the stop, an older fade would go on pulling down the alpha that is set to 1 next.
    Tweens::Stop(buffImg);
    buffImg->SetAlpha(1);
    Tweens::Alpha(buffImg, 0, {.seconds = 1, .delay = 2, .unscaled = true});
}

} // namespace Client::UI::Battle
