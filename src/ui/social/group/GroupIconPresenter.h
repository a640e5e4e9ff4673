#pragma once

#include <cstdint>
#include <string>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::ArmyGroup {

class GroupIconPresenter : public PanelPresenter {
public:
    void ShowGroup(std::int32_t badgeId, const std::string& name, const std::string& description,
                   const std::string& members, std::int64_t cups);
    void ShowWithoutRank();
    void ShowRank(std::int32_t rank); // counts from 1; below 0 it isn't on the board

    void OnIconClick() { Send("iconclick", iconClickTran); }

private:
    std::string Shortened(const std::string& description) const;

    Engine::Ref<Engine::Image> groupIconImg, groupIcon1Img; // the badge without a rank, and beside one
    Engine::Ref<Engine::Text> groupNameTxt, groupName1Txt;  // the name, likewise
    Engine::Ref<Engine::Text> groupDesTxt, groupNumTxt, groupCupsNumTxt;
    Engine::Ref<Engine::Object> iconClickTran;
    Engine::Ref<Engine::Object> rankObj, notRankObj; // on a leaderboard, and elsewhere
    Engine::Ref<Engine::Text> rankTxt;
    Engine::Ref<Engine::Object> notRankNumObj, rankIconObj;
    Engine::Ref<Engine::Text> rankGradient; // the text that takes the colours of the place
    std::int32_t length = 24;               // display length at which descriptions are cut
};

} // namespace Client::UI::ArmyGroup
