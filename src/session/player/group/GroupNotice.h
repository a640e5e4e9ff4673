#pragma once

#include <cstdint>
#include <string>

#include "proto/group.pb.h"

enum class GroupNoticeIconType : std::int32_t { None = 0, Icon = 1, Text = 2 };

// A line of the army group's notices.
struct GroupNotice {
    std::int64_t noticeId = 0;
    GroupNoticeIconType iconType = GroupNoticeIconType::None; // with a member's picture, or text alone
    Pb::GroupMsgType msgType = Pb::GroupMsgType::Notice;
    std::string noticeTxt;
    std::int64_t memberId = 0;
    std::int32_t avatar = 0;
    std::string textBgImg; // sprite
    std::string memberName;
    std::int64_t createAt = 0;
};
