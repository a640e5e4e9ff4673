#pragma once

#include <cstdint>
#include <functional>

#include "engine/core/Ptr.h"
#include "proto/group.pb.h"
#include "proto/player.pb.h"
#include "session/player/rank/RankInfo.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListItemView.h"
#include "ui/social/friend/FriendIconPresenter.h"

namespace Client::UI::Friend {

// A player in a list of friends or members or on a leaderboard ("UI/Friend/FriendIcon"). Indices are from 0,
// -1 for a player without a place.
class FriendIconController : public PanelController<FriendIconPresenter, QRVListView::IUListItemView> {
public:
    // A menu opens beside the point.
    using Click = std::function<void(std::int64_t playerId, const Engine::Ref<Engine::Object>& clickPoint)>;

    void SetFriendIconData(const Ptr<Pb::PlayerInfo>& player, std::int32_t index, bool isNew,
                           const Click& click, bool showPost);
    void SetFriendRankData(const Ptr<Pb::PlayerInfo>& player, std::int32_t index, const Click& click);
    void SetFriendRankData(const Ptr<Rank::RankInfo>& rank, std::int32_t index, const Click& click,
                           bool refreshCups);
    void SetSeasonRankData(std::int32_t index, const Ptr<Pb::PlayerInfo>& player, std::int32_t seasonLevel,
                           const Click& click);
    void SetSeasonRankData(std::int32_t index, const Ptr<Rank::RankInfo>& rank, std::int32_t seasonLevel,
                           const Click& click);
    void SetSearchFriendIconData(const Ptr<Pb::PlayerInfo>& player, std::int32_t index, const Click& click);
    void SetGroupIconData(const Pb::PbGroupProfile::MemberProfile& member, std::int32_t index,
                          const Click& click);
    // The player's place in the ranking of a tank. The row keeps the id and callback that it had.
    void SetSelfTankCupsData(std::int32_t index, const Ptr<Pb::PlayerInfo>& player, std::int32_t seasonLevel,
                             std::int32_t tankCups);

    void ProcessUserInput(const std::string& command, Arguments& args) override;
    std::int64_t PlayerId() const { return playerId; }

private:
    void Keep(std::int64_t id, const Click& click);
    void ShowLogin(const Pb::PlayerInfo& player);
    void OnFriendIcon(Engine::Ref<Engine::Object> clickPoint);

    std::int64_t playerId = 0;
    Click OnPlayerIconClick;
};

} // namespace Client::UI::Friend
