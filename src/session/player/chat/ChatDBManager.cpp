/*
 * Keeps chat lines in memory and in the player's database. Callers come in through Instance(),
 * which reloads when the player or the open database has changed. Group and team lines are then
 * read whole, while a talk with a friend is read in pages on request, with the count of rows
 * passed so far as the next offset. New lines go into memory before they are written, and Try logs
 * a database error instead of passing it on, so a failed write still leaves the line in memory.
 */
#include "session/player/chat/ChatDBManager.h"

#include <algorithm>
#include <iterator>

#include "data/db/DB.h"
#include "data/db/SqlFile.h"
#include "data/records/Enumerations.h"
#include "engine/core/Sandbox.h"
#include "foundation/logging/Log.h"
#include "foundation/util/Protobuf.h"
#include "foundation/util/Util.h"
#include "session/player/PlayerData.h"
#include "session/service/OnlineManager.h"

namespace {

constexpr auto kGroup = static_cast<std::int32_t>(ChannelKind::Group);
constexpr auto kTeam = static_cast<std::int32_t>(ChannelKind::Team);
// How many of a talk's newest lines are compared with new ones, as the service may send some again.
constexpr std::int32_t kCompared = 200;

DbQuery Select(std::string_view statement, const DbParams& params) {
    return DB::Get("PlayerDataDB")->Read(Sql::Client()[statement], params);
}

std::optional<DbQuery> Run(std::string_view statement, const DbParams& params = {}) {
    return DB::Get("PlayerDataDB")->Run(Sql::Client()[statement], params);
}

// A damaged row is passed over, so that it doesn't take the other ones with it. Gives the count of rows.
std::int32_t ReadMessages(DbQuery rows, RecordList<Pb::TextMessage>& messages) {
    // Damaged rows count too, because the count moves the offset of the next page: 20 rows with
    // one damaged give 19 lines and the count 20.
    std::int32_t count = 0;
    for (; rows.Read(); ++count) {
        try {
            messages.push_back(Protobuf::DeserializeFromHexString<Pb::TextMessage>(rows.GetText("message")));
        } catch (const std::exception& e) {
            logger->Error("A stored chat line can't be read", e);
        }
    }
    return count;
}

void SortByTime(RecordList<Pb::TextMessage>& messages) {
    std::ranges::stable_sort(messages, {}, [](const auto& message) { return message->timestamp(); });
}

} // namespace

ChatDBManager& ChatDBManager::Instance() {
    static ChatDBManager single;
    ChatDBManager& instance = Engine::Sandbox::Own(single);
    instance.FollowPlayer();
    return instance;
}

ChatDBManager::Together::Together() {
    ChatDBManager& store = Instance();
    // Opened outside a transaction, a savepoint begins one, and its release in the destructor
    // commits it. isTogether is a flag and not a count, so one object has to end before the next
    // begins.
    store.Try([] { DB::Get("PlayerDataDB")->Run("SAVEPOINT lines"); });
    store.isTogether = true;
}

ChatDBManager::Together::~Together() {
    ChatDBManager& store = Instance();
    // Cleared first: if the release finds the database damaged, BeginAnew must not open a
    // savepoint that nobody would release.
    store.isTogether = false;
    store.Try([] {
        const Ptr<DB> db = DB::Get("PlayerDataDB");
        try {
            db->Run("RELEASE lines");
        } catch (...) {
            // Ends the transaction that couldn't be committed, so that later writes don't gather
            // in it. The error then goes on to Try, which logs it and looks for damage.
            db->Run("ROLLBACK");
            throw;
        }
    });
}

template <class Action>
void ChatDBManager::Try(const Action& action) {
    try {
        action();
    } catch (const std::exception& e) {
        logger->Error("The chat's store fails", e);
        if (DB::Get("PlayerDataDB")->ReplaceDamaged()) BeginAnew();
    }
}

void ChatDBManager::BeginAnew() {
    // The new database has no rows, so the marks of what is stored and the page offsets have to
    // go. Talks already loaded stay in friendMsgDic and can still be shown.
    stored.clear();
    groupMsgList.clear();
    teamMsgList.clear();
    chatPullCntDic.Clear();
    Try([this] {
        CreateTables();
        // The savepoint was lost with the old database, and the Together object that is still
        // alive will release one by this name.
        if (isTogether) DB::Get("PlayerDataDB")->Run("SAVEPOINT lines");
    });
}

