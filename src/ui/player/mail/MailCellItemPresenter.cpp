/*
 * Draws one mail: its texts, marks, buttons, attachment and remaining time. A cell can be filled
 * again with another mail, so SetData sets every part anew, reuses the icons and stops the old
 * countdown. The cell's size comes last, as it depends on what was filled in.
 */
#include "ui/player/mail/MailCellItemPresenter.h"

#include "engine/core/Format.h"
#include "engine/ui/Phrases.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/items/CommonItemTipUi.h"

using namespace Engine;

namespace Client::UI::Mail {

namespace {

// With a variable part 200 high, the cell is 403 + 200 = 603 high; the width stays the same.
constexpr Vector2 kFrame{2127.9f, 403}; // size of a cell without the part that varies

void ShowTip(const Pb::PlayerItem& item, const Vector3& position) {
    Common::CommonItemTipUi::ShowCommonItemTip(item.id(), position, 0);
}

} // namespace

void MailCellItemPresenter::SetData(const UIMailItemInfo& info) {
    using State = UIMailItemInfo::MyEnclosureState;
    title->SetText(Phrases::Get(info.Title));
    from->SetText(Phrases::Get(info.SenderName));
    content->SetText(Phrases::Get(info.Content));
    content->GetObject()->SetActive(!info.Content.empty());
    isNew->SetActive(info.ReadState);
    // A mail without an attachment has neither state, so both buttons stay hidden.
    rewradButton->SetActive(info.EnclosureState == State::EnclosureStateNew);
    haveRewardButton->SetActive(info.EnclosureState == State::EnclosureStateTaken);
    ShowItems(info.Items);
    // A waiting call still carries the previous mail's expiry and would write its time into this
    // cell.
    CancelCalls("DownTime");
    DownTime(info.ExpiredAt);
    FitSize();
}

void MailCellItemPresenter::ShowItems(const std::vector<Pb::PlayerItem>& items) {
    fujianTitle->SetActive(!items.empty());
    cellParent->SetActive(!items.empty());
    for (const auto& icon : activityBaseIcons)
        icon->GetObject()->SetActive(false);
    // Icons are kept and only added when they run out. After a mail with three items, one with
    // five reuses three and creates two; a following one with two leaves three hidden.
    for (std::size_t i = 0; i < items.size(); ++i) {
        if (i == activityBaseIcons.size()) {
            activityBaseIcons.push_back(
                Activity::ActivityBaseIconController::CreateActivityBaseIcon(cellParent));
            activityBaseIcons[i]->GetObject()->SetLocalScale(Vector3(1.5f));
        }
        activityBaseIcons[i]->GetObject()->SetActive(true);
        activityBaseIcons[i]->FlushItemData(items[i], Activity::ActivityState::None, ShowTip);
    }
}

void MailCellItemPresenter::DownTime(std::int64_t expiredAt) {
    totalSecound = std::max(ClientUtil::GetEndSecond(expiredAt), 0);
    remainTime->SetText(ClientUtil::ShowRmainTime(expiredAt));
    // Each call orders the next one, until no time is left.
    if (totalSecound > 0)
        CallLater("DownTime", ClientUtil::GetNextStep(expiredAt), [this, expiredAt] { DownTime(expiredAt); });
}

void MailCellItemPresenter::FitSize() {
    Rectangle::Need(*GetObject()).SetSize(kFrame + Vector2(0, fitSize->Height()));
}

} // namespace Client::UI::Mail
