#include "ui/hall/crew/CrewIconController.h"

#include "data/records/items/ItemUpgradedConfig.h"
#include "session/player/CrewData.h"
#include "session/player/PlayerData.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Ref;

namespace Client::UI::Crew {

Ref<CrewIconController> CrewIconController::CreateCrewIcon(const Ref<Engine::Object>& parent) {
    return ClientUtil::Create("UI/Crew/CrewIcon", parent)->Get<CrewIconController>();
}

void CrewIconController::FlushIconData(const Ptr<CrewPrototype>& crew, const Callback& callback) {
    crewProt = crew;
    backFunc = callback;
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

void CrewIconController::FlushIconData(const Ptr<CrewPrototype>& crew, std::int32_t level) {
    crewProt = crew;
    Presenter().ShowCrew(*crew, level, true);
    Presenter().HideMaterial();
}

void CrewIconController::ProcessUserInput(const std::string& command, Arguments&) {
    if (command == "icon" && backFunc) backFunc(crewProt, Ref<CrewIconController>(this));
}

} // namespace Client::UI::Crew
