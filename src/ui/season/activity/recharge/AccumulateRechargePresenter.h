/*
 * Gives the page a presenter type that adds nothing to its base.
 */
#pragma once

#include "ui/season/activity/ActivityPresenterBase.h"

namespace Client::UI::Activity {

class AccumulateRechargePresenter : public ActivityPresenterBase {};

} // namespace Client::UI::Activity
