#pragma once

#include <cstdint>
#include <optional>

#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListView.h"
#include "ui/hall/look/ChangeHallPresenter.h"
#include "ui/hall/look/HallIconController.h"

namespace Client::UI::Hall {

// The choice of the place behind the player's tank. Whatever is selected is shown on the hall's stage.
class ChangeHallController : public PanelController<ChangeHallPresenter, MenuBaseController> {
public:
    void Initialize() override;
    void Refresh(Arguments& args) override; // "args" may name the hall to begin with
    std::optional<Arguments> WayBack() const override { return Arguments{selectId}; }
    void ProcessUserInput(const std::string& command, Arguments& args) override;

    static std::int32_t CurrentHall();              // the player's own
    static bool IsOwned(const ItemPrototype& hall); // he may use it

private:
    void CreateHallList();
    void OnItemRefresh(const Engine::Ref<QRVListView::IUListItemView>& cell, const Value& data);
    void OnIconClick(const Ptr<SceneItemPrototype>& hall, const Engine::Ref<HallIconController>& icon);
    void ShowSelected();
    void Use();
    void ChangeHallSuccess();

    Engine::Ref<QRVListView::IUListView> listView;
    std::int32_t selectId = 0;
    Engine::Ref<HallIconController> curSelectIcon;
};

} // namespace Client::UI::Hall
