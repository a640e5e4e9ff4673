#pragma once

#include "ui/framework/PanelPresenter.h"

namespace Client::UI {

// With TemplateController, the smallest panel there is: a pattern for others, and a place for patches.
class TemplatePresenter : public PanelPresenter {};

} // namespace Client::UI
