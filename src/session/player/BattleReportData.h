#pragma once

#include <cstdint>
#include <unordered_set>
#include <vector>

#include "data/config/RecordLists.h"
#include "engine/core/Ptr.h"
#include "foundation/util/Numbers.h"
#include "proto/battle_report.pb.h"

// Reports of the last battles, newest first, and what the battles brought since the hall last showed it. Main
// thread only.
class BattleReportData {
public:
    std::int32_t maxReportNum() const;
    const RecordList<Pb::PbBattleReport>& GetPlayerBattleReport() const { return battleReports; }
    std::vector<std::int64_t> GetInstanceIdList() const;
    bool BattleReportExist(std::int64_t battleInstanceId) const; // among those that are kept

    // False when the result of this battle has been counted already, whether its report was kept or not.
    bool BeginResult(std::int64_t battleInstanceId) { return handledBattles.insert(battleInstanceId).second; }

    void SetPlayerBattleReports(const Ptr<Pb::GetBattleReportsResponse>& battleReport);
    void AddPlayerBattleReport(const Ptr<Pb::PbBattleReport>& battleReport);
    void RemoveMoreBattleReport();

    // These add to the values below.
    void SetPlayerAwardCups(std::int32_t cups) { ShowAwardCups = SaturatingSum(ShowAwardCups, cups); }
    void SetPlayerStarTokensCups(std::int32_t cups) { FirstAward = SaturatingSum(FirstAward, cups); }
    void SetTankCups(std::int32_t cups) { TankCups = SaturatingSum(TankCups, cups); }
    void SetGoldNum(std::int32_t goldNum) { AddGoldNum = SaturatingSum(AddGoldNum, goldNum); }
    void SetDiamondNum(std::int32_t diamondNum) { AddDiamondNum = SaturatingSum(AddDiamondNum, diamondNum); }

    bool IsSendMsg = false; // the report screen has asked for the stored reports
    // A screen that has shown one of these sets it back to 0.
    std::int32_t ShowAwardCups = 0; // tokens
    std::int32_t FirstAward = 0;    // star tokens
    std::int32_t TankCups = 0;
    std::int32_t AddGoldNum = 0;
    std::int32_t AddDiamondNum = 0;

private:
    RecordList<Pb::PbBattleReport> battleReports;
    std::unordered_set<std::int64_t> handledBattles;
};
