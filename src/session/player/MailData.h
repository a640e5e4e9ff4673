#pragma once

#include <cstdint>
#include <string>

#include "data/config/RecordLists.h"
#include "engine/core/Ptr.h"
#include "proto/mail.pb.h"

// The player's mailbox. Replies about one mail don't name it, so the screen says beforehand which one it is.
// Main thread only.
class MailData {
public:
    void Init(const RecordList<Pb::MailHead>& list);
    void GetNewMail(const RecordList<Pb::MailHead>& mails); // adds them, and confirms that they have arrived
    void UpdateUnReadMailCount();
    std::int32_t SetReadMail(); // marks all as read; gives the new count of unread mails
    // The player has seen a mail that has nothing to take. No event follows: the screen updates itself.
    void ReadMail(const std::string& id);
    void SetDeleteId(const std::string& deleteid) { myDeleteId = deleteid; }
    void DeleteMail(const Pb::RemoveMailResponse& response);
    void GetMailContentCallBack(const Ptr<Pb::GetMailBodyResponse>& response);
    void TellMianRewardId(const std::string& temp) { myRewradId = temp; }
    void RewardMailSuccess();

    const RecordList<Pb::MailHead>& MailHeads() const { return myMailHead; }
    const RecordList<Pb::MailBody>& MailContent() const { return myMailContent; } // of the last reply

    std::int32_t unReadMailCount = 0; // unread ones and those with something to take
    bool GetHeadCallBack = false;     // the list has been delivered

private:
    RecordList<Pb::MailHead> myMailHead;
    std::string myRewradId;
    RecordList<Pb::MailBody> myMailContent;
    std::string myDeleteId;
};
