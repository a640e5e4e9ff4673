/*
 * Runs the mailbox: it joins heads and texts into one list, sorts it and hands it to the
 * presenter. Refresh starts this at once if every text is known; otherwise it asks the service,
 * and GetMailContentCallBack goes on when the answer is announced. Deleting and taking an
 * attachment start as notifications from a cell, go to the service and come back as notifications
 * too.
 */
#include "ui/player/mail/MailController.h"

#include <algorithm>
#include <tuple>
#include <utility>

#include "session/player/MailData.h"
#include "session/player/PlayerData.h"
#include "session/player/PlayerRecords.h"
#include "session/service/ServiceUtil.h"

namespace Client::UI::Mail {

namespace {

::MailData& Mails() { return *PlayerData::Instance().MailData; }

Ptr<UIMailItemInfo> Joined(const Pb::MailHead& head, const Pb::MailBody& body) {
    const auto& items = body.enclosure().items();
    // The state is cast by number, so the values of MyEnclosureState must agree with those in the
    // head.
    return MakePtr<UIMailItemInfo>(head.id(), head.sender_name(), head.title(), head.read_state(),
                                   body.content(), head.created_at(), head.expired_at(),
                                   std::vector(items.begin(), items.end()),
                                   static_cast<UIMailItemInfo::MyEnclosureState>(head.enclosure_state()));
}

Ptr<Pb::MailBody> TextOf(const std::string& mail) {
    return FindRecord(Mails().MailContent(), [&](const auto& body) { return body->maild_id() == mail; });
}

} // namespace

void MailController::Initialize() {
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    using Self = MailController;
    events.AddObserver(this, "GetMailContentCallBack", &Self::GetMailContentCallBack);
    events.AddObserver(this, "ConfirmDeleteMail", &Self::ConfirmDeleteMail);
    events.AddObserver(this, "DeleteMailSuccess", &Self::DeleteMailSuccess);
    events.AddObserver(this, "RewardMailEnclosure", &Self::RewardMailEnclosure);
    events.AddObserver(this, "RewardMailSuccess", &Self::RewardMailSuccess);
}

void MailController::Refresh(Arguments& args) {
    MenuBaseController::Refresh(args);
    myMailItemInfoList.clear(); // so that the list is sorted again
    const RecordList<Pb::MailHead>& heads = Mails().MailHeads();
    // Also true without any mails: then nothing is requested and the empty list is shown.
    if (std::ranges::all_of(heads, [](const auto& head) { return !!TextOf(head->id()); })) {
        GetMailContentCallBack();
        return;
    }
    // Stays set until ShowMails really fills a visible mailbox, even if the texts arrive while it
    // is hidden.
    hasNews = true;
    std::vector<std::string> ids;
    for (const Ptr<Pb::MailHead>& head : heads)
        ids.push_back(head->id());
    ServiceUtil::GetMailBodyList(ids);
}

void MailController::GetMailContentCallBack() {
    std::vector<Ptr<UIMailItemInfo>> mails;
    // A head whose text hasn't come yet is left out.
    for (const Ptr<Pb::MailHead>& head : Mails().MailHeads())
        if (const Ptr<Pb::MailBody> body = TextOf(head->id())) mails.push_back(Joined(*head, *body));
    // After a lost connection the same mails come again. Sorted again, they would move under the finger.
    const auto isSame = [](const auto& a, const auto& b) {
        // ReadState isn't compared, because showing a mail changes it. A taken attachment does
        // count as a change and has the list sorted again.
        return a->Id == b->Id && a->EnclosureState == b->EnclosureState;
    };
    // An empty result goes on to ShowMails, so that the last mail disappears from view as well.
    if (!mails.empty() && std::ranges::is_permutation(mails, myMailItemInfoList, isSame))
        return ShowRedPoint();
    myMailItemInfoList = std::move(mails);
    SortMails();
    ShowRedPoint();
    ShowMails();
}

// Unread ones first, then those with something to take, then the newest.
void MailController::SortMails() {
    std::ranges::stable_sort(myMailItemInfoList, {}, [](const Ptr<UIMailItemInfo>& mail) {
        // False sorts before true, and ReadState is true for unread mails. Negating the time puts
        // 200 before 100. Mails equal in all three keep the order of their heads.
        return std::tuple(!mail->ReadState, !mail->HasGift(), -mail->CreatedAt);
    });
}

// Showing a mail marks it as read, so a hidden mailbox isn't filled.
void MailController::ShowMails() {
    if (!GetObject()->IsActive()) return;
    // Read before the cells are filled, since filling them can lower the count; the comparison
    // below depends on that.
    const std::int32_t unread = Mails().unReadMailCount;
    Presenter().CreateMailList(myMailItemInfoList, unread);
    if (std::exchange(hasNews, false)) Presenter().ScrollToStart(); // where the new ones stand
    if (Mails().unReadMailCount != unread) ShowRedPoint();          // some were read just now
}

void MailController::ShowRedPoint() { Mails().UpdateUnReadMailCount(); }

// --- an attachment

void MailController::RewardMailEnclosure(NotificationArgs& args) {
    const auto id = args.at(0).As<std::string>();
    // The id is put down before the request goes out, so it is known when the answer comes.
    Mails().TellMianRewardId(id);
    ServiceUtil::OpenMailEnclosure(id);
}

// The rewards cover the mailbox now; the cells follow when it is shown again.
void MailController::RewardMailSuccess() { ShowRedPoint(); }

// --- deleting

void MailController::ConfirmDeleteMail(NotificationArgs& args) {
    // The player's "confirmDelete" carries no id, so the mail is remembered here until DeleteMail
    // needs it.
    myDeleteId = args.at(0).As<std::string>();
    Mails().SetDeleteId(myDeleteId);
    Presenter().ShowConfirmDeleteMail(args.at(1).As<UIMailItemInfo::MyEnclosureState>());
}

void MailController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<MailController> commands{{"confirmDelete", &MailController::DeleteMail}};
    commands.Run(*this, command, args);
}

void MailController::DeleteMail() { ServiceUtil::DeleteMail(myDeleteId); }

void MailController::DeleteMailSuccess(NotificationArgs& args) {
    // A failed deletion leaves the list alone. After a success the list is built again from
    // MailHeads; one mail fewer makes it differ from the old list, so it is shown anew.
    if (args.at(0).As<bool>()) GetMailContentCallBack();
}

} // namespace Client::UI::Mail
