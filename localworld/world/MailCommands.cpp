// The mailbox and the announcements.

#include <algorithm>

#include "data/records/Constants.h"
#include "localworld/world/Deal.h"
#include "localworld/world/Topics.h"
#include "proto/notice.pb.h"

namespace LocalWorld {

namespace {

// A mail can be listed until 30 days after it was sent; at that very millisecond it already counts
// as expired.
constexpr std::int64_t kLifetime = 30 * Constants::DayMilliSeconds;

// Turns an unknown id into a refusal of the request. The reference points into the player's mails
// and ends with the entry.
Mail& MailOf(Player& player, const std::string& id) {
    const auto mail = player.mails.find(id);
    if (mail == player.mails.end()) throw Refusal{ErrorCode::ErrMailId};
    return mail->second;
}

// Gives all heads without their bodies. The unread count is made from the same pass, so it fits
// the list.
Reply GetMailHeadList(World&, Player& player, const Pb::SimpleRequest&) {
    ThrowAwayOldMails(player);
    const auto heads = MakePtr<Pb::GetMailHeadResponse>();
    for (const auto& [id, mail] : player.mails) {
        *heads->add_mails() = mail.head;
        if (mail.head.read_state() == Pb::MailStateNew) heads->set_un_read_count(heads->un_read_count() + 1);
    }
    return heads;
}

Reply GetMailBody(World&, Player& player, const Pb::MailIds& request) {
    const auto bodies = MakePtr<Pb::GetMailBodyResponse>();
    for (const std::string& id : request.ids()) {
        Mail& mail = MailOf(player, id);
        // Fetching the body is what marks a mail as read; listing the heads leaves the state
        // alone.
        mail.head.set_read_state(Pb::MailStateRead);
        *bodies->add_mail_body() = mail.body;
    }
    return bodies;
}

Reply DeleteMails(World&, Player& player, const Pb::MailIds& request) {
    // Checks every id before the first mail is erased, so an unknown one refuses the request with
    // the mailbox still whole. An id named twice does no harm, as the second erase finds nothing.
    for (const std::string& id : request.ids())
        MailOf(player, id);
    for (const std::string& id : request.ids())
        player.mails.erase(id);
    return Make<Pb::RemoveMailResponse>([](auto& response) { response.set_success(true); });
}

Reply OpenMailEnclosure(World& world, Player& player, const Pb::MailIds& request) {
    Deal deal(world, player, Pb::MailTaken);
    // All enclosures are checked before the first is taken, so that a refusal leaves every mail as
    // it was. Mails without items are refused as well, since their state is Empty and not New.
    for (const std::string& id : request.ids())
        if (MailOf(player, id).head.enclosure_state() != Pb::EnclosureStateNew)
            throw Refusal{ErrorCode::ErrMailEnclosure};
    for (const std::string& id : request.ids()) {
        Mail& mail = MailOf(player, id);
        // For the ids 7 and 7 both pass the check above, as nothing is taken yet. The first round
        // marks the mail as taken, the second stops here, and the items are given once.
        if (mail.head.enclosure_state() == Pb::EnclosureStateTaken) continue; // named twice
        mail.head.set_enclosure_state(Pb::EnclosureStateTaken);
        mail.head.set_read_state(Pb::MailStateRead);
        deal.Give(mail.body.enclosure().items());
    }
    return deal.Done<Pb::OpenEnclosuresResponse>();
}

Reply ReceivedMail(World&, Player&, const Pb::MailIds&) { return MakePtr<Pb::SimpleResponse>(); }

Reply GetNoticeList(World& world, Player&, const Pb::SimpleRequest&) {
    return MakePtr<Pb::NoticeDatas>(world.notices);
}

} // namespace

// Called when the heads are listed. The commands that take ids don't call it, so they don't drop a
// mail that the client has just been shown.
void ThrowAwayOldMails(Player& player) {
    std::erase_if(player.mails,
                  [](const auto& each) { return each.second.head.expired_at() <= World::Now(); });
}

void SendMail(World& world, Player& player, const std::string& title, const std::string& content,
              const ItemList& items) {
    // The counter is raised before use and is shared by the whole world, so two players' mails
    // don't get the same id.
    const std::string id = std::to_string(++world.lastId);
    Mail& mail = player.mails[id];
    mail.head.set_id(id);
    mail.head.set_type(Pb::MailTypeSystem);
    mail.head.set_sender_name("Local_Headquarters");
    mail.head.set_receiver_id(player.Id());
    mail.head.set_title(title);
    // This state decides whether OpenMailEnclosure will hand anything out, so it has to agree with
    // the items put into the body below.
    mail.head.set_enclosure_state(items.empty() ? Pb::EnclosureStateEmpty : Pb::EnclosureStateNew);
    mail.head.set_created_at(World::Now());
    mail.head.set_expired_at(World::Now() + kLifetime);
    mail.body.set_maild_id(id);
    mail.body.set_content(content);
    *mail.body.mutable_enclosure()->mutable_items() = items;
    world.Push(player.Id(), "Mail.NotifyNewMail", Make<Pb::GetMailHeadResponse>([&](auto& push) {
                   // Counts the one mail in this push, not all unread mails in the mailbox.
                   push.set_un_read_count(1);
                   *push.add_mails() = mail.head;
               }));
}

void PostNotice(World& world, std::int64_t id, const std::string& title, const std::string& content,
                const std::string& picture) {
    auto& notices = *world.notices.mutable_n_data();
    // A notice with a known id is overwritten, so posting it again changes the text and the time
    // instead of adding a second one. The file of the world doesn't hold notices, so they have to
    // be posted anew after a restart.
    const auto same = std::ranges::find(notices, id, &Pb::NoticeData::notice_id);
    Pb::NoticeData& notice = same == notices.end() ? *notices.Add() : *same;
    notice.set_notice_id(id);
    notice.set_send_name("Local_Headquarters");
    notice.set_title(title);
    notice.set_content(content);
    notice.set_picture_path(picture);
    notice.set_picture_link("");
    notice.set_status(static_cast<std::int32_t>(NoticeStatus::Enabled));
    notice.set_create_at(World::Now());
    // One copy serves the pushes to all players, and later changes to the stored notice don't
    // touch it.
    const auto push = MakePtr<Pb::NoticeData>(notice);
    for (const auto& [playerId, player] : world.players)
        world.Push(playerId, "Notice.NotifyNewNotice", push);
}

void AddMailCommands(World& world) {
    world.On("Mail.GetMailHeadList", GetMailHeadList);
    world.On("Mail.GetMailBody", GetMailBody);
    world.On("Mail.DeleteMails", DeleteMails);
    world.On("Mail.OpenMailEnclosure", OpenMailEnclosure);
    world.On("Mail.ReceivedMail", ReceivedMail);
    world.On("Notice.GetNoticeList", GetNoticeList);
}

} // namespace LocalWorld
