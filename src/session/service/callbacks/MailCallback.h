/*
 * Declares the handler that hands mail answers and pushes to the player's MailData and fetches the
 * list again after certain refusals.
 */
#pragma once

#include <string>

#include "proto/common.pb.h"
#include "proto/mail.pb.h"
#include "session/service/callbacks/HandlerBase.h"

namespace Assets::Scripts::Service::Callbacks {

// Answers and pushes of the service "Mail".
class MailCallback : public HandlerBase {
public:
    void GetMailHeadList(const Ptr<Pb::GetMailHeadResponse>& response);
    void GetMailBody(const Ptr<Pb::GetMailBodyResponse>& response);
    // The mail concerned is taken from the request, whose first id is the one used.
    void DeleteMails(const Ptr<Pb::RemoveMailResponse>& response);
    void OpenMailEnclosure(const Ptr<Pb::OpenEnclosuresResponse>& response);
    void ReceivedMail(const Ptr<Pb::SimpleResponse>&) {}
    void Refused(const std::string& command) override;

    void NotifyNewMail(const Ptr<Pb::GetMailHeadResponse>& mails);
};

} // namespace Assets::Scripts::Service::Callbacks
