/*
 * Fills one cell of the notice list with texts, picture, age and an unread mark, and marks an
 * unread notice as read as soon as it is shown. The cell is reused for other notices, so the
 * picture routine and the age timer of the former notice are stopped before new ones start. When
 * its height may have changed, the cell resizes itself and posts a notification on which the
 * list's layout is rebuilt.
 */
#include "ui/player/notice/NoticeCellItemPresenter.h"

#include <algorithm>

#include "engine/core/EngineLog.h"
#include "engine/core/Format.h"
#include "engine/device/Device.h"
#include "engine/ui/Phrases.h"
#include "foundation/events/NotificationCenter.h"
#include "session/player/PlayerData.h"
#include "session/player/UiNoticeData.h"
#include "startup/resources/Download.h"
#include "ui/helpers/ClientUtil.h"

using namespace Engine;

namespace Client::UI::Notice {

namespace {

constexpr Vector2 kFrame{2127.9f, 363}; // size of a cell without the part that varies

} // namespace

void NoticeCellItemPresenter::SetData(const Pb::NoticeData& notice) {
    title->SetText(Phrases::Get(notice.title()));
    from->SetText(Phrases::Get(notice.send_name()));
    content->SetText(Phrases::Get(notice.content()));
    ShowPicture(notice.picture_path());
    ShowAge(notice.create_at());
    WaitFitSize();
    ShowNew(notice.notice_id());
}

void NoticeCellItemPresenter::OnHrefClick(const std::string& page) { Device::Current().OpenPage(page); }

// --- whether it was read

void NoticeCellItemPresenter::ShowNew(std::int64_t noticeId) {
    UiNoticeData& notices = *PlayerData::Instance().NoticeData;
    const std::vector<std::int64_t> read = notices.GetHaveReadList();
    const bool unread = std::ranges::find(read, noticeId) == read.end();
    isNew->SetActive(unread);
    if (!unread) return;
    AddToRedList(noticeId);
    notices.SetRedCount();
}

void NoticeCellItemPresenter::AddToRedList(std::int64_t noticeId) {
    PlayerData::Instance().NoticeData->MarkRead(noticeId);
}

// --- its picture

void NoticeCellItemPresenter::ShowPicture(const std::string& address) {
    StopRoutine(loading); // of the notice that stood here before
    img->SetTexture(nullptr);
    img->GetObject()->SetActive(!address.empty());
    objSpace->SetActive(!address.empty());
    if (!address.empty()) loading = StartRoutine(LoadImage(address));
}

// The address is taken by value because the routine goes on over later frames, when a reference to
// the caller's string could dangle.
Routine NoticeCellItemPresenter::LoadImage(std::string address) {
    const Download download(address);
    while (!download.IsDone())
        co_await NextFrame();
    const Ptr<Texture> picture = Texture::Decode(download.Bytes());
    if (!download.Error().empty() || !picture) {
        EngineLog::Warning("The picture {0} of a notice can't be loaded: {1}", address, download.Error());
        img->GetObject()->SetActive(false);
    } else {
        img->SetTexture(picture);
        // Starts from the picture's own size and then at most shrinks it: 2000 by 1000 in a width
        // of 1600 is scaled by 0.8 to 1600 by 800.
        img->SetNativeSize();
        Rectangle& place = *img->Get<Rectangle>();
        if (place.Width() > fitSize->Width())
            place.SetSize(place.Size() * (fitSize->Width() / place.Width()));
    }
    // The picture arrives after SetData has sized the cell, so the size is taken again.
    WaitFitSize();
}

// --- its age

void NoticeCellItemPresenter::ShowAge(std::int64_t createAt) {
    remainTime->SetText(ClientUtil::ShowPastTime(createAt) + Phrases::Get("L334-Pre"));
    // A timer left from the former notice would keep writing that notice's age into this cell.
    CancelCalls("DownTime");
    if (ClientUtil::GetPastSecond(createAt) < 1) return;
    CallRepeatedly("DownTime", 1, 1, [this, createAt] { DownTime(createAt); });
    DownTime(createAt);
}

void NoticeCellItemPresenter::DownTime(std::int64_t createAt) {
    totalSecound = ClientUtil::GetPastSecond(createAt) + 1;
    // Below an hour the text ticks in minutes and seconds, 125 giving 2 and 5; from 3600 on,
    // ShowPastTime words it.
    const std::string age = totalSecound < 3600 ? Format(Phrases::Get("L164-ModelFlushMint"),
                                                         totalSecound / 60, totalSecound % 60)
                                                : ClientUtil::ShowPastTime(createAt);
    remainTime->SetText(age + Phrases::Get("L334-Pre"));
}

void NoticeCellItemPresenter::WaitFitSize() {
    // Only the height grows: with 200 in fitSize the cell is 363 + 200 = 563 high and keeps its
    // width.
    Rectangle::Need(*GetObject()).SetSize(kFrame + Vector2(0, fitSize->Height()));
    NotificationCenter::DefaultCenter().PostNotification("FitNotceSize");
}

} // namespace Client::UI::Notice
