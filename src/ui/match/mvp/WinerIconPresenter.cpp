/*
 * Fills one card from a member's entry in the battle report: avatar, name, tank, cups, rank and
 * points. The running battle supplies the mode and the player's own side, so BattleManager must
 * still exist.
 */
#include "ui/match/mvp/WinerIconPresenter.h"

#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/match/end/ReportEntries.h"

namespace Client::UI::Battle {

void WinerIconPresenter::FlushUI(const Pb::PbBattleMember& member, bool isMvp, std::size_t position) {
    const BattleManager& battle = *BattleManager::Instance;
    const std::int32_t mode = battle.GetModeId();
    mvpObj->SetActive(isMvp);
    playerIcon->SetSprite(ClientUtil::GetAvatarSprite(member.player_avatar()));
    playerNameTxt->SetText(
        VS::NameOf(Account::EntryOf(member), member.alliance() == battle.PlayerAlliacne()));
    ShowTank(member.tank_id(), member.tank_level());
    cupsTxt->SetText(std::to_string(member.cups()));
    // Position counts from zero, and at() throws if there is no sprite for it.
    rankImg->SetSprite(rankArr.at(position));
    modelTypeImg->SetImageScale(modelArr.at(mode == BattleModeId::Hunt ? 0 : 1));
    // In capture mode the points carry the sign for seconds: 45 is shown as 45'', elsewhere as 45.
    dataNumTxt->SetText(
        Engine::Format(mode == BattleModeId::Capture ? "{0}''" : "{0}", member.devote_point()));
}

void WinerIconPresenter::ShowTank(std::int32_t tankId, std::int32_t level) {
    tankLevelTxt->SetText(std::to_string(level));
    const ConfigManager& tables = *ConfigManager::Instance();
    const Ptr<TankPrototype> tank = tables.GetTank(tankId);
    // For an unknown tank only the level is updated; name and type keep what they showed before.
    if (!tank) return;
    tankNameTxt->SetText(tables.GetLocalization(tank->GetI18NName(level)));
    tankTypeImg->SetSprite(ClientUtil::GetSprite("tanktype", tank->SubFamily->Keyname));
    tankTypeImg->SetNativeSize();
}

} // namespace Client::UI::Battle
