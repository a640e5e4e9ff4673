#pragma once

#include "localworld/web/Resources.h"
#include "localworld/web/WebService.h"

namespace LocalWorld {

// Answers under /gate/: where the resources are, and the list of game servers, which has this machine only.
// And /country: from where it is asked. Both have to outlive the web service's last request.
void AddGate(WebService& web, const Resources& resources);

} // namespace LocalWorld
