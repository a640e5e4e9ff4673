// The channels in which players write to each other.

#include <algorithm>
#include <utility>

#include "foundation/util/Protobuf.h"
#include "localworld/world/Deal.h"
#include "localworld/world/Residents.h"
#include "localworld/world/Topics.h"

namespace LocalWorld {

namespace {

constexpr int kLinesKept = 200; // for each channel, and for each player's lines with his friends
// In bytes, so text beyond ASCII reaches it with fewer characters.
constexpr std::size_t kLongestContent = 4096;
constexpr std::int64_t kSystemId = 1;

using Ids = std::vector<std::int64_t>;

// Everybody who hears a line, the sender too. Refuses a sender who doesn't belong to the channel.
Ids Listeners(World& world, const Player& player, ChannelKind kind, std::int64_t key, std::int64_t receiver) {
    Ids ids;
    const Pb::PlayerInfo& info = player.data.info();
    switch (kind) {
    case ChannelKind::P2P: {
        const auto& friends = player.friends.friends();
        // The sender's own list decides, and the key isn't looked at.
        if (std::ranges::find(friends, receiver) == friends.end())
            throw Refusal{ErrorCode::ErrFriendInvalidPlayerId};
        return {player.Id(), receiver};
    }
    case ChannelKind::World:
        for (const auto& [id, each] : world.players)
            ids.push_back(id);
        return ids;
    case ChannelKind::Group:
        // The player's own record and the world's groups have to agree. Leaving the switch ends in
        // the refusal below, as do marquees and unknown kinds: clients can't send those.
        if (info.joined_group().group_id() != key || !world.groups.contains(key)) break;
        return world.groups.at(key).members;
    case ChannelKind::Team:
        if (info.joined_team().team_id() != key || !world.teams.contains(key)) break;
        for (const Pb::PbTeamMember& member : world.teams.at(key).team.members())
            ids.push_back(member.id());
        return ids;
    default: break;
    }
    throw Refusal{ErrorCode::ErrInvalidParameter};
}

std::string Sender(const Player& player) {
    const Pb::PlayerInfo& info = player.data.info();
    // A copy of what the sender looks like now. It is packed into the line, so a kept line doesn't
    // follow later changes of name or group.
    Pb::MessageSender sender;
    sender.set_id(info.id());
    sender.set_name(info.name());
    sender.set_avatar(info.avatar());
    sender.set_experience(info.experience());
    sender.set_cups(info.cups());
    if (info.has_joined_group()) *sender.mutable_group() = info.joined_group();
    return Protobuf::Serialize(sender);
}

// The first use of a channel makes its empty list. The kind is part of the key, so a group and a
// team with equal ids don't mix.
std::deque<Pb::TextMessage>& LinesOf(World& world, ChannelKind kind, std::int64_t key) {
    return world.lines[{static_cast<std::int32_t>(kind), key}];
}

// Clients store the lines of friends, and ask for what is new at each login and after each cut. Until then
// such a line is kept for both, though it was sent: a connection may be gone without anybody knowing it.
void Keep(World& world, const Pb::TextMessage& line) {
    const auto kind = static_cast<ChannelKind>(line.channel().channel());
    if (kind == ChannelKind::Marquee) return; // only for players who are online now
    if (kind != ChannelKind::P2P) {
        auto& lines = LinesOf(world, kind, line.channel().channel_key());
        lines.push_back(line);
        // One line comes in at a time, so taking one off is enough: the 201st pushes out the
        // first.
        if (std::ssize(lines) > kLinesKept) lines.pop_front();
        return;
    }
    for (const std::int64_t id : {line.sender_id(), line.receiver_id()}) {
        // Residents are passed over, so world.Of is asked only for the other ids.
        if (IsResident(id)) continue;
        auto& lines = *world.Of(id).waitingLines.mutable_messages();
        *lines.Add() = line;
        if (lines.size() > kLinesKept) lines.DeleteSubrange(0, 1);
    }
}

Ptr<Pb::TextMessages> Publish(World& world, Pb::TextMessage line) {
    // Id and time are set before Keep copies the line, so that the kept one and the sent one are
    // the same. The counter is raised first, so each line has a higher id than the one before.
    line.set_msg_cached_id(++world.lastId);
    line.set_timestamp(World::Now());
    Keep(world, line);
    return Make<Pb::TextMessages>([&](auto& messages) { *messages.add_messages() = line; });
}

Reply SendMessage(World& world, Player& player, const Pb::TextMessage& request) {
    const auto kind = static_cast<ChannelKind>(request.channel().channel());
    // Membership and length are checked before the deal, so a refused line costs no trumpet.
    const Ids listeners =
        Listeners(world, player, kind, request.channel().channel_key(), request.receiver_id());
    if (request.content().size() > kLongestContent) throw Refusal{ErrorCode::MessageLengthLimited};
    Deal deal(world, player, Pb::SendWorldMsg);
    if (kind == ChannelKind::World) deal.Pay(ItemId::Trumpet, 1);
    Pb::TextMessage line = request;
    line.set_sender_id(player.Id()); // whatever the client says
    line.set_sender_info(Sender(player));
    const Ptr<Pb::TextMessages> messages = Publish(world, std::move(line));
    // The sender gets the same message as the answer to his request, with its id and time, and so
    // needs no push.
    for (const std::int64_t id : listeners)
        if (id != player.Id()) world.Push(id, "Chat.NotifyMessageAdded", messages);
    Overhear(world, messages->messages(0), listeners);
    return deal.Answer(messages);
}

Reply GetMessages(World& world, Player& player, const Pb::GetMessagesRequest& request) {
    const auto kind = static_cast<ChannelKind>(request.channel().channel());
    const std::int64_t key = request.channel().channel_key();
    if (kind == ChannelKind::P2P) {
        // Each line goes into two answers in a row, so that a lost answer doesn't lose it. With 1
        // told and 2 and 3 waiting, the answer is 1, 2, 3; then 2 and 3 are the told ones, and the
        // next answer brings them once more.
        const auto lines = MakePtr<Pb::TextMessages>(std::exchange(player.toldLines, player.waitingLines));
        lines->MergeFrom(std::exchange(player.waitingLines, {}));
        auto& all = *lines->mutable_messages();
        // Clients have thrown away the lines of former friends, and would take them for new ones. The same
        // goes for lines older than those that they compare with.
        const auto isFriend = [&, friends = player.friends.friends()](std::int64_t id) {
            return id == player.Id() || std::ranges::find(friends, id) != friends.end();
        };
        all.erase(std::remove_if(all.begin(), all.end(),
                                 [&](const Pb::TextMessage& line) {
                                     return !isFriend(line.sender_id()) || !isFriend(line.receiver_id());
                                 }),
                  all.end());
        // Told and waiting lines can be 400 together, and the oldest stand in front. With 250
        // left, the first 50 are deleted; with fewer than 200, none.
        all.DeleteSubrange(0, std::max(all.size() - kLinesKept, 0));
        return lines;
    }
    // Called only for its refusal: whoever isn't in the channel can't read it either.
    Listeners(world, player, kind, key, 0);
    const auto messages = MakePtr<Pb::TextMessages>();
    // Only lines strictly later than the client's time go out; a time of 0 brings all that are
    // kept.
    for (const Pb::TextMessage& line : LinesOf(world, kind, key))
        if (line.timestamp() > request.timestamp()) *messages->add_messages() = line;
    return messages;
}

} // namespace

// Sends a line from the system. The caller answers for the listeners, as nothing here checks
// whether they belong to the channel. Members who miss the push can still get a group's or team's
// line through GetMessages, since Publish keeps it.
void Say(World& world, const std::vector<std::int64_t>& listeners, ChannelKind kind, std::int64_t key,
         const Pb::PbGroupMessage& content) {
    Pb::TextMessage line;
    line.mutable_channel()->set_channel(static_cast<std::int32_t>(kind));
    line.mutable_channel()->set_channel_key(key);
    line.set_sender_id(kSystemId);
    line.set_content(Protobuf::Serialize(content));
    const Ptr<Pb::TextMessages> messages = Publish(world, std::move(line));
    for (const std::int64_t id : listeners)
        world.Push(id, "Chat.NotifyMessageAdded", messages);
}

void Announce(World& world, std::int32_t marquee, const std::vector<std::string>& params) {
    Pb::MarqueeMessage content;
    content.set_marquee_id(marquee);
    content.mutable_params()->Assign(params.begin(), params.end());
    Pb::TextMessage line;
    line.mutable_channel()->set_channel(static_cast<std::int32_t>(ChannelKind::Marquee));
    line.set_sender_id(kSystemId);
    line.set_content(Protobuf::Serialize(content));
    // Keep drops marquees, so the push below is the only way the line reaches anybody.
    const Ptr<Pb::TextMessages> messages = Publish(world, std::move(line));
    for (const auto& [id, player] : world.players)
        world.Push(id, "Chat.NotifyMessageAdded", messages);
}

void AddChatCommands(World& world) {
    world.On("Chat.SendMessage", SendMessage);
    world.On("Chat.GetMessages", GetMessages);
}

} // namespace LocalWorld
