/*
 * Ties a small card to a crew member: FlushIconData remembers him and the callback, draws the
 * card, and a later "icon" command hands him back to that callback.
 */
#include "ui/hall/crew/CrewLittleIconController.h"

#include "ui/hall/crew/CrewCard.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Ref;

namespace Client::UI::Crew {

Ref<CrewLittleIconController> CrewLittleIconController::CreateCrewIcon(const Ref<Engine::Object>& parent) {
    return ClientUtil::Create("UI/Crew/CrewLittleIcon", parent)->Get<CrewLittleIconController>();
}

void CrewLittleIconController::FlushIconData(const Ptr<CrewPrototype>& crew, const CrewCallback& callback,
                                             const Ptr<CrewPrototype>& selected, bool isSeat,
                                             std::int32_t risenId) {
    crewProt = crew;
    backFunc = callback;
    // A null selection marks no seat. Cards on the bench start unmarked whatever is selected.
    if (isSeat)
        Presenter().ShowAsSeat(*crew, selected && selected->Id == crew->Id);
    else
        Presenter().ShowOnBench();
    if (risenId == crew->Id) Presenter().PlayLevelUp();

    ShowOwned(Presenter(), *crew);
}

void CrewLittleIconController::ProcessUserInput(const std::string& command, Arguments&) {
    // An empty seat keeps its former crew member here, but its presenter sends no "icon", so he
    // isn't reported.
    if (command == "icon") backFunc(crewProt);
}

} // namespace Client::UI::Crew
