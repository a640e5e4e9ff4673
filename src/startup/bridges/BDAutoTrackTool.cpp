/*
 * BDRegister does nothing here, so calling it has no effect.
 */
#include "startup/bridges/BDAutoTrackTool.h"

void BDAutoTrackTool::BDRegister() {}
