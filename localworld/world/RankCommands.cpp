// The leaderboards.

#include <algorithm>

#include "foundation/util/Protobuf.h"
#include "localworld/world/Topics.h"
#include "localworld/world/World.h"
#include "proto/rank.pb.h"

namespace LocalWorld {

namespace {

using Scores = std::vector<std::pair<std::int64_t, std::int64_t>>; // who, how much

const RankPrototype& Board(std::int32_t id) {
    const Ptr<RankPrototype> board = BaseConfigManager::Instance()->RankConfigMgr->GetRankPrototype(id);
    if (!board) throw Refusal{ErrorCode::ErrInvalidParameter};
    return *board;
}

std::int64_t ScoreOf(const Player& player, const RankPrototype& board, std::int64_t tankId) {
    switch (board.DataType) {
    case Pb::PlayerBattlePass: return player.items.GetItemCount(ItemId::BattlePassExp);
    case Pb::TankCups: {
        const Ptr<TankEntity> tank = player.items.GetTank(static_cast<std::int32_t>(tankId));
        return tank ? tank->Cups() : 0;
    }
    default: return player.data.info().cups();
    }
}

// Best first. Who has nothing isn't on the board.
template <class Params, class Ids>
Scores Ranking(const World& world, const RankPrototype& board, const Params& params, const Ids& ids) {
    Scores scores;
    const std::int64_t tank = params.size() > 1 ? params[1] : 0;
    if (board.DataType == Pb::GroupCups) {
        for (const auto& [id, group] : world.groups)
            scores.emplace_back(id, CupsOf(world, group));
    } else {
        for (const auto& [id, player] : world.players)
            if (board.ObjectType == Pb::GlobalType || std::ranges::find(ids, id) != ids.end())
                scores.emplace_back(id, ScoreOf(player, board, tank));
    }
    std::erase_if(scores, [](const auto& score) { return score.second <= 0; });
    std::ranges::stable_sort(scores, std::greater(), &Scores::value_type::second);
    return scores;
}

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
    const std::int64_t own = isOfGroups ? player.data.info().joined_group().group_id() : player.Id();
    const auto response = MakePtr<Pb::RankResponse>();
    Pb::PbRankInfos& infos = *response->mutable_r_infos();
    infos.set_info_type(isOfGroups ? Pb::RGroup : Pb::RPlayer);
    for (const auto& [id, score] : Ranking(world, board, request.params(), request.ids())) {
        if (id == own) {
            infos.set_is_partake(true);
            infos.set_score(score);
        }
        if (response->r_datas_size() >= board.ShowNumber) continue;
        Pb::RankData& data = *response->add_r_datas();
        data.set_id(id);
        data.set_score(score);
        infos.add_infos(Shown(world, board, id));
    }
    return response;
}

Reply GetItemRank(World& world, Player&, const Pb::GetItemRankRequest& request) {
    const Scores scores =
        Ranking(world, Board(request.rank_id()), request.params(), std::vector{request.item_id()});
    const auto place = std::ranges::find(scores, request.item_id(), &Scores::value_type::first);
    return Make<Pb::GetItemRankResponse>([&](auto& response) {
        response.set_rank(place == scores.end() ? 0 : static_cast<std::int32_t>(place - scores.begin()) + 1);
    });
}

} // namespace

void AddRankCommands(World& world) {
    world.On("Rank.GetRank", GetRank);
    world.On("Rank.GetItemRank", GetItemRank);
}

} // namespace LocalWorld
