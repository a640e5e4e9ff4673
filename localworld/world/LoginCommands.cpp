// What a session begins with.

#include "data/config/BaseConfigManager.h"
#include "foundation/util/Protobuf.h"
#include "localworld/world/Topics.h"
#include "localworld/world/World.h"
#include "proto/hotfix.pb.h"

namespace LocalWorld {

namespace {

// What is left of the season's messages when there is none.
void AddSeason(const Player& player, Pb::LoginResponse& response) {
    if (player.season.season_instance_id() == 0) return;
    *response.mutable_season_data()->mutable_season_data() = player.season;
}

std::string Accounts(const Player& player) {
    Pb::PlayerAccounts accounts;
    Pb::PlayerAccount& account = *accounts.add_accounts();
    account.set_account_id(player.Id());
    account.set_player_id(player.Id());
    account.set_name(player.data.info().name());
    account.set_created_at(player.data.created_at());
    account.set_invite_code(player.inviteCode);
    return Protobuf::Serialize(accounts);
}

void AddItems(const Player& player, Pb::LoginResponse& response) {
    response.mutable_items();
    for (const auto& [id, item] : player.items.ItemDict()) {
        if (const auto tank = item.As<TankEntity>())
            *response.mutable_tanks()->add_tanks() = *tank->PlayerTank();
        else if (const auto crew = item.As<CrewEntity>())
            *response.mutable_crews()->add_crews() = *crew->PlayerCrew();
        else
            *response.mutable_items()->add_items() = item->PbItemEntity();
    }
}

Reply Login(World& world, Player& player, const Pb::LoginRequest&) {
    player.Info().set_last_login_at(World::Now());
    player.data.set_total_login_days(player.data.total_login_days() + 1);
    world.ShowStatus(player, PlayerStatus::Online);

    const auto response = MakePtr<Pb::LoginResponse>();
    response->set_success(true);
    response->set_notice("");
    response->set_accounts(Accounts(player));
    *response->mutable_player_data() = player.data;
    *response->mutable_extra_data() = player.extra;
    AddItems(player, *response);
    AddSeason(player, *response);
    *response->mutable_tasks() = player.tasks;
    *response->mutable_shop_data() = player.shop;
    *response->mutable_activitys() = player.activities;
    *response->mutable_random_chests() = player.chests;
    return response;
}

Reply GetSocialData(World&, Player& player) {
    const auto response = MakePtr<Pb::PbPlayerSocialData>();
    *response->mutable_friend_data() = player.friends;
    response->mutable_group_data()->mutable_applied_groups();
    return response;
}

Reply Ready(World&, Player&) { return MakePtr<Pb::ReadyResponse>(); }

// The tables that the client has are those of this service.
Reply GetHotfixConfig(World&, Player&) {
    const auto response = MakePtr<Pb::PbHotfixConfig>();
    response->set_version("0");
    return response;
}

} // namespace

void AddLoginCommands(World& world) {
    world.On("Player.Login", Login);
    world.On("Player.GetSocialData", GetSocialData);
    world.On("Player.Ready", Ready);
    world.On("System.GetHotfixConfig", GetHotfixConfig);
}

} // namespace LocalWorld