void ChatDBManager::FollowPlayer() {
    const std::int64_t player = PlayerData::OwnId();
    const Ptr<DB> open = DB::Get("PlayerDataDB");
    if (owner == player && database.lock() == open.Shared()) return;
    // Set before loading, so that a load that fails isn't tried again at each call of Instance().
    owner = player;
    database = open.Shared();
    friendMsgDic.Clear();
    chatPullCntDic.Clear();
    comparedTalks.clear();
    talkLineIds.clear();
    stored.clear();
    groupMsgList.clear();
    teamMsgList.clear();
    Try([this] {
        CreateTables();
        LoadGroupMessages();
    });
}

void ChatDBManager::CreateTables() {
    Run("CreateTableFriendMessages");
    Run("CreateTableChatMessages");
}

void ChatDBManager::LoadGroupMessages() {
    for (const auto& [kind, list] : {std::pair(kGroup, &groupMsgList), std::pair(kTeam, &teamMsgList)}) {
        ReadMessages(Select("SelectChatMessages", {{"user_id", PlayerData::OwnId()}, {"channel_key", kind}}),
                     *list);
        SortByTime(*list);
        // ChatData hands these same Ptrs back when it saves a channel; found here, they aren't
        // written a second time.
        stored.insert(list->begin(), list->end());
    }
}

const RecordList<Pb::TextMessage>& ChatDBManager::GroupMsgList() { return groupMsgList; }
const RecordList<Pb::TextMessage>& ChatDBManager::TeamMsgList() { return teamMsgList; }
const OrderedMap<std::int64_t, RecordList<ChatInfo>>& ChatDBManager::FriendMsgDic() { return friendMsgDic; }

// --- group and team

void ChatDBManager::InsertGroupChatMessage(const Ptr<Pb::TextMessage>& message) {
    const std::int32_t kind = message->channel().channel();
    if (kind == kGroup || kind == kTeam) {
        if (!stored.insert(message).second) return;
        (kind == kGroup ? groupMsgList : teamMsgList).push_back(message);
    }
    Try([&] {
        Run("InsertChatMessage", {{"user_id", PlayerData::OwnId()},
                                  {"channel_key", kind},
                                  {"create_at", message->timestamp()},
                                  {"message", Protobuf::SerializeToHexString(*message)}});
    });
}

void ChatDBManager::RemoveGroupChatMessage(std::int32_t channelKind) {
    if (channelKind == kGroup || channelKind == kTeam) {
        Messages& list = channelKind == kGroup ? groupMsgList : teamMsgList;
        // One by one, since the set also has the other channel's lines. Once out of it, a line can
        // be stored again, which ChatData needs after it has dropped lines of a former group or
        // team.
        for (const Ptr<Pb::TextMessage>& message : list)
            stored.erase(message);
        list.clear();
    }
    Try([&] { Run("DeleteChatMessage", {{"user_id", PlayerData::OwnId()}, {"channel_key", channelKind}}); });
}

// --- friends

std::int32_t ChatDBManager::FriencChatMessageCount(std::int64_t friendId) {
    std::int32_t count = 0;
    Try([&] {
        const auto row =
            Run("FriendMessagesCount", {{"player_id", PlayerData::OwnId()}, {"friend_id", friendId}});
        if (row) count = row->GetInt(0);
    });
    return count;
}

std::int32_t ChatDBManager::ReadTalk(std::int64_t friendId, std::int32_t start, std::int32_t count,
                                     Messages& page) {
    std::int32_t rows = 0;
    Try([&] {
        rows = ReadMessages(Select("SelectFriendMessages", {{"player_id", PlayerData::OwnId()},
                                                            {"friend_id", friendId},
                                                            {"startPos", start},
                                                            {"count", count}}),
                            page);
    });
    return rows;
}

void ChatDBManager::LoadFriendMessages(std::int32_t start, std::int32_t count, std::int64_t friendId) {
    Messages page;
    AddChatPullCntDic(friendId, ReadTalk(friendId, start, count, page));
    // The rows come newest first. Turned round, lines of the same time keep the order of their
    // coming through the stable sort: 5b, 5a, 3 becomes 3, 5a, 5b.
    std::ranges::reverse(page);
    SortByTime(page);
    AnalysisDbData(page, friendId);
}

void ChatDBManager::AnalysisDbData(const Messages& page, std::int64_t friendId) {
    RecordList<ChatInfo> lines;
    for (const Ptr<Pb::TextMessage>& message : page)
        CombinFriendChatData(lines, AnalysisTextMessage(*message));
    RecordList<ChatInfo>& loaded = friendMsgDic[friendId];
    // The page is older than what is loaded, so it goes in front. Joining stays within the page;
    // two lines of one sender that meet at the border remain separate.
    loaded.insert(loaded.begin(), lines.begin(), lines.end());
    SortByTime(loaded);
}

