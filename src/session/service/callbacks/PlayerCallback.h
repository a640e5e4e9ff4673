/*
 * Declares the handler for what the service says about the player: the login, his belongings,
 * rewards and purchases, the mode slots of the hall, his own attributes and what is known of
 * others. Messages that come as a Ptr can be null by their type, while those passed by reference
 * can't be. A command that fails ends in Refused instead of its own method.
 */
#pragma once

#include <string>

#include "proto/chest.pb.h"
#include "proto/common.pb.h"
#include "proto/inventory.pb.h"
#include "proto/login.pb.h"
#include "proto/mode_slot.pb.h"
#include "proto/profile.pb.h"
#include "proto/reward.pb.h"
#include "proto/shop.pb.h"
#include "session/service/callbacks/HandlerBase.h"

namespace Assets::Scripts::Service::Callbacks {

// Signing in, and what becomes of the player and his belongings.
class PlayerCallback : public HandlerBase {
public:
    // The first step of the login. The clock, the friends and the login's success follow by themselves.
    void Login(const Ptr<Pb::LoginResponse>& response);
    void RecheckSession(const Pb::RecheckSessionResponse& response);
    void Ready(const Ptr<Pb::ReadyResponse>& response);
    void NotifyLogout(const Pb::NotifyLogout& push);

    // --- belongings
    void ItemChanged(const Ptr<Pb::ItemChanged>& push);
    void UpgradeItem(const Ptr<Pb::UpgradeItemResponse>& response);
    // The empty body means that a successful answer changes nothing here. TeamCallback.h gives the
    // reason for keeping such methods.
    void EquipEquipment(const Pb::EquipEquipmentResponse&) {}
    // This and the next three methods share one message type, so the type alone doesn't tell what
    // was set.
    void SetEquippedTank(const Pb::SimpleResponse& response);
    void SetDecoration(const Pb::SimpleResponse& response);
    void SetCrewOffice(const Pb::SimpleResponse& response);
    void SetBattleExpression(const Pb::SimpleResponse& response);

    // --- rewards and purchases
    void ReceiveGrowthReward(const Ptr<Pb::ReceiveGrowthRewardResponse>& response);
    void OpenTokenChest(const Ptr<Pb::OpenChestResponse>& response);
    void BuyGood(const Ptr<Pb::BuyGoodResponse>& response);
    // Being static, it has no handler to ask for a packet or request, so the good and the count
    // must be passed in.
    static void CountPurchase(std::int32_t good, std::int32_t count);
    void GetShopInfo(const Ptr<Pb::ShopInfos>& shops);
    void GiftCode(const Ptr<Pb::GiftCodeResponse>& response);
    void InviteCode(const Ptr<Pb::InviteCodeResponse>& response);
    void AdReward(const Ptr<Pb::AdRewardResponse>& response);

    // --- the mode slots of the hall
    void NotifyModeSlots(const Ptr<Pb::PlayerModeSlots>& push);
    void RefreshModeSlot(const Ptr<Pb::RefreshModeSlotResponse>& response);
    void ReceiveModeSlotReward(const Ptr<Pb::RefreshModeSlotResponse>& response);
    void StarTokenChanged(const Ptr<Pb::StarTokenChanged>& push);

    // --- the player himself
    void AttributesChanged(const Ptr<Pb::AttributesChanged>& push);
    void NotifyTankCups(const Ptr<Pb::Option>& push); // one tank's cups, from which the total follows
    void ObtainableTokensChanged(const Ptr<Pb::ObtainableTokenInfo>& push);
    void NotifyNewbie(const Ptr<Pb::PbInt64>& push);
    void UpdateNickName(const Ptr<Pb::PbString>& name);
    void ChangeAvatar(const Pb::SimpleResponse& response);
    void ChangeHallScene(const Pb::SimpleResponse& response);
    void GetPlayersStatistics(const Ptr<Pb::PlayerStatistics>& statistics);

    // --- other players
    void Search(const Ptr<Pb::SearchPlayerResponse>& response);
    void GetPlayerProfile(const Ptr<Pb::PlayerProfile>& profile);
    void GetPlayersInfo(const Ptr<Pb::Binaries>& players);
    void PlayerStateChanged(const Ptr<Pb::Binaries>& players);

    void Refused(const std::string& command) override;

private:
    static void RequestTime();
    static void RequestSocialData();
    // Takes the message type that RefreshModeSlot and ReceiveModeSlotReward have in common, so
    // both answers fit it.
    void UpdateSlot(const Ptr<Pb::RefreshModeSlotResponse>& response);
    // The code is unsigned with 16 bits. A larger number would wrap on the way in: 65537 would
    // arrive as 1.
    void RewardRefused(std::uint16_t error); // of a mode slot
};

} // namespace Assets::Scripts::Service::Callbacks
