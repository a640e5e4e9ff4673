#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "proto/battle_event.pb.h"

// The bar over a tank, with the name of its player.
class HUDBloodPresenter : public Engine::Component {
public:
    // A computer player's name is a key of the texts.
    void SetPlayerName(const std::string& name, bool isRobot, bool teammate, std::int64_t playerId,
                       bool survivalTeam, bool boss, bool showName);
    void SetTeamData(std::int64_t playerId);
    void SetGrade(std::int32_t level);
    void ShowPlayerNameWithColor(bool withColor);
    void SetTeamNameActive(bool active);
    bool ShowsName() const { return isShowName && playerNameText->GetObject()->IsActive(); }
    const Engine::Rectangle& Name() const { return playerNameText->GetRectangle(); }
    void SetHUDAllience(bool ownSide);
    void ShowActive(bool active, bool dead);

    void InitTankBlood(float durability, float total); // without an animation
    void SetHp(float durability, float total);
    // False for a hit that the player isn't shown.
    bool SetBlood(float durability, float total, const Pb::DamagePacket& hit, std::int32_t mode);

private:
    Engine::Ref<Engine::Slider> bloodSlider, reduceHpImg; // the second shrinks slowly after the first
    Engine::Ref<Engine::Image> hpFillImg, barImg;
    Engine::Ref<Engine::Text> tankCurHpTxt, playerNameText, gradeText;
    Engine::Ref<Engine::Image> teamIcon;
    Engine::Ref<Engine::Object> bossBloodObj;
    Engine::Ref<Engine::Image> bossBloodFillImg;
    std::vector<Ptr<Engine::Sprite>> TeamBloodArr, bloodImgArr; // own side, the others
    std::vector<Ptr<Engine::Sprite>> bloodBgArr; // the player's hit, a hit on the player, any other hit
    std::vector<Ptr<Engine::Sprite>> teamSpArr;  // member, leader
    std::string playerNameStr, playerNameStrWithColor;
    bool isTeammate = false;
    bool isTeam = false; // of the own player's team
    bool isSurvivalTeam = false;
    bool isBoss = false;
    bool isShowName = true;
};
