/*
 * Takes chat lines in from history answers and pushes, and prepares what the chat, the hall and
 * the unread counts show. Group and team lines are kept twice: as messages for the store and as
 * ChatInfo lines, from which HandleList builds the shown lists without blocked players and with
 * neighbouring lines joined. Talks go to ChatDBManager, while noReadDic holds their unread lines.
 * allChat and worldChatList are queues that are emptied from the front. BeginHistory has to come
 * before a channel's history is taken in, and GetNewMessageCout saves and posts what is unread
 * after a change.
 */
#include "session/player/chat/ChatData.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <tuple>
#include <unordered_set>
#include <vector>

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "engine/core/NumberFromText.h"
#include "engine/core/Preferences.h"
#include "engine/draw/TextLayout.h"
#include "foundation/events/NotificationCenter.h"
#include "foundation/logging/Log.h"
#include "foundation/timing/Date.h"
#include "foundation/util/Json.h"
#include "foundation/util/Protobuf.h"
#include "foundation/util/Util.h"
#include "session/player/FriendData.h"
#include "session/player/PlayerData.h"
#include "session/player/PlayerRecords.h"
#include "session/player/chat/ChatDBManager.h"
#include "session/player/group/GroupData.h"
#include "session/player/season/SeasonData.h"
#include "session/service/OnlineManager.h"

using Engine::Preferences;

namespace {

constexpr std::int64_t kSystemSender = 1;
// Players' lines come before announcements, which have an order of their own.
constexpr std::int32_t kPlayersOrder = -100;
constexpr std::int32_t kSystemOrder = 100;

template <class... Args>
void Post(const char* event, const Args&... args) {
    NotificationCenter::DefaultCenter().PostNotification(event, args...);
}

ChannelKind KindOf(const Pb::TextMessage& message) {
    return static_cast<ChannelKind>(message.channel().channel());
}

std::int64_t ToNumber(const std::string& text, const char* what) {
    if (const auto number = Engine::NumberFromText<std::int64_t>(text)) return *number;
    logger->ErrorFormat("The {0} is no number: {1}", what, text);
    // For the callers 0 has a meaning: a read mark of 0 leaves the lines unread, and a block that
    // ends at 0 is over.
    return 0;
}

// The preference with the time up to which the player has seen a channel's lines.
std::string ReadMarkKey(ChannelKind channel) {
    return (channel == ChannelKind::Team ? "teamchattime_" : "groupchattime_") +
           std::to_string(PlayerData::OwnId());
}

std::int64_t ReadMark(ChannelKind channel) {
    return ToNumber(Preferences::Current().GetText(ReadMarkKey(channel), "0"), "read mark of a chat");
}

// Reads a preference that holds times by player id.
Json ReadTimes(const std::string& key, const char* what) {
    const std::string text = Preferences::Current().GetText(key);
    if (text.empty()) return Json::object();
    // With exceptions turned off, a text that is no JSON gives a discarded value, which isn't an
    // object and so ends in the log below.
    Json times = Json::parse(text, nullptr, false);
    if (times.is_object()) return times;
    logger->ErrorFormat("The list of {0} can't be read: {1}", what, text);
    return Json::object();
}

// The players that he has blocked, with the time when each block ends.
Json BlockList() { return ReadTimes(std::to_string(PlayerData::OwnId()), "blocked players"); }

// The preference with the time of each friend's first unread line.
std::string NotReadKey() { return "friendchattime_" + std::to_string(PlayerData::OwnId()); }

bool IsBlocked(const Json& blocked, std::int64_t playerId) {
    const auto entry = blocked.find(std::to_string(playerId));
    if (entry == blocked.end()) return false;
    std::string until = entry->is_string() ? entry->get<std::string>() : entry->dump();
    // Takes off quotes and backslashes that were stored along with the number. With the end at
    // 5000 the player is still blocked at 4999 and no longer at 5000.
    std::erase_if(until, [](char letter) { return letter == '\\' || letter == '"'; });
    return OnlineManager::ServerNowTimestamp() < ToNumber(until, "end of a block");
}

// One line that can't be read doesn't keep the others away.
template <class Action>
void HandleEach(const RecordList<Pb::TextMessage>& messages, const Action& action) {
    for (const Ptr<Pb::TextMessage>& message : messages) {
        try {
            action(message);
        } catch (const std::exception& e) {
            logger->Error("A chat line can't be taken in", e);
        }
    }
}

void AppendNew(RecordList<Pb::TextMessage>& list, const RecordList<Pb::TextMessage>& messages) {
    // Compares by id, also among the new lines themselves. The first Ptr with an id wins, on which
    // HandleChatList relies.
    std::unordered_set<std::int64_t> known;
    for (const Ptr<Pb::TextMessage>& message : list)
        known.insert(message->msg_cached_id());
    for (const Ptr<Pb::TextMessage>& message : messages)
        if (known.insert(message->msg_cached_id()).second) list.push_back(message);
}

// Whether the player is still in the channel's group or team.
bool IsOwn(const Pb::ChatChannel& channel) {
    // A player without a group has the group id 0, so a line with another key isn't his.
    const std::int64_t key = channel.channel_key(); // 0 from peers that leave it out
    const Pb::PlayerInfo& own = *PlayerData::Instance().Info();
    switch (static_cast<ChannelKind>(channel.channel())) {
    case ChannelKind::Group: return key == 0 || key == own.joined_group().group_id();
    case ChannelKind::Team: return key == 0 || key == own.joined_team().team_id();
    default: return true;
    }
}

// Lines of the other channels are shown, but not kept.
bool IsStored(const Ptr<Pb::TextMessage>& message) {
    const ChannelKind channel = KindOf(*message);
    return channel == ChannelKind::P2P || channel == ChannelKind::Group || channel == ChannelKind::Team;
}

RecordList<Pb::TextMessage> ListOf(const Ptr<Pb::TextMessages>& messages) {
    RecordList<Pb::TextMessage> list;
    if (messages) list = PartsOf(messages, messages->mutable_messages());
    std::erase_if(list, [](const auto& message) { return !IsOwn(message->channel()); });
    return list;
}

// Whether a player has said this. Lines that tell of an event aren't shown in passing.
bool IsSaid(const Pb::TextMessage& message) {
    // Asked first, since a talk's content is a PbString and not a PbGroupMessage.
    return KindOf(message) == ChannelKind::P2P ||
           Protobuf::Deserialize<Pb::PbGroupMessage>(message.content())->type() == Pb::Chat;
}

std::string AnnouncementText(const MarqueePrototype& marquee, const std::vector<std::string>& params) {
    const std::vector<Engine::FormatArg> args(params.begin(), params.end());
    return Engine::FormatList(ConfigManager::Instance()->GetLocalization(marquee.TemplateCN), args);
}

} // namespace

