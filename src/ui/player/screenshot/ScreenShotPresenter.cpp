/*
 * Adds a tank's row under the list's content, and passes a request for a picture to the controller
 * with itself as the component that runs the routine.
 */
#include "ui/player/screenshot/ScreenShotPresenter.h"

#include "ui/player/screenshot/ScreenShotController.h"
#include "ui/player/screenshot/ScreenShotRowController.h"

namespace Client::UI::ScreenShot {

void ScreenShotPresenter::AddRow(const Ptr<TankPrototype>& tank) {
    Engine::Instantiate(rowPrefab, content)->Get<ScreenShotRowController>()->SetData(tank);
}

void ScreenShotPresenter::SnapShot() { ScreenShotController::SnapShot(*this); }

} // namespace Client::UI::ScreenShot
