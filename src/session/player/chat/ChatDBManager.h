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
// signed in; another player finds his own. Errors of the database are thrown. Main thread only.
class ChatDBManager {
public:
    static ChatDBManager& Instance();

    // Oldest first.
    const RecordList<Pb::TextMessage>& GroupMsgList();
    const RecordList<Pb::TextMessage>& TeamMsgList();
    const OrderedMap<std::int64_t, RecordList<ChatInfo>>& FriendMsgDic(); // what was loaded, by friend

    void InsertGroupChatMessage(const Ptr<Pb::TextMessage>& message); // a record that is there isn't added
    void RemoveGroupChatMessage(std::int32_t channelKind);

    std::int32_t FriencChatMessageCount(std::int64_t friendId);
    // "start" counts from the newest line.
    void LoadFriendMessages(std::int32_t start, std::int32_t count, std::int64_t friendId);
    std::int32_t GetFriendPullCount(std::int64_t friendId); // where the next page starts
    void AddChatPullCntDic(std::int64_t friendId, std::int32_t number);
    void InsertFriendChatMessage(const Ptr<Pb::TextMessage>& message);
    void RemoveFriendChatMessage(std::int64_t friendId);

    static Ptr<ChatInfo> AnalysisTextMessage(const Pb::TextMessage& message); // a friend's line
    static std::int64_t GetPlayerId(const Pb::TextMessage& message);          // the other one of a talk

private:
    using Messages = RecordList<Pb::TextMessage>;

    void FollowPlayer(); // loads anew when another one has signed in, or the database was let go
    void LoadGroupMessages();
    void AnalysisDbData(const Messages& page, std::int64_t friendId);
    static void CombinFriendChatData(RecordList<ChatInfo>& lines, const Ptr<ChatInfo>& line);
    void SetFriendMsgDic(const Pb::TextMessage& message);

    std::int64_t owner = 0;
    std::weak_ptr<Corvane::Db::DB> database; // from which the lines were loaded
    Messages groupMsgList;
    Messages teamMsgList;
    std::unordered_set<Ptr<Pb::TextMessage>> stored; // those of both lists
    OrderedMap<std::int64_t, RecordList<ChatInfo>> friendMsgDic;
    OrderedMap<std::int64_t, std::int32_t> chatPullCntDic;
};