// --- history: each answer has the lines of one channel

std::int64_t ChatData::HistoryStart(ChannelKind channel) {
    ChatDBManager& store = ChatDBManager::Instance();
    const Messages& kept = channel == ChannelKind::Group ? store.GroupMsgList() : store.TeamMsgList();
    if (std::ranges::all_of(kept, [](const auto& message) { return IsOwn(message->channel()); }))
        return ReadMark(channel);
    // The player has joined another group or team while he was away.
    ClearChannel(channel);
    // Has to follow ClearChannel, which sets the mark to 0. With the present time as the mark,
    // what the new group or team has said before now doesn't count as unread.
    CountAsRead(channel);
    return 0;
}

void ChatData::CountAsRead(ChannelKind channel) {
    Preferences::Current().SetText(ReadMarkKey(channel), std::to_string(OnlineManager::ServerNowTimestamp()));
}

void ChatData::BeginHistory(const Pb::ChatChannel& channel) {
    // The history may concern a group or team that he has left meanwhile; ListOf drops its lines
    // too. For his own channel the flag allows SaveGroupMessage to move the read mark.
    if (!IsOwn(channel)) return;
    if (channel.channel() == static_cast<std::int32_t>(ChannelKind::Group)) isGroupWhole = true;
    if (channel.channel() == static_cast<std::int32_t>(ChannelKind::Team)) isTeamWhole = true;
}

