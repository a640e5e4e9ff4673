/*
 * Joins PanelController to TemplatePresenter without adding any behaviour.
 */
#pragma once

#include "ui/framework/PanelController.h"
#include "ui/helpers/TemplatePresenter.h"

namespace Client::UI {

class TemplateController : public PanelController<TemplatePresenter> {};

} // namespace Client::UI
