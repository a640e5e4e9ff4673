/*
 * Fills the lists of the leaderboards with rows of players, taken from rank entries or from player
 * records, and finds a player's place in both kinds of list. The list hands over a cell, its
 * record and its index; the row then gets the record and a click handler tied to the menu of that
 * board.
 */
#include "ui/player/rank/PlayerRows.h"

#include <algorithm>

namespace Client::UI::Rank {

namespace {

// Both kinds of record share this search and differ only in how the id is read. The third record
// gives 2, an absent one -1.
template <class List>
std::int32_t Place(const List& list, auto isHe) {
    const auto found = std::ranges::find_if(list, isHe);
    return found == list.end() ? -1 : static_cast<std::int32_t>(found - list.begin());
}

} // namespace

PlayerRows::Row::Click PlayerRows::Opens(Menu menu) {
    // The menu is captured by value, so the handler stays valid after this call has returned.
    return [menu](std::int64_t playerId, const Engine::Ref<Engine::Object>& clickPoint) {
        (Friend::FriendIconCallBackFunc::Instance().*menu)(playerId, clickPoint);
    };
}

void PlayerRows::Show(QRVListView::IUListView& list, const RecordList<RankInfo>& entries, Menu menu) {
    list.SetData(
        QRVListView::MakeListData(entries), [menu](const auto& cell, const Value& data, std::int32_t index) {
            cell->template Get<Row>()->SetFriendRankData(data.As<Ptr<RankInfo>>(), index, Opens(menu), false);
        });
}

void PlayerRows::Show(QRVListView::IUListView& list, const RecordList<Pb::PlayerInfo>& players, Menu menu) {
    list.SetData(
        QRVListView::MakeListData(players), [menu](const auto& cell, const Value& data, std::int32_t index) {
            cell->template Get<Row>()->SetFriendRankData(data.As<Ptr<Pb::PlayerInfo>>(), index, Opens(menu));
        });
}

std::int32_t PlayerRows::PlaceOf(std::int64_t id, const RecordList<RankInfo>& entries) {
    return Place(entries, [id](const auto& entry) { return entry->id == id; });
}

std::int32_t PlayerRows::PlaceOf(std::int64_t id, const RecordList<Pb::PlayerInfo>& players) {
    return Place(players, [id](const auto& player) { return player->id() == id; });
}

} // namespace Client::UI::Rank
