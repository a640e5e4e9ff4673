/*
 * Holds the state of the signed-in player in one instance that is made on demand and dropped by
 * Clear(). InitData has to run before most getters, since it sets Data, ExtraData and
 * ItemEntities, which they read without a check; InitSocailData hands the social part to the
 * friend, group and team holders. The chosen mode slot and party size live in the device's
 * preferences instead, next to the id of the player they belong to. Login and season reset both
 * end by checking that the chosen slot is still unlocked.
 */
#include "session/player/PlayerData.h"

#include <cmath>
#include <memory>
#include <stdexcept>
#include <string>

#include "data/config/ConfigManager.h"
#include "engine/core/Preferences.h"
#include "engine/core/Sandbox.h"
#include "foundation/logging/Log.h"
#include "foundation/util/Numbers.h"
#include "foundation/util/Protobuf.h"
#include "foundation/util/Util.h"
#include "rules/records/GameTool.h"
#include "session/player/BattleReportData.h"
#include "session/player/CrewData.h"
#include "session/player/FriendData.h"
#include "session/player/LinkedPlayerMgr.h"
#include "session/player/MailData.h"
#include "session/player/PlayerRecords.h"
#include "session/player/PopUpData.h"
#include "session/player/UiNoticeData.h"
#include "session/player/chat/ChatData.h"
#include "session/player/group/GroupData.h"
#include "session/player/rank/PlayerRankData.h"
#include "session/player/season/ActivityData.h"
#include "session/player/season/SeasonData.h"
#include "session/player/shop/ChestData.h"
#include "session/player/shop/ShopData.h"
#include "session/player/team/TeamData.h"

using Engine::Preferences;

namespace {

constexpr const char* kPlayerKey = "playerId"; // the player who made the two choices below
constexpr const char* kModeSlotKey = "selectmodel";
constexpr const char* kPartySizeKey = "modeType";
constexpr std::int32_t kFirstSlot = 1;
constexpr std::int32_t kDoublePerson = 2;

std::unique_ptr<PlayerData>& Current() {
    static std::unique_ptr<PlayerData> current;
    return Engine::Sandbox::Own(current);
}

// The device keeps one set of choices, not one for each player. If player 7 chose slot 3 and
// player 8 signs in, the stored id is still 7, so player 8 gets the default. Needs Info(), so it
// can't be used before the login.
std::int32_t Choice(const PlayerData& player, const char* key, std::int32_t otherwise) {
    const Preferences& preferences = Preferences::Current();
    const bool isHis = preferences.GetText(kPlayerKey, "0") == std::to_string(player.Info()->id());
    return isHis ? preferences.GetInt(key, otherwise) : otherwise;
}

void Choose(const PlayerData& player, const char* key, std::int32_t value) {
    Preferences::Current().SetInt(key, value);
    Preferences::Current().SetText(kPlayerKey, std::to_string(player.Info()->id()));
}

// A battle that can't be unpacked or parsed counts as none, so that the login goes on without it.
Ptr<Pb::GameGo> ReadGameGo(const std::string& deflated) {
    try {
        return Protobuf::Deserialize<Pb::GameGo>(Util::DecompressBytes(deflated));
    } catch (const std::exception& e) {
        logger->Error("The battle to return to can't be read", e);
        return nullptr;
    }
}

// Step 1 is bit 0 and step 3 is bit 2, which gives 4. Step 63 is the last one that stays clear of
// the sign bit. A step outside the range gives 0, so it never reads as finished and setting it
// changes nothing.
std::int64_t StepBit(std::int32_t step) {
    return step >= 1 && step <= 63 ? std::int64_t{1} << (step - 1) : 0;
}

// A slot that the tables don't know is left as chosen; CurrentBattleId has its own way back to the
// first slot.
void LeaveLockedMode(PlayerData& player) {
    const auto* const mode =
        ConfigManager::Instance()->BattleConfigMgr->BattleModeSlots.Find(player.ModelSlotId());
    if (mode && player.Data->most_cups() < (*mode)->UnlockCups) player.ModelSlotId(kFirstSlot);
}

} // namespace

// Inside the class these names mean the members, so the global types of the same name need the
// leading ::.
PlayerData::PlayerData()
    : MailData(MakePtr<::MailData>()),
      NoticeData(MakePtr<UiNoticeData>()),
      FriendData(MakePtr<::FriendData>()),
      LinkedPlayerMgr(MakePtr<::LinkedPlayerMgr>()),
      ReportData(MakePtr<BattleReportData>()),
      GroupData(MakePtr<::GroupData>()),
      SeasonData(MakePtr<::SeasonData>()),
      TeamData(MakePtr<::TeamData>()),
      ChatData(MakePtr<::ChatData>()),
      RankData(MakePtr<Client::UI::Rank::PlayerRankData>()),
      ShopData(MakePtr<::ShopData>()),
      CrewData(MakePtr<::CrewData>()),
      PopUpData(MakePtr<::PopUpData>()),
      ActivityData(MakePtr<Client::UI::Activity::ActivityData>()),
      ChestData(MakePtr<::ChestData>()) {}

