/*
 * Fills the crew seats of a tank and runs the panel that opens from them. Refresh stores the tank
 * and fills the seats; a tap on a seat stores the crew member in mySelectCrew, fills the bench to
 * match and starts the tweens. HideAndShow sets where the panel is heading, and
 * OnTweenAnimationEnd makes that its state at rest, so the two flags differ while it moves. A
 * change of crew goes out as a command, and OnCrewChanged fills the seats again afterwards.
 */
#include "ui/hall/garage/GarageCrewPanelPresenter.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "engine/core/EngineLog.h"
#include "session/player/CrewData.h"
#include "session/player/PlayerData.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/hall/garage/GarageInfoController.h"

using Engine::Ref;

namespace Client::UI::Garage {

void GarageCrewPanelPresenter::Refresh(const Ptr<TankEntity>& tank, std::int32_t risenId) {
    // Undoes the hiding below, which an earlier tank without crew may have left behind.
    GetObject()->SetActive(true);
    for (const Card& seat : crewIconList)
        seat->GetObject()->SetActive(false);
    mySelectTank = tank;
    // Hands out the cards from the front. at() throws if a tank needs more seats than the list has
    // cards.
    const auto seatAt = [&](int place) {
        const Card& seat = crewIconList.at(static_cast<std::size_t>(place));
        seat->GetObject()->SetActive(true);
        return seat;
    };
    const auto& crews = tank->PlayerTank()->crews();
    int place = 0;
    // Without crew the cards still get their careers, but the panel as a whole is hidden.
    if (crews.empty()) {
        GetObject()->SetActive(false);
        for (const std::int32_t career : tank->Prototype()->UnlockCrews)
            seatAt(place++)->SetEmpty(career);
    }
    for (const Pb::TankCrew& seat : crews) {
        const Ptr<CrewPrototype> crew = ConfigManager::Instance()->GetCrew(seat.crew_id());
        if (!crew) {
            Engine::EngineLog::Error("No crew member {0} for tank {1}", seat.crew_id(), tank->PrototypeId());
            // "place" isn't raised here, so the next crew member takes this card and the row has
            // no gap.
            continue;
        }
        seatAt(place++)->FlushIconData(
            crew, [this](const auto& tapped) { OnSeatClick(tapped); }, mySelectCrew, true, risenId);
    }
    objContent->RebuildLayout();
}

void GarageCrewPanelPresenter::OnCrewChanged() {
    Refresh(mySelectTank, 0);
    // mySelectCrew is null until a tap and again once the panel has closed, and ShowBench reads it
    // unchecked.
    if (mySelectCrew) ShowBench();
}

// Lists the player's crew members of the same Type as mySelectCrew, leaving out those who already
// sit in this tank. Both mySelectCrew and mySelectTank must be set.
void GarageCrewPanelPresenter::ShowBench() {
    const ConfigManager& tables = *ConfigManager::Instance();
    const auto& seats = mySelectTank->PlayerTank()->crews();
    std::vector<Ptr<CrewPrototype>> others;
    for (const Ptr<Pb::PlayerCrew>& own : PlayerData::Instance().CrewData->GetHaveCrewList())
        if (const Ptr<CrewPrototype> crew = tables.GetCrew(own->prototype_id());
            crew && crew->Type() == mySelectCrew->Type() &&
            std::ranges::find(seats, crew->Id, &Pb::TankCrew::crew_id) == seats.end())
            others.push_back(crew);

    objNoCrew->SetActive(others.empty());
    objHaveCrew->SetActive(!others.empty());
    // Cards are reused and the list doesn't shrink: with 5 cards from before and 3 others, none is
    // made and the last 2 are hidden.
    while (crewTibuIconList.size() < others.size())
        crewTibuIconList.push_back(Crew::CrewLittleIconController::CreateCrewIcon(objCrewTibuContent));
    for (std::size_t i = 0; i < crewTibuIconList.size(); ++i) {
        crewTibuIconList[i]->GetObject()->SetActive(i < others.size());
        if (i >= others.size()) continue;
        crewTibuIconList[i]->GetObject()->SetName(std::to_string(others[i]->Id)); // for the hall's guide
        crewTibuIconList[i]->FlushIconData(
            others[i], [this](const auto& tapped) { OnBenchClick(tapped); }, mySelectCrew, false, 0);
    }
}

// The card is created on first use and refilled after that, each time for mySelectCrew, which has
// to be set before.
void GarageCrewPanelPresenter::ShowInfo(Crew::CrewBtnType action, const Crew::CrewCallback& callback) {
    garageInfoCtr->CloseAllHaveTip();
    parent->SetActive(true);
    if (crewInfoCtr)
        crewInfoCtr->FlushCrewInfo(mySelectCrew, action, callback);
    else
        crewInfoCtr = Crew::CrewInfoController::ShowCrewInfo(mySelectCrew, parent, action, callback);
}

// A tap on the bench passes false, so that the seats keep what SetLittleNormal would reset.
void GarageCrewPanelPresenter::ClearMarks(bool seatsToo) {
    for (const auto* list : {&crewTibuIconList, &crewIconList})
        for (const Card& card : *list)
            card->SetNormal();
    if (seatsToo)
        for (const Card& seat : crewIconList)
            seat->SetLittleNormal();
}

// --- open and closed

void GarageCrewPanelPresenter::HideAndShow(bool expand) {
    // The flag is true when the panel is closed or closing. A request for the state it is heading
    // to ends here; one for the opposite state also turns a running movement round.
    if (expand != myCrewStatusNormalFlag) return;
    for (const auto& tween : crewTweeners) {
        if (const auto bar = tween.As<Engine::SizeTween>()) { // makes the bar as wide as the screen
            // Leaves the same margin on both sides: at x = 20 in a panel 1000 wide, the bar grows
            // to 960.
            const float margin = Engine::Rectangle::Need(*bar->GetObject()).AnchoredPosition().x;
            const float width = Engine::Rectangle::Need(*GetObject()).Width() - 2 * margin;
            bar->SetEnds(bar->From(), {width, bar->To().y});
        }
        expand ? tween->PlayForward() : tween->PlayBackward();
    }
    // Must come before HideCovered, which does nothing while both flags say closed. When closing,
    // the remaining work waits for OnTweenAnimationEnd.
    myCrewStatusNormalFlag = !expand;
    if (!expand) return;
    objCrewAllList->SetActive(false);
    HideCovered();
}

void GarageCrewPanelPresenter::HideCovered() {
    if (!IsOpenOrMoving() || !GetObject()->IsActive()) return;
    for (const auto& hidden : {btnUpgrade, bgUgrade, btnBattle, btnFullScreen})
        hidden->SetActive(false);
}

void GarageCrewPanelPresenter::OnTweenAnimationEnd() {
    myCrewStatusNormal = myCrewStatusNormalFlag;
    objCrewAllList->SetActive(!myCrewStatusNormal);
    if (!myCrewStatusNormal) return ShowInfo(Crew::CrewBtnType::LevelUp, nullptr);
    // Switched on before the refill, so that the refill can still hide them.
    btnBattle->SetActive(true);
    btnFullScreen->SetActive(true);
    garageInfoCtr->OnClickCloseTip(); // refills the screen, which hides what only an owned tank has
    parent->SetActive(false);
    ClearMarks(true);
    // From here on OnCrewChanged leaves the bench alone.
    mySelectCrew = nullptr;
    MainUIMenuManager::Instance().OverrideBackAction = nullptr;
}

void GarageCrewPanelPresenter::BackFullScreen() {
    HideAndShow(false);
    parent->SetActive(false);
    MainUIMenuManager::Instance().OverrideBackAction = nullptr;
}

// The panel is hidden when another menu opens, which sets its own way back.
void GarageCrewPanelPresenter::OnDisable() {
    // While the panel is closed, the action isn't its own and stays untouched.
    if (IsOpenOrMoving()) MainUIMenuManager::Instance().OverrideBackAction = nullptr;
}

// --- taps

void GarageCrewPanelPresenter::OnSeatClick(const Ptr<CrewPrototype>& crew) {
    if (garageInfoCtr->Presenter().IsPaintShown()) return; // the seats are on their way out
    ClearMarks(true);
    mySelectCrew = crew;
    ShowBench();
    // Open and at rest, so the card is all that changes. If the panel is still opening,
    // HideAndShow returns at once and the card for the latest tap appears when the movement ends.
    if (!myCrewStatusNormal && !myCrewStatusNormalFlag) return ShowInfo(Crew::CrewBtnType::LevelUp, nullptr);
    garageInfoCtr->Presenter().CloseAllTip();
    garageInfoCtr->SetBgBtnRaycast(false);
    HideAndShow(true);
    // The manager can hold this action longer than the presenter lives, hence the Ref that is
    // tested before use.
    MainUIMenuManager::Instance().OverrideBackAction = [self = Ref<GarageCrewPanelPresenter>(this)] {
        if (self) self->BackFullScreen();
    };
}

void GarageCrewPanelPresenter::OnBenchClick(const Ptr<CrewPrototype>& crew) {
    mySelectCrew = crew;
    ClearMarks(false);
    ShowInfo(Crew::CrewBtnType::Change, [this](const auto& chosen) { ChangeCrew(chosen); });
}

void GarageCrewPanelPresenter::ChangeCrew(const Ptr<CrewPrototype>& crew) {
    // Reaches the controller's ProcessUserInput, which passes both ids to the service.
    Send("ChangeCrew", mySelectTank->PrototypeId(), crew->Id);
}

} // namespace Client::UI::Garage
