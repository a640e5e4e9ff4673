#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/match/versus/BattleData.h"

namespace Client::UI::VS {

// A card has two layouts, one for each side of the board. Everything is written into both, and one is shown.
class VSIconPresenter : public PanelPresenter {
public:
    struct Look {
        bool showMvp = false;
        bool showProgress = false; // otherwise the stars
        bool isOwnSide = true;
        std::int64_t playerAlliance = 0;
    };
    void FlushTankInfoData(const BattleData& player, const Look& look);
    void SetTankReady(bool ready); // once ready, always ready
    Engine::Ref<Engine::Object> MvpMark() const;

    // Empty: a place for patches.
    void SetMirrorData(bool /*isOwnSide*/) {}

private:
    using Images = std::vector<Ptr<Engine::Sprite>>;

    void ShowProcess();
    void CheckJoinTeam(const BattleData& player, bool isAlly);
    void SetModeStarImage(std::int32_t mode);
    void ShowTank(const BattleData& player);

    Engine::Ref<Engine::Object> teamObj, oppentObj;
    Engine::Ref<Engine::Text> playerName1Txt, playerName2Txt;
    Engine::Ref<Engine::Rectangle> nameBgTect, nameBg2Rect; // as wide as the name
    Engine::Ref<Engine::Object> leftProcessObj, rightProcessObj;
    Engine::Ref<Engine::Image> fill1Img, fill2Img;
    Engine::Ref<Engine::Image> starImg, star2Img;
    Engine::Ref<Engine::Text> starNumTxt, star2NumTxt;
    Engine::Ref<Engine::Object> mvpObj, mvpObj2;
    Engine::Ref<Engine::Image> teamIcon, teamIcon2Img;
    Engine::Ref<Engine::Text> teamNumTxt, teamNum2Txt;
    Engine::Ref<Engine::Text> cupsTxt, cups2Txt, lvTxt, lv2Txt;
    Engine::Ref<Engine::Text> tankNameTxt, tank2NameTxt;
    Engine::Ref<Engine::Image> tankTypeImg, tankType2Img, tankQualityImg, tankQuality2Img;

    Images tankQuality; // the first for quality 1
    Images teamSpArr;   // member, leader, of another team
    Images modeSpArr;   // what the stars stand for: base, hunt, boss, capture
};

} // namespace Client::UI::VS
