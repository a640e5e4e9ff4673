#pragma once

#include <array>

#include "engine/core/Math.h"
#include "engine/scene/Object.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Friend {

class OperationUIPresenter : public PanelPresenter {
public:
    struct Buttons {
        bool player = false, request = false, remove = false, promote = false, demotion = false, kit = false;
    };
    void ShowButtons(const Buttons& buttons);
    // Puts the menu beside this world position, as far as the screen has room.
    void Place(const Engine::Vector3& position);
    void SetTexts(const std::array<std::string, 3>& keys); // of the request, delete and extra button
    void SetRequestGray(bool isGray);

    void OnPlayerClick() { Send("PlayerInfo"); }
    void OnRequestClick() { Send("Request"); }
    void OnDeleteClick() { Send("Delete"); }
    void OnPromoteClick() { Send("Promote"); }
    void OnDemotionClick() { Send("Demotion"); }
    void OnKitClick() { Send("Kit", kitObj->Position()); }

private:
    Engine::Ref<Engine::Object> btnTran; // moves to what was clicked
    Engine::Ref<Engine::Object> playerObj, requestObj, deleteObj, demotionObj, promoteObj, kitObj;
    Engine::Ref<Engine::Text> sendTxt, deleteTxt, kitTxt;
};

} // namespace Client::UI::Friend
