// How players present themselves, and what they see of each other.

#include <algorithm>

#include "data/inventory/Avatars.h"
#include "engine/core/Text.h"
#include "foundation/util/Protobuf.h"
#include "foundation/util/StringUtils.h"
#include "localworld/world/Deal.h"
#include "localworld/world/Progress.h"
#include "localworld/world/Topics.h"

namespace LocalWorld {

namespace {

constexpr std::int32_t kRenameCost = 100; // credits
// In characters, not bytes; CheckName counts accordingly.
constexpr std::ptrdiff_t kLongestName = 20;

// An id that nobody in the world has is skipped without an error. The answer can be shorter than
// the request, so entries can't be matched to the ids by position.
template <class List>
Ptr<Pb::Binaries> Infos(World& world, const List& ids) {
    const auto infos = MakePtr<Pb::Binaries>();
    for (const std::int64_t id : ids)
        if (const Player* player = world.Find(id)) infos->add_items(Protobuf::Serialize(player->data.info()));
    return infos;
}

Reply UpdateNickName(World& world, Player& player, const Pb::NameNation& request) {
    // Comes before the deal, so that a bad or taken name is refused before anything is paid.
    // CheckName makes no exception for the one who asks: his present name is refused here as a
    // duplicate, though Rename alone would let it pass.
    CheckName(world, request.name());
    Deal deal(world, player, Pb::ChangeName);
    deal.Pay(ItemId::Credits, kRenameCost);
    Rename(world, player, request.name());
    return deal.Answer(Make<Pb::PbString>([&](auto& name) { name.set_value(request.name()); }));
}

Reply ChangeAvatar(World& world, Player& player, const Pb::ChangeAvatarRequest& request) {
    const auto avatar = BaseConfigManager::Instance()->TryGetItem(request.avatar_id()).As<AvatarPrototype>();
    // Null both for an unknown id and for an item of another sort, since the cast fails then.
    if (!avatar) throw Refusal{ErrorCode::InvalidHeadPortraitId};
    if (!IsAvatarOpen(*avatar, player.items, player.data)) throw Refusal{ErrorCode::HeadPortraitIdLocked};
    player.Info().set_avatar(avatar->Id);
    world.Show(player);
    ShowInTeam(world, player);
    return MakePtr<Pb::SimpleResponse>();
}

Reply ChangeHallScene(World&, Player& player, const Pb::PbInt32& request) {
    const Ptr<ItemPrototype> scene = BaseConfigManager::Instance()->TryGetItem(request.value());
    if (!scene || !scene->IsHallScene()) throw Refusal{ErrorCode::ErrInvalidHallScene};
    // Scenes of origin Init are open without being owned; others need at least one in the
    // inventory.
    if (player.items.GetItemCount(scene->Id) == 0 && scene->Origin != OriginType::Init)
        throw Refusal{ErrorCode::ErrHallSceneLocked};
    player.extra.set_hall_scene(scene->Id);
    return MakePtr<Pb::SimpleResponse>();
}

Reply GetPlayersStatistics(World&, Player& player) {
    return MakePtr<Pb::PlayerStatistics>(player.statistics);
}

// An id must match as a whole, a name only in part: "12" finds player 12 and one called "Tank12",
// but not player 123 by his id. An empty query finds nobody.
Reply Search(World& world, Player&, const Pb::SearchPlayerRequest& request) {
    const auto found = MakePtr<Pb::SearchPlayerResponse>();
    for (const auto& [id, player] : world.players)
        if (std::to_string(id) == request.query() || IsFound(request.query(), player.data.info().name()))
            found->add_players(Protobuf::Serialize(player.data.info()));
    return found;
}

Reply GetPlayerProfile(World& world, Player&, const Pb::PbInt64& request) {
    const Player& player = world.Known(request.value());
    const auto profile = MakePtr<Pb::PlayerProfile>();
    *profile->mutable_basic_info() = player.data;
    *profile->mutable_statistics() = player.statistics;
    // The key of each dictionary is the prototype id that the client gets.
    for (const auto& [id, tank] : player.items.TankDict()) {
        Pb::PlayerProfile::Tank& shown = *profile->add_tanks();
        shown.set_prototype_id(id);
        shown.set_level(tank->Level());
        shown.set_cups(tank->Cups());
        shown.set_decoration(tank->Decoration());
    }
    for (const auto& [id, crew] : player.items.CrewDict()) {
        Pb::PlayerProfile::Crew& shown = *profile->add_crews();
        shown.set_prototype_id(id);
        shown.set_level(crew->Level());
    }
    return profile;
}

Reply GetPlayersInfo(World& world, Player&, const Pb::GetPlayersInfoRequest& request) {
    return Infos(world, request.player_ids());
}

Reply GetPlayerInfos(World& world, Player&, const Pb::Longs& request) {
    return Infos(world, request.values());
}

Reply Share(World& world, Player& player) {
    // Adds one, the default value of an Event.
    Count(world, player, {.type = EventTriggerType::Share});
    return {};
}

} // namespace

bool IsFound(const std::string& query, const std::string& name) {
    // The test for an empty query is needed because find returns 0 for an empty string, which
    // would match every name.
    return !query.empty() && StringUtils::Lower(name).find(StringUtils::Lower(query)) != std::string::npos;
}

void CheckName(World& world, const std::string& name) {
    // In UTF-8 the bytes after the first of a character have the form 10xxxxxx. Leaving them out
    // counts characters: "你好" has six bytes but counts as 2. Twenty characters pass, 21 don't.
    const auto length = std::ranges::count_if(name, [](char c) { return (c & 0xC0) != 0x80; });
    // Trimming serves only this test; the name is kept with its spaces.
    if (Engine::Trimmed(name).empty() || length > kLongestName) throw Refusal{ErrorCode::ErrInvalidNameLen};
    // Compared exactly, so unlike in a search, "Max" and "max" are two names.
    for (const auto& [id, player] : world.players)
        if (player.data.info().name() == name) throw Refusal{ErrorCode::ErrNameDuplicate};
}

void Rename(World& world, Player& player, const std::string& name) {
    // Must stay before CheckName, which would find his own name among the players and refuse it.
    // As CheckName throws, a refused name leaves the player as he was.
    if (player.data.info().name() == name) return;
    CheckName(world, name);
    player.Info().set_name(name);
    world.Show(player);
    ShowInTeam(world, player);
}

void AddProfileCommands(World& world) {
    // The strings are the command names under which requests arrive. Handlers without a third
    // parameter need no request body.
    world.On("Player.UpdateNickName", UpdateNickName);
    world.On("Player.ChangeAvatar", ChangeAvatar);
    world.On("Player.ChangeHallScene", ChangeHallScene);
    world.On("Player.GetPlayersStatistics", GetPlayersStatistics);
    world.On("Player.Search", Search);
    world.On("Player.GetPlayerProfile", GetPlayerProfile);
    world.On("Player.GetPlayersInfo", GetPlayersInfo);
    world.On("Friend.GetPlayerInfos", GetPlayerInfos);
    world.On("Player.Share", Share);
}

} // namespace LocalWorld
