#pragma once

#include "ui/framework/PanelController.h"
#include "ui/player/share/SharePresenter.h"

namespace Client::UI::Share {

// The frame around a picture that is shared. It lives as long as the picture is taken.
class ShareController : public PanelController<SharePresenter> {};

} // namespace Client::UI::Share