void ChatData::GetMessages(const Ptr<Pb::TextMessages>& messages) {
    // Lives to the end of the method, so what is saved below is committed in one go.
    const ChatDBManager::Together together;
    const Messages pulled = ListOf(messages);
    const auto inChannels = [this] { return groupChatList.size() + teamChatList.size(); };
    const std::size_t before = inChannels();
    // Both channels are handled whatever the answer holds: SaveGroupMessage empties the store for
    // a channel without lines, so the kept ones have to be loaded before.
    HandleChatList(pulled, ChannelKind::Group);
    HandleChatList(pulled, ChannelKind::Team);
    const bool isOther = !pulled.empty() && KindOf(*pulled.front()) != ChannelKind::Group &&
                         KindOf(*pulled.front()) != ChannelKind::Team;
    SaveGroupMessage();
    if (isOther) {
        AddChatList(pulled);
        GetNewMessageCout();
    }
    HandleGroupChatList();
    if (inChannels() != before) Post("ReciveChat"); // the chat may be open
}

// Puts the lines from the server behind those that the device has kept.
void ChatData::HandleChatList(const Messages& pulled, ChannelKind channel) {
    const bool isGroup = channel == ChannelKind::Group;
    ChatDBManager& store = ChatDBManager::Instance();
    Messages& known = isGroup ? groupMsgList : teamMsgList;
    const bool isPulled = !pulled.empty() && KindOf(*pulled.front()) == channel;
    // The kept lines were taken in when the list was first filled, so there is nothing left to do.
    if (!isPulled && !known.empty()) return;
    // A copy, because RemoveGroupChatMessage clears the store's own list.
    Messages kept = isGroup ? store.GroupMsgList() : store.TeamMsgList();
    // Drops the lines of a group or team that the player has left meanwhile; the others are stored again.
    if (std::erase_if(kept, [](const auto& message) { return !IsOwn(message->channel()); }) > 0)
        store.RemoveGroupChatMessage(static_cast<std::int32_t>(channel));
    AppendNew(known, kept);
    // Behind the kept ones: for a line that both have, the kept Ptr stays, and the store knows it
    // as stored.
    if (isPulled) AppendNew(known, pulled);
    AddChatList(known);
}

void ChatData::AddChatList(const Messages& messages) {
    HandleEach(messages, [this](const Ptr<Pb::TextMessage>& message) {
        switch (KindOf(*message)) {
        case ChannelKind::P2P: AddNewNotReadContent(message); break;
        case ChannelKind::Group: AddList(message, groupChatList); break;
        case ChannelKind::Team: AddList(message, teamChatList); break;
        default: break;
        }
    });
}

bool ChatData::AddList(const Ptr<Pb::TextMessage>& message, Lines& list) {
    const std::int64_t id = message->msg_cached_id();
    const ChannelKind channel = KindOf(*message);
    Ids& known = channel == ChannelKind::Team ? teamLineIds : groupLineIds;
    if (known.contains(id)) return false;
    const auto sender = Protobuf::Deserialize<Pb::MessageSender>(message->sender_info());
    const auto content = Protobuf::Deserialize<Pb::PbGroupMessage>(message->content());
    const auto line = MakePtr<ChatInfo>();
    line->SenderName = sender->name();
    line->SenderAvatar = sender->avatar();
    line->SenderId = message->sender_id();
    line->SenderTime = message->timestamp();
    line->MsgCachedId = id;
    if (content->type() == Pb::Chat) {
        line->SenderContent = content->text();
    } else {
        line->IsSys = 1;
        line->SenderContent = GroupData::GroupTips(static_cast<Pb::GroupMsgType>(content->type()),
                                                   content->members(), line->ImgBgName, channel);
        if (!content->members().empty()) line->SysSenderId = content->members().rbegin()->id();
    }
    list.push_back(line);
    // Remembered at the end, so a line that fails to be read isn't taken for known when it comes
    // again.
    known.insert(id);
    // With the mark at 100, a line from 100 is read and one from 101 is unread.
    if (ReadMark(channel) < line->SenderTime)
        (channel == ChannelKind::Team ? notReadTeam : notReadGroup).push_back(line);
    return true;
}

