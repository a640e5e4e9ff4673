#pragma once

#include <cstdint>

#include "data/inventory/ItemEntityData.h"
#include "engine/core/Ptr.h"
#include "engine/core/Ref.h"
#include "proto/login.pb.h"
#include "proto/match.pb.h"

class BattleReportData;
class ChatData;
class ChestData;
class CrewData;
class FriendData;
class GroupData;
class LinkedPlayerMgr;
class MailData;
class PopUpData;
class SeasonData;
class ShopData;
class TeamData;
class UiNoticeData;
namespace Client::UI::Activity {
class ActivityData;
}
namespace Client::UI::Rank {
class PlayerRankData;
}

// All that the game service has told about the player who is signed in. The handlers of its replies and
// pushes write it, screens read it and hear of changes as events. Main thread only.
class PlayerData : public Engine::Tracked {
public:
    PlayerData();

    // Made at first use, and anew after Clear. It is tracked, so that a script that kept the old one is told.
    static PlayerData& Instance();
    static void Clear();
    // Of the player who is signed in; throws NoneError before the login.
    static std::int64_t OwnId();

    void InitData(const Ptr<Pb::LoginResponse>& authResponse);
    void InitSocailData(const Ptr<Pb::PbPlayerSocialData>& data); // does nothing without data

    // The player's own record, also the row in lists of friends and members. None before the login.
    Ptr<Pb::PlayerInfo> Info() const;
    Ptr<Pb::PlayerDailyReward> DailyReward() const;
    std::int64_t GroupId() const; // 0 outside an army group
    std::int32_t Tokens() const;
    std::int32_t StarTokens() const;
    bool IsOverSea() const;

    // The equipped tank: its row in the tables, the owned record (may be none) and that record's id.
    std::int32_t CurrentTankId() const;
    void CurrentTankId(std::int32_t value);
    Ptr<TankEntity> CurrentTankEntity() const;
    std::int64_t CurrentTankEntityId() const; // 0 without a record

    // The chosen mode slot and party size (MatchPeople), kept on the device for the player who chose last.
    std::int32_t ModelSlotId() const;
    void ModelSlotId(std::int32_t value);
    std::int32_t ModeType() const;
    void ModeType(std::int32_t value);
    std::int32_t CurrentBattleId() const; // of the chosen slot; 0 when the player has no such slot

    std::int32_t GetGarageRedCount() const; // tanks that can be upgraded now
    void SetItemValue(std::int32_t itemId, std::int32_t value);
    // Lowers the tanks' cups for a new season and gives their new total.
    std::int32_t ResetTankCups();

    bool HasFinishNewbieStep(std::int32_t step) const; // steps count from 1
    void SetNewbieStep(std::int32_t step);

    // Cups of an earlier season count as 0. SetCups corrects them in a player's record.
    std::int32_t GetCups(std::int32_t seasonId, std::int32_t cups) const;
    void SetCups(Pb::PlayerInfo& info) const;

    // None before the login.
    Ptr<ItemEntityData> ItemEntities;
    Ptr<Pb::PbPlayerData> Data;
    Ptr<Pb::PlayerExtraData> ExtraData;
    Ptr<Pb::PlayerAccounts> Accounts;
    Ptr<Pb::GameGo> GameGo; // the battle that the player is assigned to; none without one

    // Never none.
    const Ptr<::MailData> MailData;
    const Ptr<UiNoticeData> NoticeData;
    const Ptr<::FriendData> FriendData;
    const Ptr<::LinkedPlayerMgr> LinkedPlayerMgr;
    const Ptr<BattleReportData> ReportData;
    const Ptr<::GroupData> GroupData;
    const Ptr<::SeasonData> SeasonData;
    const Ptr<::TeamData> TeamData;
    const Ptr<::ChatData> ChatData;
    const Ptr<Client::UI::Rank::PlayerRankData> RankData;
    const Ptr<::ShopData> ShopData;
    const Ptr<::CrewData> CrewData;
    const Ptr<::PopUpData> PopUpData;
    const Ptr<Client::UI::Activity::ActivityData> ActivityData;
    const Ptr<::ChestData> ChestData;

    bool OpenShare = false;
    bool Ready = false;            // the hall's first "Player.Ready" was answered
    std::int64_t AdRewardAt = 0;   // of the last rewarded video, ms by the server's clock
    std::int32_t BattleId = 0;     // the row of the battle that is queued for or played
    std::int32_t GetAwardCups = 0; // the total at which the hall last looked for new rewards
};
