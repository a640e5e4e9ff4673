#pragma once

#include <cstdint>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "session/player/shop/ShopStructData.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Shop {

class ShopIconPresenter : public PanelPresenter {
public:
    void SetIconSize(const Engine::Vector2& size); // the height stays that of the layout
    void SetIconData(const Ptr<ShopStructData>& block, ShopType shop);
    const Engine::Ref<Engine::Object>& CellParent() const { return cells; }
    void HideNewMark() { newObj->SetActive(false); }
    void ClearCode() { iptField->SetText(""); }

    void OnBuyDynamicIconClick() { Send("dynamic"); }
    void OnBoxDisPlayClick();
    void OnGetGiftClick();

protected:
    void OnCreate() override;

private:
    void ShowFrame(const Good& good, bool isSpecial);
    void ShowTitleTime(const ShopStructData& block, ShopType shop);
    void OnTitleTime();
    void ShowCostData(const ShopStructData& block, bool isSpecial);
    void ShowBoxDisPlayBtn(const ShopStructData& block);

    Engine::Ref<Engine::Rectangle> bgRectTran;
    Engine::Ref<Engine::Image> bgImg, lightImg; // behind an offer
    Engine::Ref<Engine::Image> iconBgImg;       // behind any other block
    Engine::Ref<Engine::Object> lightBgObj;
    Engine::Ref<Engine::Text> iconNameTxt;
    Engine::Ref<Engine::Object> cells; // the parent of the cells, below the marks

    Engine::Ref<Engine::Object> timeObj; // the time until the sale ends
    Engine::Ref<Engine::Text> timeTxt;
    Engine::Ref<Engine::Rectangle> timeBgRect, topInfoRect;
    Engine::Ref<Engine::Object> newObj, freeObj;

    Engine::Ref<Engine::Object> disPlayObj; // the button to look at the good
    Engine::Ref<Engine::Object> cdkObj;
    Engine::Ref<Engine::TextInput> iptField; // for a gift code

    Engine::Ref<Engine::Image> bottonBgImg;
    Engine::Ref<Engine::Object> costObj, itemCostObj, moneyCostObj, oldItemCostObj;
    Engine::Ref<Engine::Image> costItemImg, oldItemCostImg;
    Engine::Ref<Engine::Text> itemCostNumTxt, oldItemCostTxt;
    Engine::Ref<Engine::Text> moneyCostNumTxt; // in place of a price
    Engine::Ref<Engine::Object> maskObj;       // covers a good that is sold out
    Engine::Ref<Engine::Object> limitBuyObj;   // stays hidden, with its text
    Engine::Ref<Engine::Text> limitTimesTxt;
    Engine::Ref<Engine::Object> overflowObj; // how much cheaper the good is
    Engine::Ref<Engine::Rectangle> overflowBgRect;
    Engine::Ref<Engine::Text> overflowTxt;

    float iconHight = 0;
    std::int64_t endTime = 0;
};

} // namespace Client::UI::Shop
