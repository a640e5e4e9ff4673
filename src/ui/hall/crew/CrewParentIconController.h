#pragma once

#include <vector>

#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListItemView.h"
#include "ui/hall/crew/CrewIconController.h"
#include "ui/hall/crew/CrewParentIconPresenter.h"

namespace Client::UI::Crew {

using CrewRow = std::vector<Ptr<CrewPrototype>>;

// A row of the crew's list: cards, or without data the title above those that the player doesn't have.
class CrewParentIconController
    : public PanelController<CrewParentIconPresenter, QRVListView::IUListItemView> {
public:
    Engine::Vector2 GetItemSize(const Value& data) override;
    void SetIconData(const Value& data, const CrewIconController::Callback& callback);

private:
    CrewIconController::Callback OnIconClick;
    std::vector<Engine::Ref<CrewIconController>> crewIconList; // made when they are needed, and kept
};

} // namespace Client::UI::Crew
