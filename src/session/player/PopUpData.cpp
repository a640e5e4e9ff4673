/*
 * Chooses the pop-ups for the hall from the tables and keeps them as a queue sorted by priority.
 * The first call of PopupPrototypeList outside a newbie step fills the queue; later calls only
 * drop entries whose property has gone from the tables. To get in, a pop-up has to be within its
 * dates, not closed already today if it is a daily one, and worth showing by the rule of its type.
 * The day of closing is kept on the device for each player, written by SetPopUpTime and read back
 * when the next queue is chosen.
 */
#include "session/player/PopUpData.h"

#include <algorithm>
#include <optional>
#include <string>

#include "data/config/ConfigManager.h"
#include "foundation/prefs/PreferenceKey.h"
#include "foundation/prefs/PreferenceManager.h"
#include "foundation/timing/Date.h"
#include "foundation/util/Json.h"
#include "foundation/util/Numbers.h"
#include "session/player/PlayerData.h"
#include "session/player/season/ActivityData.h"
#include "session/player/season/SeasonData.h"
#include "session/player/shop/ShopData.h"
#include "session/service/OnlineManager.h"
#include "ui/hall/guide/GameTutorialManager.h"

using Client::GameTutorialManager;

namespace {

PopupConfig& Config() { return *ConfigManager::Instance()->PopupConfigMgr; }

// Dates in the tables are in the service's time zone, but stored as if they were UTC.
std::int64_t FromTables(std::int64_t date) { return Date::UnixTimestamp(Date::ToUtcTime(date)); }

// Contains the player's id, so that players who share a device don't close each other's daily
// pop-ups.
std::string ClosedKey() { return PreferenceKey::PopUpWay + std::to_string(PlayerData::OwnId()); }

} // namespace

RecordList<PopupPrototype>* PopUpData::PopupPrototypeList() {
    // Comes before the choice is made, so a newbie step only puts the pop-ups off: the first call
    // after it still fills the queue.
    if (GameTutorialManager::CurrentStepProcessing()) return nullptr;
    if (!isPopUp) {
        isPopUp = true;
        hasQueue = GetPopupPrototype();
    }
    std::erase_if(popupPrototypeList, [](const auto& popup) { // the service may have withdrawn it since
        return !Config().PopupPropertyDict.Contains(popup->PopupPropertyId);
    });
    // Points at the member itself, so what the caller removes stays removed. An empty queue still
    // gives a list; nullptr after the choice means that pop-ups were switched off when it was
    // made.
    return hasQueue ? &popupPrototypeList : nullptr;
}

bool PopUpData::GetPopupPrototype() {
    if (!ConfigManager::Instance()->IsSystemModelOpen(SystemSwitch::PopUpWindow)) return false;
    const std::int64_t now = OnlineManager::ServerNowTimestamp();
    for (const Ptr<PopupPrototype>& popup : Config().Popups) {
        // Both ends belong to the period.
        if (now < FromTables(popup->BeginAt) || now > FromTables(popup->EndAt)) continue;
        if (!CheckPopUpWay(popup->PopupWay, popup->PopupPropertyId)) continue;
        const Ptr<PopupPropertyPrototype> property = Config().GetPopupProperty(popup->PopupPropertyId);
        if (property && CheckIsCanPopUp(*property)) popupPrototypeList.push_back(popup);
    }
    // The lowest Priority value comes first, and equal ones keep the order of the tables.
    std::ranges::stable_sort(popupPrototypeList, {}, [](const auto& popup) { return popup->Priority; });
    return true;
}

void PopUpData::SetPopUpTime(const PopupPrototype& popup) {
    // Other kinds leave no mark, since CheckPopUpWay lets them through without looking for one.
    if (popup.PopupWay == PopupWay::Daily)
        PreferenceManager::Instance().SetPreferenceDic(ClosedKey(), popup.PopupPropertyId,
                                                       OnlineManager::ServerNowTimestamp());
}

