#pragma once

#include <cstdint>
#include <vector>

#include "data/inventory/TankEntity.h"
#include "engine/tween/TweenPlayer.h"
#include "engine/ui/Rectangle.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/hall/crew/CrewLittleIconController.h"

namespace Client::UI::Garage {

class GarageInfoController;

// The crew of a tank, on its screen. A tap on a seat opens the panel: it grows over the lower edge of the
// screen to show the bench, and the crew member's card appears at the upper left. While the panel moves it is
// neither open nor closed.
class GarageCrewPanelPresenter : public PanelPresenter {
public:
    void Refresh(const Ptr<TankEntity>& tank, std::int32_t risenId);
    void OnCrewChanged();
    const Ptr<TankEntity>& Tank() const { return mySelectTank; }
    bool IsCollapsed() const { return myCrewStatusNormal; }
    bool IsOpenOrMoving() const { return !myCrewStatusNormal || !myCrewStatusNormalFlag; }
    void HideCard() { parent->SetActive(false); } // makes room for a tip
    void HideCovered();                           // the screen's buttons, while the panel lies over them
    void HideAndShow(bool expand);
    void OnTweenAnimationEnd();

protected:
    void OnDisable() override;

private:
    using Card = Engine::Ref<Crew::CrewLittleIconController>;

    void ShowBench();
    void ShowInfo(Crew::CrewBtnType action, const Crew::CrewCallback& callback);
    void ClearMarks(bool seatsToo);
    void OnSeatClick(const Ptr<CrewPrototype>& crew);
    void OnBenchClick(const Ptr<CrewPrototype>& crew);
    void ChangeCrew(const Ptr<CrewPrototype>& crew);
    void BackFullScreen();

    Engine::Ref<GarageInfoController> garageInfoCtr;
    Engine::Ref<Engine::Rectangle> objContent;                      // the row of seats
    Engine::Ref<Engine::Object> objCrewAllList, objCrewTibuContent; // the bench and its cards
    Engine::Ref<Engine::Object> objNoCrew, objHaveCrew;
    std::vector<Engine::Ref<Engine::TweenPlayer>> crewTweeners;
    Engine::Ref<Engine::Object> btnUpgrade, bgUgrade, btnBattle, btnFullScreen; // of the tank's screen
    Engine::Ref<Engine::Object> parent;                                         // of the crew member's card
    std::vector<Card> crewIconList; // the seats, as many as any tank has

    bool myCrewStatusNormal = true;     // the panel was closed when last at rest
    bool myCrewStatusNormalFlag = true; // it will be closed when the movement ends
    std::vector<Card> crewTibuIconList; // on the bench
    Ptr<CrewPrototype> mySelectCrew;    // tapped last
    Ptr<TankEntity> mySelectTank;
    Engine::Ref<Crew::CrewInfoController> crewInfoCtr;
};

} // namespace Client::UI::Garage
