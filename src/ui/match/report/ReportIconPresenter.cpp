/*
 * Fills one entry of the report list with mode, map, result, cups, place and age.
 * SetBattleNameInfo has to run before SetBattleResult: it stores modeType, which decides there
 * whether a place is shown. Rows from AddRow hang under battleTran, so they move with it when the
 * mode changes the layout.
 */
#include "ui/match/report/ReportIconPresenter.h"

#include "data/records/battles/BattlePrototype.h"
#include "engine/core/Format.h"
#include "engine/ui/Phrases.h"
#include "engine/ui/Rectangle.h"
#include "proto/battle_report.pb.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Format;
using Engine::Phrases;

namespace Client::UI::BattleReport {

void ReportIconPresenter::SetBattleNameInfo(const Account::BattleTitle& battle) {
    modelNameTxt->SetText(battle.mode);
    sceneNameTxt->SetText(battle.map);
    modelImg->SetSprite(battle.icon);
    modeType = ClientUtil::GetSpproximateBattleModeId(battle.modeId);
    const bool isStorm = modeType == BattleModeId::Survival, isBoss = modeType == BattleModeId::Boss;
    rankObj->SetActive(isStorm);
    rank1Obj->SetActive(isStorm);
    // A storm shows a place instead of the result's picture.
    battleResultImg->GetObject()->SetActive(!isStorm);

    // The two sizes belong together: 620 high with the rows' parent at y 0 for a boss, 815 and 142
    // otherwise.
    Engine::Rectangle::Need(*bgRect).SetSize({2025, isBoss ? 620 : 815});
    battleTran->SetLocalPosition({battleTran->LocalPosition().x, isBoss ? 0 : 142, 0});
}

void ReportIconPresenter::SetBattleResult(std::int32_t result, std::int32_t cups, std::int32_t rank) {
    const char* const picture = result == Pb::Lose   ? "ui_Account_defeat"
                                : result == Pb::Even ? "ui_Account_draw"
                                : result == Pb::Win  ? "ui_Account_victory"
                                                     : nullptr;
    // An unknown result gets a null sprite, and none of the three objects below is switched on.
    battleResultImg->SetSprite(picture ? ClientUtil::GetSprite(spriteAtlas, picture) : nullptr);
    battleResultImg->SetNativeSize();
    winObj->SetActive(result == Pb::Win);
    failObj->SetActive(result == Pb::Lose);
    defeatObj->SetActive(result == Pb::Even);

    // Only a gain needs its sign written: 8 becomes "+8", while 0 and -5 stay as they are.
    cupsNumTxt->SetText(Format(cups < 1 ? "{0}" : "+{0}", cups));
    cupsNumTxt->SetColor(cups < 1 ? whirtColor : yellowColor);
    const std::string place = Format(Phrases::Get("L802-Num"), rank);
    rankTxt->SetText(place);
    rank1Txt->SetText(place);
    // Outside a storm both places stay switched off, as SetBattleNameInfo left them.
    if (modeType != BattleModeId::Survival) return;
    rankObj->SetActive(result == Pb::Win);
    rank1Obj->SetActive(result != Pb::Win);
}

void ReportIconPresenter::ShowBattleEndTime(std::int64_t endAt) {
    timeTxt->SetText(ClientUtil::ShowAgo(endAt));
}

Engine::Ref<AccountIconController> ReportIconPresenter::AddRow() {
    return ClientUtil::Create("UI/Account/AccountIcon", battleTran)->Get<AccountIconController>();
}

} // namespace Client::UI::BattleReport
