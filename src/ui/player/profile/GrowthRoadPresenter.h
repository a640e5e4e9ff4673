#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/Object.h"
#include "engine/tween/Curve.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Text.h"
#include "proto/player.pb.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/player/profile/GrowthRoadItemPresenter.h"

namespace Client::UI::GrowthRoad {

// The player's card, and below it the road of cups, which the player drags sideways.
class GrowthRoadPresenter : public PanelPresenter, public Engine::DragHandler {
public:
    void Initialize() override;
    void Enter(); // whenever the screen is opened

    // --- the card

    void SetPlayerData(const Pb::PbPlayerData& player);
    void SetName(const std::string& name);
    void ShowChangeNamePanel();
    void EnsureClickChangeName(const std::string& name);
    void OnAvatarClick() { Send("avatar"); }
    void OnMoreDataClick() { Send("moredata"); }
    void OnStatisticsClick() { Send("statistics"); }
    void OnClickChangeName() { Send("changeName"); }
    void OnSeasonDataClick() { objTip->SetActive(true); } // until the next touch

    // --- the road (GrowthRoadCourse.cpp)

    void OnDrag(const Engine::Pointer& pointer) override;
    void Show(float pixels);
    void OnClickPre() { GlideTo(0); }
    void OnClickBehind() { GlideTo(myCurrentFactor); }
    void OnClickIconBack() {}

protected:
    void OnFrame() override;

private:
    void RefreshTip();
    void SetSeasonTime();
    void RefreshSeasonTime();

    void InitCurve();
    void InitFactor();
    void SetItemInfo();
    void GlideTo(float target);

    Engine::Ref<Engine::Text> uidLabel, playerNameLabel, maxCupsLabel, levelLabel, createTimeLabel, teamLabel;
    Engine::Ref<Engine::Image> playerHeadImg;
    Engine::Ref<Engine::Text> timeLabel;     // the time to the season's end
    Engine::Ref<Engine::Object> objEndLabel; // shown once it has ended
    Engine::Ref<Engine::Object> objTip;      // the tip on what its end means

    // How far the road has slid, in stations. The two curves give place and depth of station k at the time
    // fFactor + k.
    float fFactor = 0, targetFactor = 0, minFactor = 0;
    float myCurrentFactor = 0; // at it, the next step that the player can reach is in the middle
    float mytime = 0;          // seconds on the way to the target
    float ncanshu = 0.003f;    // stations a pixel
    Engine::Curve mPosXCurve, mDepthCurve;
    Engine::Ref<GrowthRoadItemPresenter> singleItem;             // the others are copies of it
    std::vector<Engine::Ref<GrowthRoadItemPresenter>> listItems; // by station
    bool openName = false;                                       // holds the road still
    Engine::Ref<Engine::Object> objPre, objNext; // the ways back to the start and to the next step
};

} // namespace Client::UI::GrowthRoad