Ptr<PopupPrototype> PopUpData::FindPopUpByPopupType(std::int32_t type) const {
    for (const Ptr<PopupPrototype>& popup : Config().Popups) {
        const Ptr<PopupPropertyPrototype> property = Config().GetPopupProperty(popup->PopupPropertyId);
        if (property && static_cast<std::int32_t>(property->Type) == type) return popup;
    }
    return nullptr;
}

bool PopUpData::CheckPopUpWay(PopupWay way, std::int32_t propertyId) const {
    return way != PopupWay::Daily || CheckLastPopUpTimeMoreOneDay(propertyId);
}

bool PopUpData::CheckLastPopUpTimeMoreOneDay(std::int32_t propertyId) const {
    const std::int64_t closedAt = PreferenceManager::Instance().GetPreferenceDic(ClosedKey(), propertyId);
    const std::int64_t now = OnlineManager::ServerNowTimestamp();
    // No mark means never closed. Otherwise the day has to change, which can take less than 24
    // hours: closed at noon, it is due again the next morning. A mark later than the server's time
    // holds the pop-up back.
    return closedAt < 1 || (now >= closedAt && !Date::IsSameDay(now, closedAt));
}

bool PopUpData::CheckIsCanPopUp(const PopupPropertyPrototype& property) const {
    switch (property.Type) {
    case PopupType::Season: return CheckSeasonIsCanPopUp();
    case PopupType::Shop: return CheckShopIsOpen(property);
    case PopupType::Activity: return CheckActivityIsCanPopUp(property);
    default: return true;
    }
}

bool PopUpData::CheckSeasonIsCanPopUp() const {
    const SeasonData& season = *PlayerData::Instance().SeasonData;
    // At the highest level there is nothing left to gain, so only rewards that wait to be
    // collected justify the pop-up.
    return season.IsCanEnterSeason() && (!season.isMaxLevel() || season.SeasonAwardRedDot() > 0);
}

bool PopUpData::CheckShopIsOpen(const PopupPropertyPrototype& property) const {
    // An empty list gives false, so a missing or malformed condition keeps the shop's pop-up away.
    return std::ranges::any_of(AnalysisConditionTwo(property.Condition2), [](const Ptr<Good>& good) {
        return PlayerData::Instance().ShopData->CheckIsCanBuy(good);
    });
}

bool PopUpData::CheckActivityIsCanPopUp(const PopupPropertyPrototype& property) const {
    const std::optional<std::int32_t> id = NumberFromText<std::int32_t>(property.Condition1);
    const PlayerData& player = PlayerData::Instance();
    // Text that isn't a number gives no id and so no activity. The checks below rely on this
    // order, as they use both.
    const Ptr<ActivityPrototype> activity = id ? player.ActivityData->GetActivityPrototype(*id) : nullptr;
    return activity && activity->Status &&
           activity->IsShowing(OnlineManager::ServerNowTimestamp(), player.Data->created_at()) &&
           player.ActivityData->GetActivityRedDotById(*id) > 0;
}

// Each entry is a list of a good's id and a second number; a wrong one makes the whole result empty. Goods
// that the shop doesn't offer now are left out.
RecordList<Good> PopUpData::AnalysisConditionTwo(const Ptr<nlohmann::ordered_json>& condition) const {
    RecordList<Good> goods;
    if (!condition) return goods;
    for (const Json& entry : *condition) {
        if (!entry.is_array() || entry.size() < 2 || !entry[0].is_number() || !entry[1].is_number())
            return {};
        const auto id = static_cast<std::int32_t>(JsonInteger(entry[0]));
        const Ptr<Good> good = ConfigManager::Instance()->ShopConfigMgr->GetGood(id);
        if (good && PlayerData::Instance().ShopData->CheckIsOffered(*good)) goods.push_back(good);
    }
    return goods;
}
