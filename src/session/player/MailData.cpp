/*
 * Keeps the player's mail heads and the bodies of the last reply, and derives the number for the
 * red point from the heads. Changes to the list end in a recount that posts the number, while
 * ReadMail and RewardMailSuccess adjust it in place without that event. DeleteMail and
 * RewardMailSuccess work on the id that was stored beforehand, so SetDeleteId or TellMianRewardId
 * has to come first.
 */
#include "session/player/MailData.h"

#include <algorithm>

#include "foundation/events/NotificationCenter.h"
#include "session/player/PlayerRecords.h"
#include "session/service/ServiceUtil.h"

namespace {

// A mail counts once even if both states are new, and one that has been read goes on counting
// while its enclosure is new.
bool CountsAsUnread(const Ptr<Pb::MailHead>& mail) {
    return mail->enclosure_state() == Pb::EnclosureStateNew || mail->read_state() == Pb::MailStateNew;
}

} // namespace

void MailData::Init(const RecordList<Pb::MailHead>& list) {
    GetHeadCallBack = true;
    myMailHead = list;
    UpdateUnReadMailCount();
}

void MailData::GetNewMail(const RecordList<Pb::MailHead>& mails) {
    const auto received = MakePtr<Pb::MailIds>();
    for (const Ptr<Pb::MailHead>& mail : mails) {
        // The list grows inside the loop, so this also catches an id that comes twice in one
        // batch. A known mail is still confirmed below.
        if (!FindById(myMailHead, mail->id())) myMailHead.push_back(mail);
        received->add_ids(mail->id());
    }
    UpdateUnReadMailCount();
    ServiceUtil::ReceivedMail(received);
}

void MailData::UpdateUnReadMailCount() {
    unReadMailCount = static_cast<std::int32_t>(std::ranges::count_if(myMailHead, CountsAsUnread));
    NotificationCenter::DefaultCenter().PostNotification("OnRefreshMailRedPoint", unReadMailCount);
}

std::int32_t MailData::SetReadMail() {
    for (const Ptr<Pb::MailHead>& mail : myMailHead)
        mail->set_read_state(Pb::MailStateRead);
    UpdateUnReadMailCount();
    return unReadMailCount;
}

void MailData::ReadMail(const std::string& id) {
    const Ptr<Pb::MailHead> mail = FindById(myMailHead, id);
    if (!mail || mail->read_state() != Pb::MailStateNew) return;
    mail->set_read_state(Pb::MailStateRead);
    // With a new enclosure the mail still counts after reading, so the number stays.
    if (!CountsAsUnread(mail)) --unReadMailCount;
}

void MailData::DeleteMail(const Pb::RemoveMailResponse& response) {
    if (!response.success()) return;
    EraseById(myMailHead, myDeleteId);
    std::erase_if(myMailContent, [this](const auto& body) { return body->maild_id() == myDeleteId; });
    UpdateUnReadMailCount();
    NotificationCenter::DefaultCenter().PostNotification("DeleteMailSuccess", true);
}

void MailData::GetMailContentCallBack(const Ptr<Pb::GetMailBodyResponse>& response) {
    myMailContent = PartsOf(response, response->mutable_mail_body());
    NotificationCenter::DefaultCenter().PostNotification("GetMailContentCallBack");
}

void MailData::RewardMailSuccess() {
    if (const Ptr<Pb::MailHead> mail = FindById(myMailHead, myRewradId)) {
        mail->set_enclosure_state(Pb::EnclosureStateTaken);
        mail->set_read_state(Pb::MailStateRead); // otherwise the next recount would count it as unread
        --unReadMailCount;
    }
    NotificationCenter::DefaultCenter().PostNotification("RewardMailSuccess");
}
