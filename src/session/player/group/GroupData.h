#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/config/RecordLists.h"
#include "data/records/Enumerations.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ptr.h"
#include "proto/common.pb.h"
#include "proto/group.pb.h"
#include "session/player/group/GroupNotice.h"

// The player's army group with its record, members and notices, and the groups that he wants to join. Main
// thread only.
class GroupData {
public:
    using Members = google::protobuf::RepeatedPtrField<Pb::MsgMember>;

    // Asks for the group's details when they are missing. True when a request was sent.
    bool CheckIsGetGroupDetail();
    const RecordList<Pb::PlayerInfo>& PlayerInfoList();                       // most cups first
    const Ptr<Pb::PbGroupInfo>& PlayerGroupInfo() const { return groupInfo; } // may be none
    std::vector<std::int64_t> GetGroupPlayerIds() const;
    Ptr<Pb::PlayerInfo> GetPlayerInfobyId(std::int64_t playerId) const;

    void SetPlayerGroupData(const Ptr<Pb::PbGroup>& group);
    void UpdateMemberInfos(const RecordList<Pb::PlayerInfo>& members);
    void NotifyMemberChanged(const Ptr<Pb::PbGroupMemberChanged>& changed);
    void ModifyMemberInfo(const Ptr<Pb::PlayerInfo>& member);
    void RemoveGroupPlayerInfo(std::int64_t playerId);
    void ModifyPlayerRole(std::int64_t playerId, std::int32_t role);
    void ModifyPlayerGroupInfo(const Ptr<Pb::PbGroupInfo>& info) { groupInfo = info; }
    void ModifyGroupInfo(const Pb::UpdateGroupRequest& request);
    void ModifyGroupName(const Pb::UpdateGroupNameRequest& request);
    void QuitGroup();
    void ClearPlayerInfoData();

    void SetGroupApplyIdList(const Ptr<Pb::Longs>& groupIds); // adds them
    void ClearGroupApplyIdList() { groupApplyIdList.clear(); }
    bool CheckIsEnterGroup(std::int64_t groupId) const; // whether the player has applied
    void RemoveGroupApplyId(std::int64_t groupId);

    const RecordList<GroupNotice>& GetGroupNotices() const { return groupNoticeList; } // newest first
    void SetGroupNotices(const Ptr<Pb::PbGroupNotices>& notices);
    void AddGroupNotice(const Ptr<Pb::PbGroupNotices>& notices);
    void AnalysisGroupNotice(const google::protobuf::RepeatedPtrField<Pb::PbGroupNotice>& notices,
                             bool isNew);
    bool RemoveGroupNoticeById(const Pb::PbGroupNotice& notice); // only if it has been decided
    void ClearNewNoticeList() { newNoticeList.clear(); }
    void AddApplyList(std::int64_t noticeId);
    void RemoveApplyList(std::int64_t noticeId);
    bool IsNewNotice(std::int64_t noticeId) const;
    std::int32_t GetApplyNoticeCount() const { return static_cast<std::int32_t>(notApplyList.size()); }
    std::int32_t GetNewNoticeCount() const; // with open applications

    // The line for an event in a group or team. "background" is the sprite behind it and stays as it is for
    // types without a line.
    static std::string GroupTips(Pb::GroupMsgType type, const Members& members, std::string& background,
                                 ChannelKind channel);

    bool isInit = false; // the details have been stored since the player joined

private:
    void StoreMember(const Ptr<Pb::PlayerInfo>& member); // last in the list, in place of an older record

    Ptr<Pb::PbGroupInfo> groupInfo;
    OrderedMap<std::int64_t, Ptr<Pb::PlayerInfo>> playerDic;
    RecordList<Pb::PlayerInfo> playerInfos; // the player's own record included
    std::vector<std::int64_t> groupApplyIdList;
    bool hasNotices = false; // the whole list was fetched; some notices are pushed before that
    RecordList<GroupNotice> groupNoticeList;
    OrderedMap<std::int64_t, Ptr<GroupNotice>> noticeDic;
    std::vector<std::int64_t> notApplyList;  // open applications
    std::vector<std::int64_t> newNoticeList; // other notices that the player hasn't seen
};
