#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Friend {

class FriendIconPresenter : public PanelPresenter {
public:
    struct Row {
        std::int64_t id = 0;
        std::int32_t index = -1; // from 0; -1 without a place
        std::string name;
        std::int32_t avatar = 0;
        std::int64_t cups = 0;
        std::int32_t role = -1;        // in his army group; -1 without one
        std::int32_t seasonLevel = -1; // shown in place of the cups when there is one
        bool isNew = false;
        bool showPost = false;
    };
    void Show(const Row& row);
    // Whether the player is online, and what he is doing. An empty time is hidden.
    void ShowState(const std::string& state, const std::string& time);

    void OnFriendClick() { Send("FriendIcon", clickPointTran); }

private:
    void ShowPlace(std::int32_t index);

    Engine::Ref<Engine::Image> bgImg; // background of the player's own row
    Engine::Ref<Engine::Image> rankIconImg;
    Engine::Ref<Engine::Text> rankNumTxt, rankGradient;
    std::vector<Ptr<Engine::Sprite>> rankSpArr; // backgrounds by index; the last for place 1 and the rest
    Engine::Ref<Engine::Object> rankObj, notRankObj;

    Engine::Ref<Engine::Image> friendHeadIcon;
    Engine::Ref<Engine::Text> friendNameTxt, armyGroupTxt; // the name above the post, and the post
    Engine::Ref<Engine::Text> friendName1Txt;              // the name alone
    Engine::Ref<Engine::Object> newObj;

    Engine::Ref<Engine::Object> cupsObj, seasonObj;
    Engine::Ref<Engine::Text> tokenNumTxt, seasonTxt;
    Engine::Ref<Engine::Text> OnLineStateTxt, OnLineTimeTxt;
    Engine::Ref<Engine::Object> clickPointTran; // where menus open
};

} // namespace Client::UI::Friend
