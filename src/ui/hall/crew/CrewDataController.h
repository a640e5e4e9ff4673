#pragma once

#include "ui/framework/PanelScript.h"
#include "ui/hall/crew/CrewInfoController.h"

namespace Client::UI::Crew {

// A crew member's card over any screen. There is one, which closes itself once the player has acted.
class CrewDataController : public PanelScript {
public:
    static Engine::Ref<CrewDataController> ShowCrewInfo(const Ptr<CrewPrototype>& crew, CrewBtnType action);
    static void Hide(); // when the screen below it closes

    void OnCloseClick();

private:
    void FlushCrewInfo(const Ptr<CrewPrototype>& crew, CrewBtnType action);

    static Engine::Ref<CrewDataController> crewData;

    Engine::Ref<Engine::Object> window; // the card stands in it
    Engine::Ref<CrewInfoController> crewInfo;
};

} // namespace Client::UI::Crew
