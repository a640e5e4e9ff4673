#pragma once

#include <cstdint>

#include "data/records/battles/BattleModePrototype.h"
#include "data/records/battles/BattleModeSlotPrototype.h"
#include "data/records/battles/BattlePrototype.h"
#include "engine/scene/Object.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "proto/player.pb.h"
#include "ui/framework/ImageScale.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::BattlePatternUI {

class PatternIconPresenter : public PanelPresenter {
public:
    void InitPatterIconData(const Pb::PlayerModeSlot& slot);
    void ShowMatchPeople(); // asks for the size of the party, above the screen's mask

    void OnInfoClick() { Send("modelInfo", battleProp); }
    void OnSelectClick();
    void OnNewModelClick() { Send("newmodel", slotType); }
    void OnMatchPersonClick(std::int32_t people);

protected:
    void OnDisable() override { CancelCalls("DownTime"); }

private:
    void ShowBattle();
    void ShowLock();
    // Times in milliseconds by the server's clock.
    void CalculateFlushDownTime(std::int64_t now, std::int64_t nextRefreshAt, bool isRewarded);
    void DownTime(std::int64_t nextRefreshAt);

    Engine::Ref<Engine::Image> bgImg;
    Engine::Ref<ImageScale> modelIconScale;
    Engine::Ref<Engine::Text> modelNameTxt, sceneNameTxt, localDesTxt, dowinTimeTxt;
    Engine::Ref<Engine::Object> firstWinIcon, firstWinBgTran, selextTran, lockTran;
    Engine::Ref<Engine::Object> newModelTran; // the slot has other battles since the player last looked
    Engine::Ref<Engine::Object> modelOpenObj;
    Engine::Ref<Engine::Canvas> canvas;
    Engine::Ref<Engine::Object> matchBtnParent;
    Engine::Ref<Engine::Image> bossTypeImg;
    Engine::Ref<Engine::Text> bossModeTypeTxt;

    Ptr<BattleModeSlotPrototype> slotType;
    Ptr<BattlePrototype> battleProp;
    Ptr<BattleModePrototype> modelProp;
    bool isDelock = false;
    std::int32_t totalSecound = 0; // seconds until the slot's battles change
};

} // namespace Client::UI::BattlePatternUI
