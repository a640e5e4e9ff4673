/*
 * The view of the picture tool: its controller adds rows through it, and a request for a picture
 * goes back to the controller's static method.
 */
#pragma once

#include "data/records/tanks/TankPrototype.h"
#include "engine/scene/Object.h"
#include "engine/templates/Template.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::ScreenShot {

class ScreenShotPresenter : public PanelPresenter {
public:
    void AddRow(const Ptr<TankPrototype>& tank);
    void SnapShot();

private:
    Ptr<Engine::Template> rowPrefab;
    Engine::Ref<Engine::Object> content;
};

} // namespace Client::UI::ScreenShot
