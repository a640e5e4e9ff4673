#pragma once

#include "engine/scene/Object.h"
#include "ui/framework/Commands.h"
#include "ui/framework/IController.h"
#include "ui/framework/PanelScript.h"

namespace Client::UI {

// Base of a panel's controller. P is its presenter, on the same object. Menus of the hall give
// MenuBaseController as their base.
template <class P, class Base = PanelScript>
class PanelController : public Base, public IController {
public:
    // Can be used before the creation step, too.
    P& Presenter() {
        if (!presenter) presenter = this->template Get<P>();
        return *presenter;
    }

protected:
    void OnCreate() override { Presenter().RegisterIController(this); }
    void OnDestroy() override { NotificationCenter::DefaultCenter().RemoveObserver(this); }

    Engine::Ref<P> presenter;
};

} // namespace Client::UI
