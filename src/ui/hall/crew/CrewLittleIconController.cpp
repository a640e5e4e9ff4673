#include "ui/hall/crew/CrewLittleIconController.h"

#include "data/records/items/ItemUpgradedConfig.h"
#include "session/player/CrewData.h"
#include "session/player/PlayerData.h"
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
    if (isSeat)
        Presenter().ShowAsSeat(*crew, selected && selected->Id == crew->Id);
    else
        Presenter().ShowOnBench();
    if (risenId == crew->Id) Presenter().PlayLevelUp();

    const CrewData& own = *PlayerData::Instance().CrewData;
    const Ptr<Pb::PlayerCrew> player = own.GetPlayerCrewDataById(crew->Id);
    const std::int32_t level = player ? player->level() : 1;
    Presenter().ShowCrew(*crew, level, player != nullptr);
    if (!player)
        Presenter().ShowOrigin(ClientUtil::GetOriginDescription(crew->Origin, crew->OriginValue));
    else if (level < crew->MaxLevel)
        Presenter().ShowMaterial(own.GetUpgradeMaterialCount(*crew),
                                 crew->UpgradedConfig->GetConfig(level + 1)->ItemCount);
    else
        Presenter().ShowTop();
}

void CrewLittleIconController::ProcessUserInput(const std::string& command, Arguments&) {
    if (command == "icon") backFunc(crewProt);
}

} // namespace Client::UI::Crew
