#pragma once

#include <cstdint>

#include "data/records/tanks/TankPrototype.h"
#include "ui/framework/PanelController.h"
#include "ui/player/screenshot/ScreenShotRowPresenter.h"

namespace Client::UI::ScreenShot {

// A tank with a button for each of its looks.
class ScreenShotRowController : public PanelController<ScreenShotRowPresenter> {
public:
    void SetData(const Ptr<TankPrototype>& tank);
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void ClickLevel(std::int32_t index);
    void ClickDecoration(std::int32_t itemId);

    Ptr<TankPrototype> data;
};

} // namespace Client::UI::ScreenShot
