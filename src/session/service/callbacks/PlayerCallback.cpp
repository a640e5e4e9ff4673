/*
 * Applies answers and pushes about the player to PlayerData and then posts events for the screens.
 * The login is a chain in which each answer starts the next step: Login stores the player's data,
 * RequestTime passes on the server's time, and RequestSocialData completes it. RecheckSession
 * takes up the chain again after a lost connection. Answers without content are applied from their
 * request. Changes to mode slots first move the leader's team along and then overwrite the slot,
 * and Refused treats some errors as a success whose answer was lost.
 */
#include "session/service/callbacks/PlayerCallback.h"

#include <algorithm>

#include "battle/channel/VLManager.h"
#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "data/records/ErrorCode.h"
#include "data/records/items/ItemIds.h"
#include "foundation/logging/Log.h"
#include "foundation/prefs/PreferenceKey.h"
#include "foundation/prefs/PreferenceManager.h"
#include "foundation/util/Numbers.h"
#include "foundation/util/Protobuf.h"
#include "foundation/util/Util.h"
#include "program/channels/ChannelManager.h"
#include "session/net/ErrorCodes.h"
#include "session/player/BattleReportData.h"
#include "session/player/LinkedPlayerMgr.h"
#include "session/player/MailData.h"
#include "session/player/MessageParts.h"
#include "session/player/NewTanks.h"
#include "session/player/PlayerRecords.h"
#include "session/player/UiNoticeData.h"
#include "session/player/season/SeasonData.h"
#include "session/player/shop/ChestData.h"
#include "session/player/shop/ShopData.h"
#include "session/player/team/TeamData.h"
#include "session/service/ModeSlotRequests.h"
#include "session/service/OnlineManager.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/shop/ShopMainController.h"

using Client::Battle::BattleManager;
using Client::UI::MainTabMenu;
using Client::UI::MainUIMenuManager;

