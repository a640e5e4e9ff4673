#pragma once

#include "engine/ui/Image.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI {

// A background for panels: the scene behind them, blurred, as it was when the panel was made. Empty in scenes
// that take no such pictures.
class BlurScreenBgPresenter : public PanelPresenter {
protected:
    void OnCreate() override;

private:
    Engine::Ref<Engine::RawImage> bgRawImage;
};

} // namespace Client::UI
