/*
 * Decides which kills, survivor counts and base damage deserve an announcement, speaks the line
 * where there is one and queues the text in BattleTipsManager. Each kind of event is reduced to a
 * number that is looked up in a small table. What has been told is remembered in totleKillNum,
 * survivaIndexList and showTipsDic, so InitData has to run before a new battle, or the entries of
 * the old one suppress notices.
 */
#include "ui/battle/tips/KillTipsManager.h"

#include <algorithm>
#include <array>
#include <numeric>

#include "battle/objects/GameBuilder.h"
#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "engine/core/Sandbox.h"
#include "foundation/util/Numbers.h"
#include "foundation/util/Protobuf.h"
#include "proto/battle_state.pb.h"
#include "ui/battle/panels/PlayerName.h"
#include "ui/battle/score/BattleFieldDataManager.h"
#include "ui/battle/voice/BattleVoiceManager.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Battle {

using TipType = BattleTipsManager::TipType;

namespace {

std::string Text(const char* key) { return ConfigManager::Instance()->GetLocalization(key); }

void Say(BattleVoiceType line) {
    if (const auto voice = BattleVoiceManager::Instance) voice->PlayBattleVoice(line);
}

struct Announcement {
    std::int32_t count;
    BattleVoiceType voice;
    const char* key;
};
constexpr std::array kStreaks{
    Announcement{7, BattleVoiceType::SevenKill, "L556-SevenKill"},
    Announcement{6, BattleVoiceType::SixKill, "L555-SixKill"},
    Announcement{5, BattleVoiceType::PentaKill, "L554-PentaKill"},
};
constexpr std::array kEndedStreaks{"L557-FinalityTripleKill", "L558-FinalityQuadraKill",
                                   "L559-FinalityPentaKill", "L560-FinalitySixKill",
                                   "L561-FinalitySevenKill"}; // for streaks of 3 to 7
constexpr std::array kTeams{
    Announcement{1, BattleVoiceType::DuetSurvivor, "L575-LiveTank"},
    Announcement{2, BattleVoiceType::DuetLive, "L574-LiveTank"},
    Announcement{3, BattleVoiceType::DuetNiceWork, "L573-LiveTank"},
    Announcement{4, BattleVoiceType::DuetLiveOn, "L572-LiveTank"},
};
constexpr std::array kLoners{
    Announcement{1, BattleVoiceType::SOLOSurvivor, "L571-LiveTank"},
    Announcement{2, BattleVoiceType::SOLOLive, "L570-LiveTank"},
    Announcement{4, BattleVoiceType::SOLONiceWork, "L569-LiveTank"},
    Announcement{7, BattleVoiceType::SOLOLiveOn, "L568-LiveTank"},
};
constexpr std::array kBaseStages{
    // The counts are quarters of a base's health that one player has destroyed.
    Announcement{1, BattleVoiceType::Onslaught, "L576-BuildHurt"},
    Announcement{2, BattleVoiceType::MarchToVictory, "L577-BuildHurt"},
    Announcement{3, BattleVoiceType::Porunacabeza, "L578-BuildHurt"},
};

// Returns null unless a count matches exactly. The pointer stays valid, since the tables live as
// long as the program.
template <std::size_t N>
const Announcement* Find(const std::array<Announcement, N>& all, std::int32_t count) {
    const auto found = std::ranges::find(all, count, &Announcement::count);
    return found == all.end() ? nullptr : &*found;
}

// After a reconnect the first death that is reported may not be the first of the battle.
bool HasWonStarsBefore(const Pb::BattleReportChanged& report, const BattlePlayer& victim) {
    // More team stars than the victim has points mean that someone has scored before. A sum of 4
    // against 1 point gives true and prevents the first blood; 1 against 1 gives false and allows
    // it.
    const auto situation = Protobuf::Deserialize<Pb::PbHunterSituation>(report.battle_situation());
    const auto& stars = situation->team_honor_stars();
    return std::accumulate(stars.begin(), stars.end(), std::int64_t{0}) > victim.Point;
}

} // namespace

KillTipsManager& KillTipsManager::Instance() {
    static KillTipsManager instance;
    return Engine::Sandbox::Own(instance);
}

void KillTipsManager::InitData() {
    totleKillNum = 0;
    survivaIndexList.clear();
    hurtDic.clear();
    showTipsDic.clear();
}

std::string KillTipsManager::ColoredName(const BattlePlayer& player) const {
    const bool ally = player.Alliance == BattleManager::Instance->PlayerAlliacne();
    return PlayerName::Colored(player, ally ? yellowColor : redColor);
}

// --- hunt

void KillTipsManager::UpdateKillTips(const Pb::BattleReportChanged& report) {
    const BattleManager& battle = *BattleManager::Instance;
    if (battle.GetModeId() != BattleModeId::Hunt) return;
    const Ptr<BattlePlayer> attacker = battle.GetPlayerData(report.attack_player_id()),
                            victim = battle.GetPlayerData(report.under_attack_player_id());
    if (attacker && victim && attacker->Alliance == victim->Alliance) return; // teammates bring no stars
    // Counted before the players are checked, so a death without a known attacker also uses up the
    // first blood.
    ++totleKillNum;
    if (!attacker || !victim) return;
    if (totleKillNum == 1 && !HasWonStarsBefore(report, *victim)) {
        Say(BattleVoiceType::FirstBlood);
        SetKillTips("L551-FirstBlood", attacker, victim);
        // The first blood stands alone: this kill gets no streak notice and no ended streak.
        return;
    }
    // The match is exact, so a streak is named at 5, 6 and 7 points, but not at 4 or 8.
    if (const Announcement* streak = Find(kStreaks, attacker->Point)) {
        Say(streak->voice);
        SetKillTips(streak->key, attacker, victim);
    }
    // Runs after a streak notice too, since one kill can reach a streak and end another. KillTips
    // then ranks before FinalityKill, at -10000 against -5000.
    FinalityKillTips(attacker, victim);
}

