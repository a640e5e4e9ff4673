#pragma once

#include <algorithm>
#include <cstdint>
#include <string>

#include "data/config/RecordLists.h"

// A line as the chat shows it.
struct ChatInfo {
    std::string SenderName;
    std::int64_t SenderId = 0;
    std::string SenderContent; // joined lines have a line break between
    std::int64_t SenderTime = 0;
    std::int32_t SenderAvatar = 0;
    std::int64_t MsgCachedId = 0;
    std::int32_t IsSys = 0;       // 1: tells of an event in the group or team
    std::int64_t SysSenderId = 0; // the last member that such a line names
    std::int32_t IsType = 1;
    std::string ImgBgName; // sprite behind such a line, empty for the usual one
};

// Lines of the same moment keep their order.
inline void SortByTime(RecordList<ChatInfo>& lines) {
    std::ranges::stable_sort(lines, {}, [](const auto& line) { return line->SenderTime; });
}

// A text that runs through the hall.
struct WorldChatInfo {
    std::string SenderName; // of players' lines only, like the avatar
    std::string SenderContent;
    std::int64_t SenderTime = 0;
    std::int32_t SenderAvatar = 0;
    std::int64_t MsgCachedId = 0;
    std::int32_t IsWorld = 0;   // 1: a player's line
    std::int32_t LoopCount = 0; // 0 and 1 both mean once
    std::int32_t Order = 0;     // the lower, the earlier
};
