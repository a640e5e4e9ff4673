#pragma once

#include <cstdint>

#include <nlohmann/json_fwd.hpp>

#include "data/config/RecordLists.h"
#include "data/records/notices/NoticeRecords.h"
#include "data/records/shops/Good.h"
#include "engine/core/Ptr.h"

// The pop-ups that the hall shows after the login, chosen once a login. Main thread only.
class PopUpData {
public:
    // The pop-ups that are still to be shown; the caller removes the one that it shows. None while a newbie
    // step runs, and when the server has switched pop-ups off.
    RecordList<PopupPrototype>* PopupPrototypeList();
    void SetPopUpTime(const PopupPrototype& popup);                    // notes that it was closed
    Ptr<PopupPrototype> FindPopUpByPopupType(std::int32_t type) const; // also finds one that isn't due
    RecordList<Good> AnalysisConditionTwo(const Ptr<nlohmann::ordered_json>& condition) const;

private:
    bool GetPopupPrototype();
    bool CheckPopUpWay(PopupWay way, std::int32_t propertyId) const;
    bool CheckLastPopUpTimeMoreOneDay(std::int32_t propertyId) const;
    bool CheckIsCanPopUp(const PopupPropertyPrototype& property) const;
    bool CheckShopIsOpen(const PopupPropertyPrototype& property) const;
    bool CheckActivityIsCanPopUp(const PopupPropertyPrototype& property) const;
    bool CheckSeasonIsCanPopUp() const;

    bool isPopUp = false;  // the pop-ups of this login have been chosen
    bool hasQueue = false; // pop-ups were switched on at that time
    RecordList<PopupPrototype> popupPrototypeList;
};
