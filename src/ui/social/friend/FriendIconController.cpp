/*
 * Fills one player cell from several kinds of record: a full player, a leaderboard entry, a group
 * member's profile or a search result. The RowOf overloads turn the first two into the row the
 * presenter draws, correcting the player's own entry on the way. Most setters then call Keep, so
 * that a later click passes the id of the player shown, together with the clicked object, to the
 * callback.
 */
#include "ui/social/friend/FriendIconController.h"

#include "data/records/Enumerations.h"
#include "engine/ui/Phrases.h"
#include "session/player/PlayerData.h"
#include "ui/framework/Commands.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Friend {

namespace {

using Row = FriendIconPresenter::Row;

// A list may hold an outdated record of the player himself.
Row RowOf(Pb::PlayerInfo& player, std::int32_t index) {
    const Ptr<Pb::PlayerInfo> own = PlayerData::Instance().Info();
    // The correction is written into the record that was passed in, not into a copy, so the
    // caller's list holds the new cups and avatar as well.
    if (player.id() == own->id()) {
        player.set_cups(own->cups());
        player.set_avatar(own->avatar());
    }
    // A role of -1 marks a player without a group, whose role field would have no meaning.
    return {.id = player.id(),
            .index = index,
            .name = player.name(),
            .avatar = player.avatar(),
            .cups = player.cups(),
            .role = player.has_joined_group() ? player.joined_group().role() : -1};
}

Row RowOf(Rank::RankInfo& rank, std::int32_t index, bool refreshCups) {
    const Ptr<Pb::PlayerInfo> own = PlayerData::Instance().Info();
    if (rank.id == own->id()) {
        // Score isn't always cups, so the caller decides. With a Score of 900 and 950 own cups,
        // true shows 950 and false leaves 900; the avatar is refreshed either way.
        if (refreshCups) rank.Score = own->cups();
        rank.avatar = own->avatar();
    }
    return {
        .id = rank.id, .index = index, .name = rank.playerName, .avatar = rank.avatar, .cups = rank.Score};
}

// The text key of what a player is doing; empty when he is away or offline.
const char* DoingKey(PlayerStatus status) {
    switch (status) {
    case PlayerStatus::Online: return "L151-Online";
    case PlayerStatus::InMatching: return "L153-InMatching";
    case PlayerStatus::InLoading: return "L154-InLoading";
    case PlayerStatus::InBattling: return "L155-InBattling";
    case PlayerStatus::InSummarzing: return "L156-InSummarzing";
    default: return "";
    }
}

} // namespace

// Id and callback are replaced together, so a reused cell can't report the earlier player to the
// new callback.
void FriendIconController::Keep(std::int64_t id, const Click& click) {
    playerId = id;
    OnPlayerIconClick = click;
}

void FriendIconController::SetFriendIconData(const Ptr<Pb::PlayerInfo>& player, std::int32_t index,
                                             bool isNew, const Click& click, bool showPost) {
    Row row = RowOf(*player, index);
    row.isNew = isNew;
    row.showPost = showPost;
    Presenter().Show(row);
    // Status and last login are taken from the record as it is now; the text doesn't move on until
    // the cell is filled again.
    ShowLogin(*player);
    Keep(player->id(), click);
}

void FriendIconController::SetFriendRankData(const Ptr<Pb::PlayerInfo>& player, std::int32_t index,
                                             const Click& click) {
    // The row keeps its defaults for isNew and showPost, and no login state is set, unlike in
    // SetFriendIconData.
    Presenter().Show(RowOf(*player, index));
    Keep(player->id(), click);
}

void FriendIconController::SetFriendRankData(const Ptr<Rank::RankInfo>& rank, std::int32_t index,
                                             const Click& click, bool refreshCups) {
    Presenter().Show(RowOf(*rank, index, refreshCups));
    Keep(rank->id, click);
}

void FriendIconController::SetSeasonRankData(std::int32_t index, const Ptr<Pb::PlayerInfo>& player,
                                             std::int32_t seasonLevel, const Click& click) {
    // Own cups are still refreshed by this overload, whereas the one for a RankInfo leaves the
    // score alone.
    Row row = RowOf(*player, index);
    row.seasonLevel = seasonLevel;
    Presenter().Show(row);
    Keep(player->id(), click);
}

void FriendIconController::SetSeasonRankData(std::int32_t index, const Ptr<Rank::RankInfo>& rank,
                                             std::int32_t seasonLevel, const Click& click) {
    // With true, the player's own experience would be overwritten with his cups.
    Row row = RowOf(*rank, index, false); // its score is experience
    row.seasonLevel = seasonLevel;
    Presenter().Show(row);
    Keep(rank->id, click);
}

void FriendIconController::SetSearchFriendIconData(const Ptr<Pb::PlayerInfo>& player, std::int32_t index,
                                                   const Click& click) {
    // A search result is never marked as new and shows no post, but the login state appears as for
    // a friend.
    SetFriendIconData(player, index, false, click, false);
}

void FriendIconController::SetGroupIconData(const Pb::PbGroupProfile::MemberProfile& member,
                                            std::int32_t index, const Click& click) {
    // Built directly from the profile, so the player's own entry isn't corrected here as it is in
    // RowOf.
    Presenter().Show({.id = member.id(),
                      .index = index,
                      .name = member.name(),
                      .avatar = member.avatar(),
                      .cups = member.cups(),
                      .role = member.role(),
                      .showPost = true});
    // No status is read from the profile, so both texts are emptied in case the cell showed
    // another player's state before.
    Presenter().ShowState("", "");
    Keep(member.id(), click);
}

void FriendIconController::SetSelfTankCupsData(std::int32_t index, const Ptr<Pb::PlayerInfo>& player,
                                               std::int32_t seasonLevel, std::int32_t tankCups) {
    Row row = RowOf(*player, index);
    row.seasonLevel = seasonLevel;
    // A negative number means there are no cups for the tank, and the player's total stays: -1
    // keeps the total, while 0 is shown as 0. It has to follow RowOf, which fills in the total.
    if (tankCups >= 0) row.cups = tankCups;
    // Keep isn't called, so this sets no click callback; a cell that never had one ignores clicks.
    Presenter().Show(row);
}

void FriendIconController::ShowLogin(const Pb::PlayerInfo& player) {
    const auto status = static_cast<PlayerStatus>(player.status());
    // DoingKey has no text for these two, so they are handled first and show the time since the
    // last login instead.
    if (status == PlayerStatus::Away || status == PlayerStatus::Offline)
        Presenter().ShowState(Engine::Phrases::Get("L653-LastLogin"),
                              ClientUtil::ShowAgo(player.last_login_at()));
    else
        Presenter().ShowState(Engine::Phrases::Get(DoingKey(status)), "");
}

void FriendIconController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<FriendIconController> commands{{"FriendIcon", &FriendIconController::OnFriendIcon}};
    commands.Run(*this, command, args);
}

void FriendIconController::OnFriendIcon(Engine::Ref<Engine::Object> clickPoint) {
    // The clicked object goes along so that the receiver can place something beside it, as the
    // handlers of FriendIconCallBackFunc do with their menus.
    if (OnPlayerIconClick) OnPlayerIconClick(playerId, clickPoint);
}

} // namespace Client::UI::Friend