namespace Assets::Scripts::Service::Callbacks {

namespace {

// Ends the login when one of its steps has failed. A step that was lost with the connection may have been
// repeated, so after the login a failure means nothing.
void OnStepFailed(std::uint16_t error, const PacketBody& detail) {
    if (!OnlineManager::ShareManager().IsIn())
        OnlineManager::ShareManager().OnLoginFailed(error, detail.ToText());
}

// A step that wasn't sent gets neither an answer nor a timeout.
void OnStepNotSent() { OnStepFailed(ErrorCode::ErrConnectFailed, "the connection is gone"); }

// The list's entries stay where they are in memory: screens hold them.
void MergeSlot(google::protobuf::RepeatedPtrField<Pb::PlayerModeSlot>& slots,
               const Pb::PlayerModeSlot& pushed) {
    // The partition runs over the pointers, so entries change their order but not their address.
    // With slots 1, 2, 3 and a push for 2, the order becomes 1, 3, 2 and place is 2, the number of
    // other slots; the entry there is then overwritten.
    const auto isOther = [&](const auto* slot) { return slot->mode_slot_id() != pushed.mode_slot_id(); };
    const auto place = static_cast<int>(
        std::stable_partition(slots.pointer_begin(), slots.pointer_end(), isOther) - slots.pointer_begin());
    // Leaves at most one entry with the pushed id: slots 1, 2, 2 and a push for 2 give place 1,
    // and one of the three is removed.
    while (slots.size() > place + 1)
        slots.RemoveLast(); // keeps the removed entry's memory
    // No entry had this id, so place is the end of the list and a new one is added there.
    if (slots.size() == place) slots.Add();
    slots[place] = pushed;
}

// A leader's team goes on to the slot's new battle. The service does the same by itself; a request like that
// of the hall's button would look like the player's choice, and close the page of modes.
void FollowMode(const Pb::PlayerModeSlot& known, std::int32_t battle) {
    TeamData& team = *PlayerData::Instance().TeamData;
    // Compares with the slot's old battle, so callers must come here before they overwrite the
    // slot. If the slot goes from battle 10 to 11, a team set to 10 moves to 11, while a team set
    // to 12 stays.
    if (team.IsLeader() && team.ModelSlotId() == known.mode_slot_id() &&
        team.BattleId() == known.team_battle_id())
        team.BattleId(battle);
}

void MergeSkills(google::protobuf::RepeatedPtrField<Pb::TankSkill>& skills,
                 const google::protobuf::RepeatedPtrField<Pb::TankSkill>& pushed) {
    for (const Pb::TankSkill& skill : pushed) {
        // Matches by id: a known skill is overwritten and a new one appended. Skills that the push
        // doesn't mention stay, so it may hold only the changed ones.
        const auto known = std::ranges::find(skills, skill.skill_id(), &Pb::TankSkill::skill_id);
        (known == skills.end() ? *skills.Add() : *known) = skill;
    }
}

} // namespace

// --- the login

void PlayerCallback::Login(const Ptr<Pb::LoginResponse>& response) {
    Connection->Authed();
    std::string reason = response ? response->notice() : "";
    bool isIn = response && response->success();
    // Data that can't be taken in ends the login with the exception's text, instead of letting the
    // exception escape into the packet handling.
    try {
        if (isIn) Player().InitData(response);
    } catch (const std::exception& error) {
        isIn = false;
        reason = error.what();
    }
    if (!isIn) {
        // A missing answer, a refusal and unusable data all share this error code. Only the reason
        // tells them apart, and it is empty if no answer came.
        OnlineManager::ShareManager().OnLoginFailed(ErrorCode::ErrConnectFailed, reason);
        return;
    }
    RequestTime();
}

void PlayerCallback::RequestTime() {
    // The next step starts inside the answer's callback, so the social data isn't requested before
    // the server's time has been passed on, and a failure ends the chain here.
    const bool isSent = ServiceUtil::ServerTimestamp(
        [](const Ptr<Pb::TimestampResponse>& reply) {
            ServiceUtil::SeverTimestampResp(reply->time());
            RequestSocialData();
        },
        OnStepFailed);
    if (!isSent) OnStepNotSent();
}

void PlayerCallback::RequestSocialData() {
    const bool isSent = OnlineManager::RequestAsync<Pb::PbPlayerSocialData>(
        "Player.GetSocialData", nullptr,
        [](const Ptr<Pb::PbPlayerSocialData>& data) {
            // Success is reported last, once the social data is stored; whatever it sets going can
            // then read that data.
            Player().InitSocailData(data);
            ServiceUtil::HotfixConfig();
            OnlineManager::ShareManager().OnLoginSucess();
        },
        OnStepFailed);
    if (!isSent) OnStepNotSent();
}

void PlayerCallback::RecheckSession(const Pb::RecheckSessionResponse&) {
    Connection->Authed();
    // Goes back to the time request even if that step had succeeded and only the social data was
    // lost. Repeating it does no more than pass on the time again, and the login itself isn't
    // repeated.
    if (!OnlineManager::ShareManager().IsIn()) return RequestTime(); // a step of the login was lost
    ServiceUtil::ProbeConnection();                                  // its answer sets the clock
    ServiceUtil::CatchUp();
}

void PlayerCallback::Ready(const Ptr<Pb::ReadyResponse>& response) {
    // Set before the content is checked, so an answer without a body makes the player ready too.
    Player().Ready = true;
    if (!Has(response)) return;
    // The notices are compressed and serialized, and either layer may fail to read. The exception
    // is caught here so that the mails and the last season below are still taken over.
    try {
        if (response->has_notices())
            Player().NoticeData->Init(
                Protobuf::Deserialize<Pb::NoticeDatas>(Util::DecompressBytes(response->notices())));
    } catch (const std::exception& error) {
        logger->Error("The notices can't be read", error);
    }
    if (response->has_mails())
        Player().MailData->Init(PartsOf(response, response->mutable_mails()->mutable_mails()));
    // The check is needed because the mutable access would create an empty season and hand it on
    // as if there had been one. The pointer passed leads into the response; the season isn't
    // copied.
    if (response->has_last_season())
        Player().SeasonData->RecovedLastSeasonData(
            Ptr<Pb::PbSeasonArchive>(response, response->mutable_last_season()));
    logger->Error("Ready return!!!!");
}

void PlayerCallback::NotifyLogout(const Pb::NotifyLogout& push) {
    const ConfigManager& config = *ConfigManager::Instance();
    std::string text = config.GetLocalization("E_KICKOFF");
    // The reason is a localization key, not a text to show. Without one, the general message from
    // above stays.
    if (!push.reason().empty()) {
        text = config.GetLocalization(push.reason());
        logger->DebugFormat("{0} {1}", push.reason(), text);
    }
    OnlineManager::ShareManager().SetNotifyLogout(true);
    // Outside a battle there is no instance, and only the message is shown. In a battle, the game
    // is marked as ended and its connections are closed before that.
    if (const auto battle = BattleManager::Instance) {
        battle->GameEnd = true;
        VLManager::StopUDP();
        VLManager::Disconnect();
    }
    OnlineManager::ShowExit(text);
}

// --- belongings

void PlayerCallback::ItemChanged(const Ptr<Pb::ItemChanged>& push) {
    if (!Has(push)) return;
    PlayerData& player = Player();
    player.ChestData->ChangeLucky(*push);
    // Has to run before the lookups below, which read ItemEntities: skills of a tank that isn't
    // found there are skipped, and isTank wouldn't recognise it.
    player.ItemEntities->OnItemChanged(*push);
    for (const Pb::TankSkills& entry : push->tank_skills())
        if (const Ptr<TankEntity> tank = player.ItemEntities->GetTank(entry.tank_id()))
            MergeSkills(tank->Skills(), entry.skills());

    // Only gains and losses count: after a lost connection, everything is reported again without a change.
    const auto first = [&](const auto& isWanted) {
        // Of two gold entries with changes of 0 and -50, the second is found. The result points
        // into the push and is valid only as long as the push is.
        const auto found = std::ranges::find_if(push->items(), [&](const auto& changed) {
            return changed.alter() != 0 && isWanted(changed.item().prototype_id());
        });
        return found == push->items().end() ? nullptr : &*found;
    };
    const auto isTank = [&](std::int32_t id) { return player.ItemEntities->TankDict().Contains(id); };
    if (const auto* tank = first(isTank)) NewTanks::Add(tank->item().prototype_id());
    if (const auto* golds = first([](std::int32_t id) { return id == ItemId::Golds; }))
        player.ReportData->SetGoldNum(golds->alter());
    if (const auto* diamonds = first([](std::int32_t id) { return id == ItemId::Diamonds; }))
        player.ReportData->SetDiamondNum(diamonds->alter());
    // Posted last, so that listeners find items, skills and report numbers already updated.
    Post("OnItemsChanged", push);
}

void PlayerCallback::UpgradeItem(const Ptr<Pb::UpgradeItemResponse>& response) {
    if (!Has(response)) return;
    // An item that isn't known here is passed over, but the event below still carries its id.
    if (const Ptr<ItemEntity> item = Player().ItemEntities->GetItem(response->item_id())) item->Upgraded();
    Post("UpgradeItemSuccess", response->item_id());
}

void PlayerCallback::SetEquippedTank(const Pb::SimpleResponse&) { Post("EquipTankSuccess"); }

void PlayerCallback::SetDecoration(const Pb::SimpleResponse&) {
    const auto request = Request<Pb::SetDecorationRequest>();
    if (!request) return;
    if (const Ptr<TankEntity> tank = Player().ItemEntities->GetTank(request->tank_id()))
        tank->SetDecoration(request->decoration());
    Post("OnDecorationEquiped");
}

void PlayerCallback::SetCrewOffice(const Pb::SimpleResponse&) {
    const auto request = Request<Pb::SetCrewRequest>();
    if (!request) return;
    const Ptr<TankEntity> tank = Player().ItemEntities->GetTank(request->tank_id());
    const Ptr<CrewEntity> crew = Player().ItemEntities->GetCrew(request->crew_id());
    // Both must be known: the crew's level is stored with the seat, and its id is looked up in the
    // configuration.
    if (tank && crew) {
        // The seat follows from the crew's SubFamily, not from the request. The request's office
        // flag only decides whether that seat is filled or emptied, and emptying it names the seat
        // alone.
        const std::int32_t seat = ConfigManager::Instance()->GetCrew(request->crew_id())->SubFamily->Id;
        if (request->office())
            tank->SetCrew(seat, request->crew_id(), crew->Level());
        else
            tank->RemoveCrew(seat);
    }
    Post("OnCrewChanged");
}

void PlayerCallback::SetBattleExpression(const Pb::SimpleResponse&) {
    const auto request = Request<Pb::SetBattleExpressionRequest>();
    if (!request) return;
    if (const Ptr<TankEntity> tank = Player().ItemEntities->GetTank(request->tank_id()))
        tank->SetBattleExpressions({request->expressions().begin(), request->expressions().end()});
    Post("SetBattleExpressionSuccess");
}

// --- rewards and purchases

void PlayerCallback::ReceiveGrowthReward(const Ptr<Pb::ReceiveGrowthRewardResponse>& response) {
    const auto request = Request<Pb::ReceiveGrowthRewardRequest>();
    // If the request can't be read, the id is 0. The rewards are shown all the same, because the
    // answer carries them by itself.
    Post("RewardGrowRoadItemSucceed", request ? request->reward_id() : 0);
    ShowRewardsOf(OrEmpty(response));
}

void PlayerCallback::OpenTokenChest(const Ptr<Pb::OpenChestResponse>& response) {
    if (Has(response)) Post("OpenTokenBoxSuccess", response);
}

// Counts for the day of the request: the answer may come after midnight.
void PlayerCallback::CountPurchase(std::int32_t good, std::int32_t count) {
    ShopData& shops = *Player().ShopData;
    // Each piece is registered by a call of its own, so a purchase of 3 makes three calls and a
    // count of 0 none.
    for (std::int32_t i = 0; i < count; ++i)
        shops.SetGoodBuyInfo(good);
    // Set after the loop so that the time of asking is what remains: a purchase asked for at 23:59
    // and answered at 00:01 belongs to the first day.
    if (const auto bought = shops.GetGoodBuyInfo(good)) bought->set_latest_buy_at(shops.askedAt);
    Post("FlushShopUI");
}

void PlayerCallback::BuyGood(const Ptr<Pb::BuyGoodResponse>& response) {
    // An answer without items isn't taken as a purchase: nothing is counted and no reveal opens.
    if (!Has(response) || response->show_items().items().empty()) return;
    const auto request = Request<Pb::BuyGoodRequest>();
    if (!request) return;
    PreferenceManager::Instance().RemovePreferenceDic(PreferenceKey::ShopNew, request->good_id());
    // Counts before the reveal opens, so the shop behind it already has the new numbers.
    CountPurchase(request->good_id(), request->count());
    ShowRewardsOf(response);
}

void PlayerCallback::GetShopInfo(const Ptr<Pb::ShopInfos>& shops) {
    Player().ShopData->SetPBShops(shops);
    Post("GetShopInfoSuccess");
}

void PlayerCallback::GiftCode(const Ptr<Pb::GiftCodeResponse>& response) {
    if (!Has(response) || response->show_items().items().empty()) return;
    Post("FlushShopUI");
    ShowRewardsOf(response);
}

void PlayerCallback::InviteCode(const Ptr<Pb::InviteCodeResponse>& response) {
    if (!Has(response)) return;
    // The code counts as used even if the answer brings no items; only the reveal depends on them.
    if (const auto request = Request<Pb::InviteCodeRequest>())
        Player().ExtraData->set_used_invite_code(request->code());
    Post("FlushActivityUI");
    if (!response->show_items().items().empty()) ShowRewardsOf(response);
}

void PlayerCallback::AdReward(const Ptr<Pb::AdRewardResponse>& response) {
    Post("OnAdRewardRecived");
    Player().AdRewardAt = OnlineManager::ServerNowTimestamp();
    ShowRewardsOf(OrEmpty(response));
}

// --- mode slots

void PlayerCallback::NotifyModeSlots(const Ptr<Pb::PlayerModeSlots>& push) {
    if (!Has(push)) return;
    auto& slots = *Player().ExtraData->mutable_mode_slots()->mutable_slots();
    for (const Pb::PlayerModeSlot& pushed : push->slots()) {
        // FollowMode needs the slot as it was, and MergeSlot may overwrite the very entry that
        // known points to, so the order can't be turned round. A slot that wasn't known has no old
        // battle to compare, and the team stays.
        if (const auto* known = FindSlot(*Player().ExtraData, pushed.mode_slot_id()))
            FollowMode(*known, pushed.team_battle_id());
        MergeSlot(slots, pushed);
    }
    Post("FlushModelSelectUI");
}

void PlayerCallback::RefreshModeSlot(const Ptr<Pb::RefreshModeSlotResponse>& response) {
    // The request is marked as answered before the slot is updated, and even if the slot turns out
    // to be unknown.
    if (response) ModeSlotRequests::Instance().OnAnswer(response->mode_slot_id());
    UpdateSlot(response);
}

void PlayerCallback::ReceiveModeSlotReward(const Ptr<Pb::RefreshModeSlotResponse>& response) {
    // The answer has the same type as that of RefreshModeSlot, but reward requests are tracked
    // apart, and the wrong tracker would leave this one open.
    if (response) ModeSlotRequests::Rewards().OnAnswer(response->mode_slot_id());
    UpdateSlot(response);
}

void PlayerCallback::UpdateSlot(const Ptr<Pb::RefreshModeSlotResponse>& response) {
    if (!Has(response)) return;
    if (Pb::PlayerModeSlot* slot = FindSlot(*Player().ExtraData, response->mode_slot_id())) {
        // Comes before the new battle is written, as the team is compared with the slot's old one.
        FollowMode(*slot, response->team_battle_id());
        slot->set_team_battle_id(response->team_battle_id());
        slot->set_solo_battle_id(response->solo_battle_id());
        slot->set_battle_next_refresh_at(response->next_refresh_at());
        slot->set_battle_refresh_rewarded(response->battle_refresh_rewarded());
    } else {
        logger->Error("slotResponse is rerror");
    }
    // Posted for an unknown slot too, so the screen hears that its request has been answered.
    Post("FlushModelSelectUI");
}

void PlayerCallback::StarTokenChanged(const Ptr<Pb::StarTokenChanged>& push) {
    if (!Has(push)) return;
    if (Pb::PlayerModeSlot* slot = FindSlot(*Player().ExtraData, push->mode_slot_id()))
        slot->set_star_token_next_gain_at(push->star_token_next_gain_at());
}

// --- the player himself

void PlayerCallback::AttributesChanged(const Ptr<Pb::AttributesChanged>& push) {
    if (!Has(push)) return;
    const Ptr<Pb::PlayerInfo> info = Player().Info();
    const ConfigManager& config = *ConfigManager::Instance();
    // Both ranks have to be looked up before the new experience is written below, or they would be
    // equal and the channel would never be told.
    const bool hasRisen =
        config.GetPlayerRank(info->experience()) != config.GetPlayerRank(push->experience());
    info->set_cups(push->cups());
    info->set_experience(push->experience());
    if (hasRisen) Client::ChannelManager::Instance()->SetInfo("levelUp");
    Player().Data->set_most_cups(push->most_cups());
    Post("OnAttributesChanged");
}

void PlayerCallback::NotifyTankCups(const Ptr<Pb::Option>& push) {
    if (!Has(push)) return;
    const Ptr<TankEntity> tank = Player().ItemEntities->GetTank(push->id());
    // Without the tank's old cups the change can't be worked out, so the player's total is left
    // alone.
    if (!tank) return;
    // The tank's own cups are updated by the battle's report.
    const std::int32_t total =
        SaturatingSum(Player().Info()->cups(), push->value(), -std::int64_t{tank->Cups()});
    // The push holds the tank's new number, not the gain: with a total of 500, a tank at 40 and a
    // push of 55, the total becomes 500 + 55 - 40 = 515.
    Player().Info()->set_cups(total);
    // The record only rises: a total of 515 lifts a record of 510 but leaves one of 600.
    Player().Data->set_most_cups(std::max(total, Player().Data->most_cups()));
    Post("FlushMainUI");
}

void PlayerCallback::ObtainableTokensChanged(const Ptr<Pb::ObtainableTokenInfo>& push) {
    if (!Has(push)) return;
    *Player().ExtraData->mutable_obtainable_tokens() = *push;
    Post("FlushTokenCnt");
}

void PlayerCallback::NotifyNewbie(const Ptr<Pb::PbInt64>& push) {
    if (Has(push)) Player().ExtraData->set_newbie_step(push->value());
}

void PlayerCallback::UpdateNickName(const Ptr<Pb::PbString>& name) {
    // The name is only passed on with the event; nothing is stored here.
    if (Has(name)) Post("ChangeNameSuccess", name->value());
}

void PlayerCallback::ChangeAvatar(const Pb::SimpleResponse&) { Post("ChangeAvatarSuccess"); }

void PlayerCallback::ChangeHallScene(const Pb::SimpleResponse&) {
    const auto request = Request<Pb::PbInt32>();
    if (!request) return;
    // The answer carries no scene, so the one that was asked for is stored now that the server has
    // agreed.
    Player().ExtraData->set_hall_scene(request->value());
    Post("ChangeHallSuccess");
}

void PlayerCallback::GetPlayersStatistics(const Ptr<Pb::PlayerStatistics>& statistics) {
    if (Has(statistics)) Post("PlayerStatistics", statistics);
}

// --- other players

void PlayerCallback::Search(const Ptr<Pb::SearchPlayerResponse>& response) {
    Post("OnSearchFriendResult", OrEmpty(response));
}

void PlayerCallback::GetPlayerProfile(const Ptr<Pb::PlayerProfile>& profile) {
    if (!Has(profile) || !IsInHall()) return; // the profile would cover a battle that has begun meanwhile
    MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::PlayerInfoUI, {profile});
}

