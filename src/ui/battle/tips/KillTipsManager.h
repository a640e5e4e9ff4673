#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "proto/battle_event.pb.h"
#include "rules/BattlePlayer.h"
#include "ui/battle/tips/BattleTipsManager.h"
#include "ui/battle/voice/BattleVoiceType.h"

namespace Client::UI::Battle {

// Announces streaks, survivors and the damage to bases.
class KillTipsManager {
public:
    static KillTipsManager& Instance();

    void InitData(); // for a new battle
    void UpdateKillTips(const Pb::BattleReportChanged& report);
    // "survivors" are the living players of the last side, or none while there are several sides.
    void UpdateSurvivalModelTips(std::int32_t alive, std::int32_t mode,
                                 const std::vector<Ptr<BattlePlayer>>& survivors);
    void SetBaseModeHurtTips(std::int64_t attackerId, std::int64_t buildingId, std::int32_t damage);

private:
    std::string ColoredName(const BattlePlayer& player) const;
    void SetKillTips(const char* key, const Ptr<BattlePlayer>& attacker,
                     const Ptr<BattlePlayer>& victim) const;
    void FinalityKillTips(const Ptr<BattlePlayer>& attacker, const Ptr<BattlePlayer>& victim) const;
    static void SetSurvivalModelFormatTips(BattleVoiceType voice, const char* key, std::int32_t alive);
    void SetSurvivalModelNameTips(BattleVoiceType voice, const char* key,
                                  const std::vector<Ptr<BattlePlayer>>& survivors) const;
    static void SetSurvivalModelTips(BattleVoiceType voice, const std::string& text);
    void DisPlayModeTips(std::int64_t attackerId, std::int32_t stage);

    std::string yellowColor = "45f8ff", redColor = "ff7a64";    // the player's side, the other one
    std::int32_t totleKillNum = 0;                              // tanks destroyed in a hunt
    std::set<std::int32_t> survivaIndexList;                    // numbers of teams left that were announced
    std::map<std::int64_t, std::int32_t> hurtDic;               // damage to bases by player
    std::map<std::int64_t, std::set<std::int32_t>> showTipsDic; // by player, stages that were announced
};

} // namespace Client::UI::Battle
