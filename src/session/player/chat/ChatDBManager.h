#pragma once

#include <cstdint>
#include <memory>
#include <unordered_set>

#include "data/config/RecordLists.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ptr.h"
#include "proto/chat.pb.h"
#include "session/player/chat/ChatInfo.h"

namespace Corvane::Db {
class DB;
}

// Chat lines that outlive the program, in the database "PlayerDataDB". They belong to the player who is
// signed in; another player finds his own. When the database fails, the log tells it, and the lines are there
// until the program ends. Main thread only.
class ChatDBManager {
public:
    static ChatDBManager& Instance();

    // While an object of this class lives, lines are stored in one transaction. Without it each would wait
    // for the disk.
    class Together {
    public:
        Together();
        ~Together();
        Together(const Together&) = delete;
        Together& operator=(const Together&) = delete;
    };

    // Oldest first.
    const RecordList<Pb::TextMessage>& GroupMsgList();
    const RecordList<Pb::TextMessage>& TeamMsgList();
    const OrderedMap<std::int64_t, RecordList<ChatInfo>>& FriendMsgDic(); // what was loaded, by friend

    // Does nothing for a line that is stored already.
    void InsertGroupChatMessage(const Ptr<Pb::TextMessage>& message);
    void RemoveGroupChatMessage(std::int32_t channelKind);

    std::int32_t FriencChatMessageCount(std::int64_t friendId);
    // "start" counts from the newest line.
    void LoadFriendMessages(std::int32_t start, std::int32_t count, std::int64_t friendId);
    std::int32_t GetFriendPullCount(std::int64_t friendId); // where the next page starts
    void AddChatPullCntDic(std::int64_t friendId, std::int32_t number);
    bool InsertFriendChatMessage(const Ptr<Pb::TextMessage>& message); // false: the talk has it already
    // What the friend has written since that time, without joining lines.
    RecordList<ChatInfo> GetFriendLines(std::int64_t friendId, std::int64_t since);
    void RemoveFriendChatMessage(std::int64_t friendId);

    static Ptr<ChatInfo> AnalysisTextMessage(const Pb::TextMessage& message); // a friend's line
    static std::int64_t GetPlayerId(const Pb::TextMessage& message); // the player at the other end of a talk

private:
    using Messages = RecordList<Pb::TextMessage>;

    void FollowPlayer(); // loads anew when another player has signed in, or the database was opened again
    template <class Action>
    void Try(const Action& action);
    void BeginAnew(); // starts over with an empty database
    void CreateTables();
    void LoadGroupMessages();
    // Reads rows of a talk, newest first, and gives their count, unreadable ones included.
    std::int32_t ReadTalk(std::int64_t friendId, std::int32_t start, std::int32_t count, Messages& page);
    bool IsKnown(const Pb::TextMessage& message); // whether the talk has this line already; remembers it
    void AnalysisDbData(const Messages& page, std::int64_t friendId);
    static void CombinFriendChatData(RecordList<ChatInfo>& lines, const Ptr<ChatInfo>& line);
    void SetFriendMsgDic(const Pb::TextMessage& message);

    std::int64_t owner = 0;
    std::weak_ptr<Corvane::Db::DB> database; // from which the lines were loaded
    Messages groupMsgList;
    Messages teamMsgList;
    std::unordered_set<Ptr<Pb::TextMessage>> stored; // the stored lines of both lists
    OrderedMap<std::int64_t, RecordList<ChatInfo>> friendMsgDic;
    OrderedMap<std::int64_t, std::int32_t> chatPullCntDic;
    std::unordered_set<std::int64_t> comparedTalks; // friends whose stored lines are in talkLineIds
    std::unordered_set<std::int64_t> talkLineIds;
    bool isTogether = false;
};
