#include "ui/hall/MainPresenter.h"

namespace Client::UI::MainScene {

void MainPresenter::SetClick() {
    CallLater("SetClick", 1, [this] { CanClickTank = true; });
}

} // namespace Client::UI::MainScene
