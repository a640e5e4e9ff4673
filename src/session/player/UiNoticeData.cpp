/*
 * Keeps the notices that are enabled and counts those that the player hasn't opened. Init replaces
 * the list and Add changes one entry, and both recount and post NoticeCount. Which notices were
 * opened is kept on the device as ids joined by a bar, under a key with the player's id, so the
 * login has to come first.
 */
#include "session/player/UiNoticeData.h"

#include <algorithm>
#include <charconv>
#include <ranges>
#include <string>

#include "data/records/Enumerations.h"
#include "engine/core/Preferences.h"
#include "foundation/events/NotificationCenter.h"
#include "session/player/PlayerData.h"
#include "session/player/PlayerRecords.h"

namespace {

std::string ReadListKey() { return "notice" + std::to_string(PlayerData::OwnId()); }

bool IsShown(const Ptr<Pb::NoticeData>& notice) {
    return notice->status() == static_cast<std::int32_t>(NoticeStatus::Enabled);
}

} // namespace

void UiNoticeData::Init(const Ptr<Pb::NoticeDatas>& data) {
    GetHeadCallBack = true;
    ShowNoticeList = PartsOf(data, data->mutable_n_data());
    std::erase_if(ShowNoticeList, [](const auto& notice) { return !IsShown(notice); });
    SetRedCount();
}

// An update takes the place of the notice with the same id and moves to the end. One that is no
// longer enabled is only removed.
void UiNoticeData::Add(const Ptr<Pb::NoticeData>& notice) {
    std::erase_if(ShowNoticeList,
                  [&](const auto& shown) { return shown->notice_id() == notice->notice_id(); });
    if (IsShown(notice)) ShowNoticeList.push_back(notice);
    SetRedCount();
}

void UiNoticeData::SetRedCount() {
    const std::vector<std::int64_t> opened = GetHaveReadList();
    unReadNoticeCount =
        static_cast<std::int32_t>(std::ranges::count_if(ShowNoticeList, [&](const auto& notice) {
            return std::ranges::find(opened, notice->notice_id()) == opened.end();
        }));
    NotificationCenter::DefaultCenter().PostNotification("NoticeCount", unReadNoticeCount);
}

std::vector<std::int64_t> UiNoticeData::GetHaveReadList() const {
    const std::string text = Engine::Preferences::Current().GetText(ReadListKey());
    std::vector<std::int64_t> opened;
    for (const auto piece : std::views::split(text, '|')) {
        std::int64_t id = 0;
        const char* end = piece.data() + piece.size();
        // Keeps pieces that are a number to their last character: "12|x|15" gives 12 and 15. An
        // empty piece needs its own test, because parsing it also stops at its end.
        if (std::from_chars(piece.data(), end, id).ptr == end && !piece.empty()) opened.push_back(id);
    }
    return opened;
}

// Changes only the stored text, from "12" to "12|15" for notice 15. The count and its event follow
// with the next SetRedCount.
void UiNoticeData::MarkRead(std::int64_t noticeId) {
    Engine::Preferences& kept = Engine::Preferences::Current();
    const std::string read = kept.GetText(ReadListKey());
    kept.SetText(ReadListKey(), (read.empty() ? "" : read + "|") + std::to_string(noticeId));
}
