/*
 * Connects one cell of the mailbox with its mail. SetData shows the mail and may report it as
 * read; the cell's buttons arrive as commands and leave as notifications, which MailController
 * answers. SetData has to come first, since both commands use the stored mail.
 */
#include "ui/player/mail/MailCellItemController.h"

#include "session/player/MailData.h"
#include "session/player/PlayerData.h"

namespace Client::UI::Mail {

void MailCellItemController::SetData(const Ptr<UIMailItemInfo>& info) {
    myInfo = info;
    Presenter().SetData(*info);
    // A mail without an attachment counts as read once it was shown. Its mark stays until it is shown again.
    if (info->EnclosureState != UIMailItemInfo::MyEnclosureState::EnclosureStateEmpty || !info->ReadState)
        return;
    // ReadState is true while the mail is unread. It is cleared after the presenter has drawn the
    // mark, and clearing it keeps a second SetData from reporting the same mail again.
    info->ReadState = false;
    PlayerData::Instance().MailData->ReadMail(info->Id);
}

void MailCellItemController::ProcessUserInput(const std::string& command, Arguments& args) {
    using Self = MailCellItemController;
    // The names must match what MailCellItemPresenter sends.
    static const Commands<Self> commands{{"Reward", &Self::Reward}, {"Delete", &Self::Delete}};
    commands.Run(*this, command, args);
}

void MailCellItemController::Reward() {
    NotificationCenter::DefaultCenter().PostNotification("RewardMailEnclosure", myInfo->Id);
}

void MailCellItemController::Delete() {
    // MailController reads these by position: the id first, then the state.
    NotificationCenter::DefaultCenter().PostNotification("ConfirmDeleteMail", myInfo->Id,
                                                         myInfo->EnclosureState);
}

} // namespace Client::UI::Mail
