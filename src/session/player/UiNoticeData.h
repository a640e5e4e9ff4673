#pragma once

#include <cstdint>
#include <vector>

#include "data/config/RecordLists.h"
#include "engine/core/Ptr.h"
#include "proto/notice.pb.h"

// The notices of the hall. Which ones the player has opened stands in the preference "notice" + player id:
// ids with "|" between. Main thread only.
class UiNoticeData {
public:
    void Init(const Ptr<Pb::NoticeDatas>& data);
    void Add(const Ptr<Pb::NoticeData>& notice); // withdraws it when it isn't to be shown any more
    void SetRedCount();
    std::vector<std::int64_t> GetHaveReadList() const;
    void MarkRead(std::int64_t noticeId);

    std::int32_t unReadNoticeCount = 0;
    bool GetHeadCallBack = false; // the list has been delivered
    RecordList<Pb::NoticeData> ShowNoticeList;
};
