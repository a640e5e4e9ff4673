#pragma once

#include "ui/framework/HideUiPresenter.h"
#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"

namespace Client::UI::HideUi {

// The menu that shows nothing, so that the hall's stage is all there is to see.
class HideUiController : public PanelController<HideUiPresenter, MenuBaseController> {};

} // namespace Client::UI::HideUi