void PlayerCallback::GetPlayersInfo(const Ptr<Pb::Binaries>& players) {
    if (Has(players)) Player().LinkedPlayerMgr->Update(players);
}

// The push has the same form as the answer, so both take one path, including its check for a
// missing body.
void PlayerCallback::PlayerStateChanged(const Ptr<Pb::Binaries>& players) { GetPlayersInfo(players); }

// Often the player has the thing already, and only the answer that said so was lost.
void PlayerCallback::Refused(const std::string& command) {
    const ErrorCode::Code error = Packet->Error;
    if (command == "ReceiveGrowthReward" && error == ErrorCode::ErrRewardReceived) {
        // The event is the one that a successful answer posts, so the reward shows as received; no
        // reveal opens, as the items aren't known here.
        if (const auto request = Request<Pb::ReceiveGrowthRewardRequest>())
            Post("RewardGrowRoadItemSucceed", request->reward_id());
    } else if (command == "InviteCode" && error == ErrorCode::ErrInviteCodeUsed) {
        if (const auto request = Request<Pb::InviteCodeRequest>())
            Player().ExtraData->set_used_invite_code(request->code());
        // Posted even if the request can't be read, as the page has to refresh in either case.
        Post("FlushActivityUI");
    } else if (command == "BuyGood" && error == ErrorCode::ErrNotEnough) {
        const auto request = Request<Pb::BuyGoodRequest>();
        if (!request || request->count() != 1) return; // fewer pieces may still be available
        // Not even one piece was available, so the purchase is counted as if its answer had
        // arrived, and the shop shows the good accordingly.
        CountPurchase(request->good_id(), request->count());
    } else if (command == "BuyGood" && error == ErrorCode::ErrGoodNotInList) {
        // The shop that the player sees is out of date.
        ServiceUtil::GetShopInfo(Client::UI::Shop::ShopMainController::GetSendServiceIds());
    } else if (command == "ReceiveModeSlotReward") {
        RewardRefused(error);
    }
}

// Either this request was lost, or the answer to an earlier one.
void PlayerCallback::RewardRefused(std::uint16_t error) {
    const bool isLost = error == Tidewire::Common::Net::RequestTimeout;
    // Other errors change nothing here, and the request isn't marked as answered for them.
    if (!isLost && error != ErrorCode::ErrRefreshModeRewardAlreadyReceived) return;
    const auto request = Request<Pb::ModeSlotRewardRequest>();
    if (!request) return;
    // A timeout closes the request too; otherwise it would stay open and stand in the way of
    // asking again.
    ModeSlotRequests::Rewards().OnAnswer(request->mode_slot_id());
    if (isLost) return Post("FlushMainUI"); // the hall asks again
    // The server has given this reward before, so the slot is brought to the state that the lost
    // answer would have set. Its battles and refresh time stay as they are.
    if (Pb::PlayerModeSlot* slot = FindSlot(*Player().ExtraData, request->mode_slot_id()))
        slot->set_battle_refresh_rewarded(true);
    Post("FlushModelSelectUI");
}

} // namespace Assets::Scripts::Service::Callbacks
