#pragma once

#include <cstdint>
#include <functional>

#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListItemView.h"
#include "ui/hall/crew/CrewIconPresenter.h"

namespace Client::UI::Crew {

// A crew member's card in the list, and on the page of another player.
class CrewIconController : public PanelController<CrewIconPresenter, QRVListView::IUListItemView> {
public:
    using Callback =
        std::function<void(const Ptr<CrewPrototype>& crew, const Engine::Ref<CrewIconController>& card)>;

    static Engine::Ref<CrewIconController> CreateCrewIcon(const Engine::Ref<Engine::Object>& parent);

    // Shows the crew member as the player has him: with his level, or as missing.
    void FlushIconData(const Ptr<CrewPrototype>& crew, const Callback& callback);
    // Shows the crew member as another player has him.
    void FlushIconData(const Ptr<CrewPrototype>& crew, std::int32_t level);
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    Callback backFunc;
    Ptr<CrewPrototype> crewProt;
};

} // namespace Client::UI::Crew
