#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "foundation/effects/ParticleFX.h"
#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListView.h"
#include "ui/hall/crew/CrewIconController.h"
#include "ui/hall/crew/CrewPresenter.h"

namespace Client::UI::Crew {

// All crew members of the game as cards, first those that the player has.
class CrewController : public PanelController<CrewPresenter, MenuBaseController> {
public:
    enum class SortType { QualityLow, QualityHight, Level, LevelUp, CareerType }; // saved as these numbers

    void Initialize() override;
    void Refresh(Arguments& args) override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

protected:
    void OnDisable() override;

private:
    using Crews = std::vector<Ptr<CrewPrototype>>;

    void RefreshAgain();
    Engine::Routine CreateCrewIconLater();
    void CreateCrewIcon();
    void Sort(Crews& crews, bool owned) const;
    void QualitySort(); // switches to the next order
    void OnCrewIconClick(const Ptr<CrewPrototype>& crew, const Engine::Ref<CrewIconController>& card);
    void UpgradeItemSuccess(NotificationArgs& args);
    void PlayLevelUpEffect();

    static constexpr std::size_t curCellNum = 6; // cards in a row

    std::string levelUpEffect;
    Engine::Ref<QRVListView::IUListView> listView;
    Engine::Ref<ParticleFX> particleFX;
    std::int64_t timer = 0;      // id of the timer that hides the effect
    Ptr<CrewPrototype> crewProt; // the crew member who was tapped or got a new level last
    Engine::Ref<CrewIconController> curSelectCrewIcon;
    SortType curSortType = SortType::QualityHight;
};

} // namespace Client::UI::Crew
