#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/records/Enumerations.h"
#include "engine/core/Ptr.h"
#include "engine/core/Value.h"
#include "proto/battle_event.pb.h"

namespace Client::UI::Battle {

// Queues the short notices of a battle: what happened becomes texts and pictures, the urgent ones first. The
// sounds are heard at once.
class BattleTipsManager {
public:
    // The lower number is shown first. Behind a type stands what its data holds.
    enum class TipType : std::int32_t {
        KillTips = -10,
        SurvivalModel = -8,
        BaseMode = -6,
        FinalityKill = -5,
        DeadReson = 1,  // Pb::DeadReason
        WeaponType = 2, // Pb::BreakdownType, int32 weapon type
        LockTank = 10,  // bool locked, int64 player
        BuffBegin = 11, // std::vector<Ptr<Buff>>
        BuffEnd = 12,
        ReleaseSkill = 13, // int32 skill
        SkillError = 15,   // string
        SelfBaseOpen = 16,
        EnemyBaseOpen = 17,
        GenerealText = 18, // string
        None = 9999,
    };
    enum class IconType : std::int32_t { None = 0, Text = 1, TextIcon = 2, IconText = 3, TextIconNum = 4 };

    struct TipData {
        TipType Type = TipType::None;
        std::vector<Value> data;
        std::int32_t order = 0;
        std::string iconName, iconName2, describe, describe2;
        IconType iconType = IconType::None;
    };

    static BattleTipsManager& Instance();

    void AddBattleTipsInQuene(TipType priority, const std::vector<Value>& data);
    bool EnQuene(TipType priority, const std::vector<Value>& data); // false when there is nothing to tell
    void AddQuene(TipType type, std::int32_t secondaryOrder, std::string iconName, std::string iconName2,
                  std::string describe, std::string describe2, IconType iconType, std::vector<Value> data);
    // Plays the sound of the hit, too.
    static std::string GetAttackTypeSpriteName(Pb::BreakdownType breakdown,
                                               Corvane::Ironvale::Common::WeaponType weapon,
                                               std::string& background, std::string& text);

    Ptr<TipData> Peek() const { return tipsQueues.empty() ? nullptr : tipsQueues.front(); }
    void DeQuene();
    void ClearQuene() { tipsQueues.clear(); }
    std::size_t Count() const { return tipsQueues.size(); }

private:
    bool AddLock(const std::vector<Value>& data);
    bool AddBuffs(const std::vector<Value>& data);
    bool AddSkill(const std::vector<Value>& data);

    std::size_t maxTipCnt = 2;
    std::vector<Ptr<TipData>> tipsQueues; // by order
};

} // namespace Client::UI::Battle