bool ChatData::AddNewNotReadContent(const Ptr<Pb::TextMessage>& message) {
    const std::int64_t other = ChatDBManager::GetPlayerId(*message);
    // The unread list gets an object of its own, since the store makes another one and joins lines
    // into it.
    const Ptr<ChatInfo> line = ChatDBManager::AnalysisTextMessage(*message);
    // Before the insert: recalled afterwards, the new line would come out of the database and be
    // added below a second time.
    RecallNotRead();
    // The talk has the line already.
    if (!ChatDBManager::Instance().InsertFriendChatMessage(message)) return false;
    if (line->SenderId != PlayerData::OwnId()) noReadDic[other].push_back(line);
    // The last value is true for a line that the player has sent himself. A listener may read the
    // talk at once, so AddPushed looks at the unread count again after this.
    Post("CreateFriendChat", other, message->receiver_id() != PlayerData::OwnId());
    return true;
}

void ChatData::SaveGroupMessage() {
    ChatDBManager& store = ChatDBManager::Instance();
    for (const auto& [channel, messages, isWhole] :
         {std::tuple(ChannelKind::Group, &groupMsgList, isGroupWhole),
          std::tuple(ChannelKind::Team, &teamMsgList, isTeamWhole)}) {
        std::int64_t readMark = 0;
        if (messages->empty()) {
            store.RemoveGroupChatMessage(static_cast<std::int32_t>(channel));
        } else {
            std::ranges::stable_sort(*messages, {}, [](const auto& message) { return message->timestamp(); });
            for (const Ptr<Pb::TextMessage>& message : *messages)
                store.InsertGroupChatMessage(message);
            readMark = messages->back()->timestamp();
        }
        // Until BeginHistory the mark must stay where it is: with the mark at 100 and a push from
        // 200, moving it to 200 would make HistoryStart give 200 and leave out a line from 150.
        // Lines already in the unread lists stay there, since AddList judged them by the older
        // mark.
        if (isWhole) Preferences::Current().SetText(ReadMarkKey(channel), std::to_string(readMark));
    }
    GetNewMessageCout();
}

// --- new lines

void ChatData::AddMessages(const Ptr<Pb::TextMessages>& messages) {
    const Messages pushed = ListOf(messages);
    logger->DebugFormat("{0} new chat lines", pushed.size());
    Messages stored, passing;
    // Both parts keep the order of arrival. Lines that aren't kept go first and outside the
    // transaction, as they don't touch the store.
    std::ranges::partition_copy(pushed, std::back_inserter(stored), std::back_inserter(passing), IsStored);
    HandleEach(passing, [this](const auto& message) { AddPushed(message); });
    if (!stored.empty()) AddAndStore(stored);
    // After the new lines are in, as it needs them to tell the newest. It leaves allChat in order
    // of time, which HandleGroupChatList then changes to an order by channel.
    ForgetOldChat();
    SortList();
    HandleGroupChatList();
    Post("ReciveChat");
}

// Saves and counts only once for all new lines, since both go through whole channels.
void ChatData::AddAndStore(const Messages& pushed) {
    const ChatDBManager::Together together;
    // Lines may come before the history was asked for. What the device has kept must be known by then: saving
    // drops a channel that has no lines.
    HandleChatList({}, ChannelKind::Group);
    HandleChatList({}, ChannelKind::Team);
    const auto inChannels = [this] { return groupMsgList.size() + teamMsgList.size(); };
    // Lines that were known already change neither size, so a repeated push is neither saved nor
    // counted.
    const std::size_t channelsBefore = inChannels(), allBefore = allChat.size();
    HandleEach(pushed, [this](const auto& message) { AddPushed(message); });
    // Saving counts too, so one of the two is enough even when talks and channels both have new
    // lines.
    if (inChannels() != channelsBefore)
        SaveGroupMessage();
    else if (allChat.size() != allBefore)
        GetNewMessageCout();
}

