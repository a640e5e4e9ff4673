// Friends and how players become friends.

#include <algorithm>

#include "foundation/util/Protobuf.h"
#include "localworld/world/Residents.h"
#include "localworld/world/Topics.h"
#include "localworld/world/World.h"
#include "proto/friend.pb.h"

namespace LocalWorld {

namespace {

constexpr std::size_t kRecommendedPlayers = 10;

template <class List, class T>
bool Holds(const List& list, T value) {
    return std::ranges::find(list, value) != list.end();
}

// Removes every match and does nothing if there is none, so callers needn't check first.
template <class List, class T>
void Drop(List& list, T value) {
    list.erase(std::remove(list.begin(), list.end(), value), list.end());
}

// The limit itself counts as full: at 100, the hundredth friend still fits and the next is
// refused.
bool IsFull(const Player& player) {
    return player.friends.friends_size() >= BaseConfigManager::Instance()->GetOption("max_friend_count", 100);
}

// Checks and removes in one step. HandleInvitation refuses when this returns false, but ignores
// the result when it clears an invitation in the other direction.
bool TakeInvitation(Player& player, std::int64_t inviter) {
    auto& invitations = *player.friends.mutable_recv_invitations();
    const auto place = std::ranges::find(invitations, inviter, &Pb::FriendInvitation::player_id);
    if (place == invitations.end()) return false;
    invitations.erase(place);
    return true;
}

Reply GetFriends(World&, Player& player) { return MakePtr<Pb::PbFriendData>(player.friends); }

// An invitation is stored twice: as an id with the sender and as a full record with the receiver.
// Both must appear and vanish together, so all checks stand before the first of the two writes.
Reply SendInvitation(World& world, Player& player, const Pb::SendInvitationRequest& request) {
    if (request.player_id() == player.Id()) throw Refusal{ErrorCode::ErrFriendInviteSelf};
    Player* other = world.Find(request.player_id());
    if (!other) throw Refusal{ErrorCode::ErrFriendInvalidPlayerId};
    if (Holds(player.friends.friends(), other->Id())) throw Refusal{ErrorCode::ErrFriendAlreadyFriend};
    if (Holds(player.friends.send_invitations(), other->Id()))
        throw Refusal{ErrorCode::ErrFriendAlreadyInvite};
    // Only the sender's own list is checked here. Whether the other has room is found out when he
    // accepts.
    if (IsFull(player)) throw Refusal{ErrorCode::ErrFriendReachLimit};
    player.friends.add_send_invitations(other->Id());
    Pb::FriendInvitation& invitation = *other->friends.add_recv_invitations();
    invitation.set_player_id(player.Id());
    invitation.mutable_source()->set_source(request.source());
    if (request.source() == Pb::Combat) // a recommendation shows how many battles he has fought
        invitation.mutable_source()->set_data(player.items.GetItemCount(ItemId::BattleCount));
    invitation.set_invitation_time(World::Now());
    world.Push(other->Id(), "Friend.NotifyInvitation", Make<Pb::NewFriendInvitation>([&](auto& push) {
                   *push.mutable_player() = player.data.info();
                   *push.mutable_source() = invitation.source();
                   push.set_invitation_time(invitation.invitation_time());
               }));
    return Make<Pb::SendInvitationResponse>([&](auto& response) { response.set_player_id(other->Id()); });
}

// Taking the invitation out is the last check and the first change. When an accept fails because
// one of the lists is full, the invitation therefore stays and can be answered later.
Reply HandleInvitation(World& world, Player& player, const Pb::HandleInvitationRequest& request) {
    if (request.type() != Pb::Accept && request.type() != Pb::Reject)
        throw Refusal{ErrorCode::ErrFriendInvalidHandleType};
    Player& inviter = world.Known(request.player_id());
    const bool accepts = request.type() == Pb::Accept;
    // Rejecting needs no room, so it works with full lists too.
    if (accepts && IsFull(player)) throw Refusal{ErrorCode::ErrFriendReachLimit};
    if (accepts && IsFull(inviter)) throw Refusal{ErrorCode::ErrFriendOtherReachLimit};
    if (!TakeInvitation(player, inviter.Id())) throw Refusal{ErrorCode::ErrFriendInvalidInvite};
    // Done for a rejection as well: as long as the id stays here, SendInvitation refuses to invite
    // the same player again.
    Drop(*inviter.friends.mutable_send_invitations(), player.Id());
    if (accepts) {
        // Each may have invited the other.
        TakeInvitation(inviter, player.Id());
        // An invitation left over in the other direction could be accepted later and would enter
        // the same friendship a second time.
        Drop(*player.friends.mutable_send_invitations(), inviter.Id());
        // Friendship is kept in both lists, and RemoveFriend relies on that when it clears both.
        player.friends.add_friends(inviter.Id());
        inviter.friends.add_friends(player.Id());
    }
    world.Push(inviter.Id(), "Friend.NotifyHandleInvitation",
               Make<Pb::NotifyHandleInvitation>([&](auto& push) {
                   push.set_type(request.type());
                   *push.mutable_player() = player.data.info();
               }));
    // Each side is shown the other: the push carries the player who decided, the response the one
    // who had invited him.
    return Make<Pb::HandleInvitationResponse>([&](auto& response) {
        *response.mutable_player() = inviter.data.info();
        response.set_type(request.type());
    });
}

// The id is looked up in his own friends first, so anybody else is refused before the other player
// is fetched. Both lists lose their entry; if one kept it, that side could neither invite nor be
// rid of the former friend without removing him again.
Reply RemoveFriend(World& world, Player& player, const Pb::RemoveFriendRequest& request) {
    if (!Holds(player.friends.friends(), request.player_id()))
        throw Refusal{ErrorCode::ErrFriendInvalidPlayerId};
    Player& other = world.Known(request.player_id());
    Drop(*player.friends.mutable_friends(), other.Id());
    Drop(*other.friends.mutable_friends(), player.Id());
    world.Push(other.Id(), "Friend.NotifyRemoveFriend",
               Make<Pb::NotifyRemoveFriend>([&](auto& push) { push.set_player_id(player.Id()); }));
    return Make<Pb::RemoveFriendResponse>([&](auto& response) { response.set_player_id(other.Id()); });
}

// Leaves out the player himself, his friends and those he has already invited. Somebody who has
// invited him may still turn up.
Reply GetRecommend(World& world, Player& player) {
    std::vector<const Player*> strangers;
    for (const auto& [id, other] : world.players)
        if (id != player.Id() && !Holds(player.friends.friends(), id) &&
            !Holds(player.friends.send_invitations(), id))
            strangers.push_back(&other);
    // Residents only fill the list up.
    std::ranges::stable_partition(strangers, [](const Player* other) { return !IsResident(other->Id()); });
    // The cut must follow the partition, or residents could take the places of others. With 4
    // others and 20 residents the list shows those 4 and the first 6 residents.
    strangers.resize(std::min(strangers.size(), kRecommendedPlayers));
    const auto response = MakePtr<Pb::RecommendFriendResponse>();
    for (const Player* other : strangers) {
        Pb::PbRecommendFriend& shown = *response->add_players();
        shown.set_player(Protobuf::Serialize(other->data.info()));
        shown.set_battle_count(other->items.GetItemCount(ItemId::BattleCount));
        shown.set_last_battle_at(other->data.info().last_login_at());
    }
    return response;
}

} // namespace

void AddFriendCommands(World& world) {
    world.On("Friend.GetFriends", GetFriends);
    world.On("Friend.SendInvitation", SendInvitation);
    world.On("Friend.HandleInvitation", HandleInvitation);
    world.On("Friend.RemoveFriend", RemoveFriend);
    world.On("Friend.GetRecommend", GetRecommend);
}

} // namespace LocalWorld
