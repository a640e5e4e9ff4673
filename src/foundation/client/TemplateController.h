/*
 * Ties PanelController to TemplatePresenter and adds nothing of its own.
 */
#pragma once

#include "foundation/client/TemplatePresenter.h"
#include "ui/framework/PanelController.h"

namespace Client::UI {

class TemplateController : public PanelController<TemplatePresenter> {};

} // namespace Client::UI
