#pragma once

#include <cstdint>

#include "data/records/crews/DecorationPrototype.h"
#include "ui/framework/PanelController.h"
#include "ui/hall/garage/DecorationItemPresenter.h"

namespace Client::UI::DecorationItem {

// One decoration of a tank, or the tank's own look without any.
class DecorationItemController : public PanelController<DecorationItemPresenter> {
public:
    void SetData(const Ptr<DecorationPrototype>& decoration); // none for the tank's own look
    void SetDefalutIcon(std::int32_t tankId);                 // the picture for the tank's own look
    const Ptr<DecorationPrototype>& Data() const { return data; }

    bool IsSelected() const { return isSelectd; }
    void IsSelected(bool on) { Presenter().ShowSelected(isSelectd = on); }
    bool IsLocked() const { return isLocked; }
    void IsLocked(bool on) { Presenter().ShowLocked(isLocked = on); }
    bool IsEquiped() const { return isEquiped; }
    void IsEquiped(bool on) { Presenter().ShowEquiped(isEquiped = on); }

    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    Ptr<DecorationPrototype> data;
    bool isSelectd = false, isLocked = false, isEquiped = false;
};

} // namespace Client::UI::DecorationItem