PlayerData& PlayerData::Instance() {
    if (!Current()) Current() = std::make_unique<PlayerData>();
    return *Current();
}

void PlayerData::Clear() { Current() = nullptr; }

void PlayerData::InitData(const Ptr<Pb::LoginResponse>& authResponse) {
    if (!authResponse->has_player_data() || !authResponse->has_extra_data())
        throw std::invalid_argument("the login's answer lacks the player's data");
    // Parsed before the first member is assigned, so that an exception here or above leaves the
    // earlier data untouched.
    const Ptr<Pb::PlayerAccounts> accounts =
        Protobuf::Deserialize<Pb::PlayerAccounts>(authResponse->accounts());
    // The pointer leads into the answer and shares its ownership. The whole answer stays in memory
    // as long as one of its parts is held, and nothing is copied.
    Data = {authResponse, authResponse->mutable_player_data()};
    Accounts = accounts;
    ExtraData = {authResponse, authResponse->mutable_extra_data()};

    // A new set of items, so nothing owned according to an earlier answer stays in it. A Ptr taken
    // from the old set doesn't see later changes.
    ItemEntities = MakePtr<ItemEntityData>();
    ItemEntities->InitItems(authResponse->items());
    ItemEntities->InitTanks(authResponse->tanks());
    ItemEntities->InitCrews(authResponse->crews());

    if (!ExtraData->game_go().empty()) GameGo = ReadGameGo(ExtraData->game_go());
    if (authResponse->has_season_data())
        SeasonData->SetSeasonInfo({authResponse, authResponse->mutable_season_data()});
    if (authResponse->has_tasks()) SeasonData->SetSeasonTask({authResponse, authResponse->mutable_tasks()});
    ShopData->SetLoginShopData({authResponse, authResponse->mutable_shop_data()});
    ActivityData->SetPlayerActivity({authResponse, authResponse->mutable_activitys()});
    ChestData->SetChestData({authResponse, authResponse->mutable_random_chests()});
    logger->Info("Init Data!");
    AdRewardAt = ExtraData->ad_reward_at();
    GetAwardCups = Data->info().cups(); // rewards from before the login aren't new
    LeaveLockedMode(*this);             // he may have chosen it before the game service started over
}

void PlayerData::InitSocailData(const Ptr<Pb::PbPlayerSocialData>& data) {
    if (!data) return;
    // The data is complete: whatever else is known here is out of date.
    FriendData->ClearFriendInvitations();
    GroupData->ClearGroupApplyIdList();
    if (data->has_friend_data()) FriendData->SetFriendData({data, data->mutable_friend_data()});
    // Needs no check: mutable_group_data() makes an empty part when the answer has none, which
    // gives an empty list of applied groups.
    GroupData->SetGroupApplyIdList({data, data->mutable_group_data()->mutable_applied_groups()});
    if (data->has_team_data()) TeamData->JoinedTeam({data, data->mutable_team_data()});
    SeasonData->CheckSeasonIsReset();
    logger->Info("Init social Data!");
}

std::int64_t PlayerData::OwnId() { return Instance().Info()->id(); }

// Shares ownership with Data and points at the record inside it, so a change made through the
// result is a change of the player's own data.
Ptr<Pb::PlayerInfo> PlayerData::Info() const {
    return Data ? Ptr<Pb::PlayerInfo>(Data, Data->mutable_info()) : nullptr;
}

Ptr<Pb::PlayerDailyReward> PlayerData::DailyReward() const {
    return {ExtraData, ExtraData->mutable_daily_reward()};
}

// Protobuf reads a message that isn't set as its defaults, which is where the 0 for a player
// without a group comes from.
std::int64_t PlayerData::GroupId() const { return Data->info().joined_group().group_id(); }
std::int32_t PlayerData::Tokens() const { return ItemEntities->GetItemCount(ItemId::Tokens); }
std::int32_t PlayerData::StarTokens() const { return ItemEntities->GetItemCount(ItemId::StarTokens); }

bool PlayerData::IsOverSea() const {
    return ConfigManager::Instance()->IsSystemModelOpen(SystemSwitch::OverseaApp);
}

