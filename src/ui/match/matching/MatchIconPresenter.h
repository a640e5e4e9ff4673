/*
 * Declares the card of a waiting player and the record that fills it, which lets the player
 * himself and his team mates be shown by the same code.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "proto/team.pb.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Match {

// Somebody who waits for a battle, with his tank.
struct MatchedPlayer {
    std::int64_t id = 0;
    std::string name;
    std::int32_t avatar = 0;
    // Left at its protobuf defaults, id and level 0, if the player has no current tank.
    Pb::PbEquipedTank tank;
};

class MatchIconPresenter : public PanelPresenter {
public:
    void ShowPlayer(const MatchedPlayer& player);

private:
    Engine::Ref<Engine::Text> playerNameTxt;
    Engine::Ref<Engine::Image> headImg, teamImg;
    std::vector<Ptr<Engine::Sprite>> teamArr; // member, leader
    Engine::Ref<Engine::Text> tankNameTxt, tankCupsTxt, tankLvTxt;
};

} // namespace Client::UI::Match
