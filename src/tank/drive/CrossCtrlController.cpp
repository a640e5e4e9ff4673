#include "tank/drive/CrossCtrlController.h"

bool CrossCtrlController::touching = false;
