/*
 * Joins a list cell to its presenter and passes the tank on to it.
 */
#pragma once

#include "data/inventory/TankEntity.h"
#include "ui/framework/IController.h"
#include "ui/framework/lists/IUListItemView.h"
#include "ui/season/pass/TankHonorIconPresenter.h"

namespace Client::UI::SeasonUI {

// A tank with its cups and the honour that they bring.
class TankHonorIconController : public QRVListView::IUListItemView, public IController {
public:
    // The tank is dereferenced unchecked, so it must not be null.
    void FlushTankIcon(const Ptr<TankEntity>& tank) { Presenter().FlushData(*tank); }
    // Looked up at the first use and kept, so callers needn't wait for OnCreate.
    TankHonorIconPresenter& Presenter() {
        if (!presenter) presenter = Get<TankHonorIconPresenter>();
        return *presenter;
    }

protected:
    void OnCreate() override { Presenter().RegisterIController(this); }

private:
    Engine::Ref<TankHonorIconPresenter> presenter;
};

} // namespace Client::UI::SeasonUI
