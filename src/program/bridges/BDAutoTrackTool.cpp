/*
 * Defines the registration hook as an empty function, so calling it does nothing.
 */
#include "program/bridges/BDAutoTrackTool.h"

void BDAutoTrackTool::BDRegister() {}
