#include "session/service/callbacks/MailCallback.h"

#include "session/player/MailData.h"
#include "session/player/MessageParts.h"

namespace Assets::Scripts::Service::Callbacks {

void MailCallback::GetMailHeadList(const Ptr<Pb::GetMailHeadResponse>& response) {
    const auto list = OrEmpty(response);
    Player().MailData->Init(PartsOf(list, list->mutable_mails()));
}

void MailCallback::GetMailBody(const Ptr<Pb::GetMailBodyResponse>& response) {
    Player().MailData->GetMailContentCallBack(OrEmpty(response));
}

void MailCallback::DeleteMails(const Ptr<Pb::RemoveMailResponse>& response) {
    if (Has(response)) Player().MailData->DeleteMail(*response);
}

void MailCallback::OpenMailEnclosure(const Ptr<Pb::OpenEnclosuresResponse>& response) {
    Player().MailData->RewardMailSuccess();
    ShowRewardsOf(OrEmpty(response));
}

void MailCallback::NotifyNewMail(const Ptr<Pb::GetMailHeadResponse>& mails) {
    if (Has(mails)) Player().MailData->GetNewMail(PartsOf(mails, mails->mutable_mails()));
}

} // namespace Assets::Scripts::Service::Callbacks
