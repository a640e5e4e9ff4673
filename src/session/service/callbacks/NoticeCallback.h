#pragma once

#include "proto/notice.pb.h"
#include "session/service/callbacks/HandlerBase.h"

namespace Assets::Scripts::Service::Callbacks {

// Answers and pushes of the service "Notice".
class NoticeCallback : public HandlerBase {
public:
    void GetNoticeList(const Ptr<Pb::NoticeDatas>& notices);
    void NotifyNewNotice(const Ptr<Pb::NoticeData>& notice);
};

} // namespace Assets::Scripts::Service::Callbacks
