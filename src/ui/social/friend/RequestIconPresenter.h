#pragma once

#include <string>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "proto/player.pb.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Friend {

class RequestIconPresenter : public PanelPresenter {
public:
    // Shows somebody whom the player can ask, or somebody whom he can answer.
    void Show(const Pb::PlayerInfo& player, const std::string& description, bool isToAsk);
    void ShowAsked();

    void OnPlayerClick() { Send("playerInfo", clickTran); }
    void OnRequestClick() { Send("Request"); }
    void OnAcceptClick() { Send("Accept"); }
    void OnRefuseClick() { Send("Refuse"); }

private:
    Engine::Ref<Engine::Image> headIconImg;
    Engine::Ref<Engine::Text> lvTxt, nameTxt, tokenNumTxt, dexTxt;
    Engine::Ref<Engine::Object> RequestObj, RefuseObj, AcceptObj;
    Engine::Ref<Engine::Text> requestTxt;
    Engine::Ref<Engine::Object> blackObj;  // covers the button once the request was sent
    Engine::Ref<Engine::Object> clickTran; // where menus open
};

} // namespace Client::UI::Friend