std::int32_t PlayerData::CurrentTankId() const { return Data->equiped_tank().tank_id(); }
// Changes only the local record and doesn't check that the tank is owned, which is why
// CurrentTankEntity can give none.
void PlayerData::CurrentTankId(std::int32_t value) { Data->mutable_equiped_tank()->set_tank_id(value); }
Ptr<TankEntity> PlayerData::CurrentTankEntity() const { return ItemEntities->GetTank(CurrentTankId()); }

std::int64_t PlayerData::CurrentTankEntityId() const {
    const Ptr<TankEntity> tank = CurrentTankEntity();
    return tank ? tank->Id() : 0;
}

std::int32_t PlayerData::ModelSlotId() const { return Choice(*this, kModeSlotKey, kFirstSlot); }
void PlayerData::ModelSlotId(std::int32_t value) { Choose(*this, kModeSlotKey, value); }
std::int32_t PlayerData::ModeType() const { return Choice(*this, kPartySizeKey, 0); }
void PlayerData::ModeType(std::int32_t value) { Choose(*this, kPartySizeKey, value); }

std::int32_t PlayerData::CurrentBattleId() const {
    const Pb::PlayerModeSlot* chosen = FindSlot(*ExtraData, ModelSlotId());
    // The stored choice may name a slot that the player doesn't have, so the first slot stands in
    // for it.
    if (!chosen) chosen = FindSlot(*ExtraData, kFirstSlot);
    if (!chosen) return 0;
    const std::int32_t size = ModeType();
    // Size 0 means that this player hasn't chosen yet and is treated like 2: both take the team
    // battle. Other sizes take the solo battle.
    return size == 0 || size == kDoublePerson ? chosen->team_battle_id() : chosen->solo_battle_id();
}

// Judges every tank on its own against the full stock. With 150 of the cost's item and two tanks
// that need 100 each, both count, although only one of the upgrades can be paid.
std::int32_t PlayerData::GetGarageRedCount() const {
    std::int32_t count = 0;
    for (const auto& [id, tank] : ItemEntities->TankDict()) {
        const Ptr<TankPrototype> prototype = tank->Prototype();
        if (!prototype || tank->Level() >= prototype->MaxLevel || !prototype->UpgradedConfig) continue;
        // The row is that of the level to be reached: a tank at level 4 is checked against the
        // cost for level 5. Without such a row the tank doesn't count.
        const Ptr<ItemUpgradedCost> cost = prototype->UpgradedConfig->GetConfig(tank->Level() + 1);
        if (cost && tank->GetMaterialCount() >= cost->ItemCount &&
            ItemEntities->GetItemCount(cost->Cost.id()) >= cost->Cost.value())
            ++count;
    }
    return count;
}

// Replaces the count rather than adding to it. An item without a record is ignored and no record
// is made for it.
void PlayerData::SetItemValue(std::int32_t itemId, std::int32_t value) {
    if (const Ptr<ItemEntity> item = ItemEntities->GetItem(itemId)) item->SetCount(value);
}

std::int32_t PlayerData::ResetTankCups() {
    std::int32_t sum = 0;
    for (const auto& [id, tank] : ItemEntities->TankDict()) {
        // Lowers the cups that the tank has now, so a second call for the same season would lower
        // them again.
        tank->Cups(GameTool::SeasonResetTankCups(tank->Cups()));
        sum = SaturatingSum(sum, tank->Cups());
    }
    Info()->set_cups(sum);
    // The highest total starts over too. It has to be set before LeaveLockedMode, which compares
    // it with the slot's limit and may send the player back to the first slot.
    Data->set_most_cups(sum);
    // The new total becomes the base for new rewards; the old, higher one would belong to the last
    // season.
    GetAwardCups = sum;
    LeaveLockedMode(*this);
    // Takes the current season, since the shown one may be the previous one.
    if (const auto& season = SeasonData->seasonData()) Info()->set_season_id(season->season_id());
    return sum;
}

bool PlayerData::HasFinishNewbieStep(std::int32_t step) const {
    return (ExtraData->newbie_step() & StepBit(step)) != 0;
}

void PlayerData::SetNewbieStep(std::int32_t step) {
    ExtraData->set_newbie_step(ExtraData->newbie_step() | StepBit(step));
}

// If the current season is 5, then 300 cups from season 4 give 0, and 300 from season 5 or 6 stay
// 300. While no season is known, the cups pass unchanged.
std::int32_t PlayerData::GetCups(std::int32_t seasonId, std::int32_t cups) const {
    const auto& season = SeasonData->seasonData();
    // A later season counts too: the records of others may enter it a moment earlier.
    return !season || season->season_id() <= seasonId ? cups : 0;
}

void PlayerData::SetCups(Pb::PlayerInfo& info) const {
    info.set_cups(GetCups(info.season_id(), info.cups()));
}