void KillTipsManager::SetKillTips(const char* key, const Ptr<BattlePlayer>& attacker,
                                  const Ptr<BattlePlayer>& victim) const {
    // Queueing reads only the text at position 0; the two players travel along in the data.
    BattleTipsManager::Instance().AddBattleTipsInQuene(
        TipType::KillTips, {Engine::Format(Text(key), ColoredName(*attacker)), attacker, victim});
}

void KillTipsManager::FinalityKillTips(const Ptr<BattlePlayer>& attacker,
                                       const Ptr<BattlePlayer>& victim) const {
    // The table begins at 3 points: a victim with 5 gives 5 - 3 = 2, the third key. Fewer than 3
    // or more than 7 points fall outside and give no notice.
    const std::int32_t streak = victim->Point - 3;
    if (streak < 0 || streak >= static_cast<std::int32_t>(kEndedStreaks.size())) return;
    const std::string format = Text(kEndedStreaks.at(static_cast<std::size_t>(streak)));
    BattleTipsManager::Instance().AddBattleTipsInQuene(
        TipType::FinalityKill,
        {Engine::Format(format, ColoredName(*attacker), ColoredName(*victim)), attacker, victim});
}

// --- survival

void KillTipsManager::UpdateSurvivalModelTips(std::int32_t alive, std::int32_t mode,
                                              const std::vector<Ptr<BattlePlayer>>& survivors) {
    const bool isTeam = mode == BattleModeId::Survival;
    const Announcement* found = isTeam ? Find(kTeams, alive) : Find(kLoners, alive);
    // Leaves before the count is remembered, so a later call that brings the last survivors can
    // still announce them. It also guards the access to survivors[0] further on.
    if (!found || (alive == 1 && survivors.empty())) return;
    // In team mode a count is announced once until InitData; other modes announce it on each call.
    if (isTeam && !survivaIndexList.insert(alive).second) return;

    if (alive > 1)
        SetSurvivalModelFormatTips(found->voice, found->key, alive);
    else
        SetSurvivalModelNameTips(found->voice, found->key, survivors);
}

void KillTipsManager::SetSurvivalModelFormatTips(BattleVoiceType voice, const char* key, std::int32_t alive) {
    SetSurvivalModelTips(voice, Engine::Format(Text(key), alive));
}

void KillTipsManager::SetSurvivalModelNameTips(BattleVoiceType voice, const char* key,
                                               const std::vector<Ptr<BattlePlayer>>& survivors) const {
    const std::string first = ColoredName(*survivors[0]);
    // A single survivor takes the text for one name, even in team mode, where the given key is
    // filled with two.
    SetSurvivalModelTips(voice, survivors.size() == 1 // his partner may be dead
                                    ? Engine::Format(Text("L571-LiveTank"), first)
                                    : Engine::Format(Text(key), first, ColoredName(*survivors[1])));
}

void KillTipsManager::SetSurvivalModelTips(BattleVoiceType voice, const std::string& text) {
    Say(voice);
    BattleTipsManager::Instance().AddBattleTipsInQuene(TipType::SurvivalModel, {text});
}

// --- bases

void KillTipsManager::SetBaseModeHurtTips(std::int64_t attackerId, std::int64_t buildingId,
                                          std::int32_t damage) {
    const Ptr<BattleFieldData> score = BattleFieldDataManager::Instance().GetBattleFieldDataById(attackerId);
    std::int32_t& sum = hurtDic[attackerId];
    // The sum starts from the score each time, so the stored value is replaced and not added to.
    sum = SaturatingSum(score ? score->totleKillNum : 0, damage);
    const auto building = BattleManager::Instance->GetGameBuilder(buildingId);
    const float most = building ? building->MaxDurability() : 0;
    // A building that is not found counts as 0 and leaves here, before the division.
    if (!(most > 0)) return;
    const float share = static_cast<float>(sum) / most;
    // With a durability of 1000, a score of 400 and 150 new damage, the share is 0.55; times 4
    // that is 2.2, cut to stage 2. Less than a quarter would be stage 0 and the whole would be
    // stage 4, and neither is in the table.
    if (share >= 0.25f && share < 1) DisPlayModeTips(attackerId, static_cast<std::int32_t>(share * 4));
}

void KillTipsManager::DisPlayModeTips(std::int64_t attackerId, std::int32_t stage) {
    const Announcement* found = Find(kBaseStages, stage);
    const Ptr<BattlePlayer> attacker = BattleManager::Instance->GetPlayerData(attackerId);
    // The insert stands last because it marks the stage as told for this player; a missing
    // attacker must not use it up.
    if (!found || !attacker || !showTipsDic[attackerId].insert(stage).second) return;
    Say(found->voice);
    BattleTipsManager::Instance().AddBattleTipsInQuene(
        TipType::BaseMode, {Engine::Format(Text(found->key), ColoredName(*attacker))});
}

} // namespace Client::UI::Battle
