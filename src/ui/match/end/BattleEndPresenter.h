#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/scene/Object.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/effects/ParticleFX.h"
#include "proto/battle_report.pb.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Account {

class BattleEndPresenter : public PanelPresenter {
public:
    // After a battle in the storm the player's place is shown, after any other one its result.
    void SetModelActive(std::int32_t mode);
    void FlushBattleEndData(const Pb::PbBattleReport& report, std::int32_t mode);
    void SetShareActive();
    void SetBtnObjActive(bool show); // off while a picture is taken for sharing
    void StopAnim();                 // cancels what is still to come

    void OnContinueClick() { Send("continue"); }
    void OnShareClick() { Send("share"); }

private:
    void SetModelData();
    void SetBossModeType(std::int32_t mode);
    void ShowBanner();
    void ShowResult(std::int32_t result, const Engine::Ref<Engine::Object>& effectParent);
    void SetTextGradenColor(std::int32_t result);

    Engine::Ref<Engine::Image> battleResultImg;
    std::vector<Ptr<Engine::Sprite>> winImgArr; // won, lost, draw
    Engine::Ref<Engine::Object> winObj, failObj, defeatObj;
    std::string winFxName, failFxName;
    Engine::Ref<ParticleFX> particleFX;
    Engine::Ref<Engine::Object> battleResTran, rankInfoObj, mvpTran;
    Engine::Ref<Engine::Object> cupsObj;
    Engine::Ref<Engine::Text> cupsNumTxt, cupNumTxt;
    Engine::Ref<Engine::Image> modelIconImg;
    Engine::Ref<Engine::Text> modelNameTxt, sceneNameTxt;
    Engine::Ref<Engine::Object> bossTypeImg;
    Engine::Ref<Engine::Text> bossTypeDesTxt;
    Engine::Ref<Engine::Text> playerNameTxt, rankNumTxt;
    Engine::Ref<Engine::Image> rankBgImg;
    std::vector<Ptr<Engine::Sprite>> rankArr;                    // won, everything else
    Engine::Ref<Engine::Text> gradenColor, renkColor, mingColor; // coloured by the result
    Engine::Ref<Engine::Object> shareObj, continueObj;
    Engine::TweenHandle banner;
};

} // namespace Client::UI::Account
