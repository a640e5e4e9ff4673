#include "session/service/callbacks/MailCallback.h"

#include "session/player/MailData.h"
#include "session/player/MessageParts.h"
#include "session/service/OnlineManager.h"
#include "session/service/ServiceUtil.h"

namespace Assets::Scripts::Service::Callbacks {

void MailCallback::GetMailHeadList(const Ptr<Pb::GetMailHeadResponse>& response) {
    const auto list = OrEmpty(response);
    Player().MailData->Init(PartsOf(list, list->mutable_mails()));
    Post("GetMailContentCallBack"); // the mailbox may be open
}

void MailCallback::GetMailBody(const Ptr<Pb::GetMailBodyResponse>& response) {
    Player().MailData->GetMailContentCallBack(OrEmpty(response));
}

// The player may have turned to another mail since he asked, so the request tells which one it was.

void MailCallback::DeleteMails(const Ptr<Pb::RemoveMailResponse>& response) {
    if (!Has(response)) return;
    if (const auto request = Request<Pb::MailIds>(); request && request->ids_size() > 0)
        Player().MailData->SetDeleteId(request->ids(0));
    Player().MailData->DeleteMail(*response);
}

void MailCallback::OpenMailEnclosure(const Ptr<Pb::OpenEnclosuresResponse>& response) {
    if (const auto request = Request<Pb::MailIds>(); request && request->ids_size() > 0)
        Player().MailData->TellMianRewardId(request->ids(0));
    Player().MailData->RewardMailSuccess();
    ShowRewardsOf(OrEmpty(response));
}

// A refusal shows that the mails known here are out of date, so they are fetched again. After a lost
// connection that happens anyway.
void MailCallback::Refused(const std::string& command) {
    if ((command != "OpenMailEnclosure" && command != "DeleteMails") || !OnlineManager::IsConnected()) return;
    Player().MailData->GetHeadCallBack = false;
    ServiceUtil::GetMailHeadList();
}

void MailCallback::NotifyNewMail(const Ptr<Pb::GetMailHeadResponse>& mails) {
    if (Has(mails)) Player().MailData->GetNewMail(PartsOf(mails, mails->mutable_mails()));
}

} // namespace Assets::Scripts::Service::Callbacks
