/*
 * Fills one card and passes a tap on to the callback, together with the crew member and the card.
 * The level comes either from the player's own data, with materials or origin, or from the caller,
 * in which case the materials are hidden.
 */
#include "ui/hall/crew/CrewIconController.h"

#include "ui/hall/crew/CrewCard.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Ref;

namespace Client::UI::Crew {

Ref<CrewIconController> CrewIconController::CreateCrewIcon(const Ref<Engine::Object>& parent) {
    return ClientUtil::Create("UI/Crew/CrewIcon", parent)->Get<CrewIconController>();
}

void CrewIconController::FlushIconData(const Ptr<CrewPrototype>& crew, const Callback& callback) {
    crewProt = crew;
    backFunc = callback;
    ShowOwned(Presenter(), *crew);
}

void CrewIconController::FlushIconData(const Ptr<CrewPrototype>& crew, std::int32_t level) {
    crewProt = crew;
    Presenter().ShowCrew(*crew, level, true);
    Presenter().HideMaterial();
}

void CrewIconController::ProcessUserInput(const std::string& command, Arguments&) {
    if (command == "icon" && backFunc) backFunc(crewProt, Ref<CrewIconController>(this));
}

} // namespace Client::UI::Crew