void ChatData::AddPushed(const Ptr<Pb::TextMessage>& message) {
    const Ptr<Pb::PlayerInfo> own = PlayerData::Instance().Info();
    const ChannelKind channel = KindOf(*message);
    switch (channel) {
    case ChannelKind::P2P:
        // If the talk is open, the line counts as read by now.
        if (AddNewNotReadContent(message) && GetPlayerNotReadNum(ChatDBManager::GetPlayerId(*message)) > 0)
            allChat.push_back(message);
        break;
    case ChannelKind::Group:
    case ChannelKind::Team: {
        const bool isGroup = channel == ChannelKind::Group;
        // Without a group or team there is no place for the line; one with the key 0 gets past
        // IsOwn.
        if (!(isGroup ? own->has_joined_group() : own->has_joined_team())) return;
        // A line that the channel has already must not get into the list of messages to be stored
        // a second time.
        if (!AddList(message, isGroup ? groupChatList : teamChatList)) return;
        (isGroup ? groupMsgList : teamMsgList).push_back(message);
        allChat.push_back(message);
        break;
    }
    case ChannelKind::World: AddWorldLine(*message); break;
    case ChannelKind::Marquee: AddMarquee(*message); break;
    default: break;
    }
}

void ChatData::AddWorldLine(const Pb::TextMessage& message) {
    // A blocked sender is turned away here, since GetNextWorldChat doesn't ask again: a block that
    // comes later leaves queued lines in place.
    if (IsBlocked(BlockList(), message.sender_id())) return;
    const auto line = MakePtr<WorldChatInfo>();
    line->SenderContent = Protobuf::Deserialize<Pb::PbString>(message.content())->value();
    line->SenderTime = message.timestamp();
    line->MsgCachedId = message.msg_cached_id();
    line->Order = kSystemOrder;
    if (message.sender_id() != kSystemSender) {
        const auto sender = Protobuf::Deserialize<Pb::MessageSender>(message.sender_info());
        line->SenderName = sender->name();
        line->SenderAvatar = sender->avatar();
        line->IsWorld = 1;
        line->Order = kPlayersOrder;
    }
    worldChatList.push_back(line);
}

void ChatData::AddMarquee(const Pb::TextMessage& message) {
    const auto content = Protobuf::Deserialize<Pb::MarqueeMessage>(message.content());
    const ConfigManager& config = *ConfigManager::Instance();
    const Ptr<MarqueePrototype>* marquee = config.MarqueeConfigMgr->MarqueeById.Find(content->marquee_id());
    if (!marquee) {
        logger->ErrorFormat("There is no announcement {0}", content->marquee_id());
        return;
    }
    std::vector<std::string> params;
    // Looked up before escaping, because escaping could change the key. Signs in a name are then
    // shown as text and not taken as markup.
    for (const std::string& param : content->params())
        params.push_back(Engine::TextLayout::Escaped(config.GetLocalization(param))); // names of players too
    const auto line = MakePtr<WorldChatInfo>();
    line->SenderContent = AnnouncementText(**marquee, params);
    line->SenderTime = message.timestamp();
    line->MsgCachedId = message.msg_cached_id();
    line->LoopCount = (*marquee)->LoopCount;
    line->Order = (*marquee)->Priority;
    worldChatList.push_back(line);
    ForgetOldNews();
}

// Keeps only the newest announcements: they come faster than the hall can show them.
void ChatData::ForgetOldNews() {
    constexpr std::size_t kKept = 10;
    const auto isNews = [](const Ptr<WorldChatInfo>& line) {
        return line->LoopCount > 0 && line->SenderTime > 0; // announcements of a season's end have no time
    };
    std::vector<std::int64_t> times;
    for (const Ptr<WorldChatInfo>& line : worldChatList)
        if (isNews(line)) times.push_back(line->SenderTime);
    if (times.size() <= kKept) return;
    // Newest first, so times[9] is the border: of the times 1 to 12 it is 3, and 1 and 2 go. Lines
    // with the border's own time stay, even if that makes more than ten.
    std::ranges::sort(times, std::greater());
    std::erase_if(worldChatList,
                  [&](const auto& line) { return isNews(line) && line->SenderTime < times[kKept - 1]; });
}

// Keeps only the newest lines for the hall's bubble, which shows each for some seconds. The chat has all.
void ChatData::ForgetOldChat() {
    constexpr int kKept = 3;
    const Json blocked = BlockList();
    std::erase_if(allChat, [&](const auto& line) {
        return line->sender_id() == PlayerData::OwnId() || IsBlocked(blocked, line->sender_id());
    });
    // HandleGroupChatList leaves the list ordered by channel, so it is put in order of time before
    // counting from the end.
    std::ranges::stable_sort(allChat, {}, [](const auto& line) { return line->timestamp(); });
    // Goes back from the newest line. Lines that tell of events don't count: for A, B, an event, C
    // and D the third said line is B, and A is erased. The loop tests "kept" first, since erasing
    // makes the iterator invalid.
    int kept = 0;
    for (auto line = allChat.end(); kept < kKept && line != allChat.begin();)
        if (IsSaid(**--line) && ++kept == kKept) allChat.erase(allChat.begin(), line);
}

