/*
 * Keeps one button for each open kind of board, marks the chosen one and sends "Rank" with the
 * kind when another is tapped. The button at an index of objList stands for the kind at the same
 * index of rankObjDic. Buttons are reused and never removed, so objList may be the longer of the
 * two.
 */
#include "ui/player/rank/RankMainPresenter.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "engine/templates/Template.h"
#include "engine/ui/Text.h"
#include "ui/framework/ImageScale.h"
#include "ui/helpers/ClientExtensions.h"

using Engine::Ref;

namespace Client::UI::Rank {

void RankMainPresenter::CreateRankBtn(const std::vector<Pb::RankDataType>& types,
                                      Pb::RankDataType selectType) {
    rankObjDic = types;
    while (objList.size() < types.size()) {
        objList.push_back(Engine::Instantiate(rankBtnObj, rankParentTran));
        ClientExtensions::ResetUI(objList.back());
    }
    for (std::size_t i = 0; i < objList.size(); ++i) {
        // After four kinds, a call with two hides the buttons at 2 and 3 and fills those at 0 and
        // 1.
        objList[i]->SetActive(i < types.size());
        if (i < types.size()) FlushRankBtnData(objList[i], types[i]);
    }
    FlushRankBtnSelct(selectType);
}

void RankMainPresenter::FlushRankBtnData(const Button& button, Pb::RankDataType type) {
    const ConfigManager& tables = *ConfigManager::Instance();
    const Ptr<RankCategoryPrototype> category = tables.RankConfigMgr->GetRankCategoryPrototype(type);
    button->ChildByName("Text")->Get<Engine::Text>()->SetText(
        category ? tables.GetLocalization(category->I18NName) : "");
    // Kind 1 takes the sprite at 0. For kind 0 the unsigned subtraction wraps to a huge number,
    // which fails the check below and leaves no picture.
    const auto sprite = static_cast<std::size_t>(type) - 1;
    button->ChildByName("Image")->Get<ImageScale>()->SetImageScale(sprite < sprites.size() ? sprites[sprite]
                                                                                           : nullptr);
}

void RankMainPresenter::FlushRankBtnSelct(Pb::RankDataType selectType) {
    curSelectType = selectType;
    for (std::size_t i = 0; i < rankObjDic.size(); ++i)
        objList[i]->ChildByName("Select")->SetActive(rankObjDic[i] == selectType);
}

void RankMainPresenter::OnRankBtnClick(const Button& button) {
    // A button that isn't found gives the size of objList, which is never below that of
    // rankObjDic, so the next check drops it.
    const auto place = static_cast<std::size_t>(std::ranges::find(objList, button) - objList.begin());
    if (place >= rankObjDic.size() || rankObjDic[place] == curSelectType) return;
    // Marked before sending, so Chosen already gives the new kind while the controller handles the
    // command.
    FlushRankBtnSelct(rankObjDic[place]);
    Send("Rank", rankObjDic[place]);
}

} // namespace Client::UI::Rank
