#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/match/end/BattleTitle.h"
#include "ui/match/report/AccountIconController.h"

namespace Client::UI::BattleReport {

class ReportIconPresenter : public PanelPresenter {
public:
    void SetBattleNameInfo(const Account::BattleTitle& battle);
    void SetBattleResult(std::int32_t result, std::int32_t cups, std::int32_t rank);
    void ShowBattleEndTime(std::int64_t endAt); // ms of the server's clock
    Engine::Ref<AccountIconController> AddRow();

private:
    Engine::Ref<Engine::Object> bgRect;
    Engine::Ref<Engine::Image> modelImg;
    Engine::Ref<Engine::Text> modelNameTxt, sceneNameTxt;
    Engine::Ref<Engine::Image> battleResultImg;
    std::string spriteAtlas; // of the results' pictures
    Engine::Ref<Engine::Object> winObj, failObj, defeatObj;
    Engine::Ref<Engine::Text> cupsNumTxt;
    Engine::Color yellowColor, whirtColor; // of a gain, and of everything else
    Engine::Ref<Engine::Text> timeTxt;
    Engine::Ref<Engine::Object> battleTran; // the rows' parent
    Engine::Ref<Engine::Text> rankTxt, rank1Txt;
    Engine::Ref<Engine::Object> rankObj, rank1Obj; // the place in a storm: after a win, and otherwise
    std::int32_t modeType = 1;                     // one number for both survival modes
};

} // namespace Client::UI::BattleReport
