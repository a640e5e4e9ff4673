// The leaderboards.

#include <algorithm>

#include "data/records/Constants.h"
#include "foundation/timing/Date.h"
#include "foundation/util/Protobuf.h"
#include "localworld/world/Residents.h"
#include "localworld/world/Topics.h"
#include "localworld/world/World.h"
#include "proto/rank.pb.h"

namespace LocalWorld {

namespace {

using Scores = std::vector<std::pair<std::int64_t, std::int64_t>>; // who, how much

const RankPrototype& Board(std::int32_t id) {
    const Ptr<RankPrototype> board = BaseConfigManager::Instance()->RankConfigMgr->GetRankPrototype(id);
    if (!board) throw Refusal{ErrorCode::ErrInvalidParameter};
    // The reference outlives the local pointer, so it relies on the tables keeping the record.
    return *board;
}

// When the period of the board began; 0 for the board of a season, which shows what everybody has now.
std::int64_t Begin(const RankPrototype& board) {
    // Both periods start by the server's clock, not the player's.
    const DateTime now = Date::ServerNow();
    if (board.RefreshType == Pb::DayType) return Date::UnixTimestamp(Date::DayStart(now));
    if (board.RefreshType == Pb::WeekType) return Date::UnixTimestamp(Date::WeekStart(now));
    return 0;
}

std::int64_t CupsWith(const Player& player, std::int64_t tankId) { // 0: with all
    if (tankId == 0) return player.data.info().cups();
    const Ptr<TankEntity> tank = player.items.GetTank(static_cast<std::int32_t>(tankId));
    // For a tank he doesn't have, he gets 0 and so drops off the board.
    return tank ? tank->Cups() : 0;
}

// With tankId 0, all tanks count. For a resident, each day since begin adds his cups times a
// number from 0 to 6, divided by 300: with 3000 cups and a 4, that is 12000 / 300 = 40. The number
// comes from his id and the day, so repeated requests agree. Begin mustn't be 0, or the days would
// be counted from 1970; ScoreOf sees to that.
std::int64_t CupsWonWith(const Player& player, std::int64_t tankId, std::int64_t begin) {
    std::int64_t won = 0;
    for (const auto& [dayAndTank, cups] : player.cupsWon)
        if (dayAndTank.first >= begin && (tankId == 0 || dayAndTank.second == tankId)) won += cups;
    // Residents win no cups in battles. Instead, a share of their cups counts as won, another one every day.
    if (IsResident(player.Id()))
        for (std::int64_t day = begin; day <= World::Now(); day += Constants::DayMilliSeconds)
            won += CupsWith(player, tankId) * ((player.Id() + day / Constants::DayMilliSeconds) % 7) / 300;
    return won;
}

std::int64_t ScoreOf(const Player& player, const RankPrototype& board, std::int64_t tankId) {
    // The battle pass shows the present experience, whatever period the board has.
    if (board.DataType == Pb::PlayerBattlePass) return player.items.GetItemCount(ItemId::BattlePassExp);
    // Only a board of tank cups regards the tank; the others count all tanks.
    const std::int64_t tank = board.DataType == Pb::TankCups ? tankId : 0;
    const std::int64_t begin = Begin(board);
    return begin == 0 ? CupsWith(player, tank) : CupsWonWith(player, tank, begin);
}

// Best first. A player who has nothing isn't on the board.
template <class Params, class Ids>
Scores Ranking(const World& world, const RankPrototype& board, const Params& params, const Ids& ids) {
    Scores scores;
    // The second parameter is the tank; without it, all tanks count.
    const std::int64_t tank = params.size() > 1 ? params[1] : 0;
    if (board.DataType == Pb::GroupCups) {
        // A group's score is the sum of its members' scores for the board's period. The ids asked
        // for play no part here. Each member has to be in world.players, as at throws otherwise.
        for (const auto& [id, group] : world.groups) {
            std::int64_t cups = 0;
            for (const std::int64_t member : group.members)
                cups += ScoreOf(world.players.at(member), board, 0);
            scores.emplace_back(id, cups);
        }
    } else {
        for (const auto& [id, player] : world.players)
            if (board.ObjectType == Pb::GlobalType || std::ranges::find(ids, id) != ids.end())
                scores.emplace_back(id, ScoreOf(player, board, tank));
    }
    std::erase_if(scores, [](const auto& score) { return score.second <= 0; });
    // Stable, so players with equal scores keep the order in which the world holds them, and
    // GetRank and GetItemRank place them alike.
    std::ranges::stable_sort(scores, std::greater(), &Scores::value_type::second);
    return scores;
}

// The result is a serialized message of one of two types. The client can tell which by the
// info_type that GetRank sets from the same test. The id must come from Ranking, since at throws
// for an unknown one.
std::string Shown(const World& world, const RankPrototype& board, std::int64_t id) {
    if (board.DataType == Pb::GroupCups) {
        const Group& group = world.groups.at(id);
        Pb::RankGroupInfo info;
        info.set_id(id);
        info.set_name(group.info.name());
        info.set_avatar(group.info.badge_id());
        info.set_cur_members(static_cast<std::int32_t>(group.members.size()));
        info.set_max_members(group.info.limit());
        return Protobuf::Serialize(info);
    }
    const Pb::PlayerInfo& player = world.players.at(id).data.info();
    Pb::RankPlayerInfo info;
    info.set_id(id);
    info.set_name(player.name());
    info.set_avatar(player.avatar());
    return Protobuf::Serialize(info);
}

Reply GetRank(World& world, Player& player, const Pb::RankRequest& request) {
    const RankPrototype& board = Board(request.rank_id());
    const bool isOfGroups = board.DataType == Pb::GroupCups;
    // On a board of groups, his group stands for him.
    const std::int64_t own = isOfGroups ? player.data.info().joined_group().group_id() : player.Id();
    const auto response = MakePtr<Pb::RankResponse>();
    Pb::PbRankInfos& infos = *response->mutable_r_infos();
    infos.set_info_type(isOfGroups ? Pb::RGroup : Pb::RPlayer);
    for (const auto& [id, score] : Ranking(world, board, request.params(), request.ids())) {
        if (id == own) {
            infos.set_is_partake(true);
            infos.set_score(score);
        }
        // Goes on instead of stopping, because his own score may come further down. With a
        // ShowNumber of 100 and the player in place 140, he gets is_partake and his score, but no
        // row.
        if (response->r_datas_size() >= board.ShowNumber) continue;
        Pb::RankData& data = *response->add_r_datas();
        data.set_id(id);
        data.set_score(score);
        // Added together with the row, so that the infos and r_datas have the same order and
        // length.
        infos.add_infos(Shown(world, board, id));
    }
    return response;
}

Reply GetItemRank(World& world, Player&, const Pb::GetItemRankRequest& request) {
    // The item is also given as the only id, which is what a board that isn't global takes its
    // players from.
    const Scores scores =
        Ranking(world, Board(request.rank_id()), request.params(), std::vector{request.item_id()});
    const auto place = std::ranges::find(scores, request.item_id(), &Scores::value_type::first);
    return Make<Pb::GetItemRankResponse>([&](auto& response) {
        // Places count from 1: the third entry has index 2 and gets 3. 0 means that the item isn't
        // on the board. ShowNumber sets no limit here.
        response.set_rank(place == scores.end() ? 0 : static_cast<std::int32_t>(place - scores.begin()) + 1);
    });
}

} // namespace

void AddRankCommands(World& world) {
    // Both commands rank afresh at each request; no ranking is stored.
    world.On("Rank.GetRank", GetRank);
    world.On("Rank.GetItemRank", GetItemRank);
}

} // namespace LocalWorld
