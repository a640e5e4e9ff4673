#pragma once

#include "localworld/web/Resources.h"
#include "localworld/web/WebService.h"

namespace LocalWorld {

// Answers under /gate/: where the resources are, and the list of game servers, which has this machine only.
// At /country everybody gets the same country. The web service and the resources have to outlive the last
// request.
void AddGate(WebService& web, const Resources& resources);

} // namespace LocalWorld
