#pragma once

#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/scene/Object.h"
#include "proto/rank.pb.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Rank {

class RankMainPresenter : public PanelPresenter {
public:
    using Button = Engine::Ref<Engine::Object>;

    void CreateRankBtn(const std::vector<Pb::RankDataType>& types, Pb::RankDataType selectType);
    Pb::RankDataType Chosen() const { return curSelectType; }
    void SetShareObjActive(bool shown) { shareObj->SetActive(shown); }

    void OnRankBtnClick(const Button& button);
    void OnShareClick() { Send("share"); }

private:
    void FlushRankBtnData(const Button& button, Pb::RankDataType type);
    void FlushRankBtnSelct(Pb::RankDataType selectType);

    Engine::Ref<Engine::Object> rankParentTran; // of the buttons
    Button rankBtnObj;                          // the button to copy
    Engine::Ref<Engine::Object> shareObj;
    std::vector<Ptr<Engine::Sprite>> sprites; // by kind, the first for kind 1
    Pb::RankDataType curSelectType = Pb::PlayerCups;
    std::vector<Button> objList;
    std::vector<Pb::RankDataType> rankObjDic; // what the buttons stand for, in their order
};

} // namespace Client::UI::Rank
