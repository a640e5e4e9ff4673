/*
 * Declares the row for one online person: the controller pushes data in through the Show methods,
 * and a press goes back to it as a command.
 */
#pragma once

#include <cstdint>
#include <string>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "proto/player.pb.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Team {

class TeamIconPresenter : public PanelPresenter {
public:
    void ShowPlayer(const Pb::PlayerInfo& player);
    void ShowButton(const std::string& textKey, bool canClick);

    // Sent for a grey button too; the controller drops it unless isCanClick is set.
    void OnRequestClick() { Send("request"); }

private:
    void ShowMembers(std::int32_t count);

    Engine::Ref<Engine::Image> playerheadImg;
    Engine::Ref<Engine::Text> playerNameTxt, cupsNumTxt, stateTxt, btnTxt;
    Engine::Ref<Engine::Object> teamTran; // a mark for each seat of a team
    Engine::Ref<Engine::Image> btnImg;
};

} // namespace Client::UI::Team