std::int32_t ChatDBManager::GetFriendPullCount(std::int64_t friendId) {
    return Util::GetValueOrDefault(chatPullCntDic, friendId);
}

void ChatDBManager::AddChatPullCntDic(std::int64_t friendId, std::int32_t number) {
    // New lines count as well, as they push the older rows back: after a page of 20 and one new
    // line, the next page starts at 21.
    chatPullCntDic[friendId] += number;
}

bool ChatDBManager::IsKnown(const Pb::TextMessage& message) {
    const std::int64_t friendId = GetPlayerId(message);
    if (comparedTalks.insert(friendId).second) {
        Messages newest;
        ReadTalk(friendId, 0, kCompared, newest);
        for (const Ptr<Pb::TextMessage>& line : newest)
            talkLineIds.insert(line->msg_cached_id());
    }
    // A line without an id (0) passes as new. Asking also remembers the id, so a second question
    // about the same line gives true.
    return message.msg_cached_id() != 0 && !talkLineIds.insert(message.msg_cached_id()).second;
}

bool ChatDBManager::InsertFriendChatMessage(const Ptr<Pb::TextMessage>& message) {
    if (IsKnown(*message)) return false;
    const std::int64_t friendId = GetPlayerId(*message);
    SetFriendMsgDic(*message);
    Try([&] {
        Run("InsertFriendMessage", {{"player_id", PlayerData::OwnId()},
                                    {"friend_id", friendId},
                                    {"create_at", OnlineManager::ServerNowTimestamp()},
                                    {"message", Protobuf::SerializeToHexString(*message)}});
        // Behind the insert, so that a failed write doesn't move the offset of the next page.
        AddChatPullCntDic(friendId, 1);
    });
    return true;
}

RecordList<ChatInfo> ChatDBManager::GetFriendLines(std::int64_t friendId, std::int64_t since) {
    Messages newest;
    ReadTalk(friendId, 0, kCompared, newest);
    RecordList<ChatInfo> lines;
    for (const Ptr<Pb::TextMessage>& message : newest)
        if (message->sender_id() == friendId && message->timestamp() >= since)
            lines.push_back(AnalysisTextMessage(*message));
    SortByTime(lines);
    return lines;
}

void ChatDBManager::RemoveFriendChatMessage(std::int64_t friendId) {
    // Ids that are already in talkLineIds stay there, so those lines don't come back into the
    // emptied talk when the service sends them again.
    friendMsgDic.Erase(friendId);
    chatPullCntDic.Erase(friendId);
    Try([&] { Run("DeleteFriendMessage", {{"player_id", PlayerData::OwnId()}, {"friend_id", friendId}}); });
}

void ChatDBManager::SetFriendMsgDic(const Pb::TextMessage& message) {
    RecordList<ChatInfo>& lines = friendMsgDic[GetPlayerId(message)];
    CombinFriendChatData(lines, AnalysisTextMessage(message));
    if (lines.size() > 1 && lines.back()->SenderTime < lines[lines.size() - 2]->SenderTime) SortByTime(lines);
}

void ChatDBManager::CombinFriendChatData(RecordList<ChatInfo>& lines, const Ptr<ChatInfo>& line) {
    // The new line takes over the text and keeps its own time and id: a and then b from one sender
    // become one entry, a above b, with the time of b. The new line is changed here, so it has to
    // be an object that no other list holds.
    if (!lines.empty() && lines.back()->SenderId == line->SenderId) {
        line->SenderContent = lines.back()->SenderContent + "\n" + line->SenderContent;
        lines.pop_back();
    }
    lines.push_back(line);
}

Ptr<ChatInfo> ChatDBManager::AnalysisTextMessage(const Pb::TextMessage& message) {
    const auto sender = Protobuf::Deserialize<Pb::MessageSender>(message.sender_info());
    const auto line = MakePtr<ChatInfo>();
    line->SenderName = sender->name();
    line->SenderAvatar = sender->avatar();
    line->SenderId = message.sender_id();
    line->SenderTime = message.timestamp();
    line->MsgCachedId = message.msg_cached_id();
    line->SenderContent = Protobuf::Deserialize<Pb::PbString>(message.content())->value();
    return line;
}

std::int64_t ChatDBManager::GetPlayerId(const Pb::TextMessage& message) {
    return message.receiver_id() == PlayerData::OwnId() ? message.sender_id() : message.receiver_id();
}
