/*
 * Fills the player's notices from a fetched list, treating a missing body as an empty list, and
 * adds pushed notices one by one.
 */
#include "session/service/callbacks/NoticeCallback.h"

#include "session/player/UiNoticeData.h"

namespace Assets::Scripts::Service::Callbacks {

void NoticeCallback::GetNoticeList(const Ptr<Pb::NoticeDatas>& notices) {
    Player().NoticeData->Init(OrEmpty(notices));
}

void NoticeCallback::NotifyNewNotice(const Ptr<Pb::NoticeData>& notice) {
    if (Has(notice)) Player().NoticeData->Add(notice);
}

} // namespace Assets::Scripts::Service::Callbacks
