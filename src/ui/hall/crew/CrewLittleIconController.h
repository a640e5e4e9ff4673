#pragma once

#include <cstdint>

#include "ui/framework/PanelController.h"
#include "ui/hall/crew/CrewInfoController.h"
#include "ui/hall/crew/CrewLittleIconPresenter.h"

namespace Client::UI::Crew {

// A crew member's small card on the screen of a tank: on one of its seats, or on the bench.
class CrewLittleIconController : public PanelController<CrewLittleIconPresenter> {
public:
    static Engine::Ref<CrewLittleIconController> CreateCrewIcon(const Engine::Ref<Engine::Object>& parent);

    // "risenId" is the crew member who has just reached a new level, or 0.
    void FlushIconData(const Ptr<CrewPrototype>& crew, const CrewCallback& callback,
                       const Ptr<CrewPrototype>& selected, bool isSeat, std::int32_t risenId);
    void SetEmpty(std::int32_t career) { Presenter().SetEmpty(career); }
    void SetNormal() { Presenter().SetNormal(); }
    void SetLittleNormal() { Presenter().SetLittleNormal(); }
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    CrewCallback backFunc;
    Ptr<CrewPrototype> crewProt;
};

} // namespace Client::UI::Crew
