#include "ui/player/mail/MailCellItemPresenter.h"

#include "engine/core/Format.h"
#include "engine/ui/Phrases.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/items/CommonItemTipUi.h"

using namespace Engine;

namespace Client::UI::Mail {

namespace {

constexpr Vector2 kFrame{2127.9f, 403}; // of a cell without the part that varies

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
    rewradButton->SetActive(info.EnclosureState == State::EnclosureStateNew);
    haveRewardButton->SetActive(info.EnclosureState == State::EnclosureStateTaken);
    ShowItems(info.Items);
    ShowExpiry(info.ExpiredAt);
    FitSize();
}

void MailCellItemPresenter::ShowItems(const std::vector<Pb::PlayerItem>& items) {
    fujianTitle->SetActive(!items.empty());
    cellParent->SetActive(!items.empty());
    for (const auto& icon : activityBaseIcons)
        icon->GetObject()->SetActive(false);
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

void MailCellItemPresenter::ShowExpiry(std::int64_t expiredAt) {
    totalSecound = ClientUtil::GetEndSecond(expiredAt);
    remainTime->SetText(ClientUtil::ShowRmainTime(expiredAt));
    CancelCalls("DownTime");
    if (totalSecound < 1) return;
    CallRepeatedly("DownTime", 1, 1, [this] { DownTime(); });
    DownTime();
}

// Above an hour the text stays.
void MailCellItemPresenter::DownTime() {
    if (totalSecound < 1) {
        CancelCalls("DownTime");
        return;
    }
    if (--totalSecound < 3600)
        remainTime->SetText(
            Format(Phrases::Get("L164-ModelFlushMint"), totalSecound / 60, totalSecound % 60));
}

void MailCellItemPresenter::FitSize() {
    Rectangle::Need(*GetObject()).SetSize(kFrame + Vector2(0, fitSize->Height()));
}

} // namespace Client::UI::Mail
