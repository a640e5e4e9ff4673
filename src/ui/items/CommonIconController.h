#pragma once

#include "ui/framework/PanelController.h"
#include "ui/items/CommonIconPresenter.h"

namespace Client::UI::Common {

// An item as a reward list shows it: its picture and how many there are.
class CommonIconController : public PanelController<CommonIconPresenter> {
public:
    // "show" adds a frame in the colour of the item's quality. A count below 1 isn't written.
    void SetInfo(const Ptr<ItemPrototype>& item, std::int32_t count, bool show) {
        Presenter().SetCommonInfo(*item, count, show);
    }
};

} // namespace Client::UI::Common
