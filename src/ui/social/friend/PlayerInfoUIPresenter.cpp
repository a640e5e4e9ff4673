/*
 * Writes a player's profile into the widgets of the page. The controller calls the Show methods
 * with parts of the profile message, and each fills its own group of widgets, so none relies on
 * another having run. Ranks, names and totals come from the config tables, and the wording from
 * the phrases.
 */
#include "ui/social/friend/PlayerInfoUIPresenter.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "data/records/battles/BattlePrototype.h"
#include "engine/core/Format.h"
#include "engine/ui/Phrases.h"
#include "foundation/timing/Date.h"
#include "foundation/util/EnumText.h"
#include "foundation/util/StringUtils.h"
#include "proto/match.pb.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Format;
using Engine::Phrases;

namespace Client::UI::Friend {

namespace {

// What the player has done in a mode; all 0 without an entry.
const Pb::PbModeBattleData& ResultOf(const Pb::PlayerStatistics& statistics, std::int32_t mode) {
    // The result refers either into the given statistics or to the message type's shared default
    // instance, so it must not outlive the statistics. Should a mode occur twice, the first entry
    // counts.
    const auto& results = statistics.mode_battle_data();
    const auto found = std::ranges::find(results, mode, &Pb::PbModeBattleData::mode_id);
    return found == results.end() ? Pb::PbModeBattleData::default_instance() : *found;
}

void SetNumber(Engine::Text& text, std::int32_t number) { text.SetText(std::to_string(number)); }

} // namespace

void PlayerInfoUIPresenter::ShowHead(const Pb::PbPlayerData& player) {
    const Pb::PlayerInfo& info = player.info();
    playerNameTxt->SetText(StringUtils::Lower(info.name()));
    // The level isn't part of the message but is looked up from the experience.
    SetNumber(*playerLvTxt, ConfigManager::Instance()->GetPlayerRank(info.experience()));
    playerIconImg->SetSprite(ClientUtil::GetAvatarSprite(info.avatar()));
    const DateTime joined = Date::ToLocalTime(player.created_at());
    tourTimeTxt->SetText(Format(Phrases::Get("L579-TourTime"), joined.Year(), joined.Month(), joined.Day()));
}

// Shows the rank for this number of cups and the progress from its threshold to the next one. With
// 275 cups, a rank from 200 and the next from 500, the text is 75/300 and the slider stands at
// 0.25.
void PlayerInfoUIPresenter::ShowMilitary(std::int32_t cups) {
    const ConfigManager& tables = *ConfigManager::Instance();
    const Ptr<MilitaryRankPrototype> rank = tables.GetMilitary(cups);
    militaryNameTxt->SetText(tables.GetLocalization(rank->I18NName));
    militaryImg->SetSprite(ClientUtil::GetSprite("militaryrank", rank->I18NName));
    // Takes the first rank above the cups, which is the nearest one only if MilitaryRanks is
    // sorted by rising Cups.
    const auto next =
        std::ranges::find_if(tables.MilitaryRanks, [cups](const auto& other) { return other->Cups > cups; });
    // At the highest rank there is no next threshold to divide by, so the bar is simply full.
    if (next == tables.MilitaryRanks.end()) {
        processSld->SetValue(1);
        militaryCupNumTxt->SetText(Phrases::Get("L252-MaxLevel"));
        return;
    }
    const std::int32_t done = cups - rank->Cups, all = (*next)->Cups - rank->Cups;
    processSld->SetValue(static_cast<float>(done) / static_cast<float>(all));
    militaryCupNumTxt->SetText(Format("{0}/{1}", done, all));
}

void PlayerInfoUIPresenter::ShowGroup(const Pb::PlayerInfo& player) {
    enterGroupObj->SetActive(player.has_joined_group());
    noGroupObj->SetActive(!player.has_joined_group());
    // The rest describes the group, and without one its widgets are left as they are, under the
    // object just switched off.
    if (!player.has_joined_group()) return;
    const Pb::PbPlayerGroup& group = player.joined_group();
    groupIconImg->SetSprite(ClientUtil::GetGroupBadgeIcon(group.group_icon()));
    // Follows the sprite, because the native size is that of the sprite now set.
    groupIconImg->SetNativeSize();
    groupNameTxt->SetText(group.group_name());
    groupPostTxt->SetText(ClientUtil::GetGroupPost(group.role()));
}

void PlayerInfoUIPresenter::ShowResults(const Pb::PlayerStatistics* statistics, std::int32_t mostCups) {
    SetNumber(*maxCups, mostCups);
    // The default instance has no mode entries, so each ResultOf below falls back to zeros and no
    // further null checks are needed.
    const Pb::PlayerStatistics& results = statistics ? *statistics : Pb::PlayerStatistics::default_instance();
    SetNumber(*OccupModeTxt, ResultOf(results, BattleModeId::Base).win());
    SetNumber(*HuntModeTxt, ResultOf(results, BattleModeId::Hunt).win());
    // The two survival modes count the times as mvp, the other modes their wins.
    SetNumber(*SurvivalSoloModeTxt, ResultOf(results, BattleModeId::SurvivalSolo).mvp());
    SetNumber(*SurvivalModeTxt, ResultOf(results, BattleModeId::Survival).mvp());
    SetNumber(*captureModeTxt, ResultOf(results, BattleModeId::Capture).win());
    // Both its wins and its battle_id are used. An id of 1203 gives difficulty 3, while an id
    // ending in 0, such as that of a missing entry, is raised to 1.
    const Pb::PbModeBattleData& boss = ResultOf(results, BattleModeId::Boss);
    SetNumber(*bossModeTxt, boss.win());
    if (!statistics) return;
    // The last digit of a boss battle is its difficulty.
    const std::int32_t difficulty = std::max(boss.battle_id() % 10, 1);
    bossHardTxt->SetText(Phrases::Get("bossType_" + EnumText(static_cast<Pb::BossDifficulty>(difficulty))));
}

void PlayerInfoUIPresenter::ShowCounts(std::size_t tanks, std::size_t crews) {
    const ConfigManager& tables = *ConfigManager::Instance();
    // Shown against the total in the tables. The controller passes only what the tables contain,
    // so unknown tanks don't add to the count.
    tankNumTxt->SetText(Format(Phrases::Get("L172-Tank"), tanks, tables.TankTree->size()));
    memberNumTxt->SetText(Format(Phrases::Get("L173-Member"), crews, tables.Crews().size()));
}

// Each page and its mark switch together, so exactly one pair is on.
void PlayerInfoUIPresenter::ShowTankPage(bool isTank) {
    tankObj->SetActive(isTank);
    tankMarkImg->SetEnabled(isTank);
    memberObj->SetActive(!isTank);
    memberMarkImg->SetEnabled(!isTank);
}

void PlayerInfoUIPresenter::ShowCrewList(bool hasSome) {
    member->SetActive(hasSome);
    noMemberObj->SetActive(!hasSome);
}

} // namespace Client::UI::Friend
