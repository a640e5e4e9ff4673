/*
 * Defines the open flag, false at the start, and reports a request for the panel through NotYet.
 */
#include "ui/community/setting/SettingController.h"

#include "battle/NotYet.h"

namespace Client::UI::Setting {

bool SettingController::Opening = false;

void SettingController::ShowSettingUI(const SettingAction&) { NotYet("SettingController.ShowSettingUI"); }

} // namespace Client::UI::Setting
