#pragma once

#include <cstdint>
#include <string>
#include <unordered_set>
#include <vector>

#include "data/config/RecordLists.h"
#include "data/records/Enumerations.h"
#include "data/records/notices/NoticeRecords.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ptr.h"
#include "proto/chat.pb.h"
#include "proto/player.pb.h"
#include "session/player/chat/ChatInfo.h"

// Every chat line that the player has got since the login, what he has not read yet, and the queues of the
// texts that the hall shows in passing. Group and team lines and talks with friends are kept by
// ChatDBManager. Main thread only.
class ChatData {
public:
    using Lines = RecordList<ChatInfo>;

    void GetMessages(const Ptr<Pb::TextMessages>& messages); // the history of one channel; may be none
    // Called when a channel's history has come. From then until the connection is lost, no line of the group
    // or team can be missing. Its read mark moves only in this time: the next history begins there.
    void BeginHistory(const Pb::ChatChannel& channel);
    // The time from which to request a group's or team's history.
    std::int64_t HistoryStart(ChannelKind channel);
    void ExpectGaps() { isGroupWhole = isTeamWhole = false; } // the connection is lost
    static void CountAsRead(ChannelKind channel);             // everything that was said there so far
    void AddMessages(const Ptr<Pb::TextMessages>& messages);  // new lines
    void SendMessageSuccess(const Ptr<Pb::TextMessages>& messages);
    void ClearGroupData();
    void ClearTeamData();
    void ClearTeamNotReadList();
    void ClearGroupNotReadList();
    void DeleteFriendChat(std::int64_t playerId);
    void CheckSeasonLater(); // queues the announcements of the season's end

    Ptr<WorldChatInfo> GetNextWorldChat(); // takes the next running text out of its queue; may be none
    Ptr<Pb::TextMessage> GetNextChat();
    const Lines& GetGroupChatList();
    const Lines& GetTeamChatList() const { return trueTeamChatList; }
    const Lines& GetGroupNotRead();
    const Lines& GetTeamNotRead();
    // The sizes of the two lists above when they last changed; for screens that ask in every frame.
    std::int32_t GroupNotReadNum() const { return static_cast<std::int32_t>(trueNotReadGroup.size()); }
    std::int32_t TeamNotReadNum() const { return static_cast<std::int32_t>(trueNotReadTeam.size()); }
    std::int32_t AllNotReadNum() const;       // with those of friends, as last posted with "NewMessageCount"
    std::int32_t GetAllNotReadDotNum() const; // of friends
    const Lines* GetPlayerNotRead(std::int64_t playerId); // may be none
    std::int32_t GetPlayerNotReadNum(std::int64_t playerId) const;
    void DeleteFriendNotRead(std::int64_t friendId);
    const Lines* GetFriendChatContent(std::int64_t playerId) const; // by time; none while nothing is loaded
    RecordList<Pb::PlayerInfo> GetChatFriendList() const;           // online ones first, then by unread lines
    std::int32_t GetStatusIndex(std::int32_t status) const;
    bool IsCanOperation() const { return Operation; }
    // Hides what a player says in the hall, his army group and team. "until": ms by the server's clock.
    void Block(std::int64_t playerId, std::int64_t until);

    bool Operation = false; // whether the chat window may offer what can be done with a player

private:
    using Messages = RecordList<Pb::TextMessage>;
    using Ids = std::unordered_set<std::int64_t>;

    void HandleChatList(const Messages& pulled, ChannelKind channel);
    void AddChatList(const Messages& messages);
    bool AddList(const Ptr<Pb::TextMessage>& message, Lines& list); // false: it is there already
    bool AddNewNotReadContent(const Ptr<Pb::TextMessage>& message); // the same
    void AddAndStore(const Messages& pushed);
    void AddPushed(const Ptr<Pb::TextMessage>& message);
    void AddWorldLine(const Pb::TextMessage& message);
    void AddMarquee(const Pb::TextMessage& message);
    void SaveGroupMessage();
    void ClearChannel(ChannelKind channel);
    void HandleGroupChatList();
    void SortAllChatList();
    Lines HandleList(const Lines& source) const; // the lines as the chat shows them
    void RecallNotRead(); // restores friends' lines that were unread when the program last ended
    void KeepNotRead() const;
    void GetNewMessageCout();
    void SortList(); // sorts the running texts
    void ForgetOldNews();
    void ForgetOldChat();
    void ForgetRead(ChannelKind channel, std::int64_t friendId = 0);
    // Whether an announcement of the season's end is due at these values, the days left.
    static bool Check(const MarqueePrototype& marquee, const std::vector<std::int64_t>& values);
    static bool CheckContainCondition(const MarqueePrototype& marquee,
                                      const std::vector<std::int64_t>& values);

    RecordList<WorldChatInfo> worldChatList;
    Messages allChat; // new lines for the hall's bubble
    Lines groupChatList, teamChatList;
    Ids groupLineIds, teamLineIds;             // of the lines above
    Lines trueGroupChatList, trueTeamChatList; // as shown: without blocked players, lines joined
    Messages groupMsgList, teamMsgList;
    bool isGroupWhole = false, isTeamWhole = false;
    Lines notReadGroup, notReadTeam;
    Lines trueNotReadGroup, trueNotReadTeam;
    OrderedMap<std::int64_t, Lines> noReadDic; // by friend
    bool knowsNotRead = false;                 // RecallNotRead has run
};
