#pragma once

#include "engine/scene/Object.h"
#include "foundation/events/NotificationCenter.h"
#include "ui/match/account/AccountUIController.h"
#include "ui/match/end/BattleEndController.h"

// Leads from the end of a battle through its panels, and on to the next queue.
class AccountLogic : public Engine::Component {
public:
    void EnterAccountUI(NotificationArgs& args);
    void CreateTank();
    void ShowMatchUI();
    // Puts the tank into the layer of the cameras that see only the player's own tank.
    static void ChangeTankLayers(const Engine::Ref<Engine::Object>& tank);

protected:
    void OnStart() override;
    void OnDestroy() override;

private:
    Engine::Ref<Client::UI::Account::BattleEndController> battleCtrl;
    Engine::Ref<Client::UI::Account::AccountUIController> accountCtrl;
    Engine::Ref<Engine::Object> topMenuObj; // shown with the queue only
    Engine::Ref<Engine::Object> tankMiNiStageObj, groundObj, eyeObj;
};