// Lines that the player has read needn't be shown in the hall any more. The friend's id is for talks only.
void ChatData::ForgetRead(ChannelKind channel, std::int64_t friendId) {
    std::erase_if(allChat, [=](const auto& line) {
        return KindOf(*line) == channel && (friendId == 0 || ChatDBManager::GetPlayerId(*line) == friendId);
    });
}

void ChatData::SendMessageSuccess(const Ptr<Pb::TextMessages>& messages) {
    AddMessages(messages);
    Post("SendMessageSuccess");
}

void ChatData::CheckSeasonLater() {
    const Ptr<Pb::Season>& season = PlayerData::Instance().SeasonData->seasonData();
    if (!season) return;
    const std::int64_t left = Date::WithinCalendar(season->end_at()) - OnlineManager::ServerNowTimestamp();
    // Whole days, cut off: 200,000,000 ms are 200,000 s or 2.3 days and give 2. Less than a day
    // gives 0.
    const auto days = static_cast<std::int32_t>(static_cast<double>(left) * 0.001 / 86'400);
    const auto* marquees =
        ConfigManager::Instance()->MarqueeConfigMgr->MarqueeByTypes.Find(MarqueeType::ClientSeason);
    if (!marquees) return;
    for (const Ptr<MarqueePrototype>& marquee : *marquees) {
        if (!Check(*marquee, {days})) continue;
        // SenderTime isn't set, which keeps the line out of ForgetOldNews. A further call on the
        // same day queues it again.
        const auto line = MakePtr<WorldChatInfo>();
        line->SenderContent = AnnouncementText(*marquee, {std::to_string(days)});
        line->LoopCount = marquee->LoopCount;
        line->Order = marquee->Priority;
        worldChatList.push_back(line);
        SortList();
        Post("ReciveChat");
    }
}

bool ChatData::Check(const MarqueePrototype& marquee, const std::vector<std::int64_t>& values) {
    return marquee.Type == MarqueeType::ClientSeason && CheckContainCondition(marquee, values);
}

bool ChatData::CheckContainCondition(const MarqueePrototype& marquee,
                                     const std::vector<std::int64_t>& values) {
    // With the condition 1, 3, 7 the value 3 fits and 2 doesn't. Without values the result is
    // true.
    return std::ranges::all_of(
        values, [&](std::int64_t value) { return std::ranges::count(marquee.Condition, value) > 0; });
}

// --- leaving

void ChatData::ClearChannel(ChannelKind channel) {
    const bool isGroup = channel == ChannelKind::Group;
    // Asked before the lists are cleared, as it decides whether a new count is needed.
    const bool hadUnread = !(isGroup ? notReadGroup : notReadTeam).empty();
    // The ids go as well, so the lines can be taken in again. The flag for the whole history falls
    // too, so saving leaves the read mark alone until the next BeginHistory.
    for (Lines* lines : isGroup
                            ? std::array{&groupChatList, &trueGroupChatList, &notReadGroup, &trueNotReadGroup}
                            : std::array{&teamChatList, &trueTeamChatList, &notReadTeam, &trueNotReadTeam})
        lines->clear();
    (isGroup ? groupMsgList : teamMsgList).clear();
    (isGroup ? groupLineIds : teamLineIds).clear();
    (isGroup ? isGroupWhole : isTeamWhole) = false;
    ForgetRead(channel);
    ChatDBManager::Instance().RemoveGroupChatMessage(static_cast<std::int32_t>(channel));
    Preferences::Current().SetText(ReadMarkKey(channel), "0");
    if (hadUnread) GetNewMessageCout();
}

void ChatData::ClearGroupData() {
    ClearChannel(ChannelKind::Group);
    Post("QuitGroup");
}

void ChatData::ClearTeamData() {
    ClearChannel(ChannelKind::Team);
    Post("QuitTeam");
}

void ChatData::ClearTeamNotReadList() {
    notReadTeam.clear();
    trueNotReadTeam.clear();
    ForgetRead(ChannelKind::Team);
    GetNewMessageCout();
}

void ChatData::ClearGroupNotReadList() {
    notReadGroup.clear();
    trueNotReadGroup.clear();
    ForgetRead(ChannelKind::Group);
    GetNewMessageCout();
}

void ChatData::DeleteFriendChat(std::int64_t playerId) {
    if (noReadDic.Contains(playerId)) DeleteFriendNotRead(playerId);
    ChatDBManager::Instance().RemoveFriendChatMessage(playerId);
}

// --- what is shown

void ChatData::HandleGroupChatList() {
    // HandleList joins neighbours, so the lines have to be in order of time first; kept, pulled
    // and pushed ones may come mixed.
    SortByTime(groupChatList);
    SortByTime(teamChatList);
    SortAllChatList();
    trueGroupChatList = HandleList(groupChatList);
    trueTeamChatList = HandleList(teamChatList);
}

void ChatData::SortAllChatList() {
    // GetNextChat takes from the front, so channels with a lower number have their turn first,
    // each from its oldest line.
    std::ranges::stable_sort(allChat, {}, [](const auto& message) {
        return std::pair(message->channel().channel(), message->timestamp());
    });
}

ChatData::Lines ChatData::HandleList(const Lines& source) const {
    // The source stays as it is, so the list can be built again when a block begins or ends.
    Lines shown;
    Ptr<ChatInfo> joined; // the joined line that was made last
    const Json blocked = BlockList();
    for (const Ptr<ChatInfo>& line : source) {
        if (IsBlocked(blocked, line->SenderId)) continue;
        if (shown.empty() || line->IsSys == 1 || shown.back()->SenderName != line->SenderName) {
            shown.push_back(line);
            continue;
        }
        // Text that was joined here may be moved out; other lines belong to the source and are
        // copied. For a, b, c the text of a is copied and joined with b, then moved on to c, so a
        // long run isn't copied anew at each step.
        std::string text =
            shown.back() == joined ? std::move(joined->SenderContent) : shown.back()->SenderContent;
        joined = MakePtr<ChatInfo>(*line);
        joined->SenderContent = std::move(text) + "\n" + line->SenderContent;
        shown.back() = joined;
    }
    return shown;
}

void ChatData::SortList() {
    const std::string name = PlayerData::Instance().Info()->name();
    std::ranges::stable_sort(worldChatList, {}, [&](const Ptr<WorldChatInfo>& line) {
        // Lines of the system have no name, so an empty name of the player must not match them.
        const bool isOwn = !name.empty() && line->SenderName == name;
        // false sorts before true: his own lines come first in the order of arrival, then the
        // others by order and time, such as players at -100 before the system at 100.
        return isOwn ? std::tuple(false, 0, std::int64_t{0})
                     : std::tuple(true, line->Order, line->SenderTime);
    });
}

Ptr<WorldChatInfo> ChatData::GetNextWorldChat() { return Util::Shift(worldChatList); }

Ptr<Pb::TextMessage> ChatData::GetNextChat() {
    const Json blocked = BlockList();
    std::erase_if(allChat, [&](const auto& line) { return IsBlocked(blocked, line->sender_id()); });
    return Util::Shift(allChat);
}

void ChatData::Block(std::int64_t playerId, std::int64_t until) {
    Json blocked = BlockList();
    blocked[std::to_string(playerId)] = std::to_string(until);
    Preferences::Current().SetText(std::to_string(PlayerData::OwnId()), blocked.dump());
    // Takes the player's lines off the shown lists at once; GetNewMessageCout then does the same
    // for the unread ones.
    HandleGroupChatList();
    GetNewMessageCout();
}

const ChatData::Lines& ChatData::GetGroupChatList() {
    // Built anew at each reading, because a block can end by the passing of time alone.
    trueGroupChatList = HandleList(groupChatList);
    trueTeamChatList = HandleList(teamChatList);
    return trueGroupChatList;
}

const ChatData::Lines* ChatData::GetFriendChatContent(std::int64_t playerId) const {
    return ChatDBManager::Instance().FriendMsgDic().Find(playerId);
}

RecordList<Pb::PlayerInfo> ChatData::GetChatFriendList() const {
    RecordList<Pb::PlayerInfo> friends = PlayerData::Instance().FriendData->GetFriendInfoList();
    EraseById(friends, PlayerData::OwnId());
    std::ranges::stable_sort(friends, std::greater(), [this](const auto& player) {
        // Highest first: online with 2 unread lines gives 1002 and comes before offline with 5.
        // Status decides as long as a friend has fewer than 1000 unread lines.
        return GetStatusIndex(player->status()) * 1000 + GetPlayerNotReadNum(player->id());
    });
    return friends;
}

std::int32_t ChatData::GetStatusIndex(std::int32_t status) const {
    switch (static_cast<PlayerStatus>(status)) {
    case PlayerStatus::Online:
    case PlayerStatus::InMatching:
    case PlayerStatus::InLoading:
    case PlayerStatus::InBattling:
    case PlayerStatus::InSummarzing: return 1;
    default: return 0;
    }
}

// --- what is unread

const ChatData::Lines& ChatData::GetGroupNotRead() {
    SortByTime(notReadGroup);
    return trueNotReadGroup = HandleList(notReadGroup);
}

const ChatData::Lines& ChatData::GetTeamNotRead() {
    SortByTime(notReadTeam);
    return trueNotReadTeam = HandleList(notReadTeam);
}

std::int32_t ChatData::AllNotReadNum() const {
    return TeamNotReadNum() + GroupNotReadNum() + GetAllNotReadDotNum();
}

std::int32_t ChatData::GetAllNotReadDotNum() const {
    std::size_t count = 0;
    for (const auto& [id, lines] : noReadDic)
        // That player may no longer be a friend.
        if (PlayerData::Instance().FriendData->IsFriend(id)) count += lines.size();
    return static_cast<std::int32_t>(count);
}

const ChatData::Lines* ChatData::GetPlayerNotRead(std::int64_t playerId) {
    Lines* lines = noReadDic.Find(playerId);
    if (lines) SortByTime(*lines);
    return lines;
}

std::int32_t ChatData::GetPlayerNotReadNum(std::int64_t playerId) const {
    const Lines* lines = noReadDic.Find(playerId);
    return lines ? static_cast<std::int32_t>(lines->size()) : 0;
}

void ChatData::DeleteFriendNotRead(std::int64_t friendId) {
    // Otherwise the count below would recall the talk from the preference and make it unread
    // again.
    RecallNotRead();
    noReadDic.Erase(friendId);
    ForgetRead(ChannelKind::P2P, friendId);
    GetNewMessageCout();
}

// The preference only says since when each talk is unread; the database has the lines.
void ChatData::RecallNotRead() {
    if (std::exchange(knowsNotRead, true)) return;
    const Json times = ReadTimes(NotReadKey(), "unread talks");
    for (const auto& [id, since] : times.items()) {
        const std::int64_t friendId = ToNumber(id, "friend of an unread talk");
        // Replaces the talk's entry, so recalling has to come before new lines are added.
        noReadDic[friendId] = ChatDBManager::Instance().GetFriendLines(friendId, JsonInteger(since));
    }
}

void ChatData::KeepNotRead() const {
    const auto timeOf = [](const Ptr<ChatInfo>& line) { return line->SenderTime; };
    Json times = Json::object();
    // Keeps the time of the oldest unread line: 300, 200 and 250 give 200, from which
    // GetFriendLines finds the three again. min needs at least one line, so empty talks are left
    // out.
    for (const auto& [id, lines] : noReadDic)
        if (!lines.empty()) times[std::to_string(id)] = timeOf(std::ranges::min(lines, {}, timeOf));
    Preferences::Current().SetText(NotReadKey(), times.dump());
}

void ChatData::GetNewMessageCout() {
    RecallNotRead();
    // After recalling: otherwise the unread talks of the last session would be overwritten before
    // they are read.
    KeepNotRead();
    // These two rebuild the unread lists without blocked players before the count is taken.
    GetTeamNotRead();
    GetGroupNotRead();
    logger->DebugFormat("new messagecount:{0}", AllNotReadNum());
    Post("NewMessageCount", AllNotReadNum());
}
