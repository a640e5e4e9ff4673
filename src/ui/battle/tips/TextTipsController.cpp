/*
 * Fills three kinds of battle tips. Each ShowTips first lets BaseBattleTips take the tip, the end
 * action and the place, then sets its own texts and sprites, and last passes the widgets it uses
 * to StayAndFade. The end action is moved into the base call, so nothing after that call may use
 * it.
 */
#include "ui/battle/tips/TextTipsController.h"

#include "engine/core/Format.h"
#include "engine/scene/Object.h"
#include "rules/BattlePlayer.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Battle {

void TextTipsController::ShowTips(const Ptr<BattleTipsManager::TipData>& tip, EndAction atEnd,
                                  eSeatType place, std::int32_t times) {
    using Type = BattleTipsManager::TipType;
    BaseBattleTips::ShowTips(tip, std::move(atEnd), place, times);
    Text->SetText(tip->describe);
    const bool isKill = tip->Type == Type::KillTips || tip->Type == Type::FinalityKill;
    headObj->SetActive(isKill);
    underHeadObj->SetActive(isKill);
    // These two kinds must carry the players in data, the killer at 1 and the victim at 2, and
    // neither may be null, as both are dereferenced.
    if (isKill) {
        headImg->SetSprite(ClientUtil::GetBattleTankAvatar(*tip->data.at(1).As<Ptr<BattlePlayer>>()));
        underHeadImg->SetSprite(ClientUtil::GetBattleTankAvatar(*tip->data.at(2).As<Ptr<BattlePlayer>>()));
    }
    StayAndFade({img, Text, headImg, underHeadImg});
}

void TextIconTipsController::ShowTips(const Ptr<BattleTipsManager::TipData>& tip, EndAction atEnd,
                                      eSeatType place, std::int32_t times) {
    BaseBattleTips::ShowTips(tip, std::move(atEnd), place, times);
    attackTxt->SetText(tip->describe);
    attackImg->GetObject()->SetActive(true);
    attackImg->SetSprite(ClientUtil::GetSprite("gamescene", tip->iconName));
    StayAndFade({attackImg, attackTxt});
}

void TextIconNumTipsController::ShowTips(const Ptr<BattleTipsManager::TipData>& tip, EndAction atEnd,
                                         eSeatType place, std::int32_t times) {
    BaseBattleTips::ShowTips(tip, std::move(atEnd), place, times);
    numTxt->SetText(Engine::Format("{0}", times));
    nameTxt->SetText(tip->describe);
    // With an empty iconName neither sprite is touched, even if iconName2 is set.
    if (!tip->iconName.empty()) {
        bgImg->SetSprite(ClientUtil::GetSprite("gamescene", tip->iconName2));
        iconImg->SetSprite(ClientUtil::GetSprite("gamescene", tip->iconName));
    }
    StayAndFade({iconImg, bgImg, numTxt, nameTxt});
}

} // namespace Client::UI::Battle
