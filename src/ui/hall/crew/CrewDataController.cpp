/*
 * Keeps one panel for the screens that show a crew member's card. The first ShowCrewInfo creates
 * it and later calls refill it, since closing only deactivates it. The card inside is likewise
 * made at the first fill, and closes the panel through its callback.
 */
#include "ui/hall/crew/CrewDataController.h"

#include "engine/scene/Object.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Ref;

namespace Client::UI::Crew {

Ref<CrewDataController> CrewDataController::crewData;

Ref<CrewDataController> CrewDataController::ShowCrewInfo(const Ptr<CrewPrototype>& crew, CrewBtnType action) {
    if (!crewData) {
        const Ref<Engine::Object> panel = ClientUtil::CreateUIPanel("UI/Crew/CrewData");
        if (!panel) return nullptr;
        crewData = panel->Get<CrewDataController>();
    }
    crewData->GetObject()->SetActive(true);
    crewData->FlushCrewInfo(crew, action);
    return crewData;
}

void CrewDataController::Hide() {
    if (crewData) crewData->OnCloseClick();
}

void CrewDataController::FlushCrewInfo(const Ptr<CrewPrototype>& crew, CrewBtnType action) {
    // The card keeps this callback beyond the call, so it checks its own reference before use.
    const CrewCallback close = [self = Ref<CrewDataController>(this)](const auto&) {
        if (self) self->OnCloseClick();
    };
    if (crewInfo)
        crewInfo->FlushCrewInfo(crew, action, close);
    else
        crewInfo = CrewInfoController::ShowCrewInfo(crew, window, action, close);
}

void CrewDataController::OnCloseClick() { GetObject()->SetActive(false); }

} // namespace Client::UI::Crew
