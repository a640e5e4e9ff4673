#pragma once

#include <cstdint>

#include "data/config/RecordLists.h"
#include "proto/player.pb.h"
#include "session/player/PlayerData.h"
#include "session/player/rank/RankInfo.h"
#include "ui/framework/lists/IUListView.h"
#include "ui/social/friend/FriendIconCallBackFunc.h"
#include "ui/social/friend/FriendIconController.h"

namespace Client::UI::Rank {

// The rows of players on the leaderboards.
class PlayerRows {
public:
    using Row = Friend::FriendIconController;
    // What a tap on a row opens: one of the menus for players.
    using Menu = void (Friend::FriendIconCallBackFunc::*)(std::int64_t, const Engine::Ref<Engine::Object>&);

    static Row::Click Opens(Menu menu);
    static void Show(QRVListView::IUListView& list, const RecordList<RankInfo>& entries, Menu menu);
    static void Show(QRVListView::IUListView& list, const RecordList<Pb::PlayerInfo>& players, Menu menu);

    // The player's place, from 0; -1 when he isn't in the list.
    static std::int32_t PlaceOf(std::int64_t id, const RecordList<RankInfo>& entries);
    static std::int32_t PlaceOf(std::int64_t id, const RecordList<Pb::PlayerInfo>& players);
    // The number of records, or 0 when the player himself is the only one.
    template <class Record>
    static std::size_t CountOfOthers(const RecordList<Record>& records) {
        return records.size() == 1 && PlaceOf(PlayerData::OwnId(), records) == 0 ? 0 : records.size();
    }
};

} // namespace Client::UI::Rank
