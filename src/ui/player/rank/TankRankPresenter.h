#pragma once

#include <string>

#include "engine/core/Math.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "ui/player/rank/RankBasePresenter.h"

namespace Client::UI::Rank {

class TankRankPresenter : public RankBasePresenter {
public:
    void Initialize() override;
    // Shows the choice of players, or a title in its place, which leaves more room for the tanks.
    void SetTankRankBtnActive(bool shown);

    void SetFullServiceActive(std::size_t count) { SetGlobeCupsActive(count); }
    // The key is that of the text for an empty list.
    void SetFriendCupsActive(std::size_t count, const std::string& textKey);
    void SetGroupCupsActive(std::size_t count, const std::string& textKey);
    // Shows the mark in place of the player's own line.
    void SetNoBattleActive(bool shown, const std::string& textKey);
    void SetTankActive(bool isOwned);
    void SetOwnLineActive(bool shown) { tankObj->SetActive(shown); }

protected:
    void OnCreate() override;

private:
    Engine::Ref<Engine::Text> noFriendTxt, noGroupTxt;
    Engine::Ref<Engine::Object> tankObj; // the own line
    Engine::Ref<Engine::Image> noTankBgImg;
    Engine::Ref<Engine::Text> noTankTipsTxt;
    Engine::Ref<Engine::Object> togObj, fullServiceTxtObj;
    Engine::Ref<Engine::Rectangle> tankIconParentRect;
    Engine::Vector2 size{0}; // of the tanks' area, as the layout has it
    Engine::Vector3 pos{0};
};

} // namespace Client::UI::Rank
