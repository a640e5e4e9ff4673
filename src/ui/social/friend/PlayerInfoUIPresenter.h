/*
 * Holds the widgets of the player profile page and turns clicks into command words for the
 * controller. Data comes in through the Show methods, and the controller puts its tank cards under
 * TankParent. Nothing of the profile itself is stored here.
 */
#pragma once

#include <cstddef>
#include <string>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "proto/player.pb.h"
#include "proto/profile.pb.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Friend {

class PlayerInfoUIPresenter : public PanelPresenter {
public:
    void ShowHead(const Pb::PbPlayerData& player);
    void ShowMilitary(std::int32_t cups);
    void ShowGroup(const Pb::PlayerInfo& player);
    // Without statistics (null) all counts are 0.
    void ShowResults(const Pb::PlayerStatistics* statistics, std::int32_t mostCups);
    void ShowCounts(std::size_t tanks, std::size_t crews);
    void ShowTankPage(bool isTank); // otherwise that of the crew
    void ShowCrewList(bool hasSome);
    void ShowShare(bool isShown) { shareObj->SetActive(isShown); }

    const Engine::Ref<Engine::Object>& TankParent() const { return tankParent; }

    // These words must equal the keys in the controller's command table.
    void OnTankClick() { Send("tank"); }
    void OnMemberClick() { Send("member"); }
    void OnGroupClick() { Send("group"); }
    void OnShareClick() { Send("share"); }

private:
    Engine::Ref<Engine::Text> playerNameTxt, playerLvTxt;
    Engine::Ref<Engine::Image> playerIconImg;
    Engine::Ref<Engine::Text> tourTimeTxt; // when he joined

    Engine::Ref<Engine::Image> militaryImg;
    Engine::Ref<Engine::Text> militaryNameTxt;
    Engine::Ref<Engine::Slider> processSld; // the way to the next rank
    // Cups gained since the current rank and cups needed in all, or a phrase at the highest rank.
    Engine::Ref<Engine::Text> militaryCupNumTxt;

    Engine::Ref<Engine::Image> groupIconImg;
    Engine::Ref<Engine::Text> groupNameTxt, groupPostTxt;
    // Exactly one of the two is active, depending on whether the player has a group.
    Engine::Ref<Engine::Object> enterGroupObj, noGroupObj;

    Engine::Ref<Engine::Text> maxCups;
    // Wins, except for the two survival modes, which show mvp counts.
    Engine::Ref<Engine::Text> OccupModeTxt, HuntModeTxt, SurvivalSoloModeTxt, SurvivalModeTxt, captureModeTxt;
    Engine::Ref<Engine::Text> bossModeTxt, bossHardTxt;

    Engine::Ref<Engine::Text> tankNumTxt, memberNumTxt; // on the pages' buttons
    Engine::Ref<Engine::Object> tankObj, memberObj;
    // Mark the page that is open.
    Engine::Ref<Engine::Image> tankMarkImg, memberMarkImg;
    Engine::Ref<Engine::Object> tankParent;
    // The crew list and the notice that replaces it when empty.
    Engine::Ref<Engine::Object> member, noMemberObj;
    Engine::Ref<Engine::Object> shareObj;
};

} // namespace Client::UI::Friend
